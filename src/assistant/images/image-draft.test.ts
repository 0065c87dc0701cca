/*
 * Tests the image draft against a fake server whose uploads stay open until the test ends them.
 * The setup records what the server keeps, which device copies are deleted and which errors are
 * reported, and the tests compare these records after removing, leaving, retrying, sending and
 * restoring. Ids count up from "1", so a test can name a picture before its upload has ended.
 */
import type { ZavAttachment } from "../records/attachments";
import { createMobileZavImageDraft } from "./image-draft";
import { UnansweredUpload } from "./upload-image";

const picture = { uri: "file:///a.png", name: "a.png", mediaType: "image/png", size: 12 };
/**
 * An immediate runs after the promise callbacks that are waiting, so the draft's chains of then
 * and finally get through before the test looks.
 */
const settled = () => new Promise((resolve) => setImmediate(resolve));

/** A draft whose server keeps a picture once for each name, and answers when the test says so. */
function setUpDraft() {
  const kept = new Set<string>();
  // One entry for each call of upload, not for each picture: a retry, or the question after a lost
  // answer, adds the next.
  const uploads: { arrive: () => void; loseAnswer: () => void }[] = [];
  const reported: string[] = [];
  /** Pictures whose copy on the device is deleted. */
  const forgotten: string[] = [];
  let ids = 0;
  const draft = createMobileZavImageDraft({
    createId: () => `${++ids}`,
    reportError: (error) => reported.push(String(error)),
    remove: async (id) => kept.delete(id),
    deleteLocalCopy: (uri) => forgotten.push(uri),
    upload: ({ uri }, id) =>
      new Promise<ZavAttachment>((resolve, reject) => {
        const arrive = () => {
          // Makes a copy that was deleted too soon show up: an upload that still needed the file
          // fails here.
          if (forgotten.includes(uri)) return reject(new Error("There is no such file"));
          kept.add(id);
          resolve({ id, filename: "a.png", mediaType: "image/png", size: 12 });
        };
        // The server has the picture, but the draft hears only of a failure. To remove it, the
        // draft must upload again under the same id and learn what to delete.
        const loseAnswer = () => {
          kept.add(id);
          reject(new UnansweredUpload("No answer"));
        };
        uploads.push({ arrive, loseAnswer });
      }),
  });
  return { draft, kept, uploads, reported, forgotten };
}
type Draft = ReturnType<typeof setUpDraft>;

const leaving: [string, (setUp: Draft) => unknown][] = [
  ["removed", ({ draft }) => draft.remove("1")],
  ["left", ({ draft }) => draft.dispose()],
];
const endings: [string, (setUp: Draft) => unknown][] = [
  ["arrives", ({ uploads }) => uploads[0]?.arrive()],
  ["loses its answer", ({ uploads }) => uploads[0]?.loseAnswer()],
];

// Two ways of leaving and two endings, each pair in both orders, make eight cases.
test.each(
  leaving.flatMap(([how, leave]) =>
    endings.flatMap(([what, end]) => [
      [`${how} before its upload ${what}`, leave, end] as const,
      [`${how} after its upload ${what}`, end, leave] as const,
    ]),
  ),
)("a picture that is %s leaves nothing, here or at the server", async (_, first, second) => {
  const setUp = setUpDraft();
  const { draft, kept, uploads, forgotten } = setUp;
  draft.add([picture]);
  first(setUp);
  await settled();
  second(setUp);
  await settled();
  // The question for a lost answer.
  uploads[1]?.arrive();
  // Lets the second answer lead to the removal at the server and then to the deletion of the
  // device copy.
  await settled();
  expect([...kept]).toEqual([]);
  expect(forgotten).toEqual([picture.uri]);
  expect(draft.getSnapshot()).toEqual([]);
});

test("a picture whose answer was lost is the same one after the retry, and goes with the question", async () => {
  const { draft, kept, uploads, forgotten } = setUpDraft();
  draft.add([picture]);
  uploads[0]?.loseAnswer();
  await settled();
  expect(draft.attachments).toThrow("Wait for uploads or retry failed images.");
  draft.retry("1");
  uploads[1]?.arrive();
  await settled();
  expect(draft.attachments()).toMatchObject([{ id: "1" }]);
  draft.release();
  // A released picture keeps its device copy until its question is known to have got through,
  // since it may have to come back.
  expect(forgotten).toEqual([]);
  draft.confirmSent();
  expect(forgotten).toEqual([picture.uri]);
  draft.dispose();
  await settled();
  // The draft was already empty when it was disposed of, so the sent picture stays at the server,
  // and its device copy isn't deleted twice.
  expect([...kept]).toEqual(["1"]);
  expect(forgotten).toEqual([picture.uri]);
});

test("a picture comes back as long as its question never got through", async () => {
  const { draft, kept, uploads, forgotten } = setUpDraft();
  draft.add([picture]);
  uploads[0]?.arrive();
  await settled();
  const sent = draft.attachments();
  draft.release();
  draft.restoreUnsent(sent);
  draft.release();
  draft.release(sent);
  // Both ways back have been used by now: restoreUnsent, and a release that names the unsent
  // attachments.
  expect([draft.attachments(), forgotten]).toEqual([sent, []]);
  draft.release();
  draft.release();
  // The first release moves the picture into the last question. The second names nothing unsent,
  // so that question counts as through and the copy goes.
  expect([draft.attachments(), forgotten]).toEqual([[], [picture.uri]]);
  expect([...kept]).toEqual(["1"]);
});

test("four pictures of the right kind and size are taken, and the learner hears why others are not", () => {
  const { draft, reported, forgotten } = setUpDraft();
  // 5 × 1024 × 1024 bytes: one picture has exactly this size and is taken, another has one byte
  // more and is not.
  const limit = 5_242_880;
  draft.add([
    { ...picture, uri: "heic", mediaType: "image/heic" },
    { ...picture, uri: "large", size: limit + 1 },
    { ...picture, uri: "empty", size: 0 },
    { ...picture, size: limit },
  ]);
  draft.add(["1", "2", "3", "4", "5"].map((uri) => ({ ...picture, uri })));
  // One picture is left from the first call, so "1", "2" and "3" fill the four places. "4" ends
  // the loop with a single report, yet the copies of "4" and "5" are both deleted.
  expect(draft.getSnapshot()).toHaveLength(4);
  expect(forgotten).toEqual(["heic", "large", "empty", "4", "5"]);
  expect(reported).toEqual([
    expect.stringContaining("Choose JPEG, PNG, WebP or GIF."),
    expect.stringContaining("Each image must be at most 5 MiB."),
    expect.stringContaining("Each image must be at most 5 MiB."),
    expect.stringContaining("At most four images per question."),
  ]);
});
