import { z } from "zod";
import { sha256Hex } from "@/platform/digest";
import { type ReadableStore, Store } from "@/platform/store";
import type { AuthStorage } from "./coded-secure-store";

const offlineAccountKey = "brimvex.offline_account";

const offlineAccountSchema = z.object({
  ownerId: z.string().min(1),
  credential: z.string(),
  expiresAt: z.number(),
});
type OfflineAccount = z.infer<typeof offlineAccountSchema>;

export type VerifiedSession = { user: { id: string }; session: { expiresAt: Date | string } };

// Whose content is shown while the server cannot be asked. While it can, the session itself tells.
const account = new Store<OfflineAccount | null>(null);

export const offlineOwnerId: ReadableStore<string | undefined> = {
  getState() {
    const remembered = account.getState();
    return remembered && remembered.expiresAt > Date.now() ? remembered.ownerId : undefined;
  },
  subscribe: account.subscribe,
};

/** Tells one session from another without keeping its secret: a digest of the session cookie alone. */
export function credentialFingerprint(cookie: string) {
  const session = cookie
    .split(";")
    .map((piece) => piece.trim())
    .find((piece) => /^(?:__Secure-)?better-auth\.session_token=.+$/.test(piece));
  return session && sha256Hex(session);
}

/** After each verification by the server: keeps whose session the cookie holds, for a later start without network. */
export function rememberOfflineAccount(
  { user, session }: VerifiedSession,
  store: Pick<AuthStorage, "setItem">,
  cookie: string,
) {
  const credential = credentialFingerprint(cookie);
  const expiresAt = new Date(session.expiresAt).getTime();
  if (credential && user.id && expiresAt > Date.now())
    store.setItem(offlineAccountKey, JSON.stringify({ ownerId: user.id, credential, expiresAt }));
  account.set(null);
}

/** When the server cannot be reached: the remembered account applies only to the very session it was kept for. */
export function restoreOfflineAccount(store: Pick<AuthStorage, "getItem">, cookie: string) {
  const stored = parseAccount(store.getItem(offlineAccountKey));
  account.set(stored && stored.credential === credentialFingerprint(cookie) ? stored : null);
}

function parseAccount(text: string | null) {
  try {
    return offlineAccountSchema.safeParse(JSON.parse(text ?? "")).data;
  } catch {
    return undefined;
  }
}

export async function clearOfflineAccount(store: Pick<AuthStorage, "deleteItem">) {
  account.set(null);
  await store.deleteItem(offlineAccountKey);
}
