/*
 * Plays through the ways a deletion can be interrupted: a lost reply, a killed app, a screen left
 * early, a sign-in in between. `createDevice` fakes storage and server, and what they hold
 * outlives each `start()`, so a second call stands for a restart. Tests steer the fakes through
 * the fields of `device` and read `done`, the log of clean-up steps in their order.
 */
import { createAccountDeletion, type DeletionServices } from "./account-deletion";

/**
 * The shortest token the receipt schema accepts. A shorter one would be stored but read back as no
 * receipt.
 */
const receiptToken = "r".repeat(32);
/**
 * `retryAfter` and `userId` go into the stored receipt and are not sent with the confirmation.
 */
const confirmation = {
  requestId: "3f0c7f2e-6f57-4f0b-8f2d-2f5f3f1f7a10",
  receiptToken,
  retryAfter: 60,
  userId: "usr_1",
  code: "123456",
  revision: "1",
  acknowledgeDeletion: true as const,
  waiveEntitlements: false,
};

/** A device and a server that both survive a killed app. */
function createDevice() {
  const device = {
    stored: new Map<string, string>(),
    deleted: false,
    replies: "arrive" as "arrive" | "are lost",
    refusal: undefined as Error | undefined,
    /** Holds back the answers about a receipt, and the sign-out. */
    answer: Promise.resolve(),
    signOut: Promise.resolve(),
    done: [] as string[],
  };
  const services: DeletionServices = {
    storage: {
      getItem: (key) => device.stored.get(key) ?? null,
      setItem: (key, value) => void device.stored.set(key, value),
      deleteItem: async (key) => void device.stored.delete(key),
    },
    api: {
      // The order matters: a refusal throws before anything is deleted, a lost reply after it. The
      // caller sees an error both times and has to ask `status` which it was.
      async confirm() {
        if (device.refusal) throw device.refusal;
        device.deleted = true;
        if (device.replies === "are lost") throw new TypeError("Failed to fetch");
        return { deleted: true };
      },
      // Waits first, so that a test can act between the question and its answer.
      async status() {
        await device.answer;
        if (device.replies === "are lost") throw new TypeError("Failed to fetch");
        return { deleted: device.deleted };
      },
    },
    cache: { cancelQueries: async () => {}, clear: () => device.done.push("cache") },
    clearSession: async () => {
      await device.signOut;
      device.done.push("session");
    },
    removeRemains: async (userId) => void device.done.push(`records of ${userId}`),
    showNotice: () => device.done.push("notice"),
  };
  // Each call starts without knowledge of a clean-up under way; only device and server are shared.
  return { device, start: () => createAccountDeletion(services) };
}

/**
 * `toEqual` checks the order too: the notice comes first, and the records go after session and
 * cache.
 */
const everything = ["notice", "session", "cache", "records of usr_1"];
const isHere = () => true;

/**
 * Lets a test hold a step halfway. The promise's executor runs at once, so `release` already
 * resolves it on return.
 */
function later() {
  let release = () => {};
  const promise = new Promise<void>((resolve) => {
    release = resolve;
  });
  return { promise, release: () => release() };
}

test("a lost reply, and the app killed: the next start completes the deletion, once", async () => {
  const { device, start } = createDevice();
  device.replies = "are lost";
  // The status question loses its reply as well, so nobody can tell what happened: `confirm`
  // fails, nothing is cleared and the receipt stays.
  await expect(start().confirm(confirmation)).rejects.toThrow("Failed to fetch");
  expect(device.done).toEqual([]);

  device.replies = "arrive";
  expect(await start().createGate().recover(isHere)).toBe(true);
  expect(device.done).toEqual(everything);
  // The first recovery removed the receipt, so this start has nothing to take up.
  expect(await start().createGate().recover(isHere)).toBe(false);
  expect(device.done).toEqual(everything);
});

test("the section is left while the account is deleted: the sign-in screen completes it", async () => {
  const { device, start } = createDevice();
  const app = start();
  await app.confirm(confirmation);
  // `finish` stops before the clean-up and keeps the receipt, from which the gate goes on.
  expect(await app.finish("usr_1", () => false)).toBe(false);
  expect(device.done).toEqual([]);
  expect(await app.createGate().recover(isHere)).toBe(true);
  expect(device.done).toEqual(everything);
});

test("signing out opens the sign-in screen while the section still clears: it waits, and clears nothing again", async () => {
  const { device, start } = createDevice();
  const app = start();
  await app.confirm(confirmation);
  const signOut = later();
  device.signOut = signOut.promise;
  const finished = app.finish("usr_1", isHere);
  // Gives `finish` one turn to get past `cancelQueries` and into the clean-up, where the held
  // sign-out stops it. Without this the clean-up would not have begun, and `beginLogin` would
  // answer true.
  await Promise.resolve();
  const gate = app.createGate();
  expect(gate.beginLogin()).toBe(false);
  expect(await gate.recover(isHere)).toBe(false);
  signOut.release();
  await finished;
  expect(device.done).toEqual(everything);
  expect(gate.beginLogin()).toBe(true);
});

test.each<[string, (gate: { beginLogin: () => boolean }) => { isMounted: () => boolean }]>([
  [
    "a sign-in that began before the answer wins",
    (gate) => {
      gate.beginLogin();
      return { isMounted: isHere };
    },
  ],
  ["a screen that was left clears nothing", () => ({ isMounted: () => false })],
])("%s, and the receipt stays", async (_name, meanwhile) => {
  const { device, start } = createDevice();
  const app = start();
  await app.confirm(confirmation);
  const answer = later();
  device.answer = answer.promise;
  const gate = app.createGate();
  const { isMounted } = meanwhile(gate);
  // `recover` looks at the screen and the sign-in after the answer has come, so both cases ask the
  // server and are stopped then. The one stored item is the receipt, kept for a later visit.
  const recovery = gate.recover(isMounted);
  answer.release();
  expect(await recovery).toBe(false);
  expect([device.done, device.stored.size]).toEqual([[], 1]);
});

test("whoever signs in after a lost answer is told nothing of it, and the records go all the same", async () => {
  const { device, start } = createDevice();
  const app = start();
  await app.confirm(confirmation);
  device.replies = "are lost";
  const gate = app.createGate();
  gate.beginLogin();
  // The receipt is marked as outlived before the server is asked, so the mark survives this
  // failure and the next start knows of it.
  await expect(gate.completeLogin()).rejects.toThrow("Failed to fetch");
  device.replies = "arrive";
  // False although the records were removed: the deleted account is not that of whoever has signed
  // in. Notice, session and cache are left alone.
  expect(await app.createGate().recover(isHere)).toBe(false);
  expect([device.done, device.stored.size]).toEqual([["records of usr_1"], 0]);
});

test("a refused confirmation deletes nothing and is reported as it was", async () => {
  const { device, start } = createDevice();
  device.refusal = Object.assign(new Error("wrong"), { data: { appErrorCode: "CODE_INVALID" } });
  const app = start();
  // `toBe` asks for the very same error, so that its `appErrorCode` still reaches the caller.
  await expect(app.confirm(confirmation)).rejects.toBe(device.refusal);
  // The receipt is still stored, so this and the recovery do ask the server, and its "not deleted"
  // decides.
  expect(await app.wasDeleted("usr_1")).toBe(false);
  expect(await app.createGate().recover(isHere)).toBe(false);
  expect(device.done).toEqual([]);
});
