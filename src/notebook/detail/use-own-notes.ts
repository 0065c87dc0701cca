import { useState } from "react";
import { useUpdateNoteMutation } from "../notes";
import type { NoteRef } from "../queries";

export const longestOwnNotes = 1000;

/**
 * What the learner writes about a note. The typed text is a draft beside the saved one, so that neither a refresh nor
 * another device replaces it; it lives above the page's states, because a failed refresh takes the editor away.
 */
export function useOwnNotes(note: NoteRef, saved: string | null | undefined) {
  const [draft, setDraft] = useState<string>();
  const save = useUpdateNoteMutation();
  const text = draft ?? saved ?? "";
  const dirty = text !== (saved ?? "");

  const submit = () => {
    if (!dirty || save.isPending) return;
    // Typed on while the save ran, the draft is not what was saved.
    const onSuccess = () => setDraft((latest) => (latest === text ? undefined : latest));
    save.mutate({ ...note, notes: text }, { onSuccess });
  };
  return {
    text,
    type: setDraft,
    save: submit,
    saving: save.isPending,
    canSave: dirty && !save.isPending,
    failed: save.isError,
    saved: save.isSuccess && !dirty,
  };
}

export type OwnNotes = ReturnType<typeof useOwnNotes>;
