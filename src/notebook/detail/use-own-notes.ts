import { useEffect } from "react";
import { useUpdateNoteMutation } from "../notes";
import type { NoteRef } from "../queries";
import type { NoteDraftState } from "./note-draft";

export const longestOwnNotes = 1000;

/** What the learner writes about a note. The typed text stands beside the saved one until the server has it. */
export function useOwnNotes(
  note: NoteRef,
  { draft, isPending, keep, latest }: NoteDraftState,
  saved: string | null | undefined,
) {
  const save = useUpdateNoteMutation((notes) => {
    // Typed on while the save ran, the draft is not what was saved.
    const now = latest();
    keep(now && now.text !== notes ? { text: now.text, base: notes } : undefined);
  });
  const stored = saved ?? "";
  const text = draft?.text ?? stored;
  const dirty = text !== stored;

  // The server may have a text although its answer got lost. Kept, it would rise against whatever is written later.
  const arrived = saved !== undefined && draft?.text === stored;
  useEffect(() => {
    if (arrived) keep(undefined);
  });

  const type = (next: string) => {
    const base = draft?.base ?? stored;
    // A letter typed and deleted is no edit, which would hold out against another device's text.
    keep(next === base ? undefined : { text: next, base });
  };
  const submit = () => {
    if (dirty) save.mutate({ ...note, notes: text, seen: stored });
  };
  return {
    text,
    type,
    ready: !isPending,
    dirty,
    /** What another device has saved since the learner began to write. Saving replaces it. */
    elsewhere: draft && dirty && draft.base !== stored ? stored : undefined,
    takeElsewhere: () => keep(undefined),
    save: submit,
    saving: save.isPending,
    canSave: dirty && !save.isPending,
    failed: save.isError && dirty,
    saved: save.isSuccess && !dirty,
  };
}

export type OwnNotes = ReturnType<typeof useOwnNotes>;
