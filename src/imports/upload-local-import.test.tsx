/*
 * Runs the whole upload of a local file against a fake server, a fake file and a fake storage
 * call. The tests vary what each of these answers, or abort at a chosen moment, and then look at
 * two things: the error the caller gets, and whether the reserved place was given back. Since the
 * fake discard never settles, an upload that waited for it would hang its test.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, refusedWith } from "@/server/data/fake-server";
import { LocalImportSubmissionUnknown } from "./import-receipt";
import { uploadLocalImport } from "./upload-local-import";

const mebibyte = 1024 * 1024;
const mockPut = jest.fn();
// Jest lifts this call above the constants, so mockPut is wrapped in a function and looked up only
// when a file is put.
jest.mock("@/platform/file-upload", () => ({ putFile: (...call: unknown[]) => mockPut(...call) }));
jest.mock("@/platform/files", () => ({
  // Hands out 2, 2 and 1 MiB and then empty pieces, which adds up to the stated 5 MiB. The sizes
  // are written out because a lifted mock factory may not use the constant mebibyte.
  openLocalFile: async () => {
    const pieces = [2, 2, 1].map((size) => new Uint8Array(size * 1024 * 1024));
    return { size: 5 * 1024 * 1024, read: async () => pieces.shift() ?? new Uint8Array(), close: () => {} };
  },
}));

const asset = { uri: "file:///talk.mp3", name: "talk.mp3", size: 5 * mebibyte };
const place = {
  objectKey: "local-import-sources/1.mp3",
  contentType: "audio/mpeg",
  checksumSha256: "sum",
  cacheControl: "no-store",
  uploadSignedUrl: "https://storage/1",
};

function server(submit: () => unknown, reservation: object = place) {
  const calls = fakeServer({
    "files.createMyMediaUpload": () => reservation,
    "episodeImports.createMineLocal": submit,
    // What ended the upload holds this up as well.
    "files.discardMyMediaUpload": () => new Promise(() => {}),
  });
  const discards = () => calls.filter(({ path }) => path === "files.discardMyMediaUpload").length;
  // The upload rejects without waiting for its discard, so the call is polled for.
  return { calls, discards, discarded: () => waitFor(() => expect(discards()).toBe(1)) };
}

beforeEach(() => {
  mockPut.mockReset().mockResolvedValue(200);
});

test("a file is hashed piece by piece, uploaded as it was reserved, and submitted once", async () => {
  const { calls } = server(() => ({ id: "1" }));
  mockPut.mockImplementation(async (_uri, _address, _headers, { onProgress }) => {
    onProgress(0.5);
    onProgress(1);
    return 200;
  });
  const percents: number[] = [];
  await uploadLocalImport({ asset, onProgress: ({ percent }) => percents.push(percent) });
  // Hashing gives 2/5, 4/5 and 5/5 of 40. The upload starts at 40, its half adds 27.5 rounded to
  // 28, and its end makes 95. The submission reports 95 before and 100 after.
  expect(percents).toEqual([16, 32, 40, 40, 68, 95, 95, 100]);
  expect(mockPut.mock.calls[0].slice(0, 3)).toEqual([
    asset.uri,
    place.uploadSignedUrl,
    { "cache-control": "no-store", "content-type": "audio/mpeg", "x-amz-checksum-sha256": "sum" },
  ]);
  expect(calls.map(({ path }) => path)).toEqual([
    "files.createMyMediaUpload",
    "episodeImports.createMineLocal",
  ]);
});

test("a refused file gives its place back, and one whose fate is unknown keeps it", async () => {
  const refused = server(() => {
    throw refusedWith("FORBIDDEN");
  });
  await expect(uploadLocalImport({ asset })).rejects.toThrow("FORBIDDEN");
  await refused.discarded();

  const unknown = server(() => {
    // It may wait there for credits.
    throw refusedWith("PAYMENT_REQUIRED");
  });
  await expect(uploadLocalImport({ asset })).rejects.toBeInstanceOf(LocalImportSubmissionUnknown);
  expect(unknown.discards()).toBe(0);
});

test("whatever ends the upload gives the place back", async () => {
  mockPut.mockResolvedValueOnce(403);
  const refused = server(() => null);
  await expect(uploadLocalImport({ asset })).rejects.toThrow("Local file upload failed with HTTP 403.");
  await refused.discarded();

  const controller = new AbortController();
  // Storage fails with its own words after the abort, yet the caller must see the common cancel
  // message.
  mockPut.mockImplementationOnce(async () => {
    controller.abort();
    throw new Error("cancelled in the system's words");
  });
  const left = server(() => null);
  await expect(uploadLocalImport({ asset, signal: controller.signal })).rejects.toThrow("Request cancelled");
  await left.discarded();

  // After the last byte, while the receipt is being written: what is not submitted costs nothing.
  const leaving = new AbortController();
  const uploaded = server(() => null);
  // Aborts inside the callback itself, so only the check that follows it can still stop the
  // submission.
  const onReadyToFinalize = () => leaving.abort();
  await expect(uploadLocalImport({ asset, signal: leaving.signal, onReadyToFinalize })).rejects.toThrow(
    "Request cancelled",
  );
  await uploaded.discarded();

  // Forgets the earlier puts, so that the last expectation counts this upload alone.
  mockPut.mockClear();
  const unchecked = server(() => null, { ...place, checksumSha256: null });
  await expect(uploadLocalImport({ asset })).rejects.toThrow("上传校验值不可用。");
  await unchecked.discarded();
  expect(mockPut).not.toHaveBeenCalled();
});

test("who leaves before there is a place gives it back once it comes", async () => {
  const controller = new AbortController();
  let reserve = (_place: object) => {};
  // The test holds the reservation's resolve function and so decides when the place arrives.
  const { calls, discarded } = server(() => null, new Promise<object>((resolve) => (reserve = resolve)));
  const upload = uploadLocalImport({ asset, signal: controller.signal });
  // Aborting before the request is out would end the upload during hashing, with no place to give
  // back.
  await waitFor(() => expect(calls).toHaveLength(1));
  controller.abort();
  await expect(upload).rejects.toThrow("Request cancelled");
  reserve(place);
  await discarded();
});
