import { type StyleProp, StyleSheet, type TextStyle, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import {
  dictionaryPronunciations,
  type PronunciationRow,
  type PronunciationSource,
  type StudyPronunciation,
  studyAutoPlayAccent,
  studyPronunciations,
} from "@/model/pronunciation";
import { Text } from "@/ui/text";
import { MobileDictionaryAudio } from "./dictionary-audio";

type MobileDictionaryPronunciationProps = {
  entry?: PronunciationSource | null;
  word: string;
  dictionaryEntryId?: string;
  playable?: boolean;
  /** What the learner chose for study cards. */
  preference?: StudyPronunciation;
  /** Asked by the button of the preferred accent; true lets it play by itself. */
  requestAutoPlay?: () => boolean;
  textStyle?: StyleProp<TextStyle>;
};

/** How a word is spoken, side by side for each accent, with a button to hear it. */
export function MobileDictionaryPronunciation({
  entry,
  word,
  dictionaryEntryId,
  playable = true,
  preference,
  requestAutoPlay,
  textStyle,
}: MobileDictionaryPronunciationProps) {
  const copy = useZavCopy();
  const rows =
    entry && preference ? studyPronunciations(entry, preference) : dictionaryPronunciations(entry ?? {});
  const autoPlayAccent = preference && studyAutoPlayAccent(preference);
  const canPlay = ({ accent, audio, label }: PronunciationRow) =>
    playable && (!accent || audio?.trim() || (preference && label && dictionaryEntryId));
  const shown = rows.filter((row) => row.label || canPlay(row));
  if (shown.length === 0) return null;
  return (
    <View style={styles.rows}>
      {shown.map((row) => (
        <View key={row.accent ?? "neutral"} style={styles.row}>
          {canPlay(row) && (
            <MobileDictionaryAudio
              key={JSON.stringify([word, dictionaryEntryId, row.audio])}
              variant="icon"
              word={word}
              dictionaryEntryId={dictionaryEntryId}
              audioUrl={row.audio}
              accent={row.accent ?? undefined}
              requestAutoPlay={row.accent && row.accent === autoPlayAccent ? requestAutoPlay : undefined}
            />
          )}
          {row.label && (
            <Text localize={false} style={textStyle}>
              {row.label.replace(/^[英美]/, (accent) => copy(accent))}
            </Text>
          )}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Lines the first icon up with the text around it, not its touch area.
  rows: { flexDirection: "row", flexWrap: "wrap", columnGap: 10, rowGap: 2, marginLeft: -7 },
  row: { flexDirection: "row", alignItems: "center", gap: 2 },
});
