import type { ManagedContentItem } from "@/server/data/content-records";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { Text } from "@/ui/text";
import { ownContentActions } from "../own-content";

type OwnDeletionDialogProps = {
  item: ManagedContentItem;
  /** Why it failed, as Chinese copy. */
  message?: string;
  pending: boolean;
  onClose: () => void;
  onConfirm: () => void;
};

export const OwnDeletionDialog = ({ item, message, pending, ...rest }: OwnDeletionDialogProps) => (
  <ConfirmationDialog
    destructive
    title={ownContentActions[item.kind].askToRemove}
    confirmLabel={pending ? "删除中..." : "删除"}
    pending={pending}
    {...rest}
  >
    <Text localize={item.untitled}>{item.title}</Text>
    <Text size="sm" tone="muted">
      学习进度、收藏、合集关系和来源链接会被移除，已保存的单词和句子仍会保留。
    </Text>
    {message && <AlertText>{message}</AlertText>}
  </ConfirmationDialog>
);
