import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { FailureLine } from "@/ui/failure-line";
import { Text } from "@/ui/text";

type DialogProps = { error: unknown; pending: boolean; onClose: () => void; onConfirm: () => void };

export const CollectionDeleteDialog = ({ error, ...rest }: DialogProps) => (
  <ConfirmationDialog
    destructive
    title="删除这个合集？只在此合集中的内容将失去合集归属，原材料仍会保留。"
    confirmLabel="删除合集"
    {...rest}
  >
    <FailureLine error={error} />
  </ConfirmationDialog>
);

/** `title` names the item where it is a single one. */
export const CollectionRemovalDialog = ({ title, error, ...rest }: DialogProps & { title?: string }) => (
  <ConfirmationDialog title="从合集中移除所选内容？材料本身不会被删除。" confirmLabel="确认移除" {...rest}>
    {title && <Text localize={false}>{title}</Text>}
    <FailureLine error={error} />
  </ConfirmationDialog>
);
