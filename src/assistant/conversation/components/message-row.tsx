/*
 * Puts one message together: the icon of the assistant, a saved quotation, the parts and, under a
 * finished reply, its buttons and credit use. The row gives its view to `keepRow` and reports its
 * layout under the message's id, so the owner of `handlers` can find it again. The frame from
 * `Message` tells the inner pieces who speaks.
 */
import TextSelect from "lucide-react-native/icons/text-select";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { MobileAiCreditSpend } from "@/account/credits-notices";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";
import { readZavMetadata } from "../../records/messages";
import { rowOutOfSight } from "../browser-styles";
import { messageText } from "../message-text";
import { MessageActions } from "./message-actions";
import { Message, MessageAction, MessageContent } from "./message-frame";
import { MessageParts } from "./message-parts";
import type { MessageRowProps } from "./message-row-props";
import { Quotation } from "./quotation";

/**
 * `memo` compares the props one by one by identity, so a `handlers` object made anew at each
 * drawing would undo it for all rows.
 */
export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, focusText, isWriting, canSelect, handlers } = props;
  const { colors } = useThemeColors();
  const { id, role } = message;
  const text = messageText(message);
  // `isWriting` can also be set on a user's message while that is the last one. Checking the role
  // keeps the select button there, and hides it only on a reply that is still growing.
  const isGrowing = role === "assistant" && isWriting;
  // The id comes from the message's metadata; without one, no credit use is shown.
  const { creditOperationId } = readZavMetadata(message);
  return (
    <Message
      ref={(row) => handlers.keepRow(id, row)}
      role={role}
      message={message}
      onLayout={() => handlers.onRowLayout(id)}
      style={rowOutOfSight}
    >
      {role === "assistant" && (
        // A screen reader tells by this who speaks.
        <View accessible role="img" aria-label="Zav" style={styles.start}>
          <ZavIcon size={22} />
        </View>
      )}
      <MessageContent>
        {focusText !== undefined && <Quotation text={focusText} />}
        <MessageParts message={message} isWriting={isWriting} canAsk={props.canAsk} handlers={handlers} />
        {text.trim() !== "" && !isGrowing && (
          // It stays in place while a reply is written: else all that is read would move with each question.
          <MessageAction
            tooltip="选择文字"
            disabled={!canSelect}
            style={styles.start}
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
  start: { alignSelf: "flex-start" },
  after: { gap: 4 },
});
