import Languages from "lucide-react-native/icons/languages";
import Play from "lucide-react-native/icons/play";
import Repeat1 from "lucide-react-native/icons/repeat-1";
import Star from "lucide-react-native/icons/star";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { formatPlaybackTime } from "@/model/playback-time";
import { mobileZavEnabled } from "@/platform/build-flags";
import type { TranscriptFormat } from "@/preferences/text-display-settings";
import { IconButton } from "@/ui/icon-button";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ZavLineIcon } from "@/ui/zav-icon";
import type { PlaybackCue } from "../player/playback-data";
import type { SubtitleHighlights, SubtitleLearningIndex } from "../subtitle-learning-index";
import { SubtitleLearningText } from "../subtitle-learning-text";
import type { SubtitleRangeSelection } from "../subtitle-range";

/** What a card does with its cue; the same functions for every card, so that a card redraws for its own sake only. */
export type CueActions = {
  playCue: (index: number) => void;
  translate: (index: number) => void;
  loopCue: (index: number) => void;
  toggleSaved: (index: number) => void;
  ask: (index: number) => void;
  select: (selection: SubtitleRangeSelection | undefined) => void;
  cancelSelection: () => void;
};

/** How the subtitles look and what is marked in them. */
export type SubtitleLook = {
  showTranslation: boolean;
  /** Dims all lines but the active one. */
  focusMode: boolean;
  format: TranscriptFormat;
  /** None stands for the system's font. */
  fontFamily?: string;
  learningIndex: SubtitleLearningIndex;
  highlights: SubtitleHighlights;
  /** For screen readers, and for the forms of letters that languages share. */
  language?: string;
  translationLanguage?: string;
};

type SubtitleCardProps = {
  cue: PlaybackCue;
  index: number;
  active: boolean;
  looping: boolean;
  /** The feed's selection if it is in this card. */
  selection: SubtitleRangeSelection | undefined;
  /** A selection anywhere in the feed keeps a press from moving playback. */
  selecting: boolean;
  look: SubtitleLook;
  actions: CueActions;
};

export const SubtitleCard = memo(function SubtitleCard({
  cue,
  index,
  active,
  looping,
  selection,
  selecting,
  look,
  actions,
}: SubtitleCardProps) {
  const { accents, colors } = useThemeColors();
  const { format } = look;
  const lineHeight = (format.fontSize * format.lineHeight) / 100;
  const translation = look.showTranslation ? cue.translation : null;
  return (
    <PressableView
      // The words and buttons inside answer to the keyboard; the card itself is a shortcut for a finger.
      accessible={false}
      onPress={() => !selecting && actions.playCue(index)}
      // Without it a phone would take also a long hold, by which a translation is copied, for a press.
      onLongPress={() => {}}
      style={[
        styles.card,
        active && { backgroundColor: accents.accentSurface },
        look.focusMode && !active && styles.dimmed,
      ]}
    >
      <SubtitleLearningText
        cue={cue}
        active={active}
        fontStyle={{ fontSize: format.fontSize, lineHeight, fontFamily: look.fontFamily }}
        index={look.learningIndex}
        settings={look.highlights}
        language={look.language}
        selection={selection}
        selecting={selecting}
        onSelect={actions.select}
        onCancel={actions.cancelSelection}
      />
      {translation && (
        <View
          style={
            format.translationStyle === "marked"
              ? [styles.marked, { borderLeftColor: accents.accentBorder }]
              : styles.plain
          }
        >
          <Text
            localize={false}
            accessibilityLanguage={look.translationLanguage}
            selectable
            style={{
              color: colors.mutedForeground,
              fontFamily: look.fontFamily,
              fontSize: format.fontSize * 0.82,
              lineHeight: lineHeight * 0.82,
            }}
          >
            {translation}
          </Text>
        </View>
      )}
      <View style={styles.actions}>
        <IconButton {...action} Icon={Play} label="播放本句" onPress={() => actions.playCue(index)} />
        <IconButton {...action} Icon={Languages} label="翻译" onPress={() => actions.translate(index)} />
        <IconButton
          {...action}
          Icon={Repeat1}
          label="循环本句"
          active={looping}
          onPress={() => actions.loopCue(index)}
        />
        <IconButton
          {...action}
          Icon={Star}
          label={cue.isSavedSentence ? "已保存" : "保存句子"}
          active={cue.isSavedSentence}
          filled={cue.isSavedSentence}
          onPress={() => actions.toggleSaved(index)}
        />
        {mobileZavEnabled && (
          <IconButton {...action} Icon={ZavLineIcon} label="问 AI" onPress={() => actions.ask(index)} />
        )}
        <Text localize={false} style={[styles.time, { color: colors.mutedForeground }]}>
          {`${formatPlaybackTime((cue.startMs ?? 0) / 1000)} – ${formatPlaybackTime((cue.endMs ?? 0) / 1000)}`}
        </Text>
      </View>
    </PressableView>
  );
});

const action = { variant: "inline", iconSize: 16 } as const;

const styles = StyleSheet.create({
  card: { borderRadius: 14, paddingHorizontal: 14, paddingTop: 10, paddingBottom: 4 },
  dimmed: { opacity: 0.14 },
  marked: { marginTop: 6, paddingLeft: 11, borderLeftWidth: 1 },
  plain: { marginTop: 4 },
  actions: { flexDirection: "row", alignItems: "center", gap: 12, marginTop: 2, marginLeft: -8 },
  time: { marginLeft: "auto", fontSize: 11, lineHeight: 16, fontVariant: ["tabular-nums"] },
});
