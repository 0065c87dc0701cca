/*
 * Draws one row for a word related to the word of the card: its spelling, a sound button in
 * English sections, a status at the right edge and one line of meaning. RelatedWord gathers the
 * section-wide props into host again and spreads them into RelatedWordStatus, which picks a pill
 * or a short text. No state is kept here. Whether a save is running and what a press does come
 * from the caller, by dictionary entry id.
 */
import { StyleSheet, View } from "react-native";
import { MobileDictionaryAudio } from "@/dictionary/dictionary-audio";
import { fillCopy, inSense } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { learningStatusLabels } from "@/model/learning-status";
import { sameWord } from "@/model/phrase-key";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { RelatedWordForm } from "../card-details";
import { cleanText } from "../word-meaning";

/**
 * A kind without an entry here is left out of the row, so its raw code never reaches the learner.
 */
const kindLabels: Record<string, string> = {
  base: "原形",
  past: "过去式",
  pastParticiple: "过去分词",
  presentParticiple: "现在分词",
  thirdPerson: "第三人称单数",
  plural: "复数",
  comparative: "比较级",
  superlative: "最高级",
};

/** What the words of one section share. */
export type RelatedWordHost = {
  /** The word of the card. */
  word: string;
  english: boolean;
  isSaving: (dictionaryEntryId: string) => boolean;
  /**
   * Called with the id of the dictionary entry, not the word, so a form without an entry cannot be
   * saved.
   */
  onSave: (dictionaryEntryId: string) => void;
};

type RelatedWordProps = RelatedWordHost & { form: RelatedWordForm; showKinds?: boolean };

/** A word beside the learnt one: what it means, and whether the learner has it already. */
export function RelatedWord({ form, showKinds = false, ...host }: RelatedWordProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { word, entry, kinds } = form;
  // The definition steps in only when the translation comes out null or undefined. A found meaning
  // is shown as it stands; the fallback is interface text, hence localize depends on this value.
  const meaning = cleanText(entry?.translation) ?? cleanText(entry?.definition);
  // The empty array makes flatMap drop unknown kinds: "past" and "plural" give two labels joined
  // by a dot, an unlisted kind gives none, and with no label left the general one is used.
  const kindNames = kinds.flatMap((kind) => kindLabels[kind] ?? []).map((label) => copy(label));
  return (
    <View style={styles.word}>
      <View style={styles.titleRow}>
        <Text localize={false} accessibilityLanguage="en" style={kit.cardTitle}>
          {word}
        </Text>
        {host.english && (
          <MobileDictionaryAudio
            variant="icon"
            word={word}
            dictionaryEntryId={entry?.id}
            audioUrl={entry?.audio}
          />
        )}
        <View style={styles.status}>
          <RelatedWordStatus form={form} {...host} />
        </View>
      </View>
      {showKinds && (
        <Text localize={false} style={kit.meta}>
          {kindNames.join(" · ") || copy("相关词形")}
        </Text>
      )}
      <Text localize={!meaning} size="sm" tone="muted">
        {meaning ?? "暂无释义"}
      </Text>
    </View>
  );
}

/**
 * The spread has to come first, so that the label for new set here wins over the shared one.
 */
const savedLabels: Record<string, string> = { ...learningStatusLabels, new: "已收藏" };

function RelatedWordStatus({ form, word, isSaving, onSave }: RelatedWordHost & { form: RelatedWordForm }) {
  const copy = useZavCopy();
  const { saved, entry } = form;
  // The order of these checks matters. A saved word shows its learning status even if it is the
  // word of the card, and only an unsaved, different word with an entry gets as far as the save
  // button, which needs entry.id.
  if (saved) return <Pill label={savedLabels[saved.learningStatus] ?? "已收藏"} />;
  if (sameWord(form.word, word)) return <Pill label="当前单词" />;
  if (!entry)
    return (
      <Text size="xs" tone="muted">
        暂无词典条目
      </Text>
    );
  return (
    <Pill
      // The word stands beside it; long ones had no room for a second time.
      label={inSense("收藏{note}")}
      aria-label={copy(fillCopy("收藏 {word}", { word: form.word }))}
      disabled={isSaving(entry.id)}
      onPress={() => onSave(entry.id)}
    />
  );
}

const styles = StyleSheet.create({
  word: { gap: 2 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 4, minHeight: 32 },
  status: { flex: 1, flexDirection: "row", justifyContent: "flex-end" },
});
