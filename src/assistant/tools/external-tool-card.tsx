/*
 * Draws the card for a call to a tool in an outside account and picks the view that suits the
 * service. Drive calls go to a card of their own before anything else is worked out. The others
 * share a frame with a title and a status line, with a Notion or a workspace view inside.
 * Follow-up handlers are withheld from all of them while the reply streams.
 */
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { toolName } from "../records/messages";
import { ZavBaiduToolCard } from "./baidu-tool-card";
import { NotionResult } from "./notion-result";
import { getToolCallState, type ToolCallState } from "./tool-call-state";
import { ManageConnections, ToolSurface, type ZavToolCardProps } from "./tool-card-parts";
import { WorkspaceResult } from "./workspace-result";

/**
 * Also the register of outside tools: isExternalZavTool looks names up here, so a tool without an
 * entry is not recognized as external. The two drive tools are absent because their card brings
 * its own title.
 */
const externalZavToolTitles: Record<string, [chinese: string, english: string]> = {
  searchNotionPages: ["搜索 Notion 页面", "Search Notion pages"],
  readNotionPage: ["读取 Notion 页面", "Read Notion page"],
  saveNotionNote: ["保存到 Notion", "Save to Notion"],
  appendNotionNote: ["追加到 Notion", "Append to Notion"],
  listOneNoteLocations: ["查看 OneNote 保存位置", "List OneNote locations"],
  searchOneNotePages: ["搜索 OneNote", "Search OneNote"],
  readOneNotePage: ["读取 OneNote", "Read OneNote"],
  saveOneNoteNote: ["保存到 OneNote", "Save to OneNote"],
  appendOneNoteNote: ["追加到 OneNote", "Append to OneNote"],
  searchGmail: ["搜索邮件", "Search Gmail"],
  readGmail: ["读取邮件", "Read Gmail"],
  searchGoogleDrive: ["搜索 Google Drive", "Search Google Drive"],
  readGoogleDrive: ["读取 Google Drive", "Read Google Drive"],
  createGmailDraft: ["创建邮件草稿", "Create email draft"],
  sendGmail: ["发送邮件", "Send email"],
  createGoogleDriveFile: ["创建云端文件", "Create Drive file"],
  updateGoogleDriveFile: ["更新云端文件", "Update Drive file"],
};

const isDriveTool = (name: string) => name === "searchBaiduNetdiskFiles" || name === "listBaiduNetdiskFiles";

/** Whether the tool works in an account that the learner has elsewhere. */
export const isExternalZavTool = (name: string) =>
  isDriveTool(name) || Object.hasOwn(externalZavToolTitles, name);

/**
 * Covers only some of the states. For the others the card says that work is going on while
 * streaming, and that the operation was not completed afterwards.
 */
const statusTexts: { [Status in ToolCallState["status"]]?: string } = {
  completed: "已完成",
  unknown: "结果未确认，请检查服务后再操作。",
  authorizationRequired: "需要重新授权此服务。",
  failed: "操作失败。",
};

/** One call of a tool that works in a connected service, with what can be asked for next. */
export function ExternalZavToolCard(card: Omit<ZavToolCardProps, "onSession">) {
  const { part, streaming, messageId } = card;
  const copy = useZavCopy();
  const name = toolName(part);
  // A question would go out while the reply is still being written.
  const [onFollowUp, onNotionAction] = streaming ? [] : [card.onFollowUp, card.onNotionAction];
  // Has to come before the title lookup, as drive tools have no entry there and would show their
  // bare names.
  if (isDriveTool(name))
    return (
      <ZavBaiduToolCard part={part} streaming={streaming} messageId={messageId} onFollowUp={onFollowUp} />
    );
  const { status } = getToolCallState(part, streaming, false);
  // A name that is not in the table becomes the title itself, with no English variant.
  const [chinese, english] = externalZavToolTitles[name] ?? [name];
  // The view is chosen by the letters "Notion" in the tool's name: saveNotionNote matches, while
  // saveOneNoteNote does not and goes to the workspace view. A new tool's name therefore decides
  // where its result is drawn.
  return (
    <ToolSurface
      title={copy(chinese, english)}
      status={statusTexts[status] ?? (streaming ? "处理中…" : "操作未完成。")}
    >
      {status === "authorizationRequired" && <ManageConnections />}
      {part.state === "output-error" && <AlertText localize={false}>{part.errorText}</AlertText>}
      {name.includes("Notion") ? (
        <NotionResult part={part} messageId={messageId} onNotionAction={onNotionAction} />
      ) : (
        <WorkspaceResult part={part} onFollowUp={onFollowUp} />
      )}
    </ToolSurface>
  );
}
