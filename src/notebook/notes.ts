/*
 * Reads and changes the learner's words and sentences on the server and keeps the query cache in
 * step. Lists and details pass through the mappers of `note-records`, so the cache holds mapped
 * records, not raw replies. Saving own notes first reads the note and then either writes or shows
 * the other text; a change of mastery is written at once. After a change, cached entries are
 * patched, marked for reading again, or both.
 */
import { type InfiniteData, queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import type { LearningStatus } from "@/model/learning-status";
import { type NotebookFilterChoices, type NotebookItemType, notebookFilters } from "@/model/notebook-filters";
import { asRecord, asString, listFrom } from "@/model/record-fields";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { changeRows, type MobilePage, nextPageForResults } from "@/server/cache/paging";
import { mobileFamilyKey, mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useLongList } from "@/server/cache/use-long-list";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { pageSize } from "@/server/data/list-requests";
import { useUserId } from "@/server/session/use-user-id";
import { deletedOrGone, isGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  type MobileNoteDetail,
  type MobileNoteItem,
  mapNoteItem,
  mapSentenceDetail,
  mapVocabularyDetail,
} from "./note-records";
import type { NoteRef } from "./queries";
import { invalidateLearningCollections, type SaveEvents, useNoteMutation } from "./saving";

/**
 * Everything that decides which notes a list holds. It goes into the query key as a whole.
 */
type NotesChoice = { itemType: NotebookItemType; search: string; filters: NotebookFilterChoices };

/**
 * Loads one page. A row with a strange mastery makes its mapper throw, and then the whole page
 * fails.
 */
async function loadNotesPage(
  { itemType, search, filters }: NotesChoice,
  page: number,
): Promise<MobilePage<MobileNoteItem>> {
  // Due reviews come with the longest overdue first; otherwise the newest notes lead.
  const request = {
    filters: notebookFilters(itemType, search, filters),
    limit: pageSize,
    page,
    sort: [
      filters.reviewDue
        ? { orderBy: "nextReviewAt" as const, order: "asc" as const }
        : { orderBy: "createdAt" as const, order: "desc" as const },
    ],
  };
  const reply: unknown = await (itemType === "vocabulary"
    ? trpcClient.vocabulary.list.query(request)
    : trpcClient.sentences.list.query(request));
  return {
    items: listFrom(reply).map((note) => mapNoteItem(note, itemType)),
    nextPage: nextPageForResults([reply], page, pageSize),
  };
}

/**
 * `enabled` is taken out first, so that it doesn't become part of the choice.
 */
export const useMobileNotesQuery = ({ enabled, ...choice }: NotesChoice & { enabled?: boolean }) =>
  useLongList({
    queryKey: mobileQueryKeys.notes(choice.itemType, choice.search, choice.filters),
    name: `notes ${choice.itemType} ${choice.filters.type}`,
    // Closes over the choice, so whatever changes the request must be in the key too, or one list
    // would show another's rows.
    load: (page) => loadNotesPage(choice, page),
    enabled,
  });

const loadNoteDetail = async (itemType: NotebookItemType, id: string) =>
  itemType === "vocabulary"
    ? mapVocabularyDetail(await trpcClient.vocabulary.get.query({ id }))
    : mapSentenceDetail(await trpcClient.sentences.get.query({ id }));

type NoteRoute = { id?: string; itemType: NotebookItemType };

/**
 * The user id comes last in the key: type and id alone form its beginning, by which the mutations
 * below find the entry without knowing the user. A route without an id gets "" and doesn't load.
 */
const noteDetailQuery = ({ id = "", itemType }: NoteRoute, userId: string | undefined) =>
  queryOptions({
    queryKey: [...mobileQueryKeys.noteDetail(itemType, id), userId],
    queryFn: () => loadNoteDetail(itemType, id),
    ...readAnew,
    enabled: Boolean(id && userId),
  });

export function useMobileNoteDetailQuery(note: NoteRoute, enabled = true) {
  const query = noteDetailQuery(note, useUserId());
  // The caller can hold the query back, but can't start it without a note id and a user.
  return useQuery({ ...query, enabled: enabled && query.enabled });
}

const noteSourceTitleQuery = (documentId: string | null | undefined, userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.noteSourceTitle(documentId, userId),
    queryFn: async () => {
      // The hook below doesn't enable the query without an id, but a refetch by hand ignores
      // `enabled`.
      if (!documentId) throw new Error("缺少来源文档 ID。");
      const document: unknown = await trpcClient.documents.get.query({ id: documentId });
      // Null stands for a missing title, because a query function must not return undefined.
      return asString(asRecord(document).title) ?? null;
    },
    staleTime: mobileStaleTime,
  });

/** For notes that know their document but not its title. */
export function useMobileNoteSourceTitleQuery(documentId: string | null | undefined, enabled: boolean) {
  const userId = useUserId();
  return useQuery({
    ...noteSourceTitleQuery(documentId, userId),
    enabled: Boolean(enabled && documentId && userId),
  });
}

/**
 * Sends either the notes or the mastery, never both, so saving one doesn't write an old value of
 * the other.
 */
const updateNote = (
  itemType: NotebookItemType,
  change: { id: string } & ({ notes: string } | { learningStatus: LearningStatus }),
): Promise<unknown> =>
  itemType === "vocabulary"
    ? trpcClient.vocabulary.update.mutate(change)
    : trpcClient.sentences.update.mutate(change);

type OwnNotesChange = NoteRef & {
  notes: string;
  /** The stored text that the learner had in view. Without it, whatever is stored is replaced. */
  seen?: string;
};

/**
 * Saves the learner's own notes on a word or sentence, unless another device has saved others that the learner has not
 * seen: these are shown first. `onSaved` is called also when the screen has closed.
 */
export function useUpdateNoteMutation(onSaved?: (notes: string) => void) {
  const queryClient = useQueryClient();
  // Marks the lists and this one note, not the details of other notes.
  const readAgain = ({ id, itemType }: NoteRef) =>
    invalidateFamilies(queryClient, ["notes", ["note-detail", itemType, id]]);
  return useSingleMutation({
    mutationFn: async ({ id, itemType, notes, seen }: OwnNotesChange) => {
      // Shown before the note is read again: that may fail, or give way to a later refresh.
      const show = (note: MobileNoteDetail) =>
        queryClient.setQueriesData({ queryKey: mobileQueryKeys.noteDetail(itemType, id) }, note);
      // Read from the server, not from the cache, since the cache can't know what another device
      // has saved.
      const newest = await loadNoteDetail(itemType, id);
      // Missing notes count as "", the same form in which `useOwnNotes` passes `seen`.
      const stored = newest.notes ?? "";
      // With "a" seen, "b" stored and "c" to be saved, "b" is shown and nothing is written;
      // `onSaved` isn't called, though the mutation succeeds. If "c" is already stored, as after a
      // lost answer, the save goes on.
      if (seen !== undefined && stored !== seen && stored !== notes) return show(newest);
      await updateNote(itemType, { id, notes });
      // Empties become null, as they do when a record is mapped.
      show({ ...newest, notes: asString(notes) ?? null });
      // Called after the cache has the new text: `useOwnNotes` may drop its draft here, and would
      // fall back to the old text if it came sooner.
      onSaved?.(notes);
    },
    // Runs also after a save that gave way, since that isn't an error.
    onSuccess: (_, note) => readAgain(note),
    // Another try would end the same way, so the page has to tell that the note is gone.
    onError: (error, note) => {
      if (isGone(error)) void readAgain(note);
    },
  });
}

/**
 * Saves a new mastery. Nothing is patched beforehand; the learning collections are marked outdated
 * once the server has agreed.
 */
export function useUpdateNoteMasteryMutation() {
  const queryClient = useQueryClient();
  return useSingleMutation({
    mutationFn: ({ id, itemType, learningStatus }: NoteRef & { learningStatus: LearningStatus }) =>
      updateNote(itemType, { id, learningStatus }),
    onSuccess: () => invalidateLearningCollections(queryClient),
  });
}

/**
 * Deletes a note and takes its row out of the cached lists of its kind, whatever their search or
 * filters.
 */
export function useDeleteNoteMutation(events?: SaveEvents<NoteRef>) {
  const queryClient = useQueryClient();
  return useNoteMutation<NoteRef, unknown>(async ({ id, itemType }) => {
    // Awaited first: if the deletion throws, the rows stay in the lists.
    await deletedOrGone(
      itemType === "vocabulary"
        ? trpcClient.vocabulary.delete.mutate({ id })
        : trpcClient.sentences.delete.mutate({ id }),
    );
    // The notebook would show it until it has been read anew, and then jump.
    queryClient.setQueriesData<InfiniteData<MobilePage<MobileNoteItem>>>(
      { queryKey: mobileFamilyKey("notes", itemType) },
      (list) => changeRows(list, (row) => (row.id === id ? [] : [row])),
    );
  }, events);
}
