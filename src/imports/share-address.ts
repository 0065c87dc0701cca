import type { IncomingShares } from "@/platform/incoming-shares";

/** The path as the system will see it; nothing for one that could lead elsewhere. */
function pathOf(address: string) {
  try {
    const path = decodeURIComponent(address.replace(/^file:\/*/, "/")).replace(/^\/private\//, "/");
    return path.split("/").some((name) => name === "." || name === "..") ? undefined : path;
  } catch {
    return undefined;
  }
}

/**
 * Whether a file was put there by the system for this app. The other app chooses the address: without this rule it could
 * name one of our own private files, and we would read and upload it.
 */
export const isSharedCopy = (address: string, { folders }: Pick<IncomingShares, "folders">) =>
  address.startsWith("file:") &&
  folders.some((folder) => pathOf(address)?.startsWith(`${pathOf(folder)}/`) ?? false);

/** Content that another app offers. Android would let us open our own app's by the same kind of address. */
export function isForeignContent(address: string, { appId }: Pick<IncomingShares, "appId">) {
  const [, written] = /^content:\/\/([^/?#]+)/.exec(address) ?? [];
  if (!written || !appId) return false;
  try {
    const owner = decodeURIComponent(written).split("@").pop() ?? "";
    return owner !== appId && !owner.startsWith(`${appId}.`);
  } catch {
    return false;
  }
}
