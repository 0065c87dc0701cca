/** The names under which the server stores files. A key in any other shape is never taken for one of its own. */

export const immutablePublicCacheControl = "public, max-age=31536000, immutable";
export const transientObjectCacheControl = "no-store";

/** At most one of the two is set: a managed object, or any other address, held unchanged. */
export type AssetReference = { objectKey: string | null; externalUrl: string | null };

/**
 * Gives the source of a pattern, to be put into longer ones: id("epi") is "epi_[a-z0-9]+", which
 * "epi_1" fits and "epi_A" does not.
 */
const id = (prefix: string) => `${prefix}_[a-z0-9]+`;
const episode = id("epi");
const document = id("doc");
const anyId = "[a-z][a-z0-9]*_[a-z0-9]+";
const sha256 = "[0-9a-f]{64}";
const uploadId = "[0-9a-f]{32}";
/**
 * Runs of small letters and digits with a single dot or hyphen between them: "tar.gz" fits, ".gz"
 * and "tar..gz" do not.
 */
const extension = "[a-z0-9]+(?:[.-][a-z0-9]+)*";
/**
 * Has no slash, so a token stays within one segment. "." and ".." would fit; in a whole key the
 * segment check refuses them first.
 */
const token = "[A-Za-z0-9._:-]+";
const textArtifact = `(?:manifest\\.v2\\.json|sections/[0-9]+-${anyId}\\.json)`;

/**
 * Both anchors make the whole string count. Alternatives in a pattern need their own group, or
 * each anchor would bind only the outermost one. Without the "g" flag a shared expression keeps no
 * position between tests.
 */
const exactly = (pattern: string) => new RegExp(`^${pattern}$`);

const localImportSource = exactly(`local-import-sources/${uploadId}\\.${extension}`);
const documentImportSource = exactly(`document-import-sources/${uploadId}\\.${extension}`);

/**
 * The complete list of accepted shapes. A new kind of key needs an entry here before a builder can
 * return it or a public URL can be read back into it.
 */
const keyShapes = [
  localImportSource,
  documentImportSource,
  ...[
    `episode-derived/${episode}/segmentation/${id("jrn")}/${sha256}/captions\\.(?:vtt|srt)`,
    `episode-derived/${episode}/source-subtitles/${sha256}/${sha256}/captions\\.vtt`,
    `episode-derived/${episode}/imports/${id("eim")}/(?:video|audio|subtitles|covers)/${sha256}\\.${extension}`,
    `episode-derived/${episode}/transcripts/${id("trj")}/${sha256}/(?:manifest\\.v2\\.json|captions\\.vtt|captions\\.srt|raw-cues\\.vtt|alignment\\.json)`,
    `episode-derived/${episode}/subtitle-translations/${sha256}/(?:english|chinese|japanese)/${token}/${sha256}/captions\\.vtt`,
    `document-derived/${document}/translation-plans/${id("jrn")}/${sha256}\\.json`,
    `document-derived/${document}/translation-checkpoints/${id("dct")}/${sha256}\\.json`,
    `document-derived/${document}/ebook/(?:objects/${sha256}\\.(?:epub|json)|releases/${sha256}\\.json)`,
    `document-derived/${document}/assets/${sha256}\\.${extension}`,
    `document-derived/${document}/(?:source|cues)/${sha256}/${textArtifact}`,
    `document-derived/${document}/translations/${sha256}/${token}/${token}/${sha256}/${textArtifact}`,
    `document-derived/${document}/audio/${sha256}/${token}/${sha256}/(?:manifest\\.v2\\.json|chunks/[0-9]+\\.${extension})`,
    `document-derived/${document}/translated-pdf/chinese/${sha256}/${sha256}\\.pdf`,
    `dictionary-audio/${token}/${token}/${sha256}\\.${extension}`,
    `generic-files/${id("fil")}/${sha256}\\.${extension}`,
    `job-checkpoints/document-cue-translation/${id("dct")}/${sha256}\\.json`,
    `job-checkpoints/episode-subtitle-translation/${id("stj")}/${sha256}\\.json`,
    `job-checkpoints/${token}/${anyId}/(?:batch-[0-9]+\\.json|artifacts/${sha256}\\.${extension})`,
  ].map(exactly),
];

/** The key in normal form: trimmed, relative, without empty, "." or ".." segments and without backslashes. */
export function normalizeObjectKey(key: string) {
  const normal = key.trim();
  // A leading, trailing or doubled slash leaves an empty segment in the split, and so does an
  // empty key, so one comparison refuses them all.
  const isNormal = normal
    .split("/")
    .every((segment) => segment !== "" && segment !== "." && segment !== ".." && !segment.includes("\\"));
  if (!isNormal) throw new Error(`Invalid storage object key: ${key}`);
  return normal;
}

/**
 * The builders of whole keys below all end here, so a part that breaks the shape throws instead of
 * naming an object elsewhere.
 */
export function normalizeStorageObjectKey(key: string) {
  const normal = normalizeObjectKey(key);
  if (!keyShapes.some((shape) => shape.test(normal))) {
    throw new Error(`Unsupported storage object key: ${key}`);
  }
  return normal;
}

export function isStorageObjectKey(key: string) {
  try {
    normalizeStorageObjectKey(key);
    return true;
  } catch {
    return false;
  }
}

/**
 * Tests the key as it stands, while isStorageObjectKey trims first: a space around it gives false
 * here.
 */
export const isLocalImportSourceObjectKey = (key: string) => localImportSource.test(key);
export const isDocumentImportSourceObjectKey = (key: string) => documentImportSource.test(key);

/**
 * A key can hold only a path, so an address with any of these could not be rebuilt from one.
 */
const hasExtras = (url: URL) => Boolean(url.username || url.password || url.search || url.hash);

function parseBaseUrl(baseUrl: string) {
  const base = new URL(baseUrl);
  if (hasExtras(base)) throw new Error(`Invalid public media base URL: ${baseUrl}`);
  // Ends the path in exactly one slash. Without it, resolving a key against "/files" would replace
  // "files", and "/files2/x" would count as lying below "/files".
  base.pathname = `${base.pathname.replace(/\/+$/, "")}/`;
  return base;
}

export function publicObjectUrl(baseUrl: string, key: string) {
  const base = parseBaseUrl(baseUrl);
  // Encoded segment by segment, so that the slashes between them stay.
  const path = normalizeStorageObjectKey(key).split("/").map(encodeURIComponent).join("/");
  return new URL(path, base).href;
}

/** The managed object that a public URL below one of the bases names, or null. */
export function managedObjectKeyFromUrl(url: string, baseUrls: readonly string[]) {
  const address = URL.canParse(url) ? new URL(url) : null;
  if (!address || hasExtras(address)) return null;
  for (const baseUrl of baseUrls) {
    // Stands outside the try: a malformed base throws, while a malformed address only gives null.
    const base = parseBaseUrl(baseUrl);
    if (base.origin !== address.origin || !address.pathname.startsWith(base.pathname)) continue;
    // The first base that matches decides. A broken percent escape or an unknown shape gives null
    // at once, without trying later bases.
    try {
      const segments = address.pathname.slice(base.pathname.length).split("/");
      return normalizeStorageObjectKey(segments.map(decodeURIComponent).join("/"));
    } catch {
      return null;
    }
  }
  return null;
}

/**
 * Blank or absent input gives a reference with both fields null. An address that yields no key is
 * kept, trimmed, as external.
 */
export function assetReferenceFromUrl(
  url: string | null | undefined,
  baseUrls: readonly string[],
): AssetReference {
  const address = url?.trim();
  if (!address) return { objectKey: null, externalUrl: null };
  const objectKey = managedObjectKeyFromUrl(address, baseUrls);
  return { objectKey, externalUrl: objectKey === null ? address : null };
}

/**
 * The way back from assetReferenceFromUrl. An empty reference gives null; one with both fields set
 * throws, since neither has precedence.
 */
export function assetUrl({ objectKey, externalUrl }: AssetReference, baseUrl: string) {
  if (objectKey !== null && externalUrl !== null) {
    throw new Error("Asset reference cannot contain both objectKey and externalUrl");
  }
  return objectKey === null ? externalUrl : publicObjectUrl(baseUrl, objectKey);
}

/**
 * Returns the value unchanged, so that a check can stand inside the template that uses it.
 */
function requireShape(pattern: string, value: string, failure: string) {
  if (!exactly(pattern).test(value)) throw new Error(failure);
  return value;
}

/** The extension of a file name, or an extension itself. */
export const storageExtension = (fileName: string) =>
  requireShape(
    extension,
    fileName.slice(fileName.lastIndexOf(".") + 1).toLowerCase(),
    `Invalid storage extension: ${fileName}`,
  );

/**
 * Trims but keeps the case, unlike storageExtension.
 */
export const safeStorageToken = (value: string) =>
  requireShape(token, value.trim(), `Invalid storage path token: ${value}`);

/**
 * The closing slash keeps the prefix of "epi_1" from also covering "epi_12".
 */
export const episodeDerivedPrefix = (episodeId: string) =>
  `episode-derived/${requireShape(episode, episodeId, `Invalid episode id for storage cleanup: ${episodeId}`)}/`;

export const documentDerivedPrefix = (documentId: string) =>
  `document-derived/${requireShape(document, documentId, `Invalid document id for storage cleanup: ${documentId}`)}/`;

/**
 * Accepts only the whole folder of one episode or document: "document-derived/doc_1/" passes,
 * while "document-derived/" and "document-derived/doc_1/assets/" throw.
 */
export const normalizeStorageCleanupPrefix = (prefix: string) =>
  requireShape(
    `(?:episode-derived/${episode}|document-derived/${document})/`,
    prefix,
    `Unsupported storage cleanup prefix: ${prefix}`,
  );

const requireUploadId = (value: string) =>
  requireShape(uploadId, value, `Invalid storage upload id: ${value}`);

/**
 * Keeps only what follows the last dot, in small letters: "Clip.MP4" ends in ".mp4", "a.tar.gz" in
 * ".gz".
 */
export const localImportSourceObjectKey = (upload: string, fileName: string) =>
  normalizeStorageObjectKey(`local-import-sources/${requireUploadId(upload)}.${storageExtension(fileName)}`);

/** Takes an extension alone, so that one with an inner dot ("tar.gz") stays whole. */
export function documentImportSourceObjectKey(upload: string, fileExtension: string) {
  const id = requireUploadId(upload);
  const ending = requireShape(
    extension,
    fileExtension.trim().toLowerCase(),
    `Invalid storage extension: ${fileExtension}`,
  );
  return normalizeStorageObjectKey(`document-import-sources/${id}.${ending}`);
}

type StoredFile = { checksum: string; extension: string };

/**
 * The ids, the asset type and the checksum are checked only as parts of the finished key. Its
 * shape admits the types video, audio, subtitles and covers, so "cover" throws.
 */
export const episodeImportAssetObjectKey = (
  asset: StoredFile & { episodeId: string; importId: string; assetType: string },
) =>
  normalizeStorageObjectKey(
    `episode-derived/${asset.episodeId}/imports/${asset.importId}/${asset.assetType}/${fileName(asset)}`,
  );

export const documentAssetObjectKey = (asset: StoredFile & { documentId: string }) =>
  normalizeStorageObjectKey(`document-derived/${asset.documentId}/assets/${fileName(asset)}`);

/**
 * Both tokens are trimmed before they enter the key, where a space would fit no shape.
 */
export const dictionaryAudioObjectKey = (audio: StoredFile & { provider: string; sourceVersion: string }) =>
  normalizeStorageObjectKey(
    `dictionary-audio/${safeStorageToken(audio.provider)}/${safeStorageToken(audio.sourceVersion)}/${fileName(audio)}`,
  );

/**
 * The extension may be a whole file name: "Cover.JPG" and "jpg" both give ".jpg". Being a
 * constant, it can stand below its users only because they are called after the module has loaded.
 */
const fileName = (file: StoredFile) => `${file.checksum}.${storageExtension(file.extension)}`;
