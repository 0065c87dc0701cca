/*
 * Draws the row of buttons under a reply: copy, save, read aloud and regenerate. Each press goes
 * to a function in `handlers`, and no state is kept here, so what a button shows follows from the
 * props. For `readAloud` and `regenerate`, undefined leaves the button out, while "locked" draws
 * it disabled.
 */
import Copy from "lucide-react-native/icons/copy";
import NotebookPen from "lucide-react-native/icons/notebook-pen";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import Square from "lucide-react-native/icons/square";
import Volume2 from "lucide-react-native/icons/volume-2";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { useThemeColors } from "@/ui/theme";
import { MessageAction, MessageToolbar } from "./message-frame";
import type { MessageRowProps } from "./message-row-props";

type MessageActionsProps = Pick<
  MessageRowProps,
  "message" | "readAloud" | "readingPrice" | "regenerate" | "handlers"
> & { hasText: boolean };

/** What can be done with a reply. */
export function MessageActions(props: MessageActionsProps) {
  const { message, hasText, readAloud, regenerate, handlers } = props;
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const icon = { size: 16, color: colors.mutedForeground, "aria-hidden": true } as const;
  // While this reply is read aloud the button stays enabled whatever else is locked, because the
  // same handler then serves to stop it.
  const isReading = readAloud === "reading";
  // The price is put into the sentence before `copy` gets it. The result serves twice: as the hint
  // for screen readers and as the text of the alert on a long press.
  const price = copy(
    fillCopy("朗读：{price} 积分/千字；当前页面最近一条完整音频重播免费。", { price: props.readingPrice }),
  );
  return (
    <MessageToolbar>
      <MessageAction tooltip="复制" disabled={!hasText} onPress={() => handlers.copy(message)}>
        <Copy {...icon} />
      </MessageAction>
      <MessageAction tooltip="保存词句" disabled={!hasText} onPress={() => handlers.saveNote(message)}>
        <NotebookPen {...icon} />
      </MessageAction>
      {readAloud && (
        <MessageAction
          tooltip={isReading ? "停止朗读" : "朗读"}
          accessibilityHint={price}
          disabled={!isReading && (readAloud === "locked" || !hasText)}
          onPress={() => handlers.readAloud(message.id)}
          onLongPress={() => showAlert({ title: copy("朗读"), message: price, buttons: [] })}
        >
          {isReading ? <Square {...icon} color={colors.primary} /> : <Volume2 {...icon} />}
        </MessageAction>
      )}
      {regenerate && (
        <MessageAction
          tooltip="重新生成"
          disabled={regenerate === "locked"}
          onPress={() => handlers.regenerate()}
        >
          <RotateCw {...icon} />
        </MessageAction>
      )}
    </MessageToolbar>
  );
}
