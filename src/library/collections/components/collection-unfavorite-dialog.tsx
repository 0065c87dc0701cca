/*
 * Asks before a collection leaves the favourites. A failed attempt stays inside the dialog, where
 * retrying runs the same `onConfirm` as the button; `pending` and `onClose` pass through to the
 * shared dialog.
 */
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { FailureLine } from "@/ui/failure-line";
import { Text } from "@/ui/text";

type CollectionUnfavoriteDialogProps = {
  title?: string;
  error: unknown;
  pending: boolean;
  onClose: () => void;
  onConfirm: () => void;
};

export const CollectionUnfavoriteDialog = ({
  title,
  error,
  onConfirm,
  ...rest
}: CollectionUnfavoriteDialogProps) => (
  <ConfirmationDialog
    title="取消收藏此合集？合集和材料不会被删除。"
    confirmLabel="确认取消收藏"
    onConfirm={onConfirm}
    {...rest}
  >
    {title && <Text localize={false}>{title}</Text>}
    <FailureLine error={error} onRetry={onConfirm} />
  </ConfirmationDialog>
);
