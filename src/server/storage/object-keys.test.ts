/*
 * Pins the shapes of storage keys from both sides: accepted keys must also survive the way to a
 * public URL and back, and refused ones must fail at the expected check. The other tests cover
 * addresses that are kept as external, and builders whose parts would break the shape of the
 * finished key.
 */
import {
  assetReferenceFromUrl,
  documentAssetObjectKey,
  documentImportSourceObjectKey,
  isStorageObjectKey,
  managedObjectKeyFromUrl,
  normalizeStorageObjectKey,
  publicObjectUrl,
  storageExtension,
} from "./object-keys";

/**
 * 64 hex digits, as long as a SHA-256; the half has the 32 of an upload id.
 */
const sum = "0123456789abcdef".repeat(4);
const half = sum.slice(32);

test.each([
  `episode-derived/epi_1/segmentation/jrn_2/${sum}/captions.srt`,
  `episode-derived/epi_1/source-subtitles/${sum}/${sum}/captions.vtt`,
  `episode-derived/epi_1/imports/eim_2/covers/${sum}.jpg`,
  `episode-derived/epi_1/transcripts/trj_2/${sum}/alignment.json`,
  `episode-derived/epi_1/subtitle-translations/${sum}/japanese/model:v1/${sum}/captions.vtt`,
  `document-derived/doc_1/translation-plans/jrn_2/${sum}.json`,
  `document-derived/doc_1/translation-checkpoints/dct_2/${sum}.json`,
  `document-derived/doc_1/ebook/objects/${sum}.epub`,
  `document-derived/doc_1/ebook/releases/${sum}.json`,
  `document-derived/doc_1/assets/${sum}.tar.gz`,
  `document-derived/doc_1/cues/${sum}/sections/12-sec_a1.json`,
  `document-derived/doc_1/translations/${sum}/zh-Hans/p:1/${sum}/manifest.v2.json`,
  `document-derived/doc_1/audio/${sum}/voice/${sum}/chunks/3.mp3`,
  `document-derived/doc_1/translated-pdf/chinese/${sum}/${sum}.pdf`,
  `dictionary-audio/provider/2024.1/${sum}.mp3`,
  `generic-files/fil_1/${sum}.bin`,
  `job-checkpoints/document-cue-translation/dct_1/${sum}.json`,
  `job-checkpoints/episode-subtitle-translation/stj_1/${sum}.json`,
  `job-checkpoints/any.job/job_1/batch-7.json`,
  `local-import-sources/${half}.mp4`,
  `document-import-sources/${half}.epub`,
])("%s is a key of ours, also by way of its public URL", (key) => {
  expect(normalizeStorageObjectKey(` ${key} `)).toBe(key);
  const url = publicObjectUrl("https://media.test/files//", key);
  // The two slashes that end the base become one, and a colon inside a segment, as in "model:v1",
  // is percent-encoded.
  expect(url).toBe(`https://media.test/files/${key.replaceAll(":", "%3A")}`);
  // The first base has another origin, so the search must go on to the second.
  expect(managedObjectKeyFromUrl(url, ["https://other.test", "https://media.test/files"])).toBe(key);
});

// "Invalid" comes from the check of the path segments, which runs first; "Unsupported" means that
// the path is well formed but fits no known shape. The line break in one key shows that nothing
// can follow a valid key on a second line.
test.each([
  [`document-derived/doc_1//assets/${sum}.jpg`, "Invalid"],
  [`/document-derived/doc_1/assets/${sum}.jpg`, "Invalid"],
  [`document-derived/../doc_1/assets/${sum}.jpg`, "Invalid"],
  [`document-derived\\doc_1/assets/${sum}.jpg`, "Invalid"],
  [`document-derived/doc_A/assets/${sum}.jpg`, "Unsupported"],
  [`document-derived/doc_1/assets/${sum.slice(1)}.jpg`, "Unsupported"],
  [`document-derived/doc_1/assets/${sum}.jpg\n/x`, "Unsupported"],
  [`episode-derived/epi_1/subtitle-translations/${sum}/german/m/${sum}/captions.vtt`, "Unsupported"],
])("%j is refused", (key, reason) => {
  expect(() => normalizeStorageObjectKey(key)).toThrow(`${reason} storage object key: ${key}`);
  expect(isStorageObjectKey(key)).toBe(false);
});

test("an address that is not ours is held as it is", () => {
  const bases = ["https://media.test"];
  const key = `generic-files/fil_1/${sum}.bin`;
  expect(assetReferenceFromUrl(`https://media.test/${key}`, bases)).toEqual({
    objectKey: key,
    externalUrl: null,
  });
  // The first address has a managed path, but its query would be lost in a key, so the whole
  // address is kept.
  for (const address of [`https://media.test/${key}?v=2`, `https://elsewhere.test/${key}`, "no address"]) {
    expect(assetReferenceFromUrl(` ${address} `, bases)).toEqual({ objectKey: null, externalUrl: address });
  }
  expect(assetReferenceFromUrl("  ", bases)).toEqual({ objectKey: null, externalUrl: null });
  expect(() => publicObjectUrl("https://media.test/?a", key)).toThrow("Invalid public media base URL");
});

test("keys are built from names, never past their shape", () => {
  const file = { documentId: "doc_1", checksum: sum, extension: "Cover.JPG" };
  expect(documentAssetObjectKey(file)).toBe(`document-derived/doc_1/assets/${sum}.jpg`);
  // The builder does not check the id itself: the slash adds a segment, and the finished key fits
  // no shape.
  expect(() => documentAssetObjectKey({ ...file, documentId: "doc_1/x" })).toThrow("Unsupported");
  // Stays whole here, where storageExtension would keep only "gz".
  expect(documentImportSourceObjectKey(half, "tar.GZ")).toBe(`document-import-sources/${half}.tar.gz`);
  expect(() => storageExtension("name.")).toThrow("Invalid storage extension: name.");
});
