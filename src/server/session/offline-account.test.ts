/*
 * Checks that a remembered account names an owner only after a restore with the same session
 * cookie, and only until it expires. The owner lives in module state that the tests share, while
 * each test makes its own store, so the steps within a test depend on their order.
 */
import {
  clearOfflineAccount,
  credentialFingerprint,
  offlineOwnerId,
  rememberOfflineAccount,
  restoreOfflineAccount,
} from "./offline-account";

const cookie = "locale=de; better-auth.session_token=secret; theme=dark";
const inAnHour = () => new Date(Date.now() + 3_600_000);

function createStore(text: string | null = null) {
  const store = {
    text,
    getItem: () => store.text,
    setItem: (_key: string, value: string) => {
      store.text = value;
    },
    deleteItem: async () => {
      store.text = null;
    },
  };
  return store;
}

test("the remembered account is the owner without network, for its own session only", async () => {
  const store = createStore();
  // Remembering writes the record but resets the owner in memory, so nobody is reported until a
  // restore.
  rememberOfflineAccount({ user: { id: "ann" }, session: { expiresAt: inAnHour() } }, store, cookie);
  expect(offlineOwnerId.getState()).toBeUndefined();
  expect(store.text).not.toContain("secret");

  // The other cookies are missing here, yet the restore succeeds: the fingerprint covers the
  // session cookie alone.
  restoreOfflineAccount(store, "better-auth.session_token=secret");
  expect(offlineOwnerId.getState()).toBe("ann");
  restoreOfflineAccount(store, "better-auth.session_token=another");
  expect(offlineOwnerId.getState()).toBeUndefined();

  restoreOfflineAccount(store, cookie);
  await clearOfflineAccount(store);
  expect(offlineOwnerId.getState()).toBeUndefined();
  expect(store.text).toBeNull();
});

/**
 * Made from the same cookie that the restore uses, so the last two records fail for their empty
 * owner or past expiry and not for a mismatch.
 */
const credential = credentialFingerprint(cookie);
test.each([
  ["no record", null],
  ["no JSON", "{"],
  ["no owner", JSON.stringify({ ownerId: "", credential, expiresAt: inAnHour().getTime() })],
  ["an expired session", JSON.stringify({ ownerId: "ann", credential, expiresAt: Date.now() - 1 })],
])("%s gives no owner", (_name, text) => {
  restoreOfflineAccount(createStore(text), cookie);
  expect(offlineOwnerId.getState()).toBeUndefined();
});

// Without a value there is no fingerprint, and so nothing is written.
test("a session cookie without a value remembers nobody", () => {
  const store = createStore();
  rememberOfflineAccount(
    { user: { id: "ann" }, session: { expiresAt: inAnHour() } },
    store,
    "better-auth.session_token=",
  );
  expect(store.text).toBeNull();
});
