/*
 * Lists the places a note was saved from, page by page, each with its time, passage and a link
 * back. Where `editable` is set, a place can be removed: the button opens a question that holds
 * the source's id, and confirming it starts the mutation. Loading, first failure and failed
 * refresh are told apart, so places already loaded stay on screen. The link itself comes from
 * `noteSourceLink`, which may find none.
 */
import { useInfiniteQuery, useQueryClient } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { formatPlaybackTime } from "@/model/playback-time";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { type NoteSourceLocation, noteSourceLink, withoutWordMarks } from "./note-source-places";
import { type NoteRef, noteSourcesQuery, useRemoveNoteSource } from "./queries";
import { useConfirmation } from "./use-confirmation";

/**
 * Loads the sources for the signed-in user and ties them to the study refresh.
 */
function useNoteSources(note: NoteRef) {
  const { id, itemType } = note;
  const cache = useQueryClient();
  const userId = useUserId();
  const sources = useInfiniteQuery(noteSourcesQuery(note, userId));
  const { refetch } = sources;
  // The refresh reads the sources again and also marks the note's detail as outdated, so that the
  // two don't drift apart. It is off until the user is known.
  useStudyRefresh(() => {
    void refetch();
    void cache.invalidateQueries({ queryKey: mobileQueryKeys.noteDetail(itemType, id) });
  }, userId !== undefined);
  return sources;
}

/**
 * The note's own fields lie flat among the props; what remains after `editable` is taken out is
 * the `NoteRef`.
 */
type NoteSourcesProps = NoteRef & {
  /** Lets the learner remove single places. */
  editable?: boolean;
};

/** The places that a note was saved from, each with a way back there. */
export function NoteSources({ editable = false, ...note }: NoteSourcesProps) {
  const sources = useNoteSources(note);
  const removal = useRemoveNoteSource(note);
  const question = useConfirmation<string>(editable);
  const { data, isError } = sources;
  const retry = () => void sources.refetch();
  // Asks for data before errors: a refresh that fails with pages at hand must not replace them
  // with the full failure state.
  if (!data)
    return isError ? (
      <DataState title="来源加载失败" detail="检查网络后重试。" onRetry={retry} />
    ) : (
      <DataState loading skeleton="text" title="正在读取来源" />
    );
  const rows = data.pages.flatMap(({ list }) => list);
  const askToRemove = (sourceId: string) => {
    // Clears the error of an earlier removal, which would otherwise show at once in the new
    // question.
    removal.reset();
    question.ask(sourceId);
  };
  // A failed removal is told in one place at a time: inside the dialog while it is open, below the
  // list once it has closed. `question.begin()` runs when the learner confirms, and what it
  // returns is called on success.
  return (
    <View style={styles.list}>
      {hasListFailed(sources) && (
        <DataState title="来源刷新失败" detail="已加载的内容会保留，请重试。" onRetry={retry} />
      )}
      {rows.length === 0 && (
        <Text size="sm" tone="muted">
          暂无保存的来源语境。
        </Text>
      )}
      {rows.map((source) => (
        <Source key={source.id} source={source}>
          {editable && (
            <Pill label="移除此条语境" disabled={removal.isPending} onPress={() => askToRemove(source.id)} />
          )}
        </Source>
      ))}
      <LoadMore list={sources} more="更多来源" failed="重试后续来源" />
      {removal.isError && !question.subject && <RemovalError />}
      {question.subject && (
        <ConfirmationDialog
          destructive
          title="移除此条语境？"
          confirmLabel="移除"
          pending={removal.isPending}
          onClose={question.close}
          onConfirm={() => removal.mutate(question.subject ?? "", { onSuccess: question.begin() })}
        >
          <Text>只移除这个位置，保留笔记、掌握度和其他来源。</Text>
          {removal.isError && <RemovalError />}
        </ConfirmationDialog>
      )}
    </View>
  );
}

const RemovalError = () => <AlertText>移除失败，请重试。</AlertText>;

function timeLine({ episodeId, sourceStartTime: start, sourceEndTime: end }: NoteSourceLocation) {
  // Tests the type, not the truth, of `start`, because a clip may begin at 0 seconds.
  if (!episodeId || typeof start !== "number" || start < 0) return undefined;
  const from = formatPlaybackTime(start);
  // An end that is missing or not after the start is left out: 0 and 4 give a range, 4 and 4 just
  // the start.
  return typeof end === "number" && end > start ? `${from} – ${formatPlaybackTime(end)}` : from;
}

/**
 * Names the kind of place where the source has no title.
 */
const untitled = (sourceType: string | null | undefined) =>
  sourceType === "zav" ? "Zav" : sourceType === "context" ? "独立语境" : "学习材料";

function Source({ source, children }: { source: NoteSourceLocation; children: ReactNode }) {
  const kit = useMobileStyles();
  const { sourceTitle, sourceText } = source;
  const time = timeLine(source);
  return (
    <View style={styles.source}>
      <Text localize={!sourceTitle} style={kit.cardTitle}>
        {sourceTitle || untitled(source.sourceType)}
      </Text>
      {time && (
        <Text localize={false} style={kit.meta}>
          {time}
        </Text>
      )}
      {sourceText && (
        <Text localize={false} size="sm">
          {withoutWordMarks(sourceText)}
        </Text>
      )}
      <OpenSource source={source} />
      {children}
    </View>
  );
}

/**
 * Shows nothing where there is no way back, as for a source with neither document nor episode.
 */
function OpenSource({ source }: { source: NoteSourceLocation }) {
  const link = noteSourceLink(source);
  if (!link) return null;
  return <TextLink href={link.href} label={link.label} />;
}

const styles = StyleSheet.create({
  list: { gap: 12 },
  source: { gap: 4 },
});
