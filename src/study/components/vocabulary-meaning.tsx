/*
 * Shows the dictionary meaning of a card's word and, when there is one, its meaning in the present
 * context. wordMeaning combines the card with the result of useDictionaryMeaning and also decides
 * whether the text may be folded. A corpus entry takes the place of the plain translation and
 * definition, and both forms follow the same expanded switch.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CorpusMeanings } from "@/dictionary/dictionary-meanings";
import { fillCopy } from "@/i18n/fill-copy";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { ReviewQueueCard } from "../review-records";
import { useDictionaryMeaning } from "../use-dictionary-meaning";
import { wordMeaning } from "../word-meaning";
import { CardSection, cardText } from "./card-section";

/**
 * Counts whole senses of a corpus entry, whereas linesAtFirst counts lines of plain text. That one
 * applies to translation and definition separately, so a folded meaning can take up to 8 lines.
 */
const sensesAtFirst = 3;
const linesAtFirst = 4;

/** What the word of a card means. */
export function VocabularyMeaning({ item }: { item: ReviewQueueCard }) {
  const [expanded, setExpanded] = useState(false);
  const meaning = wordMeaning(item, useDictionaryMeaning(item));
  const { corpus, translation, definition, inContext, collapsible, base } = meaning;
  // A meaning that is not collapsible is never cut, since it has no pill to open it with. Both
  // limits are then undefined, and for numberOfLines that means the whole text.
  const shortened = collapsible && !expanded;
  const lines = shortened ? linesAtFirst : undefined;
  return (
    <>
      <View style={styles.meaning}>
        <View style={styles.titleRow}>
          <Text accessibilityRole="header" aria-level={2} style={[cardText.title, styles.title]}>
            词典释义
          </Text>
          {collapsible && (
            <Pill
              label={expanded ? "收起释义" : "全部释义"}
              aria-expanded={expanded}
              onPress={() => setExpanded(!expanded)}
            />
          )}
        </View>
        {corpus ? (
          <CorpusMeanings corpus={corpus} limit={shortened ? sensesAtFirst : undefined} />
        ) : (
          <>
            {translation && (
              <Text localize={false} numberOfLines={lines} style={cardText.meaning}>
                {translation}
              </Text>
            )}
            {definition && (
              <Text localize={false} numberOfLines={lines} tone="muted">
                {definition}
              </Text>
            )}
            {!translation && !definition && <Text tone="muted">暂无释义</Text>}
          </>
        )}
        {base && (
          <Text size="sm" tone="muted">
            {fillCopy("原形释义：{word}", { word: base })}
          </Text>
        )}
      </View>
      {inContext && (
        <CardSection title="当前语境释义">
          <Text localize={false}>{inContext}</Text>
        </CardSection>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  meaning: { gap: 10 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 30 },
  title: { flex: 1 },
});
