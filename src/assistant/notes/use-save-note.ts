import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { firstWordCandidate } from "@/model/stored-text";
import {
  useNoteMutation,
  useSaveContextSentenceMutation,
  useSaveContextVocabularyMutation,
} from "@/notebook/saving";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { isGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import type { ZavSource } from "../records/messages";

type NoteKind = "sentence" | "word";
type MessageNote = { kind: NoteKind; text: string; zavSource: ZavSource };

async function saveFromMessage({ kind, text, zavSource }: MessageNote): Promise<unknown> {
  if (kind === "sentence") return trpcClient.sentences.create.mutate({ text, language: "en", zavSource });
  const word = firstWordCandidate(text);
  return word && trpcClient.vocabulary.collectText.mutate({ text: word, zavSource });
}

/**
 * Keeps a text in the notebook, or its first word, and with it the message that it comes from. `onSaved` is called as
 * soon as the server has it: the lists that show it are read again without the learner waiting.
 */
export function useSaveNote(zavSource: ZavSource | undefined, onSaved: () => void) {
  const queryClient = useQueryClient();
  const { running, run, isMounted } = useOneAtATime<NoteKind>();
  const [error, setError] = useState<unknown>();
  const onAnswer = () => {
    if (isMounted()) onSaved();
  };
  const fromMessage = useNoteMutation(saveFromMessage, {
    onAnswer() {
      void invalidateFamilies(queryClient, ["note-sources"]);
      onAnswer();
    },
  });
  const withoutSource = {
    sentence: useSaveContextSentenceMutation({ onAnswer }),
    word: useSaveContextVocabularyMutation({ onAnswer }),
  };

  const save = (kind: NoteKind, text: string) =>
    run(kind, async () => {
      setError(undefined);
      try {
        if (zavSource) await fromMessage.mutateAsync({ kind, text, zavSource });
        else await withoutSource[kind].mutateAsync({ text });
      } catch (failure) {
        // Another try would end the same way.
        setError(kind === "word" && isGone(failure) ? new Error("未找到释义") : failure);
      }
    });
  return { save, isSaving: running !== undefined, error };
}
