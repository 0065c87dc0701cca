/*
 * Loads what is related to a card and lists contexts, word forms and roots, with a way to save
 * each related word. A press reaches host.onSave, which claims the entry in saving, clears its old
 * failure and starts the mutation; the callback of useSaveRelatedWord then releases the entry and
 * notes the outcome. All rows get the same host, so an entry listed in two sections is busy in
 * both at once. Failures are kept apart from the list, and one of them is shown above it.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { isEnglish } from "@/model/is-english";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed, loadNextPage } from "@/ui/paged-list";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useInFlight } from "@/ui/use-in-flight";
import type { CardDetailsInput, WordFormGroup, WordRoot } from "../card-details";
import { useCardDetails, useSaveRelatedWord } from "../queries";
import { RelatedContext } from "./related-context";
import { RelatedWord, type RelatedWordHost } from "./related-word";

/** Where the learner met the word, its forms, and words built like it. */
export function ReviewRelatedWords(input: CardDetailsInput) {
  const copy = useZavCopy();
  const details = useCardDetails(input);
  const saving = useInFlight();
  /** By word: one that is saved does not make up for another that was not. */
  const [failures, setFailures] = useState<ReadonlyMap<string, Error>>(new Map());
  // Sets or clears the failure of one entry. The updater form works on the latest map, so two
  // saves that end close together do not undo each other's note.
  const note = (entryId: string, error: Error | null) =>
    setFailures((known) => {
      // Taking the entry out first means a repeated failure moves to the end of the map, and a
      // null error simply leaves it out.
      const others = [...known].filter(([id]) => id !== entryId);
      return new Map(error ? [...others, [entryId, error]] : others);
    });
  // The end here pairs with the begin in onSave. Without it the entry would stay claimed and its
  // button disabled.
  const save = useSaveRelatedWord((entryId, error) => {
    saving.end(entryId);
    note(entryId, error);
  });
  const reload = () => void details.refetch();
  const { data, error } = details;
  // Only missing data gives the whole view over to loading or failure. Once pages are there, a
  // later error is shown among them and the words stay readable.
  if (!data)
    return error ? (
      <DataState title="相关词加载失败" detail={copy(failureText(error))} onRetry={reload} />
    ) : (
      <DataState loading title="正在读取相关词" />
    );

  // Groups and roots are read from the first page alone, while contexts are joined from every
  // page, so loading more can only lengthen the contexts.
  const [firstPage] = data.pages;
  const contexts = data.pages.flatMap((page) => page.contexts);
  // Counts all three kinds together: 0 contexts, 1 group and 0 roots make 1, so the empty text
  // stays hidden.
  const isEmpty = contexts.length + (firstPage?.groups.length ?? 0) + (firstPage?.roots.length ?? 0) === 0;
  const host: RelatedWordHost = {
    word: input.word,
    english: isEnglish(input.language),
    isSaving: saving.has,
    // When begin refuses an entry, nothing is sent, so a quick second press starts no second
    // mutation. The old failure is cleared before the new try, so its alert does not stand beside
    // a running save.
    onSave: (entryId) => {
      if (!saving.begin(entryId)) return;
      note(entryId, null);
      save.mutate(entryId);
    },
  };
  // A Map keeps the order of insertion, so this is the failure noted longest ago, or undefined if
  // there is none. When that word is tried again, the next failure takes its place in the alert.
  const [failure] = failures.values();
  return (
    <View style={styles.section}>
      {failure && (
        <AlertText localize={false}>
          {`${copy("收藏失败，请重试。")} ${copy(failureText(failure, ""))}`}
        </AlertText>
      )}
      {hasListFailed(details) && (
        <DataState title="相关词刷新失败" detail={copy(failureText(error))} onRetry={reload} />
      )}
      {isEmpty && <Text tone="muted">暂无相关词</Text>}
      {contexts.map((context) => (
        <RelatedContext key={context.id} context={context} word={input.word} language={input.language} />
      ))}
      {details.isFetchNextPageError ? (
        <DataState
          title="语境加载失败"
          detail={copy(failureText(error))}
          onRetry={() => void loadNextPage(details)}
        />
      ) : (
        <LoadMore list={details} more="更多语境" />
      )}
      {firstPage?.groups.map((group) => (
        <WordForms key={group.base} group={group} host={host} />
      ))}
      {firstPage?.roots.map((root) => (
        <Root key={root.entry} root={root} host={host} />
      ))}
    </View>
  );
}

/**
 * Rows here ask for showKinds, because the forms of one base differ by their grammar; the examples
 * under a root go without it.
 */
function WordForms({ group, host }: { group: WordFormGroup; host: RelatedWordHost }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <Surface>
      <Text localize={false} style={kit.cardTitle}>
        {`${copy("词形")} · ${group.base}`}
      </Text>
      {group.ambiguous && <Text style={kit.meta}>可能的原形</Text>}
      {group.forms.map((form) => (
        <RelatedWord key={form.word} form={form} showKinds {...host} />
      ))}
    </Surface>
  );
}

/**
 * The entry and its meaning come from the data and are not localized, so the fixed parts of each
 * line are translated with copy before they are joined to it. The origin line is left out when
 * there is none.
 */
function Root({ root, host }: { root: WordRoot; host: RelatedWordHost }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <Surface>
      <Text localize={false} style={kit.cardTitle}>
        {`${copy("词根与词缀")} · ${root.entry}`}
      </Text>
      <Text localize={false} size="sm">
        {root.meaning}
      </Text>
      {root.origin && (
        <Text localize={false} style={kit.meta}>
          {`${copy("词源")} · ${root.origin}`}
        </Text>
      )}
      {root.examples.map((example) => (
        <RelatedWord key={example.word} form={example} {...host} />
      ))}
    </Surface>
  );
}

const styles = StyleSheet.create({ section: { gap: 12 } });
