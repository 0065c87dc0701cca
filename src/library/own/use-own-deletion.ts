/*
 * Holds the item waiting for confirmation and runs its deletion, so that a screen can call `ask`
 * and draw `dialog`. The item stays in state while the request runs and after a failure, which
 * keeps the dialog there with the message; success clears it.
 */
import { useState } from "react";
import type { ManagedContentItem } from "@/server/data/content-records";
import { managedContentDeleteErrorMessage } from "./own-content";
import { useDeleteManagedContentMutation } from "./queries";

/** Deletes one item of the learner's own material, after asking. */
export function useOwnDeletion(userId: string | undefined, onDeleted?: (item: ManagedContentItem) => void) {
  const [asked, setAsked] = useState<ManagedContentItem>();
  const deletion = useDeleteManagedContentMutation(userId);
  const { error, variables } = deletion;
  const failure =
    error && variables
      ? { id: variables.id, message: managedContentDeleteErrorMessage(variables.kind, error) }
      : undefined;
  return {
    isDeleting: deletion.isPending,
    /** Why the last deletion failed. */
    failure,
    ask: (item: ManagedContentItem) => {
      // The mutation remembers its last error, so without this a newly asked item would open with
      // the message of the one before.
      deletion.reset();
      setAsked(item);
    },
    dialog: asked && {
      item: asked,
      message: failure?.message,
      pending: deletion.isPending,
      onClose: () => setAsked(undefined),
      onConfirm: () =>
        deletion.mutate(
          { id: asked.id, kind: asked.kind },
          {
            onSuccess: () => {
              setAsked(undefined);
              onDeleted?.(asked);
            },
          },
        ),
    },
  };
}
