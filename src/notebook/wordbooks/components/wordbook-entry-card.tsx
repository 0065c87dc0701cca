/*
 * Shows one entry of a wordbook with its word, phonetics, tags, definition and translation, and
 * offers the actions that fit it. The learner's tag settings decide which tags and which CEFR
 * level appear. Whether the entry has a vocabulary id decides the actions: with one the card leads
 * to the note, without one it offers two ways to save. Saving happens in the parent, which reports
 * its progress back through props.
 */
import { useRouter } from "expo-router";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { mobileChinaDictionarySite } from "@/dictionary/dictionary-site";
import { useMobileDictionaryTagVisibility } from "@/dictionary/use-dictionary-settings";
import { parseDictionaryTags, visibleDictionaryCefrLevel } from "@/model/dictionary-tags";
import { type LearningStatus, learningStatusLabels } from "@/model/learning-status";
import { formatPhonetic } from "@/model/pronunciation";
import type { MobileWordbookEntry } from "@/server/data/wordbook-records";
import { AlertText } from "@/ui/alert-text";
import { Badge } from "@/ui/badge";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";

/**
 * The keys are lower case because tags are lowered before the lookup: "CET4" finds the label of
 * cet4. A tag that isn't listed is shown as it came.
 */
const tagLabels: Record<string, string> = {
  zk: "中考",
  gk: "高考",
  cet4: "四级",
  cet6: "六级",
  ky: "考研",
  toefl: "TOEFL",
  gre: "GRE",
  ielts: "IELTS",
};

type WordbookEntryCardProps = {
  entry: MobileWordbookEntry;
  /** Some entry is being saved. */
  locked: boolean;
  /** This one is. */
  saving: boolean;
  failed: boolean;
  /**
   * Receives the entry's own id, not the id of a note, since a save is only offered while there is
   * no note.
   */
  onSave: (entryId: string, learningStatus: LearningStatus) => void;
};

/**
 * With memo, a card skips renders its parent causes as long as its props are the same by identity.
 * An onSave that is created anew on each render would undo that for every card in the list.
 */
export const WordbookEntryCard = memo(function WordbookEntryCard({
  entry,
  locked,
  saving,
  failed,
  onSave,
}: WordbookEntryCardProps) {
  const kit = useMobileStyles();
  const visibility = useMobileDictionaryTagVisibility();
  const tags = parseDictionaryTags(entry.tag, mobileChinaDictionarySite, visibility);
  // Either fact can be missing. Empty ones are filtered out before joining, so "noun" and "B2"
  // give "noun · B2", while "B2" alone has no stray dot.
  const facts = [entry.partOfSpeech, visibleDictionaryCefrLevel(entry.cefrLevel, visibility)];
  // The definition is localized only when it is the fixed notice that there is none; a real
  // definition is dictionary text and stays as it is.
  return (
    <Surface>
      <View style={styles.heading}>
        <View style={styles.name}>
          <Text localize={false} accessibilityLanguage="en" style={styles.word}>
            {entry.word}
          </Text>
          {entry.phonetic && (
            <Text localize={false} style={kit.meta}>
              {formatPhonetic(entry.phonetic)}
            </Text>
          )}
        </View>
        <Text localize={false} style={kit.meta}>
          {facts.filter(Boolean).join(" · ")}
        </Text>
      </View>
      {tags.length > 0 && (
        <SideBySide>
          {tags.map((tag) => (
            <Badge key={tag} variant="outline">
              <Text size="xs">{tagLabels[tag.toLowerCase()] ?? tag}</Text>
            </Badge>
          ))}
        </SideBySide>
      )}
      <Text localize={entry.definition === "暂无英文释义"} size="sm">
        {entry.definition}
      </Text>
      {entry.translation && (
        <Text localize={false} size="sm" tone="muted">
          {entry.translation}
        </Text>
      )}
      <EntryActions entry={entry} locked={locked} onSave={onSave} />
      {saving && <Text style={kit.meta}>保存中</Text>}
      {failed && <AlertText>收藏失败，请重试。</AlertText>}
    </Surface>
  );
});

/**
 * Takes over the choice between the two sets of actions, so the router is only used here.
 */
function EntryActions({
  entry,
  locked,
  onSave,
}: Pick<WordbookEntryCardProps, "entry" | "locked" | "onSave">) {
  const kit = useMobileStyles();
  const router = useRouter();
  const { id, vocabularyId, learningStatus } = entry;
  // The entry is already in the notebook, so its status and a link to the note replace the save
  // buttons. The link needs the note's id, which differs from the entry's.
  if (vocabularyId)
    return (
      <View style={styles.row}>
        <Text style={[kit.meta, styles.text]}>{learningStatusLabels[learningStatus]}</Text>
        <Pill
          label="查看笔记"
          onPress={() =>
            router.navigate({ pathname: "/note-detail", params: { id: vocabularyId, type: "vocabulary" } })
          }
        />
      </View>
    );
  // Both buttons are disabled while locked is set, even if another entry is the one being saved.
  // The two differ only in the status they pass on.
  return (
    <SideBySide>
      <Pill label="加入笔记本" disabled={locked} onPress={() => onSave(id, "new")} />
      <Pill label="已掌握" disabled={locked} onPress={() => onSave(id, "mastered")} />
    </SideBySide>
  );
}

const styles = StyleSheet.create({
  // Beside a long word there is no room: in a narrower column it would go on in the next line at any of its letters.
  heading: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 12, rowGap: 2 },
  name: { flexGrow: 1, flexShrink: 1 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flex: 1 },
  word: { fontSize: 20, lineHeight: 28, fontWeight: "700" },
});
