/*
 * Shows what one learner saved from one episode, under filter pills that carry counts. Two
 * separately paged lists, vocabulary and sentences, feed the view; the chosen filter decides which
 * of them is read and drawn, and narrows vocabulary to words or phrases. Loading, failure and
 * paging are handled per list, so one can fail while the other stays usable. Presses on a card go
 * up through callbacks, as a start time or a note id, and the caller does the seeking and
 * navigating.
 */
import { type UseInfiniteQueryResult, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Play from "lucide-react-native/icons/play";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { NotebookItemType } from "@/model/notebook-filters";
import { formatPlaybackTime } from "@/model/playback-time";
import { normalizeStoredLineBreaks } from "@/model/stored-text";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { StudySourceSentence } from "@/study/study-source-sentence";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed, loadNextPage } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import {
  type EpisodeNote,
  type EpisodeNoteFilter,
  episodeNoteCountsQuery,
  episodeNotesQuery,
} from "../episode-notes";

/**
 * The kind passed to onOpenNote is that of the list the note came from, vocabulary or sentence,
 * not the finer word or phrase of the filter.
 */
type NoteActions = {
  onSeek: (seconds: number) => void;
  onOpenNote: (id: string, kind: NotebookItemType) => void;
};

/**
 * Each value is also the key under which its count is read from counts.data, and the order here is
 * the order of the pills.
 */
const filters: readonly { value: EpisodeNoteFilter; label: string }[] = [
  { value: "all", label: "全部" },
  { value: "word", label: "单词" },
  { value: "phrase", label: "短语" },
  { value: "sentence", label: "句子" },
];

/** What the learner saved from the episode that is playing. */
export function EpisodeNotes({ episodeId, ...actions }: NoteActions & { episodeId: string }) {
  const userId = useUserId();
  // The key joins user and episode, so a change of either mounts Notes afresh and the filter
  // returns to "all" instead of carrying over.
  return (
    userId && <Notes key={`${userId} ${episodeId}`} userId={userId} episodeId={episodeId} {...actions} />
  );
}

function Notes({ userId, episodeId, ...actions }: NoteActions & { userId: string; episodeId: string }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const [filter, setFilter] = useState<EpisodeNoteFilter>("all");
  const counts = useQuery(episodeNoteCountsQuery(userId, episodeId));
  useStudyRefresh(counts.refetch);
  const vocabulary = useEpisodeNotes(userId, episodeId, "vocabulary", filter);
  const sentences = useEpisodeNotes(userId, episodeId, "sentence", filter);

  // A disabled query that has never run stays pending, so counting it would keep the view from
  // ever being empty. Under "word" only vocabulary is judged; under "all" both lists must have a
  // total of 0.
  const shown = [vocabulary, sentences].filter(({ enabled }) => enabled);
  // A list that is still loading or has failed is not empty: it goes on to Collection, which draws
  // the skeleton or the retry for it.
  const empty = shown.every(({ query }) => query.isSuccess && query.data.pages[0]?.total === 0);
  return (
    <View style={styles.notes}>
      <SideBySide>
        {filters.map(({ value, label }) => (
          <Pill
            key={value}
            localize={false}
            label={counts.data ? `${copy(label)} ${counts.data[value]}` : copy(label)}
            active={value === filter}
            onPress={() => setFilter(value)}
          />
        ))}
        {counts.isError && (
          <Pill label="重试统计" disabled={counts.isFetching} onPress={() => void counts.refetch()} />
        )}
      </SideBySide>
      {empty ? (
        <Text style={kit.subtitle}>此分类暂无收藏。</Text>
      ) : (
        shown.map(({ kind, query }) => <Collection key={kind} kind={kind} query={query} {...actions} />)
      )}
    </View>
  );
}

/** One of the two lists. It is read only while the filter shows it. */
function useEpisodeNotes(
  userId: string,
  episodeId: string,
  kind: NotebookItemType,
  filter: EpisodeNoteFilter,
) {
  // For "word" the vocabulary list compares false with false and is enabled, while the sentence
  // list compares false with true and is not. For "sentence" it is the other way round, and "all"
  // enables both.
  const enabled = filter === "all" || (filter === "sentence") === (kind === "sentence");
  const type = filter === "word" || filter === "phrase" ? filter : undefined;
  // The type is dropped while the list is disabled, so the sentence list gets the same arguments
  // under "word" or "phrase" as under "all", and switching does not point it at another query.
  const list = episodeNotesQuery(userId, { episodeId, kind, type: enabled ? type : undefined });
  const query = useInfiniteQuery({ ...list, enabled });
  useStudyRefresh(query.refetch, enabled);
  return { kind, enabled, query };
}

type CollectionProps = NoteActions & {
  kind: NotebookItemType;
  query: UseInfiniteQueryResult<{ pages: { list: EpisodeNote[] }[] }>;
};

function Collection({ kind, query, onSeek, onOpenNote }: CollectionProps) {
  // Before the first page arrives this is an empty array, so only the loading or failure state is
  // drawn.
  const notes = query.data?.pages.flatMap(({ list }) => list) ?? [];
  // The two retries differ. The upper one refetches the list; the lower one takes the place of
  // LoadMore after a failed next page and asks for that page again, with the notes above it still
  // drawn.
  return (
    <>
      {query.isPending && <DataState loading skeleton="list" title="正在加载收藏" />}
      {hasListFailed(query) && <NotesFailed onRetry={() => void query.refetch()} />}
      {notes.map((note) => (
        <NoteCard key={note.id} note={note} onSeek={onSeek} onOpen={() => onOpenNote(note.id, kind)} />
      ))}
      {query.isFetchNextPageError ? (
        <NotesFailed onRetry={() => void loadNextPage(query)} />
      ) : (
        <LoadMore list={query} />
      )}
    </>
  );
}

/**
 * Its text promises that loaded notes remain. That holds because Collection draws them from
 * query.data, whatever the error state.
 */
const NotesFailed = ({ onRetry }: { onRetry: () => void }) => (
  <DataState title="收藏加载失败" detail="请重试，已加载的收藏会保留。" onRetry={onRetry} />
);

type NoteCardProps = { note: EpisodeNote; onSeek: NoteActions["onSeek"]; onOpen: () => void };

function NoteCard({ note, onSeek, onOpen }: NoteCardProps) {
  const { text, translation, sentence, episodeStartTime: time } = note;
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { colors, accents } = useThemeColors();
  // The 0 only satisfies the formatter and is never seen, since the pill is drawn only for a time
  // that is not null. A real start time of 0 passes that check and can be played.
  const written = formatPlaybackTime(time ?? 0);
  return (
    <Surface style={styles.card}>
      <View style={styles.header}>
        <PressableView aria-label={`${copy("查看笔记")}: ${text}`} onPress={onOpen} style={styles.open}>
          <Text localize={false} accessibilityLanguage="en" style={[kit.cardTitle, styles.text]}>
            {text}
          </Text>
          <ChevronRight size={18} color={colors.mutedForeground} aria-hidden />
        </PressableView>
        {time != null && (
          <Pill
            icon={<Play size={14} color={colors.mutedForeground} aria-hidden />}
            localize={false}
            label={written}
            aria-label={copy(fillCopy("播放原句 {time}", { time: written }))}
            onPress={() => onSeek(time)}
          />
        )}
      </View>
      {translation && <Text localize={false}>{normalizeStoredLineBreaks(translation)}</Text>}
      {sentence && (
        <View style={[styles.quote, { borderColor: accents.accentBorder }]}>
          <StudySourceSentence sentence={sentence} word={text} style={kit.subtitle} />
        </View>
      )}
    </Surface>
  );
}

const styles = StyleSheet.create({
  notes: { gap: 12 },
  card: { gap: 6 },
  header: { flexDirection: "row", alignItems: "center", gap: 8 },
  open: { flex: 1, flexDirection: "row", alignItems: "center", gap: 4, minHeight: 36 },
  text: { flexShrink: 1 },
  quote: { paddingStart: 10, borderStartWidth: 2 },
});
