/*
 * Draws the import of a file from this device: choosing, upload progress, the outcome, and a
 * submission whose result is uncertain. The files object carries out the commands and the state
 * prop describes where they stand, so the components keep no state of their own. The receipt of an
 * earlier submission must have been read, and no uncertain one may be open, before a file can be
 * chosen or sent. Messages, the known-import notice and the recovery buttons then follow from the
 * same state.
 */
import { StyleSheet, View } from "react-native";
import { CreditReason } from "@/account/credit-reason";
import { fillCopy, oneOf } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { isolatedText } from "@/model/isolated-text";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { ProgressBar } from "@/ui/progress-bar";
import { SegmentedControl } from "@/ui/segmented-control";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { formatFileSize } from "../file-size";
import type { LocalFileImport, LocalFileImportState } from "../local-file-import";
import type { ImportTask } from "../tasks/import-tasks";
import type { LocalImportProgress } from "../upload-local-import";
import { isMarkdownFile, resolveLocalUploadKind } from "../upload-rules";
import { ImportPrice } from "./import-price";
import { KnownImport } from "./known-import";
import { UncertainSubmission } from "./uncertain-submission";

/**
 * Covers three stages: hashing, uploading, and everything else as creating the task, so a phase
 * added later would read as the last one until it gets its own text.
 */
function localProgressLabel({ phase, percent }: LocalImportProgress) {
  if (phase === "hashing") return fillCopy("正在校验文件 · {percent}", { percent });
  return fillCopy(phase === "uploading" ? "正在上传 · {percent}" : "正在创建导入任务 · {percent}", {
    percent,
  });
}

/**
 * files is for acting and state for drawing; both must come from the same import, or the buttons
 * would act on something other than what is shown.
 */
type LocalImportProps = {
  files: LocalFileImport;
  state: LocalFileImportState;
  /**
   * Holds back the upload but not the choice of a file, so a file can be picked while submitting
   * is off.
   */
  enabled: boolean;
  tasks: readonly ImportTask[];
  onChoose: () => void;
};

/** Imports a file of this device. */
export function LocalImport({ files, state, enabled, tasks, onChoose }: LocalImportProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { file, imported, message, failure, copying, uploading, receiptRead, uncertain } = state;
  // Lets CreditReason take over from the plain message when the failure is a matter of credits.
  const isExplained = useIsExplainedByCredits(failure);
  // False until the stored receipt has been read, and again while a submission is uncertain.
  // Without this gate a second upload could be started before the fate of the first is known.
  const free = receiptRead && !uncertain;
  // The recovery buttons depend on the cause. With the receipt unread and a message present,
  // reading can be retried; with an uncertain submission its own panel appears; with a file, a
  // message and free true, the file can be removed. Before any import, imported is undefined, so
  // the notice gets no answer, and its kind falls back to episode, which is also the kind used for
  // media.
  return (
    <Surface>
      <View style={styles.header}>
        <View style={styles.title}>
          <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
            本地上传
          </Text>
          <Text style={kit.meta}>支持音视频、Markdown 和电子书</Text>
        </View>
        <Pill
          label={copying ? "正在读取文件…" : "选择文件"}
          disabled={copying || uploading || !free}
          onPress={onChoose}
        />
      </View>
      <Text localize={false} style={kit.meta}>
        {copy(
          "上传后，其他用户无法查看你的资料，你的资料也不会出现在公开资料库或公开搜索结果中。",
          "After upload, other users cannot see your materials. Your materials will not appear in the public library or public search results.",
        )}
      </Text>
      {file && <ChosenFile files={files} state={state} ready={enabled && free && !copying} />}
      <KnownImport
        kind={imported?.kind === "document" ? "document" : "episode"}
        answer={imported?.result}
        tasks={tasks}
      />
      <CreditReason failure={failure} isExplained={isExplained}>
        {message !== "" && <AlertText>{message}</AlertText>}
      </CreditReason>
      {file && message !== "" && free && (
        <Pill label="移除文件" disabled={uploading} onPress={() => files.remove()} />
      )}
      {!receiptRead && message !== "" && (
        <Pill label="重试读取提交记录" onPress={() => void files.readReceipt()} />
      )}
      {uncertain && (
        <UncertainSubmission files={files} state={state} submission={uncertain} onChoose={onChoose} />
      )}
    </Surface>
  );
}

/**
 * ready gathers the conditions from outside the file: submitting is enabled, the receipt is
 * settled and no copying is under way. A running upload is checked here separately.
 */
function ChosenFile({ files, state, ready }: Pick<LocalImportProps, "files" | "state"> & { ready: boolean }) {
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { file, documentType, progress, message, uploading } = state;
  // Comes after the hooks, which must run in the same order on each render, and narrows file for
  // the code below.
  if (!file) return null;
  // Decided from the file name alone; the content is not looked at here.
  const kind = resolveLocalUploadKind(file.name);
  // as const keeps the value a literal, so the control's choice fits what setDocumentType accepts.
  const book = { value: "book", label: oneOf("书籍") } as const;
  const article = { value: "article", label: "文章" } as const;
  // A Markdown document offers book and article, another document offers book alone, and media
  // shows no choice. A message replaces the progress bar and its label, so a failed upload does
  // not keep showing its last percentage. Before the first progress report the bar stands at 0.
  // The price is hidden during the upload; media is priced as media, and otherwise the chosen
  // document type decides.
  return (
    <>
      <Text localize={false} size="sm">
        {`${isolatedText(file.name)} · ${copy(formatFileSize(file.size, language))}`}
      </Text>
      {kind === "document" && (
        <SegmentedControl
          label="文档类型"
          options={isMarkdownFile(file.name) ? [book, article] : [book]}
          value={documentType}
          disabled={uploading}
          onChange={(type) => files.setDocumentType(type)}
        />
      )}
      {message === "" && (
        <>
          <ProgressBar value={progress?.percent ?? 0} />
          <Text size="sm" tone="muted">
            {progress ? localProgressLabel(progress) : "准备上传"}
          </Text>
        </>
      )}
      {!uploading && <ImportPrice kind={kind === "media" ? kind : documentType} />}
      <PrimaryButton disabled={!ready || uploading} onPress={() => void files.submit()}>
        {uploading ? "处理中..." : "上传并导入"}
      </PrimaryButton>
    </>
  );
}

/**
 * flex: 1 gives the title the width that the button leaves, so a long subtitle wraps instead of
 * pushing the button out.
 */
const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "flex-start", gap: 12 },
  title: { flex: 1, gap: 4 },
});
