/*
 * Runs the avatar upload with the file, the transfer and the server call mocked, while hashing,
 * naming and the time limit are real. The file and the slot are set up anew before each test, and
 * each upload test then decides how the transfer ends: accepted, refused or never. The last test
 * calls the naming function alone.
 */
import { sha256Hex } from "@/platform/digest";
import { putFile } from "@/platform/file-upload";
import { openLocalFile } from "@/platform/files";
import { trpcClient } from "../transport/procedure-client";
import { imageFileName, uploadMobileProfileAvatar } from "./image-upload";

jest.mock("@/platform/files", () => ({ openLocalFile: jest.fn() }));
jest.mock("@/platform/file-upload", () => ({ putFile: jest.fn() }));
jest.mock("../transport/procedure-client", () => ({
  trpcClient: { files: { createUpload: { mutate: jest.fn() } } },
}));

/**
 * Larger than one 2 MiB piece, so hashing has to join two pieces.
 */
const bytes = new Uint8Array(3_000_000).fill(7);
const image = { uri: "file:///a/me", name: "me", size: bytes.length, mimeType: "image/png" };
const close = jest.fn();

beforeEach(() => {
  close.mockClear();
  let at = 0;
  jest.mocked(openLocalFile).mockResolvedValue({
    size: bytes.length,
    type: "",
    read: async (length) => {
      // The position moves by the length asked for. The second read slices from 2,097,152 and gets
      // the remaining 902,848 bytes; the third starts past the end and gets none, which ends the
      // hashing loop.
      at += length;
      return bytes.slice(at - length, at);
    },
    close,
  });
  jest.mocked(trpcClient.files.createUpload.mutate).mockResolvedValue({
    uploadSignedUrl: "https://storage.test/slot",
    checksumSha256: "checksum",
    file: { path: "generic-files/fil_1/x.png" },
    publicUrl: "https://media.test/x.png",
  });
});

test("a picture goes to the slot that the server gives for its digest", async () => {
  jest.mocked(putFile).mockResolvedValue(200);
  await expect(uploadMobileProfileAvatar(image)).resolves.toEqual({
    objectKey: "generic-files/fil_1/x.png",
    publicUrl: "https://media.test/x.png",
  });
  expect(trpcClient.files.createUpload.mutate).toHaveBeenCalledWith({
    fileHash: sha256Hex(bytes),
    fileName: "me.png",
    fileSize: bytes.length,
  });
  // The fourth argument, which holds the abort signal, is left out of the comparison.
  expect(jest.mocked(putFile).mock.lastCall?.slice(0, 3)).toEqual([
    image.uri,
    "https://storage.test/slot",
    { "cache-control": "public, max-age=31536000, immutable", "x-amz-checksum-sha256": "checksum" },
  ]);
  expect(close).toHaveBeenCalledTimes(1);
});

test("a refused transfer is an error", async () => {
  jest.mocked(putFile).mockResolvedValue(403);
  await expect(uploadMobileProfileAvatar(image)).rejects.toThrow("图片上传失败（HTTP 403）。");
});

test("a transfer that a dead network holds up is given up", async () => {
  jest.useFakeTimers();
  jest.mocked(putFile).mockReturnValue(new Promise(() => {}));
  // Attached before the clock moves, so that the rejection already has a handler when it comes.
  const end = expect(uploadMobileProfileAvatar(image)).rejects.toThrow("服务器没有及时回应。");
  // Well past the transfer limit of 120 s. The async form lets promises run between timers, which
  // the steps before the transfer need.
  await jest.advanceTimersByTimeAsync(180_000);
  await end;
  expect(jest.mocked(putFile).mock.lastCall?.[3]?.signal?.aborted).toBe(true);
  jest.useRealTimers();
});

test("the name gets an ending only where it has none of a picture", () => {
  expect(imageFileName({ name: "A.JPEG", mimeType: "image/png" })).toBe("A.JPEG");
  // A dot alone is no picture ending, so the one for the MIME type is added.
  expect(imageFileName({ name: "v1.2", mimeType: "image/webp" })).toBe("v1.2.webp");
  expect(() => imageFileName({ name: "photo" })).toThrow("请选择 JPG、PNG、GIF 或 WebP 图片。");
});
