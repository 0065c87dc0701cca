/*
 * Lays out the scrolling part of a conversation: a greeting and starters while it is empty, then
 * the messages, the status of a running answer, an error and the buttons that help on from it. The
 * state comes from `view` and its `chat`; the flags here are derived from them at each drawing,
 * and presses go back to them. The `scroll` object receives the scroller, the content view and
 * their layout events.
 */
import { StyleSheet, View } from "react-native";
import { MobileAiCreditBudget } from "@/account/credits-notices";
import { DataState } from "@/ui/data-state";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { ZavIcon } from "@/ui/zav-icon";
import { messageText } from "../message-text";
import type { ConversationView } from "../use-conversation-view";
import { useMessageHandlers } from "../use-message-handlers";
import { ConversationContent, ConversationEmptyState } from "./conversation-area";
import { MessageList } from "./message-list";
import { ZavStarters } from "./zav-starters";

/** What has been said, and what stands in the way of saying more. */
export function MessageArea({ view }: { view: ConversationView }) {
  const { chat, scroll, draft, images, speech, active } = view;
  const handlers = useMessageHandlers(view);
  const { loading, ready, busy, isGone, messages, referencesSaving, referenceFailure } = chat;
  // An error of the view hides a failure of the chat, so one text at most is shown.
  const error = view.error ?? chat.failure;
  // An empty list doesn't count while loading, or the greeting would flash up before the messages
  // arrive.
  const isEmpty = !loading && messages.length === 0;
  // Reloading is offered only when nothing else accounts for a chat that isn't ready: loading,
  // references being saved and a failed reference each rule it out.
  const needsReload = !ready && !loading && !referencesSaving && !referenceFailure;
  // The starters also wait for a draft without text or images, since choosing one replaces the
  // draft's text.
  const canBegin = isEmpty && active && ready && !view.isHeld;
  // Both reads start at once. A rejected retry goes to `reportError` and doesn't stay unhandled.
  function reload() {
    view.readAgain();
    chat.retry().catch(chat.reportError);
  }
  function beginAnew() {
    // The unsent content is handed to `takeBack` before the new conversation begins. `text` is
    // always set, so it replaces one in `chat.unsent`: with the user's last message, or with
    // undefined when a reply came last or there are no messages.
    const last = messages.at(-1);
    // Without a reply it is still to be asked.
    view.takeBack({ ...chat.unsent, text: last?.role === "user" ? messageText(last) : undefined });
    view.beginAnew();
  }
  // Once the conversation is gone, the button for a new one takes the place of both reloading and
  // retrying. A failed reference lets the retry button work although the chat isn't ready.
  return (
    <ConversationContent
      ref={(scroller) => scroll.keepScroller(scroller)}
      mode={view.mode}
      scrollEventThrottle={16}
      onScroll={scroll.onScroll}
      onLayout={scroll.onLayout}
      onContentSizeChange={scroll.onContentSizeChange}
    >
      <View ref={(content) => scroll.keepContent(content)} collapsable={false} style={styles.content}>
        {loading && <DataState loading skeleton="list" title="正在恢复对话" />}
        {isEmpty && <ConversationEmptyState icon={<ZavIcon size={48} />} title="有什么想学的？" />}
        {canBegin && !draft.text.trim() && images.items.length === 0 && (
          <ZavStarters
            context={view.context}
            position={view.position}
            userId={view.userId}
            settings={view.settings.data?.settings}
            onSelect={(starter) =>
              view.setDraft((before) => ({
                ...before,
                text: starter.prompt,
                starter: starter.position && starter,
              }))
            }
          />
        )}
        <MessageList
          messages={messages}
          busy={busy}
          ready={ready}
          speech={speech}
          handlers={handlers}
          sessionId={chat.sessionId}
          canRetry={chat.canRetry}
          canGenerate={chat.credits.canGenerate}
          isHeld={view.isHeld}
          focusMessageId={view.focusMessageId}
          focusMessageText={view.focusMessageText}
        />
        {chat.answering && (
          <Text role="status" aria-live="polite" tone="muted">
            Zav 正在回答…
          </Text>
        )}
        {error && (
          // The learner's own stop is no failure.
          <Text
            role="alert"
            tone={view.error || !chat.cancelledRun ? "danger" : "muted"}
            onLayout={isEmpty ? scroll.showEnd : undefined}
          >
            {error}
          </Text>
        )}
        {isGone && <Pill label="新对话" disabled={view.isHeld} onPress={beginAnew} />}
        {needsReload && !isGone && <Pill label="重新加载对话" onPress={reload} />}
        {chat.hasFailed && !isGone && (
          <Pill
            label="重试回答"
            disabled={speech.locked || !chat.canRetry || (!ready && !referenceFailure)}
            onPress={() => chat.retry().catch(chat.reportError)}
          />
        )}
        <MobileAiCreditBudget
          value={{ ...chat.credits, retry: async () => view.readAgain() }}
          disabled={busy}
        />
      </View>
    </ConversationContent>
  );
}

const styles = StyleSheet.create({
  content: { gap: 20, paddingHorizontal: 16, paddingVertical: 12 },
});
