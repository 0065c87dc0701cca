/*
 * Runs `LocalFileImport` against an in-memory store and stubbed services, to check what it submits
 * and what it remembers. `started` builds an instance on a stored note and waits until that has
 * been read; the tests then adopt or choose a file, submit it, and look at the state, the store
 * and the calls. The note is central: it is written before an upload, and stays for as long as the
 * outcome is uncertain.
 */
import {
  type LocalImportReceipt,
  LocalImportSubmissionUnknown,
  localImportReceiptKey,
} from "./import-receipt";
import { LocalFileImport, type LocalFileImportServices } from "./local-file-import";
import { SubmissionLock } from "./submission-lock";

const key = localImportReceiptKey("me");
const file = { uri: "file:///talk.mp3", name: "talk.mp3", size: 3 };
const receipt: LocalImportReceipt = {
  version: 1,
  kind: "media",
  objectKey: "local-import-sources/1.mp3",
  fileName: file.name,
  fileSize: 3,
  contentType: "audio/mpeg",
  fileHash: "a".repeat(64),
  documentType: "book",
};

const outcome = { kind: "media" as const, result: null, fileHash: receipt.fileHash, fileName: file.name };

/**
 * A timer fires after the promise callbacks already queued, so work that nobody awaits, such as
 * the status check, can finish.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 0));

/** The import as it stands after the app has started with what was stored. */
async function started(stored: string | null, services: Partial<LocalFileImportServices> = {}) {
  const items = new Map(stored === null ? [] : [[key, stored]]);
  // Never calls `onReadyToFinalize`, so with this stub the note stays a mere file name.
  const upload = jest.fn(async () => outcome);
  const files = new LocalFileImport({
    userId: "me",
    lock: new SubmissionLock(),
    store: {
      getItem: async (name) => items.get(name) ?? null,
      setItem: async (name, value) => void items.set(name, value),
      removeItems: async (names) => names.forEach((name) => void items.delete(name)),
    },
    upload,
    readStatus: async () => "pending",
    resume: async () => "submitted",
    refreshTasks: () => {},
    takeCopy: async () => ({ staging: "copy", uri: "file:///copy/file.mp3", size: 3 }),
    removeStaging: async () => {},
    ...services,
  });
  // Needed before any `submit`, which returns at once while `receiptRead` is false.
  await files.readReceipt();
  await settled();
  return { files, items, upload };
}

/**
 * Plays an upload that was finished and noted, but whose submission got no answer.
 */
const lostReply: LocalFileImportServices["upload"] = async ({ onReadyToFinalize }) => {
  await onReadyToFinalize?.(receipt);
  throw new LocalImportSubmissionUnknown(file.name, new Error("no answer"));
};

test("after a lost reply nothing is uploaded until the server has told what became of it", async () => {
  let answer = (_status: string) => {};
  const readStatus = () => new Promise<string>((resolve) => (answer = resolve));
  const { files, items } = await started(null, { upload: jest.fn(lostReply), readStatus });
  files.adopt(file);
  await files.submit();
  // Turned away because `uncertain` is set by now.
  await files.submit();
  expect(files.getState()).toMatchObject({ uploading: false, uncertain: receipt });
  // The full receipt has replaced the file name that was stored before the upload.
  expect(JSON.parse(items.get(key) ?? "")).toEqual(receipt);
  answer("submitted");
  await settled();
  expect(files.getState()).toMatchObject({ uncertain: null, file: undefined, message: "" });
  expect(items.size).toBe(0);
});

test("while a file is submitted, neither a quick second press nor another source submits anything", async () => {
  const lock = new SubmissionLock();
  const { files, upload } = await started(null, { lock });
  const submitLink = jest.fn(async () => {});
  files.adopt(file);
  const submission = files.submit();
  // The second `submit` passes the checks on the state, which do not look at `uploading`; it is
  // the lock that stops it.
  await Promise.all([files.submit(), lock.run("youtube", submitLink)]);
  await submission;
  expect([upload.mock.calls.length, submitLink.mock.calls.length]).toEqual([1, 0]);
  await lock.run("youtube", submitLink);
  expect(submitLink).toHaveBeenCalledTimes(1);
});

test("an upload that an earlier run left behind is submitted on request only", async () => {
  const refusal = Object.assign(new Error("Paused"), {
    data: { code: "PAYMENT_REQUIRED", appErrorCode: "CREDITS_PAUSED" },
  });
  // The refusal is used up by the first call; later calls are answered with `submitted`.
  const resume = jest.fn(async () => "submitted").mockRejectedValueOnce(refusal);
  const { files, items, upload } = await started(JSON.stringify(receipt), { resume });
  // The server's `pending` makes the upload resumable, yet nothing resumes it unasked.
  expect(files.getState()).toMatchObject({ resumable: true, checkedKey: receipt.objectKey });
  expect(resume).not.toHaveBeenCalled();
  await files.check(true);
  expect(files.getState()).toMatchObject({ resumable: true, message: "AI 生成暂时暂停" });
  await files.check(true);
  expect([resume.mock.calls.length, upload.mock.calls.length, items.size]).toEqual([2, 0, 0]);
});

test("a mere name blocks new uploads until the learner gives it up", async () => {
  // This is not JSON, so it is read as a file name without a receipt.
  const { files, items, upload } = await started("film.mp4");
  files.adopt(file);
  await files.submit();
  expect(upload).not.toHaveBeenCalled();
  expect(await files.forget()).toBe(true);
  // `forget` has dropped the chosen file along with the note, so it must be adopted again.
  files.adopt(file);
  await files.submit();
  expect([upload.mock.calls.length, items.size]).toEqual([1, 0]);
});

test("a failure is shown and leaves no note behind; without a note nothing is uploaded", async () => {
  const fail = async () => Promise.reject(new Error("空间不足。"));
  const failed = await started(null, { upload: fail });
  failed.files.adopt(file);
  await failed.files.submit();
  expect(failed.files.getState()).toMatchObject({ file, message: "空间不足。", uploading: false });
  expect(failed.items.size).toBe(0);

  // Reading works and finds nothing, so `submit` gets as far as writing the note, and only that
  // fails.
  const store = { getItem: async () => null, setItem: fail, removeItems: async () => {} };
  const unwritten = await started(null, { store });
  unwritten.files.adopt(file);
  await unwritten.files.submit();
  expect(unwritten.files.getState().message).toBe("提交记录保存失败，请重试；文件尚未上传。");
  expect(unwritten.upload).not.toHaveBeenCalled();
});

test("a chosen file is imported once its copy is there, which goes with it, and gives way to a later choice", async () => {
  const removeStaging = jest.fn(async () => {});
  const { files, upload } = await started(null, { removeStaging });
  // Not every app tells the size.
  await files.choose({ uri: "content://drive/7", name: "Talk [1080p].mp3" });
  await files.submit();
  // Address and size come from the copy, the name from the file chosen.
  const asset = { uri: "file:///copy/file.mp3", name: "Talk [1080p].mp3", size: 3 };
  expect(upload).toHaveBeenCalledWith(expect.objectContaining({ asset }));
  expect(removeStaging).toHaveBeenCalledWith("copy");

  files.adopt(file);
  const choosing = files.choose({ uri: "content://drive/8", name: "other.mp3" });
  // Does nothing while the copy is under way, although the file adopted before is still in the
  // state.
  void files.submit();
  // Adopting raises the count of choices, so the copy that arrives later is no longer current.
  files.adopt(file);
  expect(files.getState()).toMatchObject({ file, copying: false });
  await choosing;
  expect(upload).toHaveBeenCalledTimes(1);
  expect(files.getState()).toMatchObject({ file, copying: false });
  // One copy went after its import, the other because it came too late.
  expect(removeStaging).toHaveBeenCalledTimes(2);
});
