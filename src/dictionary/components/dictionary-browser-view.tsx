/*
 * Draws the browsable word list: a field for the beginning of a word, two rows of filters, the
 * entries and a pager. The browser state handed in holds the choices and the page; the controls
 * here only call its functions, and the list redraws from the index query it returns. Pressing an
 * entry passes its word to the caller's look-up.
 */
import { StyleSheet, View } from "react-native";
import { fillCopy, oneOf } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { useScrollToTop } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { type DictionaryIndexEntry, dictionaryEntryTypes, entryTypeLabels } from "../dictionary-index";
import type { DictionaryBrowser } from "../use-dictionary-browser";
import { ChoiceRow } from "./choice-row";
import { QueryField } from "./query-field";

type BrowserProps = { browser: DictionaryBrowser; onLookUp: (word: string) => void };

/** The words of the dictionary in alphabetical order, narrowed by beginning, type and dictionary. */
export function DictionaryBrowserView({ browser, onLookUp }: BrowserProps) {
  const copy = useZavCopy();
  const scrollToTop = useScrollToTop();
  const { choice, narrow, sources, index, page, back, forward } = browser;
  // Wraps a step to another page so that the view also returns to its top; otherwise the reader
  // would stay down at the pager. It returns a handler, so turn(back) moves nothing while drawing.
  const turn = (show: () => void) => () => {
    show();
    scrollToTop();
  };
  // The first chip of both rows has the value undefined, which lifts that filter. Each row hands
  // over only its own property. A missing back or forward function means there is no such page,
  // and its button is left out.
  return (
    <>
      <QueryField
        accessibilityLabel={copy("词条前缀")}
        placeholder="输入词条开头，如 take"
        value={browser.typed}
        onChangeText={browser.type}
        submitLabel="搜索前缀"
        onSubmit={browser.search}
      />
      <ChoiceRow
        title="词条类型"
        options={[{ value: undefined, label: "全部类型" }, ...dictionaryEntryTypes]}
        value={choice.filter}
        onChange={(filter) => narrow({ filter })}
      />
      <ChoiceRow
        title="词典来源"
        options={[
          { value: undefined, label: "全部来源" },
          ...sources.map(({ key, name }) => ({ value: key, label: name, localize: false })),
        ]}
        value={choice.source}
        onChange={(source) => narrow({ source })}
      />
      <Entries index={index} onLookUp={onLookUp} />
      <View style={styles.pager}>
        {back && <Pill label={copy("上一页", "Previous page")} onPress={turn(back)} />}
        {index.data?.releaseId && (
          <Text size="sm" tone="muted">
            {fillCopy("第 {page} 页", { page })}
          </Text>
        )}
        {forward && <Pill label={copy("下一页", "Next page")} onPress={turn(forward)} />}
      </View>
    </>
  );
}

function Entries({
  index,
  onLookUp,
}: { index: DictionaryBrowser["index"] } & Pick<BrowserProps, "onLookUp">) {
  const { data, error, isFetching, refetch } = index;
  // A failure counts only when no request is running. During a retry the code goes on to the data
  // still held or to the skeleton, so the message gives way at once.
  if (error && !isFetching)
    return <DataState title="词条加载失败" detail={failureText(error)} onRetry={() => void refetch()} />;
  if (!data) return <DataState loading skeleton="list" title="正在加载词条" />;
  // Data without a release means that there is no catalogue to search. This must come before the
  // check for an empty list, which would blame the learner's filters instead.
  if (!data.releaseId) return <DataState title="词典目录暂不可用" />;
  // Below, kind and word together form the key, so the same word may appear once under each kind.
  if (data.entries.length === 0) return <DataState title="没有符合条件的词条" />;
  return (
    <View style={styles.entries}>
      {data.entries.map((entry) => (
        <Entry key={`${entry.kind} ${entry.word}`} entry={entry} onLookUp={onLookUp} />
      ))}
    </View>
  );
}

function Entry({ entry, onLookUp }: { entry: DictionaryIndexEntry } & Pick<BrowserProps, "onLookUp">) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // Labels are translated one by one and then joined, as in "A · B". The joined line is no text of
  // its own to translate, hence localize={false} below.
  const types = entryTypeLabels(entry).map((label) => copy(oneOf(label)));
  return (
    <PressableView
      aria-label={entry.word}
      onPress={() => onLookUp(entry.word)}
      style={[kit.surface, styles.entry]}
    >
      <Text localize={false} accessibilityLanguage="en" style={kit.cardTitle}>
        {entry.word}
      </Text>
      {types.length > 0 && (
        <Text localize={false} style={kit.meta}>
          {types.join(" · ")}
        </Text>
      )}
    </PressableView>
  );
}

const styles = StyleSheet.create({
  entries: { gap: 8 },
  entry: { gap: 2, paddingVertical: 10 },
  pager: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 16, minHeight: 44 },
});
