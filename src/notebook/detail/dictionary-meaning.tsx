/*
 * Loads a word's dictionary entry in the chosen language and shows its senses inside a panel, or a
 * notice while it loads, when it fails and when there are none.
 */
import { useQuery } from "@tanstack/react-query";
import { CorpusMeanings } from "@/dictionary/dictionary-meanings";
import { dictionaryEntryOptions } from "@/dictionary/queries";
import { useMobileDictionaryLanguage } from "@/dictionary/use-dictionary-settings";
import { failureText } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { NotePanel } from "./note-panel";

/** Every sense that the dictionary has of a word. */
export const NotebookDictionaryMeaning = ({ word }: { word: string }) => (
  <NotePanel openLabel="查看全部词典释义" closeLabel="收起释义">
    <AllMeanings word={word} />
  </NotePanel>
);

function AllMeanings({ word }: { word: string }) {
  const { language } = useMobileDictionaryLanguage();
  const { data, error, isFetching, refetch } = useQuery(dictionaryEntryOptions(word, language));
  // While a retry runs, isFetching hides the old error, and without data the loading state below
  // takes over.
  if (error && !isFetching)
    return <DataState title="释义加载失败" detail={failureText(error)} onRetry={() => void refetch()} />;
  if (!data) return <DataState loading skeleton="text" title="正在加载释义" />;
  // The entry of the exact word wins; the lemma's entry serves when there is none.
  const corpus = (data.exact ?? data.lemma?.entry)?.corpus;
  return corpus?.senses.length ? <CorpusMeanings corpus={corpus} /> : <DataState title="暂无完整词典释义" />;
}
