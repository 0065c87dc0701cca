/*
 * Marks the cached server records that a change in the app has put out of date. Imports and study
 * work hand over fixed lists of families, while a change to one material adds keys narrowed to its
 * id, by kind and by update or delete. Taking a deleted row off the lists edits the cached pages
 * instead of marking them.
 */
import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type { MaterialRef } from "@/model/material-kind";
import { invalidateFamilies, type MobileFamilies } from "./invalidate-families";
import { changeRows } from "./paging";
import { type MobileFamily, mobileFamilyKey } from "./query-keys";

const importKeys: MobileFamily[] = [
  "imports",
  "home",
  "library",
  "managed-content",
  "material-search",
  "mine",
  "billing",
  "storage-connections",
];

/**
 * Key parts are compared whole: "statistics" does not reach "fsrs-statistics", nor "notes" the
 * "note-detail" records, so each is named.
 */
const studyKeys: MobileFamily[] = [
  "study-plan",
  "fsrs-statistics",
  "statistics",
  "home",
  "learn",
  "mine",
  "notes",
  "vocabulary-index",
  "lookup",
  "note-detail",
  "calendar",
  "wordbook-settings",
  "wordbook-entries",
  "learning-card",
  "learning-preferences",
  "fsrs-book",
];

const managedContentKeys: MobileFamily[] = [
  "home",
  "library",
  "managed-content",
  "collections",
  "favorites",
  "material-search",
  "material-memberships",
];

export const invalidateImportData = (queryClient: QueryClient) => invalidateFamilies(queryClient, importKeys);

export const invalidateStudyData = (queryClient: QueryClient) => invalidateFamilies(queryClient, studyKeys);

/** After any change of learning settings. */
export async function invalidateLearningSettings(queryClient: QueryClient) {
  // Awaited first, so that the refetch starts after this step; the five families below are all
  // among the study keys.
  await invalidateStudyData(queryClient);
  // These open with the new settings: an old plan that gives way under the finger would be taken for a mistake.
  await Promise.all(
    (["learning-preferences", "home", "learn", "mine", "wordbook-settings"] as const).map((family) =>
      queryClient.refetchQueries({ queryKey: mobileFamilyKey(family), type: "inactive" }),
    ),
  );
}

export async function invalidateManagedContentData(
  queryClient: QueryClient,
  { id, kind }: MaterialRef,
  mode: "update" | "delete" = "update",
) {
  // In both families the material's id comes straight after the family name, so this pair reaches
  // its records for every owner or target language.
  const keys: MobileFamilies = [...managedContentKeys, [kind === "episode" ? "playback" : "reader", id]];
  if (kind === "document") keys.push(["note-source-title", id]);
  if (mode === "delete") keys.push("imports", "note-sources", "note-detail", "notes");
  if (mode === "delete" && kind === "document") keys.push(["ebook-bookmarks", id]);
  await Promise.all([
    invalidateFamilies(queryClient, keys),
    kind === "document" &&
      queryClient.invalidateQueries({
        queryKey: mobileFamilyKey("reader-document"),
        // These keys put the owner before the document, at index 3, so no prefix can name the
        // document alone.
        predicate: ({ queryKey }) => queryKey[3] === id,
      }),
  ]);
}

type ManagedPages = InfiniteData<{ items: { id: string; kind: string }[] }>;

/** Takes a deleted item off the learner's lists at once; the refetch that follows takes its time. */
export function removeManagedContentFromCache(queryClient: QueryClient, userId: string, item: MaterialRef) {
  // Both id and kind must match: deleting episode "1" leaves document "1" in place.
  queryClient.setQueriesData<ManagedPages>(
    { queryKey: mobileFamilyKey("managed-content"), predicate: ({ queryKey }) => queryKey[4] === userId },
    (list) => changeRows(list, (row) => (row.id === item.id && row.kind === item.kind ? [] : [row])),
  );
}
