/*
 * Shows and steers speech beside the composer. `VoiceStatus` tells the phase and the words
 * understood so far, while `ComposerVoice` picks its buttons from the same `speech` state, so a
 * change of phase alters both together. Nothing about a call or a dictation is stored here: each
 * press goes to `speech`, and the next render shows the result. Starting, finishing and ending
 * pass through the composer's `changingButton`, whereas resuming and interrupting call `speech`
 * directly.
 */
import AudioLines from "lucide-react-native/icons/audio-lines";
import Check from "lucide-react-native/icons/check";
import CircleStop from "lucide-react-native/icons/circle-stop";
import Mic from "lucide-react-native/icons/mic";
import Play from "lucide-react-native/icons/play";
import X from "lucide-react-native/icons/x";
import { useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { ZavSpeech } from "../../voice/use-mobile-zav-speech";
import type { VoiceCaptureState } from "../../voice/voice-slot";
import type { useComposer } from "../use-composer";
import type { ConversationView } from "../use-conversation-view";
import { ModelChoice } from "./model-choice";
import { PromptInputButton, PromptInputSubmit } from "./prompt-input";

/**
 * Partial, because a phase without words of its own, such as `listening`, falls back to the
 * listening text in `VoiceStatus`.
 */
type Phases = Partial<Record<VoiceCaptureState["phase"], string>>;

const callPhases: Phases = {
  connecting: "正在连接通话…",
  thinking: "Zav 正在思考…",
  speaking: "Zav 正在说话…",
  paused: "通话已暂停",
};
const dictationPhases: Phases = {
  connecting: "正在连接语音…",
  finishing: "正在完成转写…",
  paused: "语音输入已暂停",
};

/** What a call or a dictation is doing, and what it has understood. */
export function VoiceStatus({ speech: { call, dictation } }: { speech: ZavSpeech }) {
  // A call goes before a dictation, and the choice of phrases below follows the same order. Both
  // must agree, or a call would be described with the words of a dictation.
  const voice = call ?? dictation;
  if (!voice) return null;
  const phases = call ? callPhases : dictationPhases;
  return (
    <View style={styles.status}>
      <Text role="status" aria-live="polite" tone="muted" size="sm">
        {phases[voice.phase] ?? "正在聆听…"}
      </Text>
      {voice.text !== "" && <Transcript text={voice.text} />}
    </View>
  );
}

/** The last lines of it: a long dictation must not push the buttons below out of the window. */
function Transcript({ text }: { text: string }) {
  // Each new piece of text changes the content's size, and that moves the view to its end, so the
  // latest words stay visible once the transcript is higher than its 120 points. Without
  // animation, quick additions do not leave one scroll chasing another.
  const scroller = useRef<ScrollView>(null);
  return (
    <ScrollView
      ref={scroller}
      onContentSizeChange={() => scroller.current?.scrollToEnd({ animated: false })}
      style={styles.transcript}
    >
      <Text localize={false} selectable>
        {text}
      </Text>
    </ScrollView>
  );
}

/**
 * `composer` is the result of the `useComposer` call in `Composer`, handed down so that the submit
 * handler there and the buttons here go through the same `changingButton`.
 */
type ComposerVoiceProps = { view: ConversationView; composer: ReturnType<typeof useComposer> };

/** Speaks in place of writing; the last button also sends what is written. */
export function ComposerVoice({ view, composer }: ComposerVoiceProps) {
  const { chat, speech } = view;
  const { call, dictation, locked } = speech;
  const { changingButton } = composer;
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // Hidden from screen readers, since the button around each icon already carries a label.
  const icon = { size: 18, color: colors.mutedForeground, "aria-hidden": true } as const;
  const dictationPrice = { price: speech.dictationPrice };
  // Returns a handler and starts nothing while rendering. The old error is cleared before `begin`
  // runs, so an error set during the start is not wiped out by this.
  const start = (begin: () => void) => () => {
    view.setError(undefined);
    begin();
  };
  // Also returns a handler, for the long press that shows the cost without starting anything.
  // Title and price are translated here, before they reach the alert.
  const tell = (title: string, price: string) => () =>
    showAlert({ title: copy(title), message: copy(price), buttons: [] });

  // The last place holds exactly one button: cancel or end while speech is locked, else the call
  // button if `offersCall`, else submit. A dictation that is listening thus shows the check mark
  // and the cross. While it connects the check mark is disabled, and in `finishing` it is gone,
  // but the cross remains. A paused call shows play and the cross.
  return (
    <View style={styles.voice}>
      <ModelChoice view={view} composer={composer} />
      {speech.dictationAvailable && !locked && (
        <PromptInputButton
          label="语音输入"
          accessibilityHint={copy(fillCopy("{price} 积分/分钟，长按查看费用", dictationPrice))}
          disabled={!composer.canSpeak}
          onPress={changingButton.pressToSpend(start(speech.startDictation))}
          onLongPress={tell("语音输入", fillCopy("{price} 积分/分钟", dictationPrice))}
        >
          <Mic {...icon} />
        </PromptInputButton>
      )}
      {call?.phase === "paused" && (
        <PromptInputButton label="继续通话" onPress={speech.resumeCall}>
          <Play {...icon} />
        </PromptInputButton>
      )}
      {dictation?.phase === "paused" && (
        <PromptInputButton label="继续录音" onPress={speech.resumeDictation}>
          <Play {...icon} />
        </PromptInputButton>
      )}
      {dictation && dictation.phase !== "finishing" && (
        <PromptInputButton
          label="完成转写"
          disabled={dictation.phase === "connecting"}
          onPress={changingButton.press(speech.finishDictation)}
        >
          <Check {...icon} />
        </PromptInputButton>
      )}
      {(call?.phase === "thinking" || call?.phase === "speaking") && (
        <PromptInputButton label="打断回答" onPress={speech.interruptCall}>
          <CircleStop {...icon} />
        </PromptInputButton>
      )}
      {locked ? (
        <PromptInputButton
          label={call ? "结束通话" : "取消语音输入"}
          onPress={changingButton.press(call ? speech.endCall : speech.cancelDictation)}
        >
          <X {...icon} />
        </PromptInputButton>
      ) : composer.offersCall ? (
        <PromptInputButton
          label="语音通话"
          accessibilityHint={copy("按实际用量计费，长按查看费用")}
          disabled={!composer.canSpeak}
          onPress={changingButton.pressToCall(start(speech.startCall))}
          onLongPress={tell("语音通话", "按实际用量计费")}
          style={[styles.call, { backgroundColor: colors.foreground }]}
        >
          <AudioLines size={18} color={colors.background} aria-hidden />
        </PromptInputButton>
      ) : (
        <PromptInputSubmit accessibilityLabel={chat.busy ? "停止" : "发送"} />
      )}
    </View>
  );
}

/**
 * `flexGrow: 0` keeps a short transcript as high as its text, because a scroll view would
 * otherwise grow into free space; beyond `maxHeight` it scrolls.
 */
const styles = StyleSheet.create({
  status: { flexShrink: 1, gap: 4, paddingHorizontal: 8 },
  transcript: { flexGrow: 0, maxHeight: 120 },
  voice: { flexDirection: "row", flexShrink: 1, alignItems: "center", justifyContent: "flex-end", gap: 4 },
  call: { width: 36, height: 36, borderRadius: 18 },
});
