/*
 * Turns the state of an import task into the words the row shows: its kind, a short state, a
 * longer detail and the quoted price. State and detail both look first for a task without a quote,
 * then let a failed import outrank its credit status, so that the two lines agree.
 */
import { creditsText } from "@/account/credit-amounts";
import { fillCopy, foreignWords } from "@/i18n/fill-copy";
import { type ImportTask, importHasFailed } from "./import-tasks";

const ebookFailures: Record<string, string> = {
  CALIBRE_DRM: "电子书受 DRM 保护，请选择无 DRM 的文件。",
  CALIBRE_INVALID: "电子书已损坏或格式变体暂不支持。",
  CALIBRE_OUTPUT_TOO_LARGE: "转换后的电子书超过 300 MB 处理上限。",
  CALIBRE_TIMEOUT: "电子书转换超时，可重试任务。",
  CALIBRE_UNAVAILABLE: "处理服务尚未配置电子书转换器。",
};

/** An old task that was never priced. */
const lacksQuote = ({ currentJobName }: ImportTask) => currentJobName === "CREDIT_CONFIRMATION_REQUIRED";

/**
 * Whatever is neither a document nor audio counts as video.
 */
export const importTaskKind = ({ kind, type }: ImportTask) =>
  kind === "document" ? kind : type === "audio" ? type : "video";

/** How far the task is, as copy. */
export function importTaskState(task: ImportTask) {
  // The order decides. A task with status "failed" whose credit still says "running" reads "处理失败",
  // not "处理中".
  const { status, credit } = task;
  if (lacksQuote(task)) return "旧任务需要重新导入";
  if (status === "timeout") return "处理超时";
  if (status === "failed") return "处理失败";
  if (status === "partial_failed") return "部分处理失败";
  switch (credit?.item.status) {
    case "measuring":
      return "正在评估";
    case "quoted":
      return "等待可用积分";
    case "failed":
    case "cancelled":
      return "导入失败";
    case "running":
      return "处理中";
  }
  // Reached when the credit has no status or one not listed above. A status that is unknown here
  // reads as waiting in the queue.
  if (status === "processing") return "处理中";
  return status === "succeeded" ? "已完成" : "排队中";
}

/** What that means for the learner, or what went wrong. Nothing when the server says nothing. */
export function importTaskDetail(task: ImportTask) {
  const { status, credit, steps, currentJobName, errorMessage } = task;
  if (lacksQuote(task)) return "旧任务缺少有效报价，请从原入口重新导入。";
  // A failed import skips these lines, which would promise a start or a charge that no longer
  // applies.
  if (!importHasFailed(status)) {
    switch (credit?.item.status) {
      case "quoted":
        return "积分可用后自动开始处理。";
      case "measuring":
        return "正在评估文件，评估期间不扣费。";
      case "running":
        return "正在处理，成功后按报价扣费。";
    }
    if (status === "succeeded") return "处理已完成。";
  }
  // The first step with an error code counts. A code that is not a string is passed over for the
  // job name. With label "转换", code "X1" and no message the result is "转换：X1".
  const failed = steps.find(({ errorCode }) => errorCode);
  const code = typeof failed?.errorCode === "string" ? failed.errorCode : (currentJobName ?? "");
  // Looks at own keys only, so a code like "toString" does not find an inherited function.
  if (Object.hasOwn(ebookFailures, code)) return ebookFailures[code];
  if (errorMessage) return foreignWords(errorMessage, "请重试；若仍然失败，请稍后再来。");
  return failed ? `${failed.label}：${code}` : currentJobName;
}

/** What the server expects an import to cost. */
export const quoteText = (amount: number, language: string) =>
  fillCopy("报价 · {credits} 点", { credits: creditsText(amount, language) });
