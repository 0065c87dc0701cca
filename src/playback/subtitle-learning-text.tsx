/*
 * Draws one subtitle line as parts that can be pressed, and under it a panel while a selection
 * lies in this line. The phrase matches supply the parts, and the underline colours follow the
 * same positions. The component keeps no selection itself: presses go out through the callbacks,
 * and the caller passes the changed selection back in. A plain tap leads straight to the look-up,
 * a range only by way of the panel.
 */
import { StyleSheet, type TextStyle, View } from "react-native";
import { useLookUp } from "@/dictionary/use-look-up";
import type { TextRange } from "@/model/sentence-spans";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { TextPart } from "@/ui/text-part";
import { useThemeColors } from "@/ui/theme";
import { underlined } from "@/ui/underlined";
import { cuePlace } from "./cue-place";
import type { PlaybackCue } from "./player/playback-data";
import {
  findSubtitlePhrases,
  type SubtitleHighlights,
  type SubtitleLearningIndex,
  underlineColors,
} from "./subtitle-learning-index";
import {
  changeSubtitleRange,
  type SubtitleRangeSelection,
  selectedRange,
  subtitleRangeText,
} from "./subtitle-range";
import type { SubtitlePart } from "./subtitle-words";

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
  /** Without a selection: the chosen words are being looked up. */
  onSelect: (selection: SubtitleRangeSelection | undefined) => void;
  /**
   * Called by the panel's cancel pill; looking a range up clears the selection through `onSelect`
   * instead.
   */
  onCancel: () => void;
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
  onSelect,
  onCancel,
}: SubtitleLearningTextProps) {
  const lookUp = useLookUp();
  const { colors, accents } = useThemeColors();
  const phrases = findSubtitlePhrases(cue, index);
  // Runs parallel to `phrases.parts`: the entry at a position belongs to the part there, and
  // undefined means no underline.
  const underlines = underlineColors(phrases, index, settings);
  // Undefined without a selection, otherwise the outer bounds of the two edge words, whichever of
  // them comes first.
  const range = selection && selectedRange(selection);
  const color = active ? colors.foreground : colors.mutedForeground;

  const inLine = { sentence: cue.text, source: cuePlace(cue), subtitleId: cue.id };
  const tap = ({ text: word, start, end }: SubtitlePart, point: { x?: number; y?: number }) => {
    // With a selection here the tap moves the edge being edited, and with one in another line it
    // does nothing. The word is looked up only if there is no selection anywhere.
    if (selection) onSelect(changeSubtitleRange(selection, start, end));
    else if (!selecting) lookUp({ word, start, end, ...inLine, ...point });
  };
  const lookUpRange = (word: string, { start, end }: TextRange) => {
    // Both bounds have to agree. With "break up" found at 11 to 19, the range 4 to 19 over "clouds
    // break up" gets no id, though it contains the phrase.
    const phrase = phrases.matches.find(
      ({ clickTarget }) =>
        clickTarget.source === "extracted" && clickTarget.start === start && clickTarget.end === end,
    );
    onSelect(undefined);
    // A phrase that the server found in just this place is known by its id.
    lookUp({ word, start, end, ...inLine, occurrenceId: phrase?.clickTarget.cacheIdentity });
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
          // Takes in the spaces and punctuation between words too, so the range 11 to 23 over
          // "break up, OK" is shaded as a whole.
          const selected = range && part.start >= range.start && part.end <= range.end;
          const style = [
            underline !== undefined && underlined(underline, color),
            selected && { backgroundColor: accents.accentSurfaceStrong },
          ];
          // What stands between words gets no press handlers, so a range has its edges at words.
          if (!part.isWord) return <TextPart key={part.start} text={part.text} style={style} />;
          const { start, end } = part;
          // A long press begins anew from this word alone, even if a selection exists here or in
          // another line. Both edges start out equal, and the next tap moves the end one.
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
          <SideBySide>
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
          </SideBySide>
        </View>
      )}
    </View>
  );
}

/**
 * `underlined` here marks a whole saved sentence; the imported function of that name styles single
 * parts.
 */
const styles = StyleSheet.create({
  underlined: { textDecorationLine: "underline", textDecorationStyle: "solid" },
  panel: { gap: 8, paddingVertical: 8 },
  chosen: { fontSize: 13, lineHeight: 19 },
});
