import { secureStore } from "@/platform/secure-store";
import { createAuthStorage } from "./coded-secure-store";

/** Holds whatever belongs to the session and must not lie open: the cookie, the offline account, receipts. */
export const authStorage = createAuthStorage(secureStore);
