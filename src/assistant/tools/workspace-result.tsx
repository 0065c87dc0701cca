/*
 * Shows what a workspace tool returned: a list of items, a text, or both, with notes where the
 * content was cut short. The pills do not call a tool themselves. They build a prompt that names
 * the tool or item and hand it to onFollowUp, so the next step happens in the conversation.
 * Without onFollowUp the same results appear without pills.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { asRecord } from "@/model/record-fields";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import type { GoogleWorkspaceWriteOutput } from "../records/google-records";
import { toolName } from "../records/messages";
import { useFollowUpText } from "./follow-up-prompts";
import { outsideName, shortName } from "./outside-name";
import { ContentPreview, ExternalLink } from "./service-content";
import { ToolNote, type ZavToolCardProps } from "./tool-card-parts";
import { readToolOutput } from "./tool-outputs";

/**
 * These names go into the prompt, not onto the card. A tool name with neither OneNote nor Gmail in
 * it counts as Google Drive.
 */
const kindInPrompt = (tool: string) => {
  if (tool.includes("OneNote")) return "OneNote 页面";
  return tool.includes("Gmail") ? "Gmail 邮件" : "Google Drive 文件";
};

/** What a tool of OneNote, Gmail or Google Drive returned. */
export function WorkspaceResult({ part, onFollowUp }: Pick<ZavToolCardProps, "part" | "onFollowUp">) {
  const copy = useZavCopy();
  const textOf = useFollowUpText();
  const output: GoogleWorkspaceWriteOutput | undefined = readToolOutput<"sendGmail" | "readOneNotePage">(
    part,
  );
  // The message comes from the output, so it is shown as it is and not looked up in the copy
  // tables.
  if (output?.status === "failed") return <AlertText localize={false}>{output.message}</AlertText>;
  // Also covers a call that has no readable output yet.
  if (output?.status !== "success") return null;

  const tool = toolName(part);
  const isSearch = tool.startsWith("search");
  const input = asRecord(part.input);
  // The same tool lists notebooks without a notebookId and the sections of one notebook with it.
  // Only notebooks get the pill that leads to their sections.
  const listsNotebooks = tool === "listOneNoteLocations" && !("notebookId" in input);
  const { accountId, items, text, nextRead, nextCursor } = output;
  // The spread order lets the new values win: an input with cursor "a" and a nextCursor "b" gives
  // the same call with cursor "b", on the account that answered.
  const goOn = (further: object) =>
    onFollowUp?.(textOf("continueTool", { tool, json: JSON.stringify({ ...input, accountId, ...further }) }));
  // The earlier input is left out on purpose of the call: a cursor in it would belong to the list
  // of notebooks, not to the sections.
  const listSections = (notebookId: string) =>
    onFollowUp?.(textOf("callTool", { tool, json: JSON.stringify({ accountId, notebookId }) }));
  const read = ({ id, title }: (typeof items)[number]) =>
    onFollowUp?.(textOf("readItem", { kind: kindInPrompt(tool), title: outsideName(title), accountId, id }));
  return (
    <>
      {items.length === 0 && !text && <ToolNote text="没有结果。" />}
      {items.map((item) => {
        // An empty title also gets the fallback, so the link and its pill have a label.
        const title = item.title || copy("无标题");
        return (
          <ExternalLink key={item.id} title={title} url={item.url} detail={item.detail}>
            {onFollowUp && listsNotebooks && (
              <Pill
                label={fillCopy("查看 {title} 的分区", { title: shortName(title) })}
                onPress={() => listSections(item.id)}
              />
            )}
            {onFollowUp && isSearch && (
              <Pill
                label={fillCopy("读取 {title}", { title: shortName(title) })}
                onPress={() => read(item)}
              />
            )}
          </ExternalLink>
        );
      })}
      {text && <ContentPreview text={text} />}
      {output.truncated && <ToolNote text="内容较长，当前仅显示部分。" />}
      {onFollowUp && nextRead && <Pill label="继续读取" onPress={() => goOn({ continuation: nextRead })} />}
      {output.contentLimitReached && <ToolNote text="已达到内容读取上限，请在服务中查看完整内容。" />}
      {onFollowUp && nextCursor && (isSearch || tool === "listOneNoteLocations") && (
        <Pill label="更多结果" onPress={() => goOn({ cursor: nextCursor })} />
      )}
    </>
  );
}
