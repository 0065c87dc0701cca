/*
 * Lists the words and phrases of an episode that are still to be learned, and lets the learner
 * save one or mark them as mastered. `useCandidates` joins three queries into one list and one
 * state, and `useCandidateChanges` sends the changes, then calls the `refresh` of the first so
 * that the list follows what the server now holds. Until the state is "ready", neither cards nor
 * buttons for changes are drawn, and `update` does nothing.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import type { LearningStatus } from "@/model/learning-status";
import { useSaveLookupWord } from "@/notebook/saving";
import { invalidateStudyData } from "@/server/cache/invalidation";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { ShieldOfRows } from "@/ui/shield";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import type { PlaybackCue } from "../player/playback-data";
import {
  masterEpisodePhrases,
  masterWordbookEntries,
  useEpisodePhrases,
  vocabularyHighlightsQuery,
  wordbookHighlightsQuery,
} from "../queries";
import {
  collectSummaryCandidates,
  masterSummaryCandidates,
  type SummaryCandidate,
} from "../summary-candidates";

type EpisodeCandidatesProps = {
  episodeId: string;
  cues: readonly PlaybackCue[];
  /**
   * In seconds, while the cues carry milliseconds; `useCandidates` converts them.
   */
  onSeek: (seconds: number) => void;
};

const kinds = [
  { value: "all", label: "全部" },
  { value: "word", label: "单词" },
  { value: "phrase", label: "短语" },
] as const;
const pageSize = 20;

/**
 * By default `refetch` resolves even when the request failed. With this it rejects, and both
 * `update` and `retry` depend on that to show an error.
 */
const reread = { throwOnError: true } as const;

/** The words and phrases of the episode that are worth learning. */
export function EpisodeCandidates({ episodeId, ...rest }: EpisodeCandidatesProps) {
  // The id is part of the key below, so another user or episode starts with a fresh component: no
  // old notice, error, filter or page count. Without a user nothing is drawn.
  const userId = useUserId();
  return (
    userId && <Candidates key={`${userId} ${episodeId}`} userId={userId} episodeId={episodeId} {...rest} />
  );
}

function Candidates({ userId, episodeId, cues, onSeek }: EpisodeCandidatesProps & { userId: string }) {
  const kit = useMobileStyles();
  const { candidates, state, refresh } = useCandidates(userId, episodeId, cues);
  const { busy, notice, error, update, retry } = useCandidateChanges({
    userId,
    episodeId,
    candidates,
    refresh,
    ready: state === "ready",
  });
  const [kind, setKind] = useState<(typeof kinds)[number]["value"]>("all");
  const [shown, setShown] = useState(pageSize);
  // The filter only affects what is listed. The button for all, its count and `update` without a
  // candidate work on the whole of `candidates`.
  const chosen = candidates.filter((candidate) => kind === "all" || candidate.kind === kind);
  // Empty unless ready, so that an error with a key finds no card then and is shown at the top
  // instead.
  const cards = state === "ready" ? chosen.slice(0, shown) : [];
  // Far down the list nobody sees what stands above it.
  const failedCard = cards.find(({ key }) => key === error?.key);
  return (
    <View style={styles.candidates}>
      <Text accessibilityRole="header" style={kit.sectionTitle}>
        材料中的待学习词句
      </Text>
      {notice && (
        <Text role="alert" style={kit.subtitle}>
          {notice}
        </Text>
      )}
      {error && !failedCard && <AlertText>{error.text}</AlertText>}
      {state !== "ready" ? (
        <DataState
          loading={state === "preparing"}
          title={state === "preparing" ? "正在准备词句" : "词句加载失败"}
          detail="完成加载后才可标记掌握。"
          onRetry={retry}
        />
      ) : (
        <>
          <SideBySide>
            {kinds.map(({ value, label }) => (
              <Pill
                key={value}
                label={label}
                active={value === kind}
                onPress={() => {
                  setKind(value);
                  // Another kind begins with its first page again, however far the last one had
                  // been unfolded.
                  setShown(pageSize);
                }}
              />
            ))}
            <Pill
              label={fillCopy("全部标记掌握（{count}）", { count: candidates.length })}
              disabled={busy || candidates.length === 0}
              onPress={() => update("mastered")}
            />
          </SideBySide>
          {chosen.length === 0 && <Text style={kit.subtitle}>暂无待学习词句。</Text>}
          {cards.map((candidate) => (
            <Surface key={candidate.key} style={styles.card}>
              <Text localize={false} accessibilityLanguage="en" style={kit.sectionTitle}>
                {candidate.text}
              </Text>
              <Text localize={false} accessibilityLanguage="en" style={kit.subtitle}>
                {candidate.sentence}
              </Text>
              <SideBySide>
                <Pill label="播放原句" onPress={() => onSeek(candidate.time)} />
                <Pill label="收藏学习" disabled={busy} onPress={() => update("new", candidate)} />
                <Pill label="已掌握" disabled={busy} onPress={() => update("mastered", candidate)} />
              </SideBySide>
              {error && candidate === failedCard && <AlertText>{error.text}</AlertText>}
            </Surface>
          ))}
          {chosen.length > shown && (
            <SideBySide>
              <Pill label="加载更多" onPress={() => setShown(shown + pageSize)} />
            </SideBySide>
          )}
          <ShieldOfRows count={candidates.length} />
        </>
      )}
    </View>
  );
}

/**
 * Failure goes before readiness: one failed query is enough for "failed", even if the others have
 * their data. "ready" needs all three queries and a finished detection job; anything else is
 * "preparing".
 */
function useCandidates(userId: string, episodeId: string, cues: readonly PlaybackCue[]) {
  const vocabulary = useQuery(vocabularyHighlightsQuery(userId));
  const wordbook = useQuery(wordbookHighlightsQuery(userId));
  const detection = useEpisodePhrases(userId, episodeId);

  // Hundreds of lines are searched, and the player redraws the sheet with every new line.
  const candidates = useMemo(
    () =>
      collectSummaryCandidates({
        subtitles: cues.flatMap(({ text, startMs, endMs }) =>
          startMs === null ? [] : { text, startTime: startMs / 1000, endTime: (endMs ?? startMs) / 1000 },
        ),
        words: wordbook.data?.words ?? [],
        phrases: detection.data?.phrases ?? [],
        wordLevels: new Map(vocabulary.data?.map(({ word, learningStatus }) => [word, learningStatus])),
      }),
    [cues, vocabulary.data, wordbook.data, detection.data],
  );

  const queries = [vocabulary, wordbook, detection];
  // Before the first answer there is no job to judge. Taking it as "succeeded" keeps it from
  // counting as failed, and `isSuccess` below still holds "ready" back, so the state is
  // "preparing".
  const job = detection.data?.status ?? "succeeded";
  const failed = queries.some(({ isError }) => isError) || job === "failed" || job === "timeout";
  const ready = queries.every(({ isSuccess }) => isSuccess) && job === "succeeded";
  return {
    candidates,
    state: failed ? "failed" : ready ? "ready" : "preparing",
    // Asks all three at once and rejects with the first that fails.
    refresh: () => Promise.all(queries.map(({ refetch }) => refetch(reread))),
  } as const;
}

type CandidateChanges = {
  userId: string;
  episodeId: string;
  candidates: readonly SummaryCandidate[];
  ready: boolean;
  refresh: () => Promise<unknown>;
};

/** Saves one candidate, or marks all of them as mastered; one change at a time. */
function useCandidateChanges({ userId, episodeId, candidates, ready, refresh }: CandidateChanges) {
  const cache = useQueryClient();
  const { mutateAsync: save } = useSaveLookupWord();
  const { running, run, isMounted } = useOneAtATime<"change">();
  const [notice, setNotice] = useState<string>();
  // The key names the candidate whose change failed, so its card can show the text. Without a key
  // the error belongs to the list as a whole.
  const [error, setError] = useState<{ text: string; key?: string }>();

  async function masterAll() {
    // Taken from the cache at the moment of the press. A missing key matters only once wordbook
    // entries are to be sent, and is thrown there.
    const wordbookKey = cache.getQueryData(wordbookHighlightsQuery(userId).queryKey)?.wordbookKey;
    // Called before each request, so that none is sent after the sheet has closed. What was
    // already sent is not taken back.
    const whileShown = () => {
      if (!isMounted()) throw new Error("The learner has closed the sheet.");
    };
    const result = await masterSummaryCandidates(
      candidates,
      async (entryIds) => {
        whileShown();
        if (!wordbookKey) throw new Error("There is no wordbook.");
        return masterWordbookEntries(wordbookKey, entryIds);
      },
      async (occurrenceIds) => {
        whileShown();
        return masterEpisodePhrases(episodeId, occurrenceIds);
      },
    );
    // A partial result is told as well: with 12 updated, 3 skipped and 1 failed, the notice names
    // all three numbers and no error is set here.
    setNotice(
      fillCopy("已掌握 {updated}，跳过 {skipped}，失败 {failed}。", {
        updated: result.updatedCount,
        skipped: result.skippedCount,
        failed: result.failed.length,
      }),
    );
    await invalidateStudyData(cache);
    // Awaited, so the change counts as running until the active queries under this key have been
    // fetched again.
    await cache.invalidateQueries({ queryKey: mobileQueryKeys.subtitleHighlights(userId) });
  }

  // At most one of the two ids is set, depending on whether the candidate comes from the wordbook
  // or was extracted from the episode.
  const saveOne = (candidate: SummaryCandidate, learningStatus: LearningStatus) =>
    save({
      dictionaryEntryId: candidate.source === "wordbook" ? candidate.entryId : undefined,
      occurrenceId: candidate.source === "extracted" ? candidate.occurrenceId : undefined,
      source: { episodeId, episodeStartTime: candidate.time, episodeEndTime: candidate.endTime },
      sourceSentence: candidate.sentence,
      learningStatus,
    });

  // Without a candidate it is about all of them, and then `learningStatus` is not used:
  // `masterAll` knows only mastering.
  function update(learningStatus: LearningStatus, candidate?: SummaryCandidate) {
    if (!ready) return;
    void run("change", () => {
      setNotice(undefined);
      setError(undefined);
      // Saving and the refresh after it share one `catch`. A failure may thus come after the
      // change was stored, which is why the text says that saved results are kept. The refresh is
      // skipped once the sheet has closed.
      const change = candidate ? saveOne(candidate, learningStatus) : masterAll();
      return change
        .then(() => isMounted() && refresh())
        .catch(() => setError({ text: "操作或刷新失败，请重试；已保存的结果会保留。", key: candidate?.key }));
    });
  }

  // Only loads the lists again and doesn't repeat a failed change. Success clears any error; a new
  // failure has no key, so it appears above the list.
  const retry = () =>
    void refresh().then(
      () => setError(undefined),
      () => setError({ text: "刷新失败，请重试。" }),
    );

  return {
    busy: running !== undefined,
    notice,
    error,
    update,
    retry,
  };
}

const styles = StyleSheet.create({
  candidates: { gap: 12 },
  card: { gap: 6 },
});
