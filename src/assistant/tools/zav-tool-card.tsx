/*
 * Draws the card for one tool call. External tools go to their own card; the others get a surface
 * with a title, a status text and one row for each result that zavToolRows finds in the part.
 * Notes and errors are added around the rows, depending on the call's status and the part's state.
 * Opening a row leads to a note, a past conversation or a link.
 */
import { useRouter } from "expo-router";
import { oneOf } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { useFollowLink } from "../markdown/use-follow-link";
import { toolName } from "../records/messages";
import { ExternalZavToolCard, isExternalZavTool } from "./external-tool-card";
import { getToolCallState, type ToolCallState } from "./tool-call-state";
import {
  ManageConnections,
  ToolNote,
  ToolResult,
  ToolSurface,
  type ZavToolCardProps,
} from "./tool-card-parts";
import { readToolOutput } from "./tool-outputs";
import { type ZavToolRow, zavToolRows } from "./tool-rows";

/**
 * Each pair is spread into copy() as its two arguments, so the Chinese text must come first. A
 * tool that is absent here gets the general title and, once completed, a note that a result has
 * arrived.
 */
const zavToolTitles: Record<string, [chinese: string, english: string]> = {
  searchWeb: ["联网搜索", "Web search"],
  fetchWeb: ["读取网页", "Read web page"],
  lookupDictionary: ["词典", "Dictionary"],
  saveVocabulary: ["保存词汇", "Save vocabulary"],
  saveSentence: ["保存句子", "Save sentences"],
  searchLearningRecords: ["学习笔记", "Learning notes"],
  searchMaterials: ["学习材料", "Learning materials"],
  readSourceExcerpt: ["来源原文", "Source excerpt"],
  searchSourceText: ["搜索原文", "Search source"],
  getLearningOverview: ["学习统计", "Learning statistics"],
  getLearningProgress: ["学习进度", "Learning progress"],
  getReviewQueue: ["待复习", "Review queue"],
  submitReviewResult: ["复习结果", "Review result"],
  searchPastConversations: ["历史对话", "Past conversations"],
};

/**
 * Partial by design of its type: a status without an entry falls back to "操作未完成" where the card is
 * drawn.
 */
const statusTexts: { [Status in ToolCallState["status"]]?: string } = {
  completed: "已完成",
  running: "处理中…",
  preparing: "处理中…",
  authorizationRequired: "需要连接服务",
  failed: "操作失败，请重试",
  denied: "操作已拒绝",
};

/** One call of a tool within a reply: what the tool is, how far the call has come, and what it has brought. */
export const ZavToolCard = (props: ZavToolCardProps) =>
  isExternalZavTool(toolName(props.part)) ? <ExternalZavToolCard {...props} /> : <OwnToolCard {...props} />;

function OwnToolCard({ part, streaming, onSession }: ZavToolCardProps) {
  const copy = useZavCopy();
  const name = toolName(part);
  const { status } = getToolCallState(part, streaming, false);
  const rows = zavToolRows(part, copy);
  // The name comes from the message. A plain lookup of a name such as "constructor" would find an
  // inherited member of the object, which cannot be spread as a title.
  const title = Object.hasOwn(zavToolTitles, name) ? zavToolTitles[name] : undefined;
  // Web tools get an extra check: a call can have its output available while readToolOutput
  // returns nothing for it, and the card then asks for another try instead of staying empty.
  const isWeb = name === "searchWeb" || name === "fetchWeb";
  return (
    <ToolSurface
      title={title ? copy(...title) : copy(oneOf("外部服务"))}
      status={statusTexts[status] ?? "操作未完成"}
    >
      {isWeb && part.state === "output-available" && !readToolOutput(part) && (
        <AlertText>网页结果不完整，请重试。</AlertText>
      )}
      {name === "searchWeb" && status === "completed" && rows.length === 0 && (
        <ToolNote text="未找到相关网页。" />
      )}
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two results may be alike, and their order never changes
        <Row key={`${index} ${row.title}`} row={row} onSession={onSession} />
      ))}
      {!title && status === "completed" && <ToolNote text="已收到服务返回的结果。" />}
      {status === "authorizationRequired" && <ManageConnections />}
      {part.state === "output-error" && <AlertText localize={false}>{part.errorText}</AlertText>}
    </ToolSurface>
  );
}

type RowProps = { row: ZavToolRow; onSession: (id: string) => void };

function Row({ row: { title, detail, note, sessionId, href, passage, position }, onSession }: RowProps) {
  const router = useRouter();
  const followLink = useFollowLink();
  // The first target wins: a row with both a note and a sessionId opens the note. A link is
  // followed together with its passage and position.
  const open = () => {
    if (note) router.navigate({ pathname: "/note-detail", params: note });
    else if (sessionId) onSession(sessionId);
    else if (href) followLink(href, passage, position);
  };
  // The condition must name the same targets as open(); otherwise a row would offer a press that
  // does nothing, or hide one that works.
  return <ToolResult title={title} detail={detail} onOpen={note || sessionId || href ? open : undefined} />;
}
