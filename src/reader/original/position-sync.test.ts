/*
 * Runs `PositionSync` on fake timers against a `send` that each test chooses: one that answers,
 * fails, hangs or reports a conflict. `createSync` supplies a small queue that notes what is
 * staged, and `read` plays a reader arriving at a percentage. The tests then look at the state, at
 * `waiting` and at the order of the sent positions.
 */
import type { DocumentProgressItem } from "@/progress/media-progress-item";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { PositionSync } from "./position-sync";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function createSync(send: (position: DocumentProgressItem) => Promise<{ percent: number }>) {
  const session: ReaderProgressSession = { updatedAt: null };
  const staged: number[] = [];
  const sync = new PositionSync({
    documentId: "doc_1",
    ownerId: "usr_1",
    session,
    send,
    onSaved: jest.fn(),
    queue: {
      // Refuses once the session is in conflict, which makes `take` return before it sets a timer.
      stage(_owner, { percent }) {
        if (!session.conflicted) staged.push(percent);
        return !session.conflicted;
      },
      // Calls straight through, so what `send` throws reaches the sync unchanged.
      save: (_owner, _document, save) => save(),
    },
  });
  const locator = { kind: "epub" as const, contentChecksum: "a".repeat(64), cfi: "epubcfi(/6/2!/4)" };
  return {
    sync,
    session,
    staged,
    read: (percent: number) => sync.take({ locator, fraction: percent / 100 }),
  };
}

test("each place is kept, and the last of a burst is sent", async () => {
  const send = jest.fn(async ({ percent }: DocumentProgressItem) => ({ percent }));
  const { sync, staged, read } = createSync(send);
  // Places come at 0, 500 and 1,000 ms, each restarting the 600 ms delay. At 1,500 ms nothing has
  // been sent; the last 100 ms bring it to 1,600, when 3 goes out alone.
  for (const percent of [1, 2, 3]) {
    read(percent);
    await jest.advanceTimersByTimeAsync(500);
  }
  expect(sync.getState()).toEqual({ unsynced: true });
  await jest.advanceTimersByTimeAsync(100);
  expect(staged).toEqual([1, 2, 3]);
  expect(send.mock.calls.map(([{ percent }]) => percent)).toEqual([3]);
  expect(sync.getState().unsynced).toBe(false);
});

test("a place that could not be sent waits for the next try, unless the reader has moved on", async () => {
  const send = jest.fn(async ({ percent }: DocumentProgressItem) => ({ percent }));
  send.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  const { sync, read } = createSync(send);
  read(1);
  // Saving at once also clears the delay, so no timer sends the same place again.
  await sync.save();
  expect(sync.getState()).toEqual({ unsynced: true, error: "检查网络后重试。" });
  expect(sync.waiting?.percent).toBe(1);

  // The reader moves to 2 while 1 is on its way. When that fails, the newer place must win over
  // the one being sent, so 1 is not tried a third time.
  send.mockImplementationOnce(async () => {
    read(2);
    throw new Error("Lost");
  });
  await sync.save();
  expect(sync.waiting?.percent).toBe(2);
  await sync.save();
  expect(send.mock.calls.map(([{ percent }]) => percent)).toEqual([1, 1, 2]);
  expect(sync.getState()).toEqual({ unsynced: false, error: undefined });
});

test("a book that another device has deleted holds nobody back", async () => {
  const { sync, read } = createSync(async () => {
    // The code in `data` is what marks the book as gone; other failures keep the place waiting.
    throw Object.assign(new Error("No such book"), { data: { code: "NOT_FOUND" } });
  });
  read(1);
  await sync.save();
  expect(sync.getState()).toMatchObject({ unsynced: false, error: expect.stringContaining("No such book") });
  expect(sync.waiting).toBeUndefined();
});

test("an answer that does not come is not waited for without end", async () => {
  const { sync, read } = createSync(() => new Promise(() => {}));
  read(1);
  // The delay passes and the sending has hung for five seconds: the place has left `pending`, and
  // `waiting` still finds it in `sending`.
  await jest.advanceTimersByTimeAsync(600 + 5_000);
  expect(sync.waiting?.percent).toBe(1);
  // Twelve seconds after sending began, the deadline has passed and the place is back in
  // `pending`.
  await jest.advanceTimersByTimeAsync(7_000);
  expect(sync.getState().error).toBe("服务器没有及时回应。");
  expect(sync.waiting?.percent).toBe(1);
});

test("after a conflict nothing is kept or sent any more, and nothing holds the reader back", async () => {
  const { sync, session, staged, read } = createSync(async ({ percent }) => {
    // The conflict turns up while the first place is being sent, so 1 was staged before it and 2
    // is refused after it.
    session.conflicted = true;
    return { percent };
  });
  read(1);
  await sync.save();
  expect(sync.getState()).toEqual({ unsynced: false, error: expect.stringContaining("其他设备") });
  read(2);
  expect(staged).toEqual([1]);
  expect(sync.waiting).toBeUndefined();
});
