import { StyleSheet, type TextStyle, View } from "react-native";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { TextPart } from "@/ui/text-part";
import { useThemeColors } from "@/ui/theme";
import type { PlaybackCue } from "./player/playback-data";
import {
  findSubtitlePhrases,
  type SubtitleHighlights,
  type SubtitleLearningIndex,
  type SubtitlePart,
  underlineColors,
} from "./subtitle-learning-index";
import {
  changeSubtitleRange,
  type SubtitleRangeSelection,
  selectedRange,
  subtitleRangeText,
} from "./subtitle-range";

/** The chosen words; the id is that of a phrase which the server found in just this place. */
export type SubtitleRangeTarget = SubtitlePart & { occurrenceId?: string };

export type SubtitleWordTap = (word: SubtitlePart, cue: PlaybackCue, point: { x: number; y: number }) => void;

type SubtitleLearningTextProps = {
  cue: PlaybackCue;
  active: boolean;
  fontStyle: TextStyle;
  index: SubtitleLearningIndex;
  settings: SubtitleHighlights;
  language?: string;
  /** The selection, if it is in this line. */
  selection?: SubtitleRangeSelection;
  /** There is a selection in some line. */
  selecting: boolean;
  onLookup: SubtitleWordTap;
  onSelect: (selection: SubtitleRangeSelection) => void;
  onCancel: () => void;
  onLookupRange: (target: SubtitleRangeTarget) => void;
};

/** One line, its words to be tapped and underlined by what the learner knows of them. */
export function SubtitleLearningText({
  cue,
  active,
  fontStyle,
  index,
  settings,
  language,
  selection,
  selecting,
  onLookup,
  onSelect,
  onCancel,
  onLookupRange,
}: SubtitleLearningTextProps) {
  const { colors, accents } = useThemeColors();
  const phrases = findSubtitlePhrases(cue, index);
  const underlines = underlineColors(phrases, index, settings);
  const range = selection && selectedRange(selection);
  const color = active ? colors.foreground : colors.mutedForeground;

  const tap = (word: SubtitlePart, point: { x: number; y: number }) => {
    if (selection) onSelect(changeSubtitleRange(selection, word.start, word.end));
    else if (!selecting) onLookup(word, cue, point);
  };
  const lookUpRange = (text: string, { start, end }: { start: number; end: number }) => {
    const phrase = phrases.matches.find(
      ({ clickTarget }) =>
        clickTarget.source === "extracted" && clickTarget.start === start && clickTarget.end === end,
    );
    onLookupRange({ text, start, end, occurrenceId: phrase?.clickTarget.cacheIdentity });
  };

  return (
    <View>
      <Text
        localize={false}
        accessibilityLanguage={language}
        style={[fontStyle, { color }, cue.isSavedSentence && settings.savedSentence && styles.underlined]}
      >
        {phrases.parts.map((part, position) => {
          const underline = underlines[position];
          const selected = range && part.start >= range.start && part.end <= range.end;
          const style = [
            underline !== undefined && [styles.underlined, { textDecorationColor: underline }],
            selected && { backgroundColor: accents.accentSurfaceStrong },
          ];
          if (!/^[A-Za-z]/.test(part.text))
            return <TextPart key={part.start} text={part.text} style={style} />;
          const { start, end } = part;
          return (
            <TextPart
              key={start}
              text={part.text}
              style={style}
              onPress={(point) => tap(part, point)}
              onLongPress={() =>
                onSelect({
                  cueId: cue.id,
                  startWord: { start, end },
                  endWord: { start, end },
                  editing: "end",
                })
              }
            />
          );
        })}
      </Text>
      {selection && range && (
        <View style={styles.panel}>
          <Text style={styles.chosen}>
            选择短语：
            <TextPart text={subtitleRangeText(cue, selection)} />
          </Text>
          <View style={styles.pills}>
            {(["start", "end"] as const).map((edge) => (
              <Pill
                key={edge}
                label={edge === "start" ? "起点" : "终点"}
                active={selection.editing === edge}
                onPress={() => onSelect({ ...selection, editing: edge })}
              />
            ))}
            <Pill label="查选区" onPress={() => lookUpRange(subtitleRangeText(cue, selection), range)} />
            <Pill label="取消选区" onPress={onCancel} />
          </View>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  underlined: { textDecorationLine: "underline", textDecorationStyle: "solid" },
  panel: { gap: 8, paddingVertical: 8 },
  chosen: { fontSize: 13, lineHeight: 19 },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
