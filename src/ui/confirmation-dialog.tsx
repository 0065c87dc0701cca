import type { ReactNode } from "react";
import { AlertDialog } from "./alert-dialog";

type ConfirmationDialogProps = {
  title: string;
  /** While the confirmed action runs the dialog can be neither left nor confirmed again. */
  pending: boolean;
  /** Asks the owner to unmount the dialog. */
  onClose: () => void;
  onConfirm: () => void;
  confirmLabel: string;
  destructive?: boolean;
  /** Between the title and the buttons: what is affected, or why it failed. */
  children?: ReactNode;
};

/** Asks before an action that cannot be taken back. Open as long as it is mounted. */
export function ConfirmationDialog({
  title,
  pending,
  onClose,
  onConfirm,
  confirmLabel,
  destructive = false,
  children,
}: ConfirmationDialogProps) {
  return (
    <AlertDialog
      title={title}
      pending={pending}
      cancel={{ label: "取消", onPress: onClose }}
      actions={[{ label: confirmLabel, onPress: onConfirm, destructive }]}
    >
      {children}
    </AlertDialog>
  );
}
