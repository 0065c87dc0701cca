import { useRouter } from "expo-router";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { SettingsButton } from "@/ui/settings-row";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useDeleteNoteMutation } from "../notes";
import type { NoteRef } from "../queries";
import { useConfirmation } from "../use-confirmation";
import type { NoteDraftState } from "./note-draft";

/** Deletes a note after a question, which belongs to the edit mode. */
export function useNoteDeletion(note: NoteRef, draft: NoteDraftState, editing: boolean) {
  const router = useRouter();
  const deletion = useDeleteNoteMutation({ onAnswer: () => draft.keep(undefined) });
  const question = useConfirmation<true>(editing);
  const [gone, setGone] = useState(false);
  const confirm = () => {
    const finish = question.begin();
    // Who left meanwhile is not called back, but finds no note on return. Replacing this screen would put a second set
    // of tabs above the one that the learner came from.
    const onSuccess = () => (finish() ? router.dismissTo("/(tabs)/learn") : setGone(true));
    deletion.mutate(note, { onSuccess });
  };
  const ask = () => {
    deletion.reset();
    question.ask(true);
  };
  return {
    asked: question.subject === true,
    ask,
    close: question.close,
    confirm,
    pending: deletion.isPending,
    failed: deletion.isError,
    /** The server knows the note no more, or not for long: reading it again would fail. */
    underWay: deletion.isPending || deletion.isSuccess,
    gone,
  };
}

type NoteDeletionProps = { itemType: NoteRef["itemType"]; deletion: ReturnType<typeof useNoteDeletion> };

export function NoteDeletion({ itemType, deletion }: NoteDeletionProps) {
  const { danger } = useThemeColors();
  const { asked, pending, failed } = deletion;
  return (
    <>
      <SettingsButton
        destructive
        icon={<Trash2 size={18} color={danger} aria-hidden />}
        title={pending ? "删除中..." : "删除笔记"}
        busy={pending}
        onPress={deletion.ask}
      />
      {asked && (
        <ConfirmationDialog
          destructive
          title={itemType === "sentence" ? "删除句子笔记？" : "删除词汇笔记？"}
          confirmLabel={pending ? "删除中..." : "删除"}
          pending={pending}
          onClose={deletion.close}
          onConfirm={deletion.confirm}
        >
          <Text>删除后将从学习和复习列表中移除。</Text>
          {failed && <AlertText>删除失败，请重试。</AlertText>}
        </ConfirmationDialog>
      )}
    </>
  );
}
