/*
 * Draws the dictionary search: choice of language, query field and, once there is a query, its
 * result. The text in the field and the query looked up are separate values of the search state
 * handed in. A result shows the senses of the corpus if it has them, else a plain translation or
 * definition, else the reason for their absence.
 */
import { CreditReason } from "@/account/credit-reason";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { dictionaryDisplayLanguages } from "@/model/dictionary-languages";
import { normalizeStoredLineBreaks } from "@/model/stored-text";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { MobileDictionaryAudio } from "../dictionary-audio";
import type { DictionaryEntry } from "../dictionary-entry";
import { dictionaryGenerationCopy } from "../dictionary-generation-copy";
import { CorpusMeanings } from "../dictionary-meanings";
import { isAiDictionaryQuery } from "../dictionary-text";
import type { DictionarySearch } from "../use-dictionary-search";
import { ChoiceRow } from "./choice-row";
import { QueryField } from "./query-field";

/**
 * Built once, outside the component, with translation of the labels turned off so that they appear
 * as the list gives them.
 */
const languages = dictionaryDisplayLanguages.map((language) => ({ ...language, localize: false }));

/** Any English word or phrase, explained in the language of the learner's choice. */
export function DictionarySearchView({ search }: { search: DictionarySearch }) {
  const { changeLanguage, typed } = search;
  return (
    <>
      <ChoiceRow
        title="释义语言"
        options={languages}
        value={search.language}
        disabled={changeLanguage.isPending}
        onChange={(language) => changeLanguage.mutate(language)}
      />
      {changeLanguage.isError && <AlertText>保存语言失败，请重试</AlertText>}
      <QueryField
        placeholder="输入英文单词或短语"
        value={typed}
        onChangeText={search.type}
        submitLabel="查词"
        disabled={typed.trim() === ""}
        onSubmit={search.lookUp}
      />
      {search.query !== "" && <Result search={search} />}
    </>
  );
}

function Result({ search }: { search: DictionarySearch }) {
  const kit = useMobileStyles();
  const { data, error, isFetching, refetch } = search.result;
  const isExplained = useIsExplainedByCredits(error);
  // Any running request hides the earlier entry or error, so an old result never stands under a
  // new query. The second half covers a request that has not begun and leaves data or an error for
  // the lines below.
  if (isFetching || (!data && !error)) return <DataState loading skeleton="text" title="正在查词" />;
  // When credits explain the refusal, the general detail is dropped and the reason below speaks
  // alone.
  if (error)
    return (
      <>
        <DataState
          title="查词失败"
          detail={isExplained ? undefined : failureText(error)}
          onRetry={() => void refetch()}
        />
        <CreditReason failure={error} isExplained={isExplained} />
      </>
    );
  // An exact entry goes before that of the base form. If "running" has no entry of its own but its
  // lemma is "run", then heading, audio and saving all use "run". With neither, the heading
  // repeats the query.
  const entry = data.exact ?? data.lemma?.entry;
  return (
    <Surface>
      <Text
        localize={false}
        accessibilityRole="header"
        aria-level={2}
        accessibilityLanguage="en"
        style={kit.title}
      >
        {entry?.word ?? search.query}
      </Text>
      {entry && (
        <MobileDictionaryAudio
          key={entry.id}
          word={entry.word}
          dictionaryEntryId={entry.id}
          audioUrl={entry.audio}
        />
      )}
      {entry?.corpus ? (
        <CorpusMeanings corpus={entry.corpus} />
      ) : (
        <PlainMeaning search={search} entry={entry} />
      )}
      {entry && search.signedIn && <SaveEntry id={entry.id} save={search.save} />}
    </Surface>
  );
}

/** Of an entry without senses, or why there is no entry. */
function PlainMeaning({ search, entry }: { search: DictionarySearch; entry?: DictionaryEntry | null }) {
  const { signIn } = dictionaryGenerationCopy(useInterfaceLanguage());
  // With || an empty translation also gives way to the definition; ?? would let it through.
  const text = entry?.translation || entry?.definition;
  if (text) return <Text localize={false}>{normalizeStoredLineBreaks(text)}</Text>;
  // Only a signed-out learner whose query passes the AI check is told to sign in. For the others
  // signing in is not offered as a remedy, and they read that there is no meaning.
  if (search.signedIn || !isAiDictionaryQuery(search.query)) return <Text tone="muted">暂无释义</Text>;
  return (
    <Text localize={false} tone="muted">
      {signIn}
    </Text>
  );
}

function SaveEntry({ id, save }: { id: string; save: DictionarySearch["save"] }) {
  // One mutation serves whichever entry is shown and remembers its last id. After "a" was saved,
  // entry "b" must not appear as saved or show the failure of "a". A pending save, though,
  // disables the button for both.
  const isThis = save.variables === id;
  const saved = isThis && save.isSuccess;
  return (
    <>
      <Pill
        label={saved ? "已收藏" : "加入生词本"}
        active={saved}
        disabled={saved || save.isPending}
        onPress={() => save.mutate(id)}
      />
      {isThis && save.isError && <AlertText>收藏失败，请重试</AlertText>}
    </>
  );
}
