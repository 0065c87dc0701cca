import type { DocumentProgressItem } from "@/progress/media-progress-item";
import { trpcClient } from "@/server/transport/procedure-client";

/** The addresses of a book's files anew, for one that is open. */
export const readManifest = (documentId: string, signal: AbortSignal): Promise<unknown> =>
  trpcClient.documents.getEbookReaderManifest.query({ documentId }, { signal });

export const savePosition = ({ kind: _, ...position }: DocumentProgressItem, signal: AbortSignal) =>
  trpcClient.documents.updateProgress.mutate(position, { signal });
