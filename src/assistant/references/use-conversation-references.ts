/*
 * Loads a conversation's references and saves changes to them through the chat. A change goes to
 * the server first; its answer is put into the cache, and from there the list, the keys and
 * `canAdd` are worked out anew.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import type { ZavChat } from "../engine/chat";
import {
  type ZavMaterialReference,
  zavConversationReferenceLimit,
  zavReferenceKey,
} from "../records/references";
import { conversationReferencesQuery } from "./queries";

export type MobileZavReferencesProps = {
  chat: ZavChat;
  userId?: string;
  readingEnabled: boolean;
  /** What the learner has open. */
  material?: ZavMaterialReference;
  readOnly: boolean;
};

/** The references of the open conversation, and their changes. */
export function useConversationReferences(props: MobileZavReferencesProps) {
  const { chat, userId, readingEnabled, readOnly } = props;
  const { sessionId, loading, busy, referencesSaving, ready } = chat;
  const queryClient = useQueryClient();
  const [error, setError] = useState<unknown>();
  const stored = conversationReferencesQuery(userId, sessionId);
  // Replaces the query's own `enabled` to wait for the chat to finish loading as well.
  const query = useQuery({ ...stored, enabled: sessionId !== undefined && !loading });
  const references = query.data?.references ?? [];
  const keys = new Set(references.map(zavReferenceKey));
  const isLocked = readOnly || busy || loading || referencesSaving || !ready;

  // Doesn't test the lock itself: callers disable their buttons by `isLocked` and `canAdd`. A
  // failed save ends up in `error` and isn't thrown, which is why `add` and `remove` needn't await
  // it.
  async function change(add: ZavMaterialReference[], remove: ZavMaterialReference[]) {
    setError(undefined);
    try {
      const saved = await chat.updateReferences(add, remove);
      // Uses the session of the answer, as there may have been none when this was rendered.
      const { queryKey } = conversationReferencesQuery(userId, saved.sessionId);
      queryClient.setQueryData(queryKey, { references: saved.references });
    } catch (failure) {
      setError(failure);
    }
    // After a failure, too: perhaps only the answer was lost.
    await queryClient.invalidateQueries({
      queryKey: mobileQueryKeys.zav("conversation-references", userId),
    });
  }

  return {
    query,
    references,
    has: (reference: ZavMaterialReference) => keys.has(zavReferenceKey(reference)),
    isLocked,
    canAdd: !isLocked && readingEnabled && references.length < zavConversationReferenceLimit,
    error,
    // Copies only the type and id, so a title or other extra field of the material isn't sent.
    add: ({ type, id }: ZavMaterialReference) => void change([{ type, id }], []),
    remove: ({ type, id }: ZavMaterialReference) => void change([], [{ type, id }]),
  };
}

export type ConversationReferencesState = ReturnType<typeof useConversationReferences>;
