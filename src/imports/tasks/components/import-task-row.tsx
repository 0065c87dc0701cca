/*
 * Draws one import task and holds the one mutation behind both its retry and its delete button.
 * The texts come from import-task-texts, and the task's own fields decide which buttons appear.
 * Retrying starts at once, while deleting goes through a dialog first. A failure is shown where
 * its action was started: in the row for a retry, in the dialog for a deletion.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { FailureLine } from "@/ui/failure-line";
import { kindLine } from "@/ui/kind-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { ProgressBar } from "@/ui/progress-bar";
import { Text } from "@/ui/text";
import { importTaskDetail, importTaskKind, importTaskState, quoteText } from "../import-task-texts";
import { canDeletePersonalImport, type ImportTask, lacksMaterial } from "../import-tasks";
import { useImportTaskAction } from "../queries";
import { DocumentImportCover } from "./document-import-cover";
import { OpenMaterial } from "./open-material";

type ImportTaskRowProps = {
  task: ImportTask;
  /** Asks the list that holds the row to look again. */
  onRefresh: () => void;
};

/** One import: how far it is, what it costs, and what can be done about it. */
export function ImportTaskRow({ task, onRefresh }: ImportTaskRowProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const action = useImportTaskAction();
  // Only opens and closes the dialog; whether a deletion is under way is read from the mutation.
  const [confirming, setConfirming] = useState(false);
  // Success closes the dialog, which changes nothing after a retry. After a failure the dialog
  // stays open, so the learner sees the message and can confirm again.
  const run = (kind: "retry" | "delete") =>
    action.mutate({ task, action: kind }, { onSuccess: () => setConfirming(false) });

  const { status, canRetry, credit, progress } = task;
  // May be empty, and then the row leaves the line out.
  const detail = importTaskDetail(task);
  // Retry and delete share one error state, so the variables of the failed call tell which of them
  // it belongs to. Without this a failed deletion would also show the retry line in the row.
  const failedAction = action.isError ? action.variables.action : undefined;
  return (
    <View style={styles.row}>
      {task.kind === "document" && <DocumentImportCover task={task} />}
      <View style={styles.content}>
        <Text localize={false} numberOfLines={2} style={kit.cardTitle}>
          {task.title}
        </Text>
        <Text style={kit.meta}>{kindLine(importTaskKind(task), [copy(importTaskState(task))])}</Text>
        {detail && <Text style={kit.meta}>{detail}</Text>}
        {progress && <ProgressBar value={progress.percent} />}
        {credit?.operation && (
          <Text style={kit.meta}>{quoteText(credit.operation.quotedAmount, language)}</Text>
        )}
        <View style={styles.actions}>
          {canRetry && (
            <Pill
              label={action.isPending ? "处理中" : "重试"}
              disabled={action.isPending}
              onPress={() => run("retry")}
            />
          )}
          {(canDeletePersonalImport(status) || lacksMaterial(task)) && (
            <Pill
              label="删除记录"
              disabled={action.isPending}
              onPress={() => {
                // Forgets the failure of an earlier try. Otherwise the dialog would open with
                // "删除失败" already in it after a deletion that failed and was closed. It also takes
                // away the failure line of a retry.
                action.reset();
                setConfirming(true);
              }}
            />
          )}
          <OpenMaterial {...task} />
          {lacksMaterial(task) && <Pill label="材料暂不可用，刷新" onPress={onRefresh} />}
        </View>
        {failedAction === "retry" && canRetry && (
          <FailureLine
            error={action.error}
            text={failureText(action.error, "操作失败，请重试。")}
            retry="重试操作"
            onRetry={() => run("retry")}
          />
        )}
      </View>
      {confirming && (
        <ConfirmationDialog
          title="删除导入记录？"
          destructive
          pending={action.isPending}
          confirmLabel={action.isPending ? "删除中..." : "删除记录"}
          onClose={() => setConfirming(false)}
          onConfirm={() => run("delete")}
        >
          <Text localize={false}>{task.title}</Text>
          {failedAction === "delete" && <AlertText>删除失败，请重试。</AlertText>}
        </ConfirmationDialog>
      )}
    </View>
  );
}

/**
 * The actions wrap, so pills that do not fit beside each other move to the next line.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 12 },
  content: { flex: 1, minWidth: 0, gap: 6 },
  actions: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
});
