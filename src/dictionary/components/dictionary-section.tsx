/*
 * Draws the dictionary's part of a word look-up: label, pronunciation, tags, meanings and the
 * state of an entry still being fetched. All of it comes from one look-up state; contextFirst
 * selects between two presentations and is passed down to the parts. Until there is something to
 * show, a notice with a skeleton or a retry stands in place of tags and meanings.
 */
import { StyleSheet, View } from "react-native";
import { CreditReason } from "@/account/credit-reason";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { parseDictionaryTags } from "@/model/dictionary-tags";
import { joinDefinition } from "@/model/stored-text";
import { isForCredits } from "@/server/credits/use-is-explained-by-credits";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { dictionaryGenerationCopy } from "../dictionary-generation-copy";
import { AiDictionaryLabel, AiDictionaryMeanings, CorpusMeanings } from "../dictionary-meanings";
import { MobileDictionaryPronunciation } from "../dictionary-pronunciation";
import { mobileChinaDictionarySite } from "../dictionary-site";
import { useMobileDictionaryTagVisibility } from "../use-dictionary-settings";
import type { WordLookupState } from "../use-word-lookup";
import { RetryLine } from "./retry-line";

type SectionProps = { word: string; lookup: WordLookupState; contextFirst: boolean };

/** What the dictionary says about a word wherever it stands. */
export function DictionarySection({ word, lookup, contextFirst }: SectionProps) {
  const { colors } = useThemeColors();
  const { shown, read, provenance, dictionaryEntryId } = lookup;
  // The corpus counts only with contextFirst, just as in Meanings below. The AI label is therefore
  // hidden exactly when corpus senses are drawn, and stays when the same look-up has a corpus that
  // is not used.
  const corpus = contextFirst && lookup.corpus;
  // With contextFirst the status always accompanies a shown word. Without it, it appears only as
  // long as there is no entry id.
  return (
    <>
      {provenance && !corpus && <AiDictionaryLabel provenance={provenance} />}
      {shown && (
        <MobileDictionaryPronunciation
          entry={shown}
          word={word}
          dictionaryEntryId={dictionaryEntryId}
          playable={Boolean(shown.audio || shown.audioUk || shown.audioUs)}
          textStyle={[styles.phonetic, { color: colors.mutedForeground }]}
        />
      )}
      {shown ? (
        <>
          <Tags tags={shown.tags} />
          <Meanings lookup={lookup} contextFirst={contextFirst} />
          {(contextFirst || !dictionaryEntryId) && (
            <DictionaryStatus lookup={lookup} contextFirst={contextFirst} />
          )}
        </>
      ) : (
        <ReadLookupNotice read={read} label="正在加载词典释义…" />
      )}
    </>
  );
}

/**
 * Only a failed read at rest offers the retry. A first read and a retry under way both show the
 * skeleton, to which the label belongs.
 */
type NoticeProps = { read: WordLookupState["read"]; label: string };

/** In place of a look-up that has not been read. */
export const ReadLookupNotice = ({ read, label }: NoticeProps) =>
  read.isError && !read.isFetching ? (
    <RetryLine label="释义加载失败，轻点重试" onPress={read.refetch} />
  ) : (
    <LoadingSkeleton label={label} layout="compact" />
  );

function Tags({ tags }: { tags: readonly string[] }) {
  const { colors } = useThemeColors();
  const visibility = useMobileDictionaryTagVisibility();
  // The parser takes one string, so the tags are joined by spaces first. It may return none, and
  // then no row is drawn, since an empty one would still take up a gap in the parent. The parsed
  // texts serve as keys and must differ.
  const shown = parseDictionaryTags(tags.join(" "), mobileChinaDictionarySite, visibility);
  if (shown.length === 0) return null;
  return (
    <View style={styles.tags}>
      {shown.map((tag) => (
        <View key={tag} style={[styles.tag, { backgroundColor: colors.secondary }]}>
          <Text localize={false} tone="muted" style={styles.tagText}>
            {tag}
          </Text>
        </View>
      ))}
    </View>
  );
}

function Meanings({ lookup, contextFirst }: Omit<SectionProps, "word">) {
  const { corpus, aiSenses, definition, dictionary, signedIn } = lookup;
  // The order is a ranking: corpus senses, then AI senses, then the plain definition. Without
  // contextFirst a corpus is passed over, even if nothing else is there.
  if (contextFirst && corpus) return <CorpusMeanings corpus={corpus} showAllExamples />;
  if (aiSenses) return <AiDictionaryMeanings senses={aiSenses} />;
  const text = definition && joinDefinition(definition, contextFirst ? "\n" : "；");
  if (text)
    return (
      <Text localize={false} style={styles.definition}>
        {text}
      </Text>
    );
  // Names and made-up words have no entry. A card tells their meaning in context, the sheet would be empty.
  const nothingToCome = !dictionary || (dictionary.data && signedIn);
  // At this point no meaning was found. The notice waits until nothing more can come: either there
  // is no dictionary request, or it has answered a signed-in learner. While it loads, or when a
  // signed-out learner got an answer, DictionaryStatus has its own text, which this one would
  // contradict.
  return contextFirst && nothingToCome ? <Text tone="muted">暂无释义</Text> : null;
}

/** How far the entry is that the dictionary lacked. */
function DictionaryStatus({ lookup, contextFirst }: Omit<SectionProps, "word">) {
  const { dictionary, isDictionaryExplained, generated, signedIn } = lookup;
  const copy = dictionaryGenerationCopy(useInterfaceLanguage());
  if (!dictionary) return null;
  // A retry under way skips this branch, so the loading text can replace the retry line. The retry
  // itself is offered even where the credit reason is left out.
  if (dictionary.isError && !dictionary.isFetching)
    return (
      <>
        {/* Below it the meaning in context says so already when that was refused as well. */}
        {(contextFirst || !generated.isError) && (
          <CreditReason failure={dictionary.error} isExplained={isDictionaryExplained}>
            {isForCredits(dictionary.error) && <AlertText>{failureText(dictionary.error)}</AlertText>}
          </CreditReason>
        )}
        <RetryLine localize={false} label={`${copy.failed} · ${copy.retry}`} onPress={dictionary.refetch} />
      </>
    );
  // Three outcomes: no data yet gives the loading text, data for a signed-out learner gives the
  // request to sign in, and data for a signed-in one gives false, so nothing is drawn.
  const text = dictionary.data ? !signedIn && copy.signIn : copy.loading;
  return text ? (
    <Text localize={false} size="sm" tone="muted">
      {text}
    </Text>
  ) : null;
}

const styles = StyleSheet.create({
  phonetic: { fontSize: 13, lineHeight: 18 },
  tags: { flexDirection: "row", flexWrap: "wrap", gap: 6 },
  tag: { borderRadius: 6, paddingHorizontal: 7, paddingVertical: 2 },
  tagText: { fontSize: 11, lineHeight: 16, fontWeight: "600" },
  definition: { fontSize: 15, lineHeight: 23 },
});
