/*
 * Lists the sentences linked to a word, opens their originals and, in the edit mode, removes one
 * after a question. The list is mounted inside a NotePanel, so its query does not start before the
 * panel is opened. A row's remove pill hands its example up to the list, which holds the one
 * question and the one removal that all rows share; opening an original is handled in the row
 * itself, with its own failure message.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { displayDictionaryPartOfSpeech } from "@/dictionary/part-of-speech";
import { openAddress } from "@/platform/open-address";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed, loadNextPage } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { withoutWordMarks } from "../note-source-places";
import { useConfirmation } from "../use-confirmation";
import { NotePanel } from "./note-panel";
import { relatedExamplesQuery, useRemoveExample } from "./queries";
import { type NoteRelatedExample, originalOf, webOriginal } from "./related-example";

type RelatedExamplesProps = { id: string; editable: boolean };

/** The sentences in which the learner met a word. */
export const NotebookRelatedExamples = (props: RelatedExamplesProps) => (
  <NotePanel openLabel="查看关联例句" closeLabel="收起关联例句">
    <RelatedExamples {...props} />
  </NotePanel>
);

function RelatedExamples({ id, editable }: RelatedExamplesProps) {
  const userId = useUserId();
  const examples = useInfiniteQuery(relatedExamplesQuery(id, userId));
  const { data, isError, refetch } = examples;
  useStudyRefresh(refetch);
  // One mutation for the whole list: while it is pending, the remove pills of all rows are
  // disabled.
  const removal = useRemoveExample(id);
  const question = useConfirmation<NoteRelatedExample>(editable);
  const askToRemove = (example: NoteRelatedExample) => {
    // Clears the error of an earlier attempt; without this, the dialog for another example would
    // open with the old failure in it.
    removal.reset();
    question.ask(example);
  };
  // question.begin() runs at once, when the removal starts, and what it returns is called on
  // success. After a failure it is not called, and the alert inside the dialog offers another try.
  const confirm = () => {
    if (question.subject) removal.mutate(question.subject, { onSuccess: question.begin() });
  };

  // Pages are joined in the order they were loaded. Before the first answer this is an empty list,
  // so the "no examples" text also checks that data is there.
  const rows = data?.pages.flatMap((page) => page.examples) ?? [];
  // A failure of a further page is shown at the end, in place of the load-more control, and its
  // retry asks for that page; the rows already loaded stay above it.
  return (
    <View style={styles.list}>
      {hasListFailed(examples) && <DataState title="关联例句加载失败" onRetry={() => void refetch()} />}
      {!data && !isError && <DataState loading skeleton="text" title="正在加载关联例句" />}
      {data && !isError && rows.length === 0 && (
        <Text size="sm" tone="muted">
          暂无关联例句
        </Text>
      )}
      {rows.map((example) => (
        <RelatedExample
          key={example.id}
          example={example}
          removing={removal.isPending}
          onRemove={editable ? askToRemove : undefined}
        />
      ))}
      {examples.isFetchNextPageError ? (
        <DataState title="关联例句加载失败" onRetry={() => void loadNextPage(examples)} />
      ) : (
        <LoadMore list={examples} more="加载更多例句" />
      )}
      {question.subject && (
        <ConfirmationDialog
          destructive
          title="移除此例句？"
          confirmLabel="移除"
          pending={removal.isPending}
          onClose={question.close}
          onConfirm={confirm}
        >
          <Text>笔记和其他例句会保留。</Text>
          {removal.isError && <AlertText>移除失败，请重试。</AlertText>}
        </ConfirmationDialog>
      )}
    </View>
  );
}

type RelatedExampleProps = {
  example: NoteRelatedExample;
  /**
   * True while any example is being removed, not just this one.
   */
  removing: boolean;
  /**
   * Left out when the list is not editable, and then no remove pill appears.
   */
  onRemove?: (example: NoteRelatedExample) => void;
};

function RelatedExample({ example, removing, onRemove }: RelatedExampleProps) {
  const kit = useMobileStyles();
  const { title, webUrl, sentence, translation, pos } = example;
  // An empty title falls through to the address; with neither, the line is left out.
  const origin = title || webUrl;
  // Shown only together with a translation. Without a part of speech the filter drops the empty
  // entry, so the translation stands alone with no leading dot.
  const partOfSpeech = displayDictionaryPartOfSpeech(pos, { qualifiers: true });
  return (
    <View style={styles.example}>
      {origin && (
        <Text localize={false} style={kit.meta}>
          {origin}
        </Text>
      )}
      <Text localize={false} accessibilityLanguage="en">
        {withoutWordMarks(sentence)}
      </Text>
      {translation && (
        <Text localize={false} size="sm" tone="muted">
          {[partOfSpeech, translation].filter(Boolean).join(" · ")}
        </Text>
      )}
      <View style={styles.actions}>
        <OpenOriginal example={example} />
        {onRemove && (example.sourceId || example.contextId) && (
          <Pill label="移除例句" disabled={removing} onPress={() => onRemove(example)} />
        )}
      </View>
    </View>
  );
}

/**
 * Renders nothing for an example without a target, so the row shows no pill that leads nowhere.
 */
function OpenOriginal({ example }: { example: NoteRelatedExample }) {
  const router = useRouter();
  const [failed, setFailed] = useState(false);
  const original = originalOf(example);
  if (!original) return null;
  const open = async () => {
    // Takes away the message of the last attempt before trying again.
    setFailed(false);
    // A target in the app ends here; what follows is for web pages.
    if ("href" in original) return router.navigate(original.href);
    try {
      // webOriginal throws for anything but a web page. It is called inside the try, so that error
      // and a failed opening both end in the same message.
      await openAddress(webOriginal(original.webUrl, example));
    } catch {
      setFailed(true);
    }
  };
  return (
    <View style={styles.open}>
      <Pill label="打开原文" onPress={() => void open()} />
      {failed && (
        <Text role="alert" size="xs" tone="danger">
          无法打开原文，请重试。
        </Text>
      )}
    </View>
  );
}

/**
 * flexShrink on open lets the failure text wrap within the row of actions instead of pushing it
 * wider than the screen.
 */
const styles = StyleSheet.create({
  list: { gap: 16 },
  example: { gap: 4 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: 8, paddingTop: 4 },
  open: { gap: 4, flexShrink: 1 },
});
