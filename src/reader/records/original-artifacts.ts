import { createSha256 } from "@/platform/digest";
import { joinSignals, throwIfAborted } from "@/platform/signals";
import { downloaded } from "@/server/storage/downloaded";
import { SignedFiles } from "@/server/storage/signed-files";
import { ebookArchiveLimits } from "./ebook-archive";
import { ebookCanonicalChapterSchema, isAnnouncedChapter } from "./ebook-records";
import {
  checkedManifest,
  type OriginalArtifactRequest,
  type OriginalArtifactResource,
  type OriginalEbookDescriptor,
  originalArtifactRequestSchema,
  originalEbookDescriptor,
} from "./original-book";

/** The storage no longer accepts the address. */
export class OriginalAccessExpired extends Error {
  override readonly name = "OriginalAccessExpired";
  constructor() {
    super("EPUB access expired");
  }
}

/** A plain GET whose body arrives in pieces. */
export type ArtifactFetcher = (url: string, options: RequestInit) => Promise<Response>;

/** Reads no more of a file than its limit allows, and returns it only when it is what was announced. */
export async function downloadArtifact(
  { url, checksum }: Pick<OriginalArtifactResource, "url" | "checksum">,
  limit: number,
  signal: AbortSignal,
  fetcher: ArtifactFetcher,
): Promise<Uint8Array> {
  throwIfAborted(signal);
  // The signature is the permission: an object store must never see the learner's session.
  const request = { credentials: "omit", referrerPolicy: "no-referrer" } as const;
  const response = await downloaded((limited) => fetcher(url, { ...request, signal: limited }), signal);
  const body = response.body?.getReader();
  try {
    if (response.status === 401 || response.status === 403) throw new OriginalAccessExpired();
    if (!response.ok || !body) throw new Error(`EPUB artifact request failed (${response.status})`);
    const withinLimit = (length: number) => {
      if (length > limit) throw new Error("EPUB artifact exceeds size limit");
    };
    withinLimit(Number(response.headers.get("content-length")));
    const hash = await createSha256();
    const pieces: Uint8Array[] = [];
    let length = 0;
    for (;;) {
      throwIfAborted(signal);
      const { done, value } = await downloaded(() => body.read(), signal);
      if (done) break;
      length += value.length;
      withinLimit(length);
      hash.update(value);
      pieces.push(value);
    }
    throwIfAborted(signal);
    if (hash.digestHex() !== checksum) throw new Error("EPUB artifact checksum mismatch");
    const bytes = new Uint8Array(length);
    let offset = 0;
    for (const piece of pieces) {
      bytes.set(piece, offset);
      offset += piece.length;
    }
    return bytes;
  } finally {
    // An unread body keeps its connection busy. That it can't be cancelled any more concerns nobody.
    await body?.cancel().catch(() => {});
    body?.releaseLock();
  }
}

type SessionOptions = {
  manifest: unknown;
  documentId: string;
  /** Ends every read of the session. */
  signal: AbortSignal;
  fetcher: ArtifactFetcher;
  refreshManifest: () => Promise<unknown>;
  /** Reads the copy on this device. With it the session never touches the network. */
  readSavedFile?: (request: OriginalArtifactRequest) => Promise<Uint8Array>;
};

export type OriginalEbookArtifactSession = {
  descriptor: OriginalEbookDescriptor;
  /** The verified bytes of the package, or of a chapter's record as JSON text. */
  read: (request: OriginalArtifactRequest, signal?: AbortSignal) => Promise<Uint8Array>;
};

/** Reads the files of one version of a book. */
export function createOriginalEbookArtifactSession(options: SessionOptions): OriginalEbookArtifactSession {
  const { documentId, signal: sessionSignal, fetcher, refreshManifest, readSavedFile } = options;
  const first = checkedManifest(options.manifest, documentId);
  const descriptor = originalEbookDescriptor(first);
  const version = JSON.stringify(descriptor);

  const files = new SignedFiles(first, {
    fetcher,
    endsAt: ({ expiresAt }) => Date.parse(expiresAt),
    async renew() {
      const renewed = checkedManifest(await refreshManifest(), documentId);
      throwIfAborted(sessionSignal);
      if (JSON.stringify(originalEbookDescriptor(renewed)) !== version) {
        throw new Error("EPUB release changed; reopen the book");
      }
      return renewed;
    },
  });

  function find(request: OriginalArtifactRequest, manifest = first) {
    const resource = request.kind === "package" ? manifest.package : manifest.chapters[request.index]?.cues;
    if (!resource) throw new Error("Unknown EPUB artifact chapter");
    return resource;
  }

  const download = (request: OriginalArtifactRequest, limit: number, signal: AbortSignal) =>
    downloadArtifact(find(request), limit, signal, (_, requestOptions) =>
      files.fetch((manifest) => find(request, manifest).url, requestOptions),
    );

  function checkChapter(bytes: Uint8Array, index: number) {
    const record = new TextDecoder("utf-8", { fatal: true }).decode(bytes);
    const chapter = ebookCanonicalChapterSchema.parse(JSON.parse(record));
    if (!isAnnouncedChapter(chapter, first.contentChecksum, first.chapters[index]))
      throw new Error("EPUB canonical chapter identity mismatch");
  }

  return {
    descriptor,
    async read(asked, signal = sessionSignal) {
      const request = originalArtifactRequestSchema.parse(asked);
      const { checksum } = find(request);
      const checkSignals = () => {
        throwIfAborted(sessionSignal);
        throwIfAborted(signal);
      };
      checkSignals();
      const either = joinSignals(sessionSignal, signal);
      const limit = request.kind === "package" ? ebookArchiveLimits.archive : ebookArchiveLimits.entry;
      try {
        const bytes = await (readSavedFile
          ? verifySaved(await readSavedFile(request), checksum, limit)
          : download(request, limit, either.signal));
        checkSignals();
        if (request.kind === "chapter") checkChapter(bytes, request.index);
        return bytes;
      } catch (error) {
        // Each platform words a request that was cut off in its own way.
        checkSignals();
        throw error;
      } finally {
        either.release();
      }
    },
  };
}

async function verifySaved(bytes: Uint8Array, checksum: string, limit: number) {
  const hash = await createSha256();
  if (bytes.length <= limit) hash.update(bytes);
  if (hash.digestHex() !== checksum) throw new Error("Downloaded EPUB artifact failed verification");
  return bytes;
}
