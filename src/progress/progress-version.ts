import type { QueryClient } from "@tanstack/react-query";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { cacheHistoryProgress } from "./history-progress";
import {
  type MediaProgressItem,
  type ProgressCheckpoint,
  progressCheckpointSchema,
} from "./media-progress-item";

/** Ties the positions of one opened document to the server's progress that they replace. */
export type ReaderProgressSession = {
  /** In the form of `progressVersion`. */
  updatedAt: string | null;
  progressCheckpoint?: ProgressCheckpoint;
  /** Set for good once the server refused a position, because another device had saved a newer one. */
  conflicted?: boolean;
};

/** The server's `updatedAt` in the one form (ISO 8601 in UTC with milliseconds) whose text order is its time order. */
export function progressVersion(value: unknown): string | null {
  const isDateTime = value instanceof Date || (typeof value === "string" && /^\d{4}-\d\d-\d\dT/.test(value));
  if (!isDateTime) return null;
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? null : date.toISOString();
}

/** Whether a position that still waits to be sent may be shown instead of the server's. */
export function pendingMatchesProgressVersion(
  pending: Pick<MediaProgressItem, "expectedUpdatedAt" | "progressCheckpoint">,
  serverUpdatedAt: unknown,
  serverCheckpoint: unknown,
) {
  const saved = progressCheckpointSchema.safeParse(serverCheckpoint).data;
  const queued = pending.progressCheckpoint;
  if (saved && queued?.id === saved.id) return queued.sequence >= saved.sequence;
  return (pending.expectedUpdatedAt ?? null) === progressVersion(serverUpdatedAt);
}

export const readerDocumentKey = mobileQueryKeys.readerDocument;

/** Puts a saved position into the cached lists and, when the document itself is cached, into its record. */
export function cacheDocumentProgress(
  queryClient: QueryClient,
  ownerId: string,
  documentId: string,
  progress: { percent?: number } | null | undefined,
) {
  if (!progress) return;
  if (progress.percent !== undefined) {
    cacheHistoryProgress(queryClient, "document", documentId, progress.percent);
  }
  const queryKey = readerDocumentKey(ownerId, documentId);
  if (!queryClient.getQueryData(queryKey)) return;
  // A reply under way was made before the save and would bring the old position back.
  void queryClient.cancelQueries({ queryKey, exact: true });
  queryClient.setQueryData<object>(queryKey, (document) => document && { ...document, progress });
}
