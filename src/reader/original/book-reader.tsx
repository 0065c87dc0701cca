import { useQuery } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { damagedCopyText } from "@/library/offline/offline-records";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { DataState } from "@/ui/data-state";
import { LoadingSkeleton } from "@/ui/skeleton";
import { readerManifestOptions } from "../books/ebook-reader-data";
import { OpeningFailure } from "../components/opening-failure";
import { ReaderFrame, ReaderMessage } from "../components/reader-frame";
import {
  checkedManifest,
  type OriginalArtifactRequest,
  type OriginalEbookManifest,
} from "../records/original-book";
import type { ReaderPosition } from "../records/reader-progress";
import { OriginalReaderScreen } from "./original-reader-screen";
import { originalStartPlace, type RequestedPlace } from "./start-place";

type BookReaderProps = {
  documentId: string;
  ownerId: string | undefined;
  title: string;
  /** What the address asks for. */
  requested: RequestedPlace & { readerMode?: string };
  resume: ReaderPosition | null;
  session: ReaderProgressSession;
  /** A link from elsewhere has opened the book. */
  isVisit: boolean;
  /** The copy on this device, when the book is opened from it. */
  saved?: { manifest: unknown; readFile: (request: OriginalArtifactRequest) => Promise<Uint8Array> };
  /** The book as pages of text. */
  learning: ReactNode;
};

function readBook(raw: unknown, documentId: string) {
  try {
    return { manifest: checkedManifest(raw, documentId) };
  } catch (error) {
    return { error };
  }
}

/** A book as pages of text, or in its own layout: when asked for, when its pages are fixed, and from a saved copy. */
export function BookReader(props: BookReaderProps) {
  const { documentId, ownerId, title, requested, resume, session, isVisit, saved, learning } = props;
  // Once open, a book stays the version that it is.
  const [book, setBook] = useState<OriginalEbookManifest>();
  const online = useQuery({
    ...readerManifestOptions(ownerId, documentId, undefined),
    enabled: !saved && !book,
  });
  if (!book) {
    // It may have been replaced since its manifest was cached.
    const isRenewing = online.isFetching && !online.isFetchedAfterMount;
    const raw = saved ? saved.manifest : isRenewing ? undefined : online.data;
    const read = raw === undefined ? { error: online.error } : readBook(raw, documentId);
    if (read.manifest) setBook(read.manifest);
    return (
      <ReaderFrame title={title} localize={false}>
        <ReaderMessage>
          {read.error && !online.isFetching ? (
            <OpeningFailure
              id={saved ? undefined : documentId}
              error={saved ? undefined : read.error}
              otherwise={damagedCopyText}
              onRetry={saved ? undefined : () => void online.refetch()}
            />
          ) : (
            <LoadingSkeleton layout="reader" label="正在打开文档…" />
          )}
        </ReaderMessage>
      </ReaderFrame>
    );
  }

  const isOriginal = saved || book.layout !== "reflowable" || requested.readerMode === "original";
  if (!isOriginal) return learning;
  const start = originalStartPlace(requested, book, resume?.ebookLocator);
  if ("problem" in start) {
    return (
      <ReaderFrame title={title} localize={false}>
        <DataState title={start.problem} detail={start.detail} />
      </ReaderFrame>
    );
  }
  return (
    <OriginalReaderScreen
      documentId={documentId}
      ownerId={ownerId}
      title={title}
      session={session}
      manifest={book}
      resume={start.locator}
      isKnown={resume !== null}
      isVisit={isVisit && resume !== null}
      readSavedFile={saved?.readFile}
    />
  );
}
