/*
 * Wraps the secure store so that failed reads and writes surface as `AuthStorageError`, with a
 * code for the kind of operation and the original error as `cause`. Synchronous calls go through
 * `attempt`, asynchronous ones through `catch`, and both end in `failed`.
 */
import type { SecureStore } from "@/platform/secure-store";

export class AuthStorageError extends Error {
  override name = "AuthStorageError";
  readonly code: "AUTH_STORAGE_READ_FAILED" | "AUTH_STORAGE_WRITE_FAILED";

  constructor(operation: "read" | "write", cause?: unknown) {
    super(`Could not ${operation} auth storage`, { cause });
    this.code = operation === "read" ? "AUTH_STORAGE_READ_FAILED" : "AUTH_STORAGE_WRITE_FAILED";
  }
}

/**
 * Curried, so that `failed("read")` can serve directly as a rejection handler. It always throws,
 * which leaves the type of a successful result unchanged.
 */
const failed = (operation: "read" | "write") => (cause: unknown) => {
  throw new AuthStorageError(operation, cause);
};

function attempt<Result>(operation: "read" | "write", run: () => Result) {
  try {
    return run();
  } catch (cause) {
    return failed(operation)(cause);
  }
}

/** The secure store with failures that the sign-in screen can tell apart and explain. */
export const createAuthStorage = (store: SecureStore) => ({
  getItem: (key: string) => attempt("read", () => store.getItem(key)),
  setItem: (key: string, value: string) => attempt("write", () => store.setItem(key, value)),
  getItemAsync: (key: string) => store.getItemAsync(key).catch(failed("read")),
  setItemAsync: (key: string, value: string) => store.setItemAsync(key, value).catch(failed("write")),
  // Deletion has no code of its own: its rejection reaches the caller as the store gave it.
  deleteItem: (key: string) => store.deleteItemAsync(key),
});

export type AuthStorage = ReturnType<typeof createAuthStorage>;
