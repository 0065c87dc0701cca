/*
 * Turns the messages into rows and works out what each row may offer. Facts about the whole
 * conversation, such as `busy` and `ready`, become flags for single rows, so a memoised row sees a
 * change only where its own flags differ.
 */
import type { ZavChat } from "../../engine/chat";
import type { ZavSpeech } from "../../voice/use-mobile-zav-speech";
import { MessageRow } from "./message-row";
import type { MessageHandlers } from "./message-row-props";

type MessageListProps = Pick<ZavChat, "messages" | "busy" | "ready" | "sessionId" | "canRetry"> & {
  canGenerate: boolean;
  speech: ZavSpeech;
  isHeld: boolean;
  focusMessageId?: string;
  focusMessageText?: string;
  handlers: MessageHandlers;
};

/** All messages. A row is drawn again only when something of its own has changed: a long conversation stays light. */
export function MessageList(props: MessageListProps) {
  const { messages, busy, ready, sessionId, canRetry, canGenerate, speech, isHeld, handlers } = props;
  const canAsk = !isHeld && ready && canGenerate;

  // "reading" is decided before the locks, so that a running reading can be stopped even while the
  // view is held. Without credits a reply is still "ready" if `canReplay` allows it.
  function readAloudState(id: string) {
    if (!speech.available) return undefined;
    if (speech.readId === id) return "reading";
    const isFree = canGenerate || speech.canReplay(id);
    return isHeld || !ready || !isFree ? "locked" : "ready";
  }

  return messages.map((message, index) => {
    // Only the last row can be growing or be regenerated: of three messages, the one at index 2.
    const isLast = index === messages.length - 1;
    return (
      <MessageRow
        key={message.id}
        message={message}
        focusText={message.id === props.focusMessageId ? props.focusMessageText : undefined}
        isWriting={busy && isLast}
        canSelect={sessionId !== undefined && !busy}
        canAsk={canAsk}
        readAloud={readAloudState(message.id)}
        readingPrice={speech.price}
        regenerate={isLast ? (isHeld || !ready || !canRetry ? "locked" : "ready") : undefined}
        handlers={handlers}
      />
    );
  });
}
