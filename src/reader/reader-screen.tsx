import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import { useId, useState } from "react";
import { readOfflineEbookFile } from "@/library/offline/offline-materials";
import { offlineMaterialQuery } from "@/library/offline/queries";
import { isEbookFormat } from "@/model/document-formats";
import { ebookLocatorSchema } from "@/model/ebook-locator";
import { readZavLocator } from "@/model/locator-text";
import { asString } from "@/model/record-fields";
import { resumeReaderProgressSession } from "@/progress/progress-queue-instance";
import { pendingMatchesProgressVersion, type ReaderProgressSession } from "@/progress/progress-version";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { DataState } from "@/ui/data-state";
import { LoadingSkeleton } from "@/ui/skeleton";
import { useTimePassed } from "@/ui/use-settled";
import { isRefused, OpeningFailure } from "./components/opening-failure";
import { ReaderFrame, ReaderMessage } from "./components/reader-frame";
import type { OpenedPlace } from "./components/reader-text";
import { LearningReader } from "./learning-reader";
import { BookReader } from "./original/book-reader";
import { pendingReaderPositionOptions } from "./queries";
import { readerDocumentOptions } from "./records/queries";
import {
  openReaderProgressSession,
  type ReaderPosition,
  readerPositionFrom,
} from "./records/reader-progress";

/*
 * The reader's words:
 * - A text is a document, in sections, or a book, in chapters. One section or chapter is open at a time.
 * - The learning reader cuts it into pages of its own; the original layout shows a book as its makers drew it.
 * - A manifest lists the files of one version of a text, each with its checksum and an address that ends after a while.
 * - A cue is a sentence that knows its place and its translation. A listing is what a book has beside sentences: code.
 * - A block is what pages are cut from: a whole section of a document; a cue, a listing or a picture of a book.
 * - A fragment is what a page shows of a block: one of its elements, or a piece of one.
 * - An anchor is a character of a block. It stays the same however the pages are cut. (A link's `anchor` is something
 *   else: the name that a book gives to a place in a chapter.)
 * - The placement says which page is the learner's while pages are cut anew, and which of them may be saved.
 * - A locator is a place in one version of a book, as the server keeps it: a checksum and a CFI, which is how EPUB
 *   counts its way through a chapter to a character.
 * - The bridge is what the app and the sealed page that draws an original layout say to each other.
 */

type ReaderParameters = {
  id?: string;
  offline?: string;
  /** "original" for a book in its own layout. */
  readerMode?: string;
  /** "1" when a book changes its look while the learner only looks at what a link has shown. */
  visit?: string;
  ebookLocator?: string;
  sectionIndex?: string;
  sectionId?: string;
  pageNumber?: string;
  sourceText?: string;
};

const wholeNumber = (text: string | undefined, least: number) => {
  const value = text ? Number(text) : Number.NaN;
  return Number.isInteger(value) && value >= least ? value : undefined;
};

/** What cannot be read counts as not asked for. */
function openedPlace(parameters: ReaderParameters): OpenedPlace {
  const sourceLocator = ebookLocatorSchema.safeParse(readZavLocator(parameters.ebookLocator)).data;
  return {
    sourceLocator,
    chapterIndex: sourceLocator ? undefined : wholeNumber(parameters.sectionIndex, 0),
    sectionId: parameters.sectionId || undefined,
    pageNumber: wholeNumber(parameters.pageNumber, 1),
    sourceText: parameters.sourceText || undefined,
  };
}

/** Opens a document or a book at the learner's place. */
export function ReaderScreen() {
  const parameters = useLocalSearchParams<ReaderParameters>();
  const ownerId = useContentOwnerId();
  return <Opening key={JSON.stringify([ownerId, parameters])} ownerId={ownerId} parameters={parameters} />;
}

/** So long the newest place is waited for, where an older one is at hand. */
const patienceMs = 3_000;

type Start = { resume: ReaderPosition | null; session: ReaderProgressSession };

type OpeningProps = { ownerId: string | undefined; parameters: ReaderParameters };

function Opening({ ownerId, parameters }: OpeningProps) {
  const { id } = parameters;
  const offline = parameters.offline === "1";
  const screen = useId();
  const online = useQuery(readerDocumentOptions(offline ? undefined : ownerId, id));
  const hasWaited = useTimePassed(patienceMs);
  const stored = useQuery(offlineMaterialQuery(ownerId, "document", id, offline));
  const pending = useQuery(pendingReaderPositionOptions(ownerId, id, screen));
  const [start, setStart] = useState<Start>();

  const query = offline ? stored : online;
  const record = offline ? stored.data?.document : online.data;
  if (!id || isRefused(query.error) || (!record && !query.isPending) || (offline && !ownerId)) {
    return (
      <ReaderFrame title="阅读">
        <OpeningFailure
          id={offline ? undefined : id}
          error={query.error}
          otherwise={offline ? "请从离线下载重新打开。" : "请从资料库重新打开。"}
          onRetry={id ? () => void query.refetch() : undefined}
        />
      </ReaderFrame>
    );
  }

  const isRenewing = !offline && online.isFetching && !online.isFetchedAfterMount && !hasWaited;
  if (!record || (!start && (isRenewing || pending.isPending))) {
    return (
      <ReaderFrame>
        <ReaderMessage>
          <LoadingSkeleton layout="reader" label="正在打开文档…" />
        </ReaderMessage>
      </ReaderFrame>
    );
  }

  if (record.format === "pdf") {
    return (
      <ReaderFrame title={asString(record.title)} localize={false}>
        <DataState title="移动端暂不支持 PDF" detail="可在 Brimvex 网页版打开这份资料。" />
      </ReaderFrame>
    );
  }

  if (!start) {
    const saved = readerPositionFrom(record.progress);
    const waiting = pending.data;
    const goesOn =
      waiting && pendingMatchesProgressVersion(waiting, saved?.updatedAt, saved?.progressCheckpoint);
    setStart({
      resume: (goesOn ? readerPositionFrom(waiting) : saved) ?? null,
      session: (goesOn && resumeReaderProgressSession(waiting)) || openReaderProgressSession(saved),
    });
    return null;
  }
  const opened = openedPlace(parameters);
  // A change between a book's two looks leads to a place, too, but mostly to the learner's own.
  const isVisit = parameters.readerMode
    ? parameters.visit === "1"
    : Object.values(opened).some((value) => value !== undefined);
  const learning = (
    <LearningReader
      documentId={id}
      ownerId={ownerId}
      opened={opened}
      isVisit={isVisit}
      offlineText={stored.data?.format === "text" ? stored.data : undefined}
      {...start}
    />
  );
  if (!isEbookFormat(record.format)) return learning;
  const copy = stored.data?.format === "epub" ? stored.data : undefined;
  return (
    <BookReader
      documentId={id}
      ownerId={ownerId}
      title={asString(record.title) ?? "EPUB"}
      requested={parameters}
      saved={
        copy && ownerId
          ? { manifest: copy.manifest, readFile: (request) => readOfflineEbookFile(ownerId, id, request) }
          : undefined
      }
      learning={learning}
      isVisit={isVisit}
      {...start}
    />
  );
}
