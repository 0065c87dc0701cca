/*
 * Draws the senses of an entry in two forms. The full form takes a whole corpus, can fold the
 * examples of each sense behind a button and ends with the source; the short form takes a bare
 * list of senses and has no examples. Both put the AI label under whatever carries provenance, and
 * both lead with the translation, or with the English text where there is none.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { AiDictionaryProvenance } from "@/server/data/ai-provenance";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { CorpusSense, DictionaryCorpus } from "./dictionary-entry";
import { dictionaryGenerationCopy } from "./dictionary-generation-copy";
import { displayDictionaryPartOfSpeech } from "./part-of-speech";

/** Marks what was written by AI, and by which model. */
export function AiDictionaryLabel({ provenance }: { provenance: AiDictionaryProvenance }) {
  const { generated } = dictionaryGenerationCopy(useInterfaceLanguage());
  return (
    <Text localize={false} tone="muted" style={styles.aiLabel}>
      {`${generated} · ${provenance.modelId}`}
    </Text>
  );
}

type CorpusMeaningsProps = {
  corpus: DictionaryCorpus;
  /** How many senses to draw; all of them by default. */
  limit?: number;
  /**
   * When true, the examples show at once and no sense has a button for them. It doesn't affect how
   * many senses are drawn; that is up to limit.
   */
  showAllExamples?: boolean;
};

/** The senses of a dictionary entry, each with its examples, and the dictionary that they come from. */
export function CorpusMeanings({ corpus, limit, showAllExamples = false }: CorpusMeaningsProps) {
  const copy = useZavCopy();
  const { provenance, senses, selectedSource } = corpus;
  // Stays empty when no source is selected, and then the closing line is left out. The filter
  // drops a missing edition, so that no separator is left dangling after the name.
  const source = selectedSource && [selectedSource.name, selectedSource.edition].filter(Boolean);
  // Provenance may sit on the corpus, on a single sense or on both, and each place gets its own
  // label. With limit undefined, slice keeps the whole list; a limit of 0 would draw no sense at
  // all.
  return (
    <View style={styles.senses}>
      {provenance && <AiDictionaryLabel provenance={provenance} />}
      {senses.slice(0, limit).map((sense) => (
        <Sense key={sense.id} sense={sense} showAllExamples={showAllExamples} />
      ))}
      {source && (
        <Text localize={false} size="xs" tone="muted">
          {[copy("释义来源"), ...source].join(" · ")}
        </Text>
      )}
    </View>
  );
}

function Sense({ sense, showAllExamples }: { sense: CorpusSense; showAllExamples: boolean }) {
  // Each sense keeps its own state, tied to its id by the key in the list, so opening the examples
  // of one leaves the others folded. While showAllExamples is true this state has no effect on
  // what is drawn.
  const [open, setOpen] = useState(false);
  const { translation, displayLanguage, english, provenance, examples } = sense;
  // Gives an empty string for a missing or blank part of speech, which is why the line below
  // compares with "". With qualifiers, "vt" reads "v. [T]" instead of just "v.".
  const partOfSpeech = displayDictionaryPartOfSpeech(sense.pos, { qualifiers: true });
  // The English text is always drawn. It takes the smaller style under a translation and the
  // larger one when it has to stand as the meaning itself.
  return (
    <View style={styles.sense}>
      {partOfSpeech !== "" && (
        <Text localize={false} size="xs" tone="muted">
          {partOfSpeech}
        </Text>
      )}
      {translation && (
        <Text localize={false} accessibilityLanguage={displayLanguage ?? undefined} style={styles.meaning}>
          {translation}
        </Text>
      )}
      <Text localize={false} accessibilityLanguage="en" style={translation ? styles.english : styles.meaning}>
        {english}
      </Text>
      {provenance && <AiDictionaryLabel provenance={provenance} />}
      {!showAllExamples && examples.length > 0 && (
        <Pill
          label={open ? "收起例句" : "查看例句"}
          active={open}
          aria-expanded={open}
          onPress={() => setOpen(!open)}
        />
      )}
      {(showAllExamples || open) &&
        examples.map((example) => <Example key={example.id} text={example.english} />)}
    </View>
  );
}

const Example = ({ text }: { text: string }) => (
  <Text localize={false} accessibilityLanguage="en" tone="muted" style={styles.example}>
    {text}
  </Text>
);

/**
 * Just the fields that the short list reads, so senses without examples or a display language fit
 * as well.
 */
type AiSense = Pick<CorpusSense, "id" | "pos" | "english" | "translation" | "provenance">;

/** The senses that AI wrote, as a short list. */
export const AiDictionaryMeanings = ({ senses }: { senses: readonly AiSense[] }) => (
  <View style={styles.senses}>
    {senses.map(({ id, pos, translation, english, provenance }) => (
      <View key={id} style={styles.sense}>
        <Text localize={false} style={styles.meaning}>
          {[displayDictionaryPartOfSpeech(pos), translation || english].filter(Boolean).join(" ")}
        </Text>
        {translation && (
          <Text localize={false} accessibilityLanguage="en" style={styles.english}>
            {english}
          </Text>
        )}
        {provenance && <AiDictionaryLabel provenance={provenance} />}
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  aiLabel: { fontSize: 11, lineHeight: 16 },
  senses: { gap: 14 },
  sense: { gap: 3 },
  meaning: { fontSize: 15, lineHeight: 22 },
  english: { fontSize: 13, lineHeight: 19 },
  example: { fontSize: 13, lineHeight: 19 },
});
