/*
 * Runs the queue of places against a send whose promises stay open until the test answers them, so
 * that saves can overtake a request on its way. The session flag stands for the account and can
 * change between two steps.
 */
import { ListeningPlaces } from "./listening-places";

const place = (seconds: number, audioId = "a") => ({ documentId: "d", audioId, paragraphId: "p", seconds });
/**
 * Promise callbacks run before setImmediate, so the queue has moved on by then.
 */
const settled = () => new Promise(setImmediate);

function setUp() {
  const sent: { seconds: number; answer: (failure?: Error) => void }[] = [];
  const session = { isSame: true };
  const places = new ListeningPlaces({
    send: ({ seconds }) =>
      new Promise((resolve, reject) => {
        sent.push({ seconds, answer: (failure) => (failure ? reject(failure) : resolve(undefined)) });
      }),
    isSameAccount: () => session.isSame,
  });
  const answer = async (failure?: Error) => {
    sent.at(-1)?.answer(failure);
    await settled();
  };
  const hasFailed = () => places.getState().failed.size > 0;
  return { places, hasFailed, session, answer, sent: () => sent.map(({ seconds }) => seconds) };
}

test("one place is on its way at a time, and an overtaken one is never sent", async () => {
  const { places, hasFailed, answer, sent } = setUp();
  for (const seconds of [5, 10, 15]) places.save(place(seconds));
  await settled();
  expect(sent()).toEqual([15]);
  places.save(place(20));
  places.save(place(25));
  // The failure of 15 is ignored because 25 is newest by now; 20 is skipped for the same reason.
  await answer(new Error("An older place no longer matters"));
  expect([sent(), hasFailed()]).toEqual([[15, 25], false]);
  await answer(new Error("Offline"));
  expect(hasFailed()).toBe(true);
  places.retry();
  await settled();
  await answer();
  expect([sent(), hasFailed()]).toEqual([[15, 25, 25], false]);
});

test("nothing is saved for whoever signs in next", async () => {
  const { places, session, answer, sent } = setUp();
  places.save(place(5));
  await settled();
  places.save(place(10));
  session.isSame = false;
  await answer();
  places.save(place(15));
  await settled();
  // 10 was recorded before the account changed but is not sent; 15 is not even recorded.
  expect([sent(), places.getState().latest.get("a")?.seconds]).toEqual([[5], 10]);
});
