/*
 * Puts the composer together: buttons for the conversation on top, then attachments, speech
 * status, the field and its tools. The draft lives in the view, and `useComposer` decides what may
 * be sent; its result is shared with the parts below, so they agree on a model change or a locked
 * state. Text flows from the field into the draft, and `PromptInput` holds the handlers for
 * sending and stopping.
 */
import History from "lucide-react-native/icons/history";
import ListTree from "lucide-react-native/icons/list-tree";
import SquarePen from "lucide-react-native/icons/square-pen";
import { ScrollView, StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { MobileZavImageDrafts } from "../../images/mobile-zav-image-drafts";
import { useComposer } from "../use-composer";
import type { ConversationView } from "../use-conversation-view";
import { ComposerTools } from "./composer-tools";
import { ComposerVoice, VoiceStatus } from "./composer-voice";
import {
  PromptInput,
  PromptInputBody,
  PromptInputButton,
  PromptInputFooter,
  PromptInputTextarea,
} from "./prompt-input";

/**
 * In characters; the field itself stops input there.
 */
const longestQuestion = 12_000;

type ComposerProps = {
  view: ConversationView;
  /** Of the whole conversation; 0 until it is known. */
  height: number;
};

/** Where a question is written, and what goes along with it. */
export function Composer({ view, height }: ComposerProps) {
  // `isHeld` closes the field and the tools, while `canSend` only governs sending: a draft that
  // cannot be sent yet can still be edited.
  const { chat, speech, draft, setDraft, settings, isHeld } = view;
  const composer = useComposer(view);
  const { changingButton } = composer;
  const copy = useZavCopy();
  // Leaves 16 points of the conversation's height free, within 44 to 130. A height of 100 gives
  // 84, 50 gives 44 rather than 34, and 400 gives 130. An unknown height of 0 takes the full 130,
  // so the field does not start out squeezed.
  const maxHeight = height > 0 ? Math.max(44, Math.min(130, height - 16)) : 130;
  // Typing replaces `text` alone and keeps the starter and the quote, working from the latest
  // draft and not the rendered one. A failed stop is passed to `reportError`, as nobody waits for
  // that promise.
  return (
    <View style={styles.composer}>
      <ConversationButtons view={view} />
      <PromptInput
        value={draft.text}
        onValueChange={(text) => setDraft((before) => ({ ...before, text }))}
        disabled={!composer.canSend}
        busy={chat.busy}
        onSubmit={changingButton.pressToSpend(composer.send)}
        onStop={changingButton.press(() => void chat.stop().catch(chat.reportError))}
      >
        <Attachments view={view} composer={composer} />
        {composer.takesNoPictures && (
          <AlertText>当前模型不支持图片。请切换支持图片的模型，或移除图片后发送。</AlertText>
        )}
        <VoiceStatus speech={speech} />
        <PromptInputBody>
          <PromptInputTextarea
            accessibilityLabel={copy("Zav 问题")}
            placeholder="输入你的问题"
            maxLength={longestQuestion}
            disableFullscreenUI
            editable={chat.ready && !isHeld}
            style={{ maxHeight }}
          />
        </PromptInputBody>
        <PromptInputFooter>
          <ComposerTools view={view} locked={isHeld || composer.isChangingModel} />
          <ComposerVoice view={view} composer={composer} />
        </PromptInputFooter>
        {settings.isError && <Pill raised label="重新加载联网设置" onPress={view.readAgain} />}
      </PromptInput>
    </View>
  );
}

type AttachmentsProps = { view: ConversationView; composer: ReturnType<typeof useComposer> };

/** What goes along with the question. Where there is little height it scrolls, and the text and its buttons stay in sight. */
function Attachments({ view, composer }: AttachmentsProps) {
  // Pictures come from `images`, but the position and the quote are part of the draft. Each is
  // removed by setting its own field to undefined, which leaves the written text alone.
  const { images, setDraft, isHeld } = view;
  const { starter, quotedExcerpt } = view.draft;
  // Without this an empty scroll view would still take up a gap in the composer. A starter that
  // has no `positionLabel` shows nothing here, yet stays in the draft.
  if (!starter?.positionLabel && !quotedExcerpt && images.items.length === 0) return null;
  // With `handled`, a tap on a pill works at once while the keyboard is open; by default the first
  // tap would only close the keyboard.
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={styles.attachments}
      contentContainerStyle={styles.attached}
    >
      {starter?.positionLabel && (
        <Pill
          raised
          label={fillCopy("移除引用位置 · {place}", { place: starter.positionLabel })}
          onPress={() => setDraft((before) => ({ ...before, starter: undefined }))}
        />
      )}
      {quotedExcerpt && (
        <View style={styles.quote}>
          <Text localize={false} numberOfLines={2} tone="muted" size="sm">
            {quotedExcerpt}
          </Text>
          <Pill
            raised
            label="移除引用"
            onPress={() => setDraft((before) => ({ ...before, quotedExcerpt: undefined }))}
          />
        </View>
      )}
      <MobileZavImageDrafts draft={images} disabled={isHeld || composer.isChangingModel} />
    </ScrollView>
  );
}

/**
 * The outline is offered from the first question on, as replies alone do not count. It and the
 * history are barred only while speech is locked, but a new conversation waits until the view is
 * no longer held. `setLayer` merely names the layer; `ConversationLayers` draws it.
 */
function ConversationButtons({ view }: { view: ConversationView }) {
  const { chat, speech, setLayer } = view;
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const icon = { size: 18, color: colors.mutedForeground, "aria-hidden": true } as const;
  return (
    <View style={styles.buttons}>
      {chat.messages.some(({ role }) => role === "user") && (
        <PromptInputButton label="对话目录" disabled={speech.locked} onPress={() => setLayer("outline")}>
          <ListTree {...icon} />
        </PromptInputButton>
      )}
      <PromptInputButton label="新对话" disabled={view.isHeld} onPress={view.newSession}>
        <SquarePen {...icon} />
      </PromptInputButton>
      <PromptInputButton
        label={copy("历史对话", "History")}
        disabled={speech.locked}
        onPress={() => setLayer("history")}
      >
        <History {...icon} />
      </PromptInputButton>
    </View>
  );
}

/**
 * The composer and its attachments may shrink when height is short, and `flexGrow: 0` keeps the
 * attachments from taking more than they need.
 */
const styles = StyleSheet.create({
  composer: { flexShrink: 1, gap: 4, paddingHorizontal: 12, paddingBottom: 12 },
  buttons: { flexDirection: "row", justifyContent: "flex-end", gap: 8 },
  attachments: { flexGrow: 0 },
  attached: { gap: 8 },
  quote: { gap: 6, paddingHorizontal: 8 },
});
