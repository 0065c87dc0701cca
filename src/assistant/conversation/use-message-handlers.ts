/*
 * Connects what a learner does with a message, such as copying, noting, reading aloud or asking
 * on, to the view, its chat and its speech. The handlers keep no state of their own, and a note or
 * a selection points back to its message by the chat's session id.
 */
import { useRouter } from "expo-router";
import { copyText } from "@/platform/clipboard";
import { useStableFunctions } from "@/ui/use-stable-functions";
import type { ZavUnsentQuestion } from "../engine/chat";
import type { MessageHandlers } from "./components/message-row-props";
import { messageText, withoutMarks } from "./message-text";
import { useFirstPress } from "./use-changing-button";
import type { ConversationView } from "./use-conversation-view";

/** What the messages of a conversation lead to. */
export function useMessageHandlers(view: ConversationView): MessageHandlers {
  const { chat, speech, scroll, isHeld } = view;
  const { sessionId } = chat;
  const router = useRouter();
  const firstPress = useFirstPress();
  return useStableFunctions<MessageHandlers>({
    keepRow: scroll.keepRow,
    onRowLayout: scroll.onRowLayout,
    // `chooseSession` turns away a held conversation by itself; a push does not, so that branch
    // checks `isHeld`.
    openSession: (id) => {
      // Here only conversations about this sentence can go on.
      if (view.context.type !== "sentence") view.chooseSession(id);
      else if (!isHeld) router.push({ pathname: "/zav", params: { sessionId: id } });
    },
    copy: (message) => {
      copyText(messageText(message)).catch(() => view.setError("复制失败，请重试。"));
    },
    saveNote: (message) =>
      view.saveNote({
        text: withoutMarks(messageText(message)),
        source: sessionId ? { sessionId, messageId: message.id } : undefined,
      }),
    selectText: (message) => {
      // Stays undefined until the conversation has a session id, and then nothing is opened for
      // selecting.
      const sourceMessage = sessionId && { sessionId, messageId: message.id };
      const typed = message.role === "user";
      if (sourceMessage) view.selectText({ text: messageText(message), typed, sourceMessage });
    },
    readAloud: (id) =>
      firstPress(() => {
        // Cleared before reading begins, so that a failure of this reading is not wiped with the
        // older one.
        view.setError(undefined);
        speech.read(id);
      }),
    regenerate: () => {
      chat.regenerate().catch(chat.reportError);
    },
    ask: (text, notionAction) => {
      scroll.followEnd();
      // With "B" unsent and "C" in the composer, asking "A" leaves "B" above "C" there.
      const onSubmitted = (unsent: ZavUnsentQuestion = {}) => {
        if (unsent.text !== text) view.takeBack(unsent);
      };
      chat.send(text, { notionAction, onSubmitted }).catch(chat.reportError);
    },
  });
}
