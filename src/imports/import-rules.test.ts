/*
 * Pins the rules of importing with inputs and their expected results: which files pass, which
 * links name a video, how a link is found in shared text, when a stored receipt is whole, and how
 * sizes read. A refusal is expected by its exact words, so a change of copy fails here as well.
 */
import { formatFileSize } from "./file-size";
import { readLocalImportReceipt } from "./import-receipt";
import {
  canonicalizeSource,
  isBilibiliImportUrl,
  isYoutubeImportUrl,
  linkIn,
  stableHash,
} from "./source-rules";
import { localUploadLimitBytes, validateLocalImportFile } from "./upload-rules";

/**
 * Turns a refusal into its message, so one table can expect either a kind or an error.
 */
const verdict = (name: string, size: number, mimeType?: string) => {
  try {
    return validateLocalImportFile({ name, size, mimeType });
  } catch (error) {
    return (error as Error).message;
  }
};

// The rows also fix the order of the checks: an empty PDF is refused as a PDF, not as empty. A
// file of exactly the limit passes, and one byte more does not.
test.each([
  ["Lecture.MP4", 1, undefined, "media"],
  ["notes.md", 1, "text/plain; charset=utf-8", "document"],
  ["book.epub", 1, "application/octet-stream", "document"],
  ["novel.kepub.epub", 1, "application/x-kobo-epub+zip", "document"],
  ["book.epub", 1, "application/pdf", "文件类型与扩展名不一致。"],
  ["paper.pdf", 0, undefined, "移动端暂不支持导入 PDF。"],
  ["archive.zip", 1, undefined, "Unsupported local import file type."],
  ["film.mov", 0, undefined, "文件为空或大小不可用，请重新选择。"],
  ["film.mov", localUploadLimitBytes("media"), undefined, "media"],
  ["film.mov", localUploadLimitBytes("media") + 1, undefined, "文件超过 500 MB 上限。"],
  ["book.fb2", localUploadLimitBytes("document") + 1, undefined, "文件超过 100 MB 上限。"],
])("the file %s of %d bytes and type %s: %s", (name, size, mimeType, expected) => {
  expect(verdict(name, size, mimeType)).toBe(expected);
});

const video = "BV1xx411c7mD";
// An id of `undefined` means that the link must be refused. Without `p` the part is 1, hence
// `:p1`; port 443 is the default of https and does no harm, while 8080 does.
test.each([
  [`https://m.bilibili.com/video/${video}?p=2&spm=x`, `${video}:p2`],
  [`https://bilibili.com:443/video/${video}/`, `${video}:p1`],
  [`https://www.bilibili.com/video/${video}?p=02`, undefined],
  [`https://www.bilibili.com/video/${video}?p=1&p=2`, undefined],
  [`https://www.bilibili.com:8080/video/${video}`, undefined],
  [`https://me@www.bilibili.com/video/${video}`, undefined],
  ["https://b23.tv/abc", undefined],
  [`https://www.bilibili.com/video/${video} https://www.bilibili.com/video/${video}`, undefined],
])("the link %s names %s", (sourceUrl, id) => {
  expect(isBilibiliImportUrl(sourceUrl)).toBe(id !== undefined);
  if (id) expect(canonicalizeSource({ sourceType: "bilibili", sourceUrl }).sourceExternalId).toBe(id);
});

const film = "https://www.youtube.com/watch?v=dQw4w9WgXcQ";
// Punctuation and text around a link are cut off, but the bracket inside `#a_(b)` stays. Two links
// give an empty string, even when they are the same.
test.each([
  [`推荐这个（${film}）。`, film],
  [`${film}看看吧`, film],
  [`Look (${film}), it's great`, film],
  [`“${film}.”`, film],
  [`${film}&t=3#a_(b)!`, `${film}&t=3#a_(b)`],
  [`${film}&list=%E7%94%B5_-`, `${film}&list=%E7%94%B5_-`],
  [` youtu.be/${video} `, `youtu.be/${video}`],
  [`${film}，${film}`, ""],
])("the link in %j is %j", (text, link) => {
  expect(linkIn(text)).toBe(link);
});

test("every way to write a video's address is the same video", () => {
  const links = [
    "youtu.be/dQw4w9WgXcQ?t=3",
    "m.youtube.com/shorts/dQw4w9WgXcQ",
    "youtube.com/watch?v=dQw4w9WgXcQ",
  ];
  const sources = links.map((link) =>
    canonicalizeSource({ sourceType: "youtube", sourceUrl: `https://${link}` }),
  );
  expect(new Set(sources.map(({ sourceUrl }) => sourceUrl))).toEqual(
    new Set(["https://www.youtube.com/watch?v=dQw4w9WgXcQ"]),
  );
  // The host is enough here: no video has to be named.
  expect(isYoutubeImportUrl(" https://studio.youtube.com/x ")).toBe(true);
  expect(isYoutubeImportUrl("ftp://youtube.com/x")).toBe(false);
  expect(isYoutubeImportUrl("https://youtu.be/dQw4w9WgXcQ https://youtu.be/abcdefghijk")).toBe(false);
  expect([stableHash(""), stableHash("abc")]).toEqual(["45h", "375fut"]);
});

test("a receipt that is not whole counts as a mere name", () => {
  const receipt = {
    version: 1,
    kind: "media",
    objectKey: "local-import-sources/a.mp3",
    fileName: "a.mp3",
    fileSize: 3,
    contentType: "audio/mpeg",
    fileHash: "a".repeat(64),
    documentType: "book",
  };
  expect(readLocalImportReceipt(JSON.stringify(receipt))).toEqual(receipt);
  // Capitals fail the pattern of the hash, so the whole JSON text is taken for a file name.
  const spoilt = JSON.stringify({ ...receipt, fileHash: "A".repeat(64) });
  expect(readLocalImportReceipt(spoilt)).toEqual({ fileName: spoilt });
  expect(readLocalImportReceipt("My film.mp4")).toEqual({ fileName: "My film.mp4" });
});

test("sizes are written for people", () => {
  // 300 bytes would round to 0 KB and are raised to 1; 1536 / 1024 is 1.5, which rounds to 2.
  expect([undefined, 300, 1536, 2.5 * 1024 * 1024].map((size) => formatFileSize(size))).toEqual([
    "大小未知",
    "1 KB",
    "2 KB",
    "2.5 MB",
  ]);
  expect(formatFileSize(2.5 * 1024 * 1024, "de-DE")).toBe("2,5 MB");
});
