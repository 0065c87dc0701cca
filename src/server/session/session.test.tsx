/** @jest-environment-options { "localServer": true } */
import { renderHook, waitFor } from "@testing-library/react-native";
import * as DeviceStore from "expo-secure-store";

/**
 * Jest moves the mock below above the imports and lets its factory use outer variables only if
 * their names begin with "mock". The object is read when the functions are called, so a test can
 * change it at any time.
 */
const mockInstallation = { isNew: false };
jest.mock("@/platform/installation", () => ({
  hasRunBefore: () => !mockInstallation.isNew,
  noteFirstRun: () => {
    mockInstallation.isNew = false;
  },
}));

const email = "learner@example.com";

/**
 * The real fetch, kept so that a mocked one can pass requests on without calling itself.
 */
const fetchFromServer = fetch;
/**
 * The client keeps the function it finds when it is loaded. Going through this object lets a test
 * replace the network afterwards.
 */
const network = { fetch };

// The client takes its way to the network when it is loaded, so that has to stand by then.
const load = () => ({
  ...(require("./session") as typeof import("./session")),
  ...(require("./sign-in") as typeof import("./sign-in")),
  ...(require("./auth-status") as typeof import("./auth-status")),
  ...(require("./auth-client") as typeof import("./auth-client")),
  ...(require("./use-content-owner-id") as typeof import("./use-content-owner-id")),
  ...(require("./acquisition-source") as typeof import("./acquisition-source")),
  ...(require("../transport/procedure-client") as typeof import("../transport/procedure-client")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  // Looks up network.fetch at each request, so a spy set later takes effect and its removal does
  // too.
  globalThis.fetch = (...request) => network.fetch(...request);
  app = load();
  // The sign-in client reports changes by itself, outside of anything that a test could wrap.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});
afterEach(async () => {
  // Mocks go first, so that the sign-out reaches the real local server and device store. A failure
  // is ignored, since a test may have signed out already.
  jest.restoreAllMocks();
  await app.clearSession().catch(() => {});
});

/**
 * Takes the code straight from the local server, in place of the message a learner would receive.
 */
const codeFor = (address: string) => localServer.codes.get(address) ?? "";

async function signIn() {
  await app.sendEmailOtp(email, "en-US");
  // The code is looked up only after the request for it has finished; before that the server has
  // none for this sign-in.
  await app.verifyEmailOtp(email, codeFor(email));
}

/** Codes are rationed, also for tests. */
const signInByPassword = () => app.signInWithPassword(email, "brimvex-learner");

test("a learner signs in by code, is known to the server and, after the sign-out, no longer", async () => {
  const { result: owner, unmount } = renderHook(() => app.useContentOwnerId());
  // Shows that the server really refuses this query without a session, so the success after the
  // sign-in means something.
  await expect(app.trpcClient.user.me.query()).rejects.toMatchObject({ data: { code: "UNAUTHORIZED" } });

  await signIn();
  expect(app.getAuthStatus()).toBe("authenticated");
  expect(await app.trpcClient.user.me.query()).toMatchObject({ email });
  // The status is set when the sign-in returns, but the hook follows with a later render and has
  // to be waited for.
  await waitFor(() => expect(owner.current).toBe("usr_learner"));
  expect(await app.getVerifiedStoredSession(undefined, true)).toMatchObject({ user: { id: "usr_learner" } });

  await app.clearSession();
  expect(app.getAuthStatus()).toBe("unauthenticated");
  await waitFor(() => expect(owner.current).toBeUndefined());
  await expect(app.trpcClient.user.me.query()).rejects.toMatchObject({ data: { code: "UNAUTHORIZED" } });
  unmount();
});

test("a start without a network knows who has signed in since the last one", async () => {
  await signInByPassword();
  const remembered = () => DeviceStore.getItem("brimvex.offline_account");
  // Nothing here asks for the session explicitly: the sign-in itself must lead to the entry, which
  // may be written after it has returned.
  await waitFor(() => expect(remembered()).toContain("usr_learner"));
});

test("what the phone kept of a deleted app signs nobody in", async () => {
  await signInByPassword();
  // A control: in an installation that has run before, the same call must leave the session alone.
  await app.forgetEarlierInstallation();
  expect(await app.hasStoredSession()).toBe(true);
  mockInstallation.isNew = true;
  await app.forgetEarlierInstallation();
  expect(await app.hasStoredSession()).toBe(false);
  // The flag goes back to false only through noteFirstRun, so this proves that the first run was
  // noted and the next start will not sign the learner out again.
  expect(mockInstallation.isNew).toBe(false);
});

test("a sign-up brings along where the learner came from, and signs in once the account is set up", async () => {
  const phoneNumber = "+8613912345678";
  app.rememberMobileAcquisitionSource("poster");
  await app.sendPhoneOtp(phoneNumber);
  // A wrong code must not use up the sign-up: the right one still works afterwards.
  await expect(app.verifyPhoneOtpForSignup(phoneNumber, "000000")).rejects.toMatchObject({ status: 400 });
  await app.verifyPhoneOtpForSignup(phoneNumber, codeFor(phoneNumber), "12345678");
  // The code alone does not sign in. Until the account is set up, the status must not say so.
  expect(app.getAuthStatus()).not.toBe("authenticated");

  await app.completeAccountSetup({ name: " Mia " });
  expect(app.getAuthStatus()).toBe("authenticated");
  expect(localServer.world.signIn.user.find((user) => user.phoneNumber === phoneNumber)).toMatchObject({
    name: "Mia",
    registrationClient: "android",
    acquisitionSource: "poster",
    referredBy: "12345678",
  });
  // The source was used up when the status became "authenticated". Were it still there, the next
  // sign-up on this phone would be credited to the poster as well.
  expect(app.rememberMobileAcquisitionSource(undefined)).toBeUndefined();
});

test("a sign-up with the address of an account signs in and leaves the account as it is", async () => {
  const phoneNumber = "+8613800138000";
  const account = () => localServer.world.signIn.user.find((user) => user.phoneNumber === phoneNumber);
  const { name } = account() ?? {};
  await app.sendPhoneOtp(phoneNumber);
  // False tells the caller that no account setup has to follow, so the status is "authenticated"
  // right away.
  expect(await app.verifyPhoneOtpForSignup(phoneNumber, codeFor(phoneNumber))).toBe(false);
  expect(app.getAuthStatus()).toBe("authenticated");
  expect(account()?.name).toBe(name);
});

const isSessionRead = (url: unknown) => String(url).includes("/get-session");

test("a learner is known by the reply to the sign-in when the session read after it is lost", async () => {
  const { result: owner, unmount } = renderHook(() => app.useContentOwnerId());
  jest.spyOn(network, "fetch").mockImplementation((url, options) => {
    // Only the session read fails. The sign-in goes through to the server, so its reply is the one
    // place from which the learner's id can come.
    if (isSessionRead(url)) return Promise.reject(new TypeError("Network request failed"));
    return fetchFromServer(url, options);
  });
  await signInByPassword();
  await waitFor(() => expect(owner.current).toBe("usr_learner"));
  unmount();
});

// Each answer is built anew, because the body of a Response can be read only once and the test
// asks more than once. The first three arrive with status 200, so the status does not give them
// away; the 401 comes as a page, without the code that the server's own refusal carries.
test.each([
  [
    "a hotel's page",
    () => new Response("<html>Welcome</html>", { headers: { "content-type": "text/html" } }),
  ],
  ["an empty object", () => Response.json({})],
  ["nothing", () => new Response("")],
  ["a firewall's page", () => new Response("<html>Forbidden</html>", { status: 403 })],
  ["a proxy that wants a password", () => new Response("<html>Sign in</html>", { status: 401 })],
])("a session read that is answered by %s changes nothing", async (_name, answer) => {
  const { result: owner, unmount } = renderHook(() => app.useContentOwnerId());
  // Signs in before the network is replaced, so that there is a session which a wrong answer could
  // take away.
  await signInByPassword();
  await waitFor(() => expect(owner.current).toBe("usr_learner"));
  jest
    .spyOn(network, "fetch")
    .mockImplementation(async (url, options) =>
      isSessionRead(url) ? answer() : fetchFromServer(url, options),
    );
  // The client asks by itself, too, whenever the app returns to the foreground.
  await app.authClient.$store.atoms.session?.get().refetch();
  // The app is past its start here, so the check reports the failure. At a start, the pages
  // without a code would let it go on offline.
  await expect(app.getVerifiedStoredSession(undefined, true)).rejects.toThrow();
  expect(app.getAuthStatus()).toBe("authenticated");
  // What the screens show follows only later.
  expect(app.authClient.$store.atoms.session?.get().data).toMatchObject({ user: { id: "usr_learner" } });
  unmount();
});

test("a session that the device cannot store is no sign-in, even while an earlier one lies there", async () => {
  jest.spyOn(console, "error").mockImplementation(() => {});
  const otherEmail = "unfinished@example.com";
  // The second round first leaves a stored session of an unfinished sign-up. Finding some session
  // on the device must not pass for success when the new one could not be written.
  for (const leftOver of [false, true]) {
    if (leftOver) {
      await app.sendEmailOtp(otherEmail, "en-US");
      await app.verifyEmailOtpForSignup(otherEmail, codeFor(otherEmail));
    }
    const full = jest.spyOn(DeviceStore, "setItemAsync").mockRejectedValue(new Error("No space"));
    await expect(signIn()).rejects.toMatchObject({ code: "AUTH_STORAGE_WRITE_FAILED" });
    expect(app.getAuthStatus()).not.toBe("authenticated");
    // Storing has to work again before the next round, which needs to put its leftover on the
    // device.
    full.mockRestore();
  }
});

/** Keeps a record of what the sign-in client stores on the device. */
function watchDevice() {
  const stored = new Map<string, string>();
  // Taken before the spies are set, so the replacements can hand over to the real store.
  const { setItemAsync, deleteItemAsync } = DeviceStore;
  jest.spyOn(DeviceStore, "setItemAsync").mockImplementation(async (key, value) => {
    // Noted before the real write, so even a value whose write then fails is on record.
    stored.set(key, value);
    await setItemAsync(key, value);
  });
  jest.spyOn(DeviceStore, "deleteItemAsync").mockImplementation(async (key) => {
    stored.delete(key);
    await deleteItemAsync(key);
  });
  return stored;
}

// Long values are split over several keys.
const secret = "secret".repeat(700);
/**
 * Puts the secret both in the user's data and in a cookie, so the tests notice either of them on
 * the device.
 */
const secretSession = () =>
  Response.json(
    {
      user: { id: "usr_other", image: secret },
      session: { id: "session", expiresAt: new Date(Date.now() + 60_000) },
    },
    { headers: { "set-cookie": `better-auth.session_data=${secret}; Max-Age=60` } },
  );

test("a refused session leaves no secret on the device", async () => {
  const stored = watchDevice();
  const { result: owner, unmount } = renderHook(() => app.useContentOwnerId());
  await signIn();
  await waitFor(() => expect(owner.current).toBe("usr_learner"));
  const requests = jest.spyOn(network, "fetch").mockImplementation(async () => secretSession());
  await app.getVerifiedStoredSession();
  // Makes sure that the secret was stored at all, and in several pieces. Without this, finding
  // nothing later would prove nothing.
  expect([...stored.values()].filter((value) => value.includes("secret")).length).toBeGreaterThan(4);

  // The same status as the proxy's page above, but with a code in JSON: this is the server itself
  // refusing the session.
  requests.mockImplementation(async () => Response.json({ code: "UNAUTHORIZED" }, { status: 401 }));
  expect(await app.getVerifiedStoredSession(undefined, true)).toBeNull();
  // All pieces have to go. One that was forgotten would still show the word.
  expect([...stored.values()].join("")).not.toContain("secret");
  await waitFor(() => expect(owner.current).toBeUndefined());
  unmount();
});

test.each([
  ["a sign-out", () => app.clearSession()],
  ["another account's sign-in", signIn],
])("an answer whose end comes after %s is not stored", async (_name, change) => {
  const stored = watchDevice();
  let deliver = () => {};
  const delivery = new Promise<void>((resolve) => {
    deliver = resolve;
  });
  const late = secretSession();
  const text = late.text.bind(late);
  // The reply arrives at once, but its text is held back until the test delivers it. The bind is
  // needed because text works only on its own Response.
  late.text = () => delivery.then(text);
  // Only the first request gets the late reply. Those of the following sign-out or sign-in go to
  // the real server.
  const requests = jest.spyOn(network, "fetch").mockResolvedValueOnce(late);
  const answer = app.authClient.getSession().catch(() => {});
  // The request must be on its way before the account changes; otherwise it would belong to the
  // new state and test nothing.
  await waitFor(() => expect(requests).toHaveBeenCalled());
  await change();
  // Only now can the old answer be read to its end, when the session it was asked for is no longer
  // the current one.
  deliver();
  await answer;
  expect([...stored.values()].join("")).not.toContain("secret");
});

test("a Google sign-in whose session cannot be read says so", async () => {
  jest
    .spyOn(network, "fetch")
    .mockImplementation(async (url) =>
      String(url).includes("get-session") ? Response.json({}, { status: 503 }) : Response.json({}),
    );
  await expect(app.signInWithGoogle()).rejects.toMatchObject({ status: 503 });
});

test("a sign-in that nobody answers ends by itself, and its request with it", async () => {
  // This promise ignores the abort signal too, so the sign-in cannot rely on its request to end
  // the waiting.
  const requests = jest.spyOn(network, "fetch").mockImplementation(() => new Promise(() => {}));
  jest.useFakeTimers();
  const outcome = expect(signInByPassword()).rejects.toMatchObject({ name: "TimeoutError" });
  // An upper bound: the sign-in has to give up by itself within a minute of simulated time.
  await jest.advanceTimersByTimeAsync(60_000);
  jest.useRealTimers();
  await outcome;
  // Checks that the request was aborted and not merely abandoned, since it could otherwise still
  // sign the learner in later.
  expect(requests.mock.lastCall?.[1]?.signal?.aborted).toBe(true);
});
