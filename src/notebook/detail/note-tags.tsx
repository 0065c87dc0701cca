import { StyleSheet, View } from "react-native";
import { mobileChinaDictionarySite } from "@/dictionary/dictionary-site";
import { useMobileDictionaryTagVisibility } from "@/dictionary/use-dictionary-settings";
import { parseDictionaryTags, visibleDictionaryCefrLevel } from "@/model/dictionary-tags";
import { formatPhonetic } from "@/model/pronunciation";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { MobileNoteDetail } from "../note-records";

/** What learners call the exams. Other tags stand as the dictionary writes them. */
const noteExamTagLabels: Record<string, string> = {
  zk: "中考",
  gk: "高考",
  cet4: "CET4",
  cet6: "CET6",
  ky: "考研",
  toefl: "TOEFL",
  gre: "GRE",
  ielts: "IELTS",
};

/** How a word sounds, what kind of word it is, and how hard. */
export function NoteMetadata({ note }: { note: MobileNoteDetail }) {
  const level = visibleDictionaryCefrLevel(note.cefrLevel, useMobileDictionaryTagVisibility());
  const phonetic = formatPhonetic(note.phonetic);
  if (!phonetic && !note.partOfSpeech && !level) return null;
  return (
    <View style={styles.row}>
      {phonetic && (
        <Text localize={false} size="sm" tone="muted">
          {phonetic}
        </Text>
      )}
      {note.partOfSpeech && (
        <Text localize={false} size="sm" tone="muted">
          {note.partOfSpeech}
        </Text>
      )}
      {level && <Pill label={level} localize={false} />}
    </View>
  );
}

/** The exams that ask for a word, as far as the learner wants to see them. */
export function NoteTags({ tags = [] }: { tags?: readonly string[] }) {
  const visibility = useMobileDictionaryTagVisibility();
  const shown = parseDictionaryTags(tags.join(" "), mobileChinaDictionarySite, visibility);
  if (shown.length === 0) return null;
  return (
    <View style={styles.row}>
      {shown.map((tag) => (
        <Pill key={tag} label={noteExamTagLabels[tag.toLowerCase()] ?? tag} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
});
