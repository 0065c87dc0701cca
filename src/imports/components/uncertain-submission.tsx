/*
 * Tells the learner that an upload's outcome is still open and offers ways on. Checking and
 * resuming both go through `files.check`, the latter with `true`. Choosing another file first
 * passes an alert, then `files.forget`, and only then reaches the parent through `onChoose`.
 */
import { useZavCopy } from "@/i18n/use-zav-copy";
import { isolatedText } from "@/model/isolated-text";
import { showAlert } from "@/platform/alerts";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import type { PendingSubmission } from "../import-receipt";
import type { LocalFileImport, LocalFileImportState } from "../local-file-import";

type UncertainSubmissionProps = {
  files: LocalFileImport;
  state: LocalFileImportState;
  submission: PendingSubmission;
  onChoose: () => void;
};

/** An earlier upload may have become an import: the learner looks first, and then decides. */
export function UncertainSubmission({ files, state, submission, onChoose }: UncertainSubmissionProps) {
  const copy = useZavCopy();
  const { fileName, objectKey } = submission;
  const { checking, checkedKey, resumable } = state;
  // A submission with an object key waits until the check on record is for that very key: with key
  // "b" and `checkedKey` "a" it still waits. Without a key only a running check holds it up.
  const waiting = checking || (objectKey !== undefined && checkedKey !== objectKey);
  const chooseAgain = async () => {
    // The parent hears of it only when `forget` resolves truthy; otherwise this submission stays
    // on screen.
    if (await files.forget()) onChoose();
  };
  const askFirst = () =>
    showAlert({
      title: copy("重新选择文件"),
      message: copy("请先检查是否已有任务。重新选择不会自动提交，相同内容仍由服务器去重。"),
      buttons: [
        { text: copy("继续检查"), style: "cancel" },
        { text: copy("重新选择"), onPress: () => void chooseAgain() },
      ],
    });
  const outcome = copy(
    "提交结果待确认。请先刷新任务，勿重复提交。",
    "Submission is awaiting confirmation. Refresh the task before submitting again.",
  );
  return (
    <>
      <Text role="alert" localize={false} size="sm">
        {`${isolatedText(fileName)} · ${outcome}`}
      </Text>
      <SideBySide>
        <Pill label="检查导入任务" disabled={waiting} onPress={() => void files.check()} />
        {resumable && (
          <Pill label="继续提交已上传文件" disabled={checking} onPress={() => void files.check(true)} />
        )}
        <Pill label="重新选择文件" disabled={waiting} onPress={askFirst} />
      </SideBySide>
    </>
  );
}
