import { useState } from "react";
import { changedFields } from "@/model/changed-fields";

/**
 * A form over a record that may change beneath it, by a refresh or on another device. It keeps only what the learner
 * changed: the other fields follow the record, and `changes` is what to save.
 */
export function useChanges<Fields extends object>(record: Fields) {
  const [edits, setEdits] = useState<Partial<Fields>>({});
  const form = { ...record, ...edits };
  const changes = changedFields(record, form);
  const changed = Object.keys(changes).length > 0;
  // What the record says too is no change any more, and must not hold out against a later record.
  if (Object.keys(changes).length < Object.keys(edits).length) setEdits(changes);

  return {
    form,
    changes,
    changed,
    change: (fields: Partial<Fields>) => setEdits((before) => ({ ...before, ...fields })),
    /** Call it once the record has been read again, or the old values show for a moment. */
    reset: () => setEdits({}),
  };
}
