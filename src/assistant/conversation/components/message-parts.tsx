/*
 * Draws the parts of one message in their order and picks a component by the type of each:
 * Markdown for text, a folding block for reasoning, a card for tools, and `DataPart` for the rest.
 * Attachments and sentence summaries are checked with `safeParse`, so damaged data lead to a
 * notice and not to an exception while drawing.
 */
import { memo } from "react";
import { View } from "react-native";
import { Text } from "@/ui/text";
import { MobileZavHistoryImage } from "../../images/mobile-zav-history-image";
import { ZavMarkdown } from "../../markdown/zav-markdown";
import { zavAttachmentSchema } from "../../records/attachments";
import type { ZavMessagePart, ZavToolPart } from "../../records/messages";
import { readZavQuotedExcerpt } from "../../records/positions";
import { sentenceSummaryDataSchema } from "../../records/sentence-summary";
import { ZavToolCard } from "../../tools/zav-tool-card";
import type { MessageRowProps } from "./message-row-props";
import { Quotation } from "./quotation";
import { Reasoning } from "./reasoning";

type MessagePartsProps = Pick<MessageRowProps, "message" | "isWriting" | "canAsk" | "handlers">;

/**
 * Tool parts come with the fixed type "dynamic-tool" or with one that starts with "tool-":
 * "tool-search" would count, "data-zav-attachment" doesn't.
 */
const isToolPart = (part: ZavMessagePart): part is ZavToolPart =>
  part.type === "dynamic-tool" || part.type.startsWith("tool-");

/** Converting a text costs more than all else in a row, which changes for less than that. */
const TextPart = memo(ZavMarkdown);

/**
 * Tool cards receive `handlers.ask` only while `canAsk` holds; follow-ups and Notion actions both
 * go through it.
 */
export function MessageParts({ message, isWriting, canAsk, handlers }: MessagePartsProps) {
  return message.parts.map((part, index) => {
    // Parts are only ever added at the end.
    const place = `${index}`;
    if (part.type === "text")
      return <TextPart key={place} text={part.text} typed={message.role === "user"} />;
    if (part.type === "reasoning") return <Reasoning key={place} text={part.text} streaming={isWriting} />;
    // The key is the id of the call and not the place, so a card's state stays tied to its call.
    if (isToolPart(part))
      return (
        <ZavToolCard
          key={part.toolCallId}
          part={part}
          messageId={message.id}
          streaming={isWriting}
          onSession={handlers.openSession}
          onFollowUp={canAsk ? handlers.ask : undefined}
          onNotionAction={canAsk ? handlers.ask : undefined}
        />
      );
    return <DataPart key={place} part={part} />;
  });
}

/** The parts of our own, whose data come as the server stored them; a part that this app doesn't know takes no room. */
function DataPart({ part }: { part: ZavMessagePart }) {
  if (part.type === "data-zav-quoted-excerpt") {
    // An excerpt that gives no result here draws nothing, without a notice.
    const excerpt = readZavQuotedExcerpt(part.data);
    return excerpt && <Quotation text={excerpt.text} muted />;
  }
  if (part.type === "data-zav-attachment") {
    // `data` is undefined when the check fails, so testing it is enough and `success` needn't be
    // read.
    const { data: attachment } = zavAttachmentSchema.safeParse(part.data);
    if (attachment) return <MobileZavHistoryImage key={attachment.id} attachment={attachment} />;
    return (
      <Text role="alert" tone="danger">
        图片信息不完整，请重新加载。
      </Text>
    );
  }
  // Other types leave here, before the summary is parsed; otherwise an unknown part would show the
  // notice about a damaged summary.
  if (part.type !== "data-sentence-summary") return null;
  const { data: summary } = sentenceSummaryDataSchema.safeParse(part.data);
  if (!summary) return <Text tone="danger">句子分析数据不完整，请重新加载。</Text>;
  return (
    <View style={{ gap: 4 }}>
      <Text localize={false} selectable>
        {summary.text}
      </Text>
      {summary.translation && (
        <Text localize={false} selectable tone="muted">
          {summary.translation}
        </Text>
      )}
    </View>
  );
}
