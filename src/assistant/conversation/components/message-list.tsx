import { copyText } from "@/platform/clipboard";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { messageText } from "../message-text";
import type { ConversationView } from "../use-conversation-view";
import { type MessageHandlers, MessageRow } from "./message-row";

/** All messages. A row is drawn again only when something of its own has changed: a long conversation stays light. */
export function MessageList({ view }: { view: ConversationView }) {
  const { chat, speech, scroll, isHeld, focusMessageId } = view;
  const { messages, busy, ready, sessionId } = chat;
  const canAsk = !isHeld && ready && chat.credits.canGenerate;

  function readAloudState(id: string) {
    if (!speech.available) return undefined;
    if (speech.readId === id) return "reading";
    const isFree = chat.credits.canGenerate || speech.canReplay(id);
    return isHeld || !ready || !isFree ? "locked" : "ready";
  }

  const handlers: MessageHandlers = useStableFunctions({
    keepRow: scroll.keepRow,
    onRowLayout: scroll.onRowLayout,
    openSession: view.chooseSession,
    copy: (message) => {
      copyText(messageText(message)).catch(() => view.setError("复制失败，请重试。"));
    },
    saveNote: (message) =>
      view.saveNote({
        text: messageText(message),
        source: sessionId ? { sessionId, messageId: message.id } : undefined,
      }),
    selectText: (message) =>
      sessionId &&
      view.selectText({
        text: messageText(message),
        sourceMessage: { sessionId, messageId: message.id },
      }),
    readAloud: (id) => {
      view.setError(undefined);
      speech.read(id);
    },
    regenerate: () => {
      chat.regenerate().catch(chat.reportError);
    },
    ask: (text, notionAction) => {
      chat.send(text, { notionAction }).catch(chat.reportError);
    },
  });

  return messages.map((message, index) => {
    const isLast = index === messages.length - 1;
    return (
      <MessageRow
        key={message.id}
        message={message}
        focusText={message.id === focusMessageId ? view.focusMessageText : undefined}
        isWriting={busy && isLast}
        canSelect={sessionId !== undefined && !busy}
        canAsk={canAsk}
        readAloud={readAloudState(message.id)}
        readingPrice={speech.price}
        regenerate={isLast ? (isHeld || !ready || !chat.canRetry ? "locked" : "ready") : undefined}
        handlers={handlers}
      />
    );
  });
}
