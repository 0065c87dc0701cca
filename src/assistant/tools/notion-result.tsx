/*
 * Turns what a Notion tool returned into the body of its card. The output is parsed first; its
 * status and then the fields it has decide between an error, nothing, and a view of found pages,
 * of a page's content or of a saved page. The first two views offer buttons that go through one
 * `ask` callback, which adds the ids of the message and the call, so that a question can be tied
 * to the result it continues.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import type {
  NotionReadAction,
  ReadNotionPageOutput,
  SaveNotionNoteOutput,
  SearchNotionPagesOutput,
} from "../records/notion-records";
import { useFollowUpText } from "./follow-up-prompts";
import { outsideName, shortName } from "./outside-name";
import { ContentPreview, ExternalLink } from "./service-content";
import { ToolActions, ToolNote, type ZavToolCardProps } from "./tool-card-parts";
import { readToolOutput } from "./tool-outputs";

type NotionResultProps = Pick<ZavToolCardProps, "part" | "messageId" | "onNotionAction">;
type Action = Pick<NotionReadAction, "action" | "targetId">;
/** Absent while nothing can be asked. */
type Ask = ((text: string, action: Action) => void) | undefined;

/**
 * Narrows an output to its success member, so that the views can read `pages`, `blocks` or `page`
 * without checking the status again.
 */
type Successful<Output> = Extract<Output, { status: "success" }>;

/** What a Notion tool returned. */
export function NotionResult({ part, messageId, onNotionAction }: NotionResultProps) {
  // The type argument narrows the type for this component and checks nothing: the schema is picked
  // by the part's own tool name. The result is undefined until the call has ended, and also when
  // the output does not fit.
  const output = readToolOutput<"searchNotionPages" | "readNotionPage" | "saveNotionNote">(part);
  const { toolCallId } = part;
  // Stays undefined without `onNotionAction`, and the views test `ask` itself to leave out their
  // buttons.
  const ask: Ask =
    onNotionAction && ((text, action) => onNotionAction(text, { messageId, toolCallId, ...action }));
  if (output?.status === "failed")
    return output.message ? (
      <AlertText localize={false}>{output.message}</AlertText>
    ) : (
      <AlertText>服务暂不可用。</AlertText>
    );
  // Covers an output that is undefined as well as statuses with no view here, such as
  // `authorizationRequired`.
  if (output?.status !== "success") return null;
  // The success shapes are told apart by their fields: `pages` is a search and `blocks` a page
  // that was read. What has neither is taken for a saved page, so a new shape needs its own test
  // before that.
  if ("pages" in output) return <FoundPages found={output} ask={ask} />;
  return "blocks" in output ? <PageContent read={output} ask={ask} /> : <SavedPage saved={output} />;
}

type FoundPagesProps = { found: Successful<SearchNotionPagesOutput>; ask: Ask };

/**
 * A title is prepared twice: `shortName` fits it on the button, while `outsideName` makes it one
 * line for the question. "More" and "refresh" name no target and pass no cursor; `nextCursor`
 * merely decides whether the button for more is there.
 */
function FoundPages({ found: { pages, nextCursor }, ask }: FoundPagesProps) {
  const copy = useZavCopy();
  const textOf = useFollowUpText();
  return (
    <>
      <ToolNote text="搜索仅匹配已授权页面的标题。" />
      {pages.length === 0 && <ToolNote text="未找到页面。" />}
      {pages.map(({ id, title, url }) => (
        <ExternalLink key={id} title={title || copy("无标题")} url={url}>
          {ask && (
            <Pill
              label={fillCopy("读取 {title}", { title: shortName(title) || copy("页面") })}
              onPress={() =>
                ask(textOf("readNotionPage", { title: outsideName(title) }), { action: "read", targetId: id })
              }
            />
          )}
        </ExternalLink>
      ))}
      {ask && (
        <ToolActions>
          <Pill label="刷新结果" onPress={() => ask(textOf("refreshNotionPages"), { action: "refresh" })} />
          {nextCursor && (
            <Pill label="更多页面" onPress={() => ask(textOf("moreNotionPages"), { action: "more" })} />
          )}
        </ToolActions>
      )}
    </>
  );
}

type PageContentProps = { read: Successful<ReadNotionPageOutput>; ask: Ask };

function PageContent({ read: { page, blocks, nextCursor }, ask }: PageContentProps) {
  const copy = useZavCopy();
  const textOf = useFollowUpText();
  // Blocks with children get a button each. They also count as missing content, so the note about
  // partial content appears for them even without a next cursor or an `ask`. A block without text
  // is shown by its type, as in `[image]`.
  const parents = blocks.filter(({ hasChildren }) => hasChildren);
  return (
    <>
      <ExternalLink title={page.title || copy("无标题")} url={page.url} />
      <ContentPreview text={blocks.map(({ text, type }) => text || `[${type}]`).join("\n\n")} />
      {ask && (
        <ToolActions>
          {parents.map(({ id, text, type }) => (
            <Pill
              key={id}
              label={fillCopy("展开 {text}", { text: shortName(text || type) })}
              onPress={() => ask(textOf("childrenOfNotionBlock"), { action: "children", targetId: id })}
            />
          ))}
          {nextCursor && (
            <Pill label="继续读取" onPress={() => ask(textOf("moreOfNotionPage"), { action: "more" })} />
          )}
        </ToolActions>
      )}
      {(nextCursor || parents.length > 0) && <ToolNote text="当前为部分内容。" />}
    </>
  );
}

/**
 * Takes no `ask`, since a saved page leaves nothing to continue.
 */
function SavedPage({ saved: { page } }: { saved: Successful<SaveNotionNoteOutput> }) {
  const copy = useZavCopy();
  return (
    <>
      <ExternalLink title={page.title || copy("无标题")} url={page.url} />
      <ToolNote text="已保存到页面。" />
    </>
  );
}
