/*
 * Carries commands and messages between the app and the page for one opening of a book. The
 * constructor prepares access to the files and fixes an identity, which goes out with each command
 * and is compared with each message that comes in. `receive` parses a message and `handle` either
 * tells the events or starts an `answer`, which reads a file and streams it back in base64 parts.
 * The `ended` signal is shared by all of this: after `close`, `send` and `receive` do nothing.
 * Each file request has its own controller besides, so it can be given up alone.
 */
import { toBase64 } from "@/platform/base64";
import { throwIfAborted } from "@/platform/signals";
import { failureReason } from "@/server/transport/failure-text";
import { type EbookCanonicalChapter, ebookCanonicalChapterSchema } from "../records/ebook-records";
import {
  type ArtifactFetcher,
  createOriginalEbookArtifactSession,
  type OriginalEbookArtifactSession,
} from "../records/original-artifacts";
import type { OriginalArtifactRequest } from "../records/original-book";
import {
  type OriginalReaderCommandPayload,
  type OriginalReaderIdentity,
  type OriginalReaderMessagePayload,
  OriginalReaderStaleSessionError,
  originalReaderCommandScript,
  parseOriginalReaderMessage,
} from "./bridge";
import { originalReaderLink } from "./bridge-limits";

type Message<Type> = Extract<OriginalReaderMessagePayload, { type: Type }>;
/**
 * Fields that the page may leave out are required here; `handle` fills them in.
 */
export type OriginalReaderLocation = Required<Omit<Message<"location">, "type">>;
export type OriginalReaderSelection = Omit<Message<"selection">, "type">;

type OriginalReaderEvents = {
  ready: () => void;
  location: (location: OriginalReaderLocation) => void;
  selection: (selection: OriginalReaderSelection) => void;
  /** The reader followed a link that leads out of the book. */
  link: (url: string) => void;
  /** Nothing more can come of this session. */
  failure: (detail: string) => void;
};

type SessionOptions = {
  documentId: string;
  manifest: unknown;
  resume: OriginalReaderLocation["locator"] | null;
  refreshManifest: (signal: AbortSignal) => Promise<unknown>;
  readSavedFile?: (request: OriginalArtifactRequest) => Promise<Uint8Array>;
  /** Runs a script in the page. */
  run: (script: string) => void;
  events: OriginalReaderEvents;
  createId: () => string;
  fetcher: ArtifactFetcher;
  /** Lets the screen draw between two parts of a book. */
  nextFrame: () => Promise<void>;
};

/**
 * In bytes, before base64. The number is no multiple of 3, so full parts end in padding: the page
 * has to decode each part by itself and join the bytes, not the text.
 */
const partLength = 131_072;

/** One opening of a book in the page: gives it the book's files, and checks all that it says before anyone hears of it. */
export class OriginalReadingSession {
  private readonly identity: OriginalReaderIdentity;
  private readonly artifacts: OriginalEbookArtifactSession;
  private readonly ended = new AbortController();
  /**
   * Requests still being answered, by the page's id for them.
   */
  private readonly requests = new Map<string, AbortController>();

  /** Nothing when the book can't be opened; `failure` has been told why. */
  static create(options: SessionOptions) {
    // The constructor throws when the artifact session can't be made from the manifest. Callers
    // get `undefined` then, so they have to allow for a missing session.
    try {
      return new OriginalReadingSession(options);
    } catch (error) {
      options.events.failure(failureReason(error));
    }
  }

  private constructor(private readonly options: SessionOptions) {
    const { documentId, manifest, fetcher, refreshManifest, readSavedFile, createId } = options;
    const { signal } = this.ended;
    this.artifacts = createOriginalEbookArtifactSession({
      manifest,
      documentId,
      signal,
      fetcher,
      readSavedFile,
      refreshManifest: () => refreshManifest(signal),
    });
    const { contentChecksum } = this.artifacts.descriptor;
    // The checksum comes from the checked descriptor, not from the raw manifest.
    this.identity = { sessionId: createId(), documentId, contentChecksum };
  }

  /** The page may answer before this returns. */
  open() {
    this.send({ type: "open", descriptor: this.artifacts.descriptor, resume: this.options.resume });
  }

  send(payload: OriginalReaderCommandPayload) {
    if (this.ended.signal.aborted) return;
    this.options.run(originalReaderCommandScript({ version: 1, identity: this.identity, payload }));
  }

  close() {
    // Has to go before the abort, since `send` is silent once the session has ended.
    this.send({ type: "close" });
    this.ended.abort();
    // Answers under way stop before their next part, and `answer` reports nothing for an aborted
    // request.
    for (const request of this.requests.values()) request.abort();
    this.requests.clear();
  }

  /** A chapter's record, for a search through the whole book. */
  async loadChapter(index: number, signal: AbortSignal): Promise<EbookCanonicalChapter> {
    const bytes = await this.artifacts.read({ kind: "chapter", index }, signal);
    return ebookCanonicalChapterSchema.parse(JSON.parse(new TextDecoder().decode(bytes)));
  }

  receive(text: string) {
    if (this.ended.signal.aborted) return;
    try {
      const { chapters } = this.artifacts.descriptor;
      // Listeners are called inside this `try` too, so an error thrown by one of them is also
      // reported as a failure.
      this.handle(parseOriginalReaderMessage(text, this.identity, chapters).payload);
    } catch (error) {
      // A message from another opening is late, not wrong, and must not disturb this one.
      if (error instanceof OriginalReaderStaleSessionError) return;
      this.options.events.failure((error instanceof Error && error.message) || "原书消息无效。");
    }
  }

  private handle(payload: OriginalReaderMessagePayload) {
    const { events } = this.options;
    switch (payload.type) {
      case "ready":
        return events.ready();
      case "location": {
        // The page drops `wordKeys` from a location that is too long to send; it arrives here as
        // an empty list.
        const { type: _, excerpt = "", wordKeys = [], byLink = false, ...place } = payload;
        return events.location({ ...place, excerpt, wordKeys, byLink });
      }
      case "selection": {
        const { type: _, ...selection } = payload;
        return events.selection(selection);
      }
      case "link":
        return events.link(originalReaderLink(payload.url));
      case "error":
        return events.failure(payload.message);
      case "cancel":
        this.requests.get(payload.requestId)?.abort();
        // Removed at once, so the page may use the id again before the old answer has wound up.
        this.requests.delete(payload.requestId);
        return;
      case "artifact":
        if (this.requests.has(payload.requestId)) {
          throw new Error("Duplicate original EPUB resource request");
        }
        // Not awaited, so several files can be on their way together. What fails in it can't reach
        // the `catch` in `receive`; `answer` tells the page instead.
        void this.answer(payload.requestId, payload.artifact);
    }
  }

  private async answer(requestId: string, artifact: OriginalArtifactRequest) {
    const request = new AbortController();
    // Must stay ahead of the first `await`: the check for duplicates relies on it.
    this.requests.set(requestId, request);
    try {
      await this.stream(requestId, await this.artifacts.read(artifact, request.signal), request.signal);
    } catch (error) {
      // A request that was given up has nobody waiting, so its abort is not passed on as an error.
      if (!request.signal.aborted) {
        const reason = failureReason(error) || "Could not load original EPUB resource";
        this.send({ type: "artifact-error", requestId, message: reason.slice(0, 2_000) });
      }
    } finally {
      // After a cancel, the same id may already belong to a newer request, whose controller must
      // stay.
      if (this.requests.get(requestId) === request) this.requests.delete(requestId);
    }
  }

  private async stream(requestId: string, bytes: Uint8Array, signal: AbortSignal) {
    // `part === 0` lets an empty file through once, as one empty final part; without it the page
    // would wait for ever. For 131,073 bytes, the offsets are 0 and 131,072, and the second part
    // holds one byte.
    for (let part = 0, offset = 0; part === 0 || offset < bytes.length; part++, offset += partLength) {
      throwIfAborted(signal);
      const end = offset + partLength;
      // `subarray` stops at the end of the file by itself and copies nothing.
      const base64 = toBase64(bytes.subarray(offset, end));
      this.send({ type: "artifact", requestId, part, final: end >= bytes.length, base64 });
      // A request can be cancelled during this pause, which is why the signal is checked at the
      // top of each round.
      await this.options.nextFrame();
    }
  }
}
