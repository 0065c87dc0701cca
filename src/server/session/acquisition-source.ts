import { createAcquisitionStore, parseAcquisitionSource } from "./acquisition-store";
import { authStorage } from "./auth-storage";

export const acquisitionSourceHeader = "x-brimvex-acquisition-source";
export const acquisitionSourceParam = "utm_source";

const acquisitionStore = createAcquisitionStore(authStorage, parseAcquisitionSource);

/** Offers what a link names as its source; answers with the source that is kept, which may be an earlier one. */
export function rememberMobileAcquisitionSource(raw: unknown) {
  const source = parseAcquisitionSource(raw);
  return acquisitionStore.remember(source ? { source, capturedAt: Date.now() } : undefined)?.source;
}

export const pendingAcquisitionSource = () => acquisitionStore.remember()?.source;

export function consumeMobileAcquisition() {
  if (acquisitionStore.remember()) acquisitionStore.clear();
}
