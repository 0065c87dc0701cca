/*
 * Runs the session service on a simulated phone whose server requests stay open until a test
 * answers them, so each test decides in which order answers, sign-outs and account changes meet.
 * One setup function builds the phone's cookie, stores, cache and service; the tests call the
 * service, let it reach its request, answer that through the waiting lists and compare the status
 * and what remains on the phone. Status and offline owner live in modules, not in this world, so
 * they carry over from one test to the next unless reset. A pause belongs between a call and its
 * answer, because the service reads the cookie before it asks the server.
 */
import { QueryClient } from "@tanstack/react-query";
import { getAuthStatus, publishAuthStatus, subscribeAuthStatus } from "./auth-status";
import { offlineOwnerId } from "./offline-account";
import { createSessionService, type SessionInputs } from "./session-service";

/**
 * Derived from the service's own input type, so the replies below stop compiling when the client's
 * contract changes.
 */
type Reply = Awaited<ReturnType<SessionInputs["client"]["readSession"]>>;

/**
 * The cookie names its user, so a test can tell whether Ann's or Bob's session is on the phone.
 */
const cookieOf = (user: string) => `better-auth.session_token=secret-of-${user}`;
const sessionOf = (id: string) => ({
  user: { id },
  session: { expiresAt: new Date(Date.now() + 3_600_000) },
});
const confirmed = (user: string): Reply => ({ data: sessionOf(user), error: null });
/**
 * Carries a code, by which the service tells its own server's errors from those of something in
 * between.
 */
const refused = (status: number): Reply => ({
  data: null,
  error: { status, code: "REFUSED", message: `Status ${status}` },
});
/**
 * A rejection instead of a reply: fetch reports a missing connection as a TypeError.
 */
const noNetwork = new TypeError("Failed to fetch");

function createAnswer<Result>() {
  // These placeholders never run: a promise calls its executor at once, so both are replaced
  // before the function returns.
  let resolve: (result: Result) => void = () => {};
  let reject: (error: Error) => void = () => {};
  const promise = new Promise<Result>((...settle) => {
    [resolve, reject] = settle;
  });
  return { promise, resolve, reject };
}
type Answer = ReturnType<typeof createAnswer<Reply>>;

/** A phone on which Ann is signed in. Its requests wait until the test answers them. */
function setUp() {
  const phone = {
    cookie: cookieOf("ann"),
    shown: "ann" as string | null,
    secure: new Map<string, string>(),
    local: new Map([
      ["brimvex:onboarding:v1:ann", "{}"],
      ["brimvex:session:note:ann", "{}"],
      ["theme", "dark"],
    ]),
  };
  // Requests queue in order of arrival. Index 0 is the oldest still listed, while pop takes the
  // newest and removes it, so the next pop cannot answer it again.
  const waiting = { read: [] as Answer[], signOut: [] as Answer[] };
  const request = (kind: keyof typeof waiting, signal?: AbortSignal) => {
    const reply = createAnswer<Reply>();
    // Rejects with a plain Error, not an AbortError, so the service has to look at the signal to
    // know that the check was given up.
    signal?.addEventListener("abort", () =>
      reply.reject(new Error("fetch failed: The operation was aborted.")),
    );
    waiting[kind].push(reply);
    return reply.promise;
  };
  const cache = new QueryClient();
  // The service looks up getAllKeys on this object at each call, so a test can still replace it
  // after the service has been created.
  const localStore = {
    getAllKeys: async () => [...phone.local.keys()],
    removeItems: async (keys: string[]) => {
      for (const key of keys) phone.local.delete(key);
    },
  };
  const service = createSessionService({
    client: {
      // Reads the field at each call, so a test can exchange the cookie while a check is under
      // way.
      readCookie: async () => phone.cookie,
      readSession: ({ signal }) => request("read", signal),
      signOut: (signal) => request("signOut", signal),
      showSession: ({ user }) => {
        phone.shown = user.id;
      },
      forgetSession: async () => {
        phone.cookie = "";
        phone.shown = null;
      },
    },
    cache,
    sessionKeys: [["mobile", "learning-preferences"]],
    localStore,
    authStorage: {
      getItem: (key) => phone.secure.get(key) ?? null,
      setItem: (key, value) => void phone.secure.set(key, value),
      deleteItem: async (key) => void phone.secure.delete(key),
    },
    consumeAcquisition: () => {},
  });
  return { phone, waiting, cache, localStore, service };
}

type World = ReturnType<typeof setUp>;

/** Lets everything run that waits for no answer from outside. */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/**
 * Compares the whole phone, so a leftover in any store fails the test. Only the theme may stay:
 * the service removes local keys by prefix and must not touch settings that belong to no learner.
 */
function expectNothingLeft({ phone, cache }: World) {
  expect(getAuthStatus()).toBe("unauthenticated");
  expect(phone).toEqual({ cookie: "", shown: null, secure: new Map(), local: new Map([["theme", "dark"]]) });
  expect(offlineOwnerId.getState()).toBeUndefined();
  expect(cache.getQueryCache().getAll()).toEqual([]);
}

// The status outlives a test. Starting from "checking" makes the first verification count as a
// start, for which the service is more lenient.
beforeEach(() => publishAuthStatus("checking"));

describe("a stored session", () => {
  // The last column is the message with which the check must reject, or null when it must resolve.
  // Compare the 500 with the 403: the 500 has a code, so it is thrown and the status stays
  // "checking", while the 403 has none, counts as somebody answering in the server's place, and
  // lets the learner go on offline.
  test.each<[string, Reply | Error, "checking" | "authenticated" | "unauthenticated", string | null]>([
    ["is confirmed", confirmed("ann"), "authenticated", null],
    ["cannot be checked without network", noNetwork, "authenticated", null],
    ["is refused", refused(401), "unauthenticated", null],
    ["is unknown to the server", { data: null, error: null }, "unauthenticated", null],
    ["meets a broken server", refused(500), "checking", "Status 500"],
    ["meets a firewall", { data: null, error: { status: 403 } }, "authenticated", null],
    ["meets a hotel's page", new SyntaxError("Unexpected token '<'"), "authenticated", null],
  ])("that %s", async (_name, reply, status, failure) => {
    const world = setUp();
    const verified = world.service.getVerifiedStoredSession();
    await settle();
    if (reply instanceof Error) world.waiting.read[0]?.reject(reply);
    else world.waiting.read[0]?.resolve(reply);

    if (failure) await expect(verified).rejects.toThrow(failure);
    else await verified;
    expect(getAuthStatus()).toBe(status);
    // Whatever does not end the session must leave its cookie alone, even a check that failed.
    if (status === "unauthenticated") expectNothingLeft(world);
    else expect(world.phone.cookie).toBe(cookieOf("ann"));
  });

  test("has its owner without network, once the server has confirmed it", async () => {
    const { service, waiting } = setUp();
    // The loop value is the owner expected offline. In the first round nobody has been confirmed
    // yet, so there is none; the confirmation at the end of that round is remembered, so the
    // second finds Ann.
    for (const owner of [undefined, "ann"]) {
      const offline = service.getVerifiedStoredSession();
      await settle();
      waiting.read.pop()?.reject(noNetwork);
      expect(await offline).toEqual({ offline: true });
      expect(offlineOwnerId.getState()).toBe(owner);

      // By now the status is "authenticated", so this check has no time limit and waits for the
      // answer.
      const online = service.getVerifiedStoredSession(undefined, true);
      await settle();
      waiting.read.pop()?.resolve(confirmed("ann"));
      expect(await online).toMatchObject({ user: { id: "ann" } });
      expect(offlineOwnerId.getState()).toBeUndefined();
    }
  });

  test("is trusted on a network that never answers, until the server itself decides", async () => {
    const world = setUp();
    const { phone, service, waiting } = world;
    // This confirmation puts Ann into the phone's storage, from which the later start has to take
    // her.
    const known = service.getVerifiedStoredSession();
    await settle();
    waiting.read.pop()?.resolve(confirmed("ann"));
    await known;

    // Imitates a restart: the status is open again and the client reports nobody, while cookie and
    // storage remain.
    publishAuthStatus("checking");
    phone.shown = null;
    jest.useFakeTimers();
    const start = service.getVerifiedStoredSession();
    // Exactly the service's limit for a start. The asynchronous variant also lets promises run,
    // which is needed because the cookie is read before the request goes out.
    await jest.advanceTimersByTimeAsync(4_000);
    jest.useRealTimers();
    expect(await start).toEqual({ offline: true });
    expect([getAuthStatus(), offlineOwnerId.getState(), phone.shown]).toEqual([
      "authenticated",
      "ann",
      "ann",
    ]);

    const decision = service.getVerifiedStoredSession(undefined, true);
    await settle();
    // The unanswered request of the start is still in the list, so the newest has to be taken
    // here.
    waiting.read.pop()?.resolve(refused(401));
    await decision;
    expectNothingLeft(world);
  });

  // During a start a failed read normally means going on offline. The abort makes the read fail
  // too, so the service must check the signal first; otherwise the status would become
  // "authenticated".
  test("is not taken for offline when its check is given up", async () => {
    const { service } = setUp();
    const controller = new AbortController();
    const verified = service.getVerifiedStoredSession(controller.signal);
    await settle();
    controller.abort();
    await expect(verified).rejects.toMatchObject({ name: "AbortError" });
    expect(getAuthStatus()).toBe("checking");
  });

  test("that another tab has begun for another learner shows nothing of the one before", async () => {
    const { cache, phone, service, waiting } = setUp();
    // Each round gives the learner the server confirms and what must remain of Ann's data. The
    // first has no earlier learner to compare with and the second finds the same one; only Bob
    // differs from the one before, which resets the queries.
    for (const [learner, kept] of [
      ["ann", "Ann's"],
      ["ann", "Ann's"],
      ["bob", undefined],
    ] as const) {
      const verified = service.getVerifiedStoredSession(undefined, true);
      await settle();
      waiting.read.pop()?.resolve(confirmed(learner));
      // Written before the service has handled the answer, so the data is there when it compares
      // the learners. The key lies outside the session keys, so the change of status in the first
      // round does not drop it.
      cache.setQueryData(["mobile", "mine"], "Ann's");
      await verified;
      expect([phone.shown, cache.getQueryData(["mobile", "mine"])]).toEqual([learner, kept]);
    }
  });

  test("that is missing asks no server; only a session that ran is cleared away", async () => {
    const world = setUp();
    world.phone.cookie = "";
    await world.service.getVerifiedStoredSession();
    expect(getAuthStatus()).toBe("unauthenticated");
    // From "checking" and without fresh, the service only publishes the status, so all three local
    // entries survive.
    expect(world.phone.local.size).toBe(3);

    for (const fresh of [false, true]) {
      const left = setUp();
      left.phone.cookie = "";
      left.cache.setQueryData(["mobile", "mine"], "Ann");
      // Needed in each round, since the round before has left the shared status at
      // "unauthenticated".
      publishAuthStatus("authenticated");
      await left.service.getVerifiedStoredSession(undefined, fresh);
      expectNothingLeft(left);
      expect(left.waiting.read).toEqual([]);
    }
  });
});

describe.each(["checking", "authenticated"] as const)(
  "while %s, a sign-out leaves nothing behind",
  (status) => {
    type Step = (world: World) => unknown;
    // The catch is there because some scenarios let the check fail; what counts is the state at
    // the end.
    const verify: Step = ({ service }) => service.getVerifiedStoredSession(undefined, true).catch(() => {});
    const signOut: Step = ({ service }) => service.clearSession().catch(() => {});
    // Does nothing when no read is waiting. That is so when the check began during the sign-out,
    // because the service then returns null without asking.
    const confirm: Step = ({ waiting }) => waiting.read.pop()?.resolve(confirmed("ann"));
    const refuse: Step = ({ waiting }) => waiting.read.pop()?.resolve(refused(401));
    const loseNetwork: Step = ({ waiting }) => {
      // Rejects the sign-outs as well. For one that has been answered already this has no effect,
      // as a promise settles once.
      for (const { reject } of [...waiting.read.splice(0), ...waiting.signOut]) reject(noNetwork);
    };
    // One answer is enough even after two taps, because the second call gets the promise of the
    // first and sends no request.
    const endOnServer: Step = ({ waiting }) => waiting.signOut[0]?.resolve({ data: {}, error: null });
    const refuseSignOut: Step = ({ waiting }) => waiting.signOut[0]?.resolve(refused(500));

    // The steps run in the order listed. A check begun before the sign-out holds an older session
    // generation, so its answer is dropped, be it a confirmation or a refusal.
    test.each<[string, Step[]]>([
      ["whatever a check answers during it", [verify, signOut, confirm, endOnServer]],
      ["whatever a check answers after it", [verify, signOut, endOnServer, confirm]],
      ["when a check fails after it", [verify, signOut, endOnServer, loseNetwork]],
      ["when the learner returns to the app meanwhile", [signOut, verify, confirm, endOnServer]],
      ["when the session is refused anyway", [verify, signOut, refuse, endOnServer]],
      ["when the network is lost", [verify, signOut, loseNetwork]],
      ["when the server refuses", [signOut, refuseSignOut]],
      ["when it is tapped twice", [signOut, signOut, endOnServer]],
    ])("%s", async (_name, steps) => {
      const world = setUp();
      publishAuthStatus(status);
      for (const step of steps) {
        step(world);
        // Lets each step take full effect before the next. The few pauses of 5 ms stay far below
        // the 4 seconds a start may wait.
        await settle();
      }
      expectNothingLeft(world);
    });
  },
);

test("a change of the status drops what the cache knows of the session, before anybody hears of it", () => {
  const { service, cache } = setUp();
  // One element longer than the session key given to the service: queries are removed by prefix,
  // so this one is covered.
  const queryKey = ["mobile", "learning-preferences", "ann"];
  const heard: unknown[] = [];
  const unsubscribe = subscribeAuthStatus(() => heard.push(cache.getQueryData(queryKey)));
  // In the first round the status changes and the entry goes. In the second it is "authenticated"
  // already, so the service returns early and the entry stays.
  for (const kept of [undefined, "preferences"]) {
    cache.setQueryData(queryKey, "preferences");
    service.setAuthStatus("authenticated");
    expect(cache.getQueryData(queryKey)).toBe(kept);
  }
  unsubscribe();
  // One element shows that the listener ran once; its undefined shows that the cache had been
  // emptied by then.
  expect(heard).toEqual([undefined]);
});

test("a late answer of the old session leaves the next account alone", async () => {
  const { service, waiting, phone } = setUp();
  publishAuthStatus("authenticated");
  // Has to begin before the sign-out, since a check during one asks nobody.
  const revalidation = service.getVerifiedStoredSession(undefined, true);
  await settle();
  const first = service.clearSession();
  const second = service.clearSession();
  await settle();
  waiting.signOut[0]?.resolve({ data: {}, error: null });
  await first;

  phone.cookie = cookieOf("bob");
  phone.shown = "bob";
  service.setAuthStatus("authenticated");
  // A refusal normally clears the device. This one belongs to an earlier generation and must end
  // in null without touching Bob's session.
  waiting.read[0]?.resolve(refused(401));
  for (const late of waiting.signOut) late.resolve({ data: {}, error: null });
  expect(await revalidation).toBeNull();
  await second;

  expect(getAuthStatus()).toBe("authenticated");
  expect(phone).toMatchObject({ cookie: cookieOf("bob"), shown: "bob" });
});

test("a slow sign-out of a session that has ended meanwhile leaves the next account alone", async () => {
  const { service, waiting, phone, localStore } = setUp();
  publishAuthStatus("authenticated");
  let signedOut: Promise<void> | undefined;
  // Runs in the middle of clearing. The sign-out started here notes the current generation, then
  // the clearing publishes "unauthenticated" and advances it. When the server answers at last, the
  // numbers differ and the sign-out leaves the device as it is.
  localStore.getAllKeys = async () => {
    // The learner taps just as the refused session is being cleared away.
    signedOut = service.clearSession();
    return [];
  };
  const revalidation = service.getVerifiedStoredSession(undefined, true);
  await settle();
  waiting.read[0]?.resolve(refused(401));
  await revalidation;
  phone.cookie = cookieOf("bob");
  service.setAuthStatus("authenticated");

  waiting.signOut[0]?.resolve({ data: {}, error: null });
  await signedOut;
  expect(getAuthStatus()).toBe("authenticated");
  expect(phone.cookie).toBe(cookieOf("bob"));
});

test("a poll that refills the cache during a sign-out does not reach the next account", async () => {
  const { service, waiting, cache, localStore, phone } = setUp();
  publishAuthStatus("authenticated");
  const poll = createAnswer<string>();
  const listKeys = localStore.getAllKeys;
  // Called after the cache has been cleared once, so both queries land in an emptied cache: one
  // finishes, the other is still loading. Only the second clearing, just before the status is
  // published, removes them.
  localStore.getAllKeys = async () => {
    // A screen that is still mounted asks again, with the cookie that is still there.
    void cache.fetchQuery({ queryKey: ["mobile", "home"], queryFn: async () => `home of ${phone.cookie}` });
    void cache.fetchQuery({ queryKey: ["mobile", "library"], queryFn: () => poll.promise }).catch(() => {});
    await settle();
    return listKeys();
  };
  let atPublishing: unknown;
  // Listeners may start loading for the next account at this moment, so the cache has to be empty
  // by now and not just at the end.
  const unsubscribe = subscribeAuthStatus(() => {
    atPublishing = cache.getQueryCache().getAll();
  });

  const signedOut = service.clearSession();
  await settle();
  waiting.signOut[0]?.resolve({ data: {}, error: null });
  await signedOut;
  unsubscribe();
  expect(atPublishing).toEqual([]);
  // The answer arrives after its query has been removed and must not bring it back.
  void poll.resolve("library of ann");
  await settle();
  expect(cache.getQueryCache().getAll()).toEqual([]);
});

test("a sign-out without an answer ends after twelve seconds and tells of the failure", async () => {
  const world = setUp();
  publishAuthStatus("authenticated");
  jest.useFakeTimers();
  const signedOut = world.service.clearSession();
  // Attached before the clock moves, so the rejection finds a handler. The expected text says that
  // the server did not respond in time.
  const outcome = expect(signedOut).rejects.toThrow("服务器没有及时回应。");
  // One millisecond short of the limit of 12,000: the device still counts as signed in. The next
  // millisecond ends the waiting.
  await jest.advanceTimersByTimeAsync(11_999);
  expect(getAuthStatus()).toBe("authenticated");
  await jest.advanceTimersByTimeAsync(1);
  jest.useRealTimers();
  await outcome;
  expectNothingLeft(world);
});

test("a local store that fails does not keep the session on the device", async () => {
  const { service, waiting, localStore, phone } = setUp();
  publishAuthStatus("authenticated");
  localStore.getAllKeys = () => Promise.reject(new Error("Disk failure"));
  const signedOut = service.clearSession();
  await settle();
  waiting.signOut[0]?.resolve({ data: {}, error: null });
  // The server has agreed to the sign-out, yet the disk failure is still reported. It surfaces
  // only after the stored login data is gone and the status is published, because both happen in
  // finally blocks.
  await expect(signedOut).rejects.toThrow("Disk failure");
  expect(phone.cookie).toBe("");
  expect(getAuthStatus()).toBe("unauthenticated");
});
