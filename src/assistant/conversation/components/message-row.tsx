import TextSelect from "lucide-react-native/icons/text-select";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { MobileAiCreditSpend } from "@/account/credits-notices";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";
import { readZavMetadata, type ZavMessage } from "../../records/messages";
import type { ZavToolCardProps } from "../../tools/tool-card-parts";
import { rowOutOfSight } from "../browser-styles";
import { messageText } from "../message-text";
import { MessageActions } from "./message-actions";
import { Message, MessageAction, MessageContent } from "./message-frame";
import { MessageParts } from "./message-parts";
import { Quotation } from "./quotation";

/** They stay the same functions for the life of the conversation. */
export type MessageHandlers = {
  keepRow: (id: string, row: View | null) => void;
  onRowLayout: (id: string) => void;
  openSession: (id: string) => void;
  copy: (message: ZavMessage) => void;
  saveNote: (message: ZavMessage) => void;
  selectText: (message: ZavMessage) => void;
  readAloud: (id: string) => void;
  regenerate: () => void;
  ask: (text: string, action?: Parameters<NonNullable<ZavToolCardProps["onNotionAction"]>>[1]) => void;
};

/** What a button offers; without it the button is not there. */
type Offer = "ready" | "locked";

export type MessageRowProps = {
  message: ZavMessage;
  /** What a note was saved from, on the message that the learner came for. */
  focusText?: string;
  /** The reply still grows. */
  isWriting: boolean;
  canSelect: boolean;
  /** Cards may offer questions. */
  canAsk: boolean;
  readAloud?: Offer | "reading";
  readingPrice: number;
  regenerate?: Offer;
  handlers: MessageHandlers;
};

export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, focusText, isWriting, canSelect, handlers } = props;
  const { colors } = useThemeColors();
  const { id, role } = message;
  const text = messageText(message);
  const isGrowing = role === "assistant" && isWriting;
  const { creditOperationId } = readZavMetadata(message);
  return (
    <Message
      ref={(row) => handlers.keepRow(id, row)}
      role={role}
      message={message}
      onLayout={() => handlers.onRowLayout(id)}
      style={rowOutOfSight}
    >
      {role === "assistant" && <ZavIcon size={22} />}
      <MessageContent>
        {focusText !== undefined && <Quotation text={focusText} />}
        <MessageParts message={message} isWriting={isWriting} canAsk={props.canAsk} handlers={handlers} />
        {text.trim() !== "" && !isGrowing && (
          // It stays in place while a reply is written: else all that is read would move with each question.
          <MessageAction
            tooltip="选择文字"
            disabled={!canSelect}
            style={styles.select}
            onPress={() => handlers.selectText(message)}
          >
            <TextSelect size={16} color={colors.mutedForeground} aria-hidden />
          </MessageAction>
        )}
      </MessageContent>
      {role === "assistant" && !isWriting && (
        <View style={styles.after}>
          <MessageActions {...props} hasText={text !== ""} />
          {creditOperationId && <MobileAiCreditSpend operationId={creditOperationId} />}
        </View>
      )}
    </Message>
  );
});

const styles = StyleSheet.create({
  select: { alignSelf: "flex-start" },
  after: { gap: 4 },
});
