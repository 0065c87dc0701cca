import { useQuery, useQueryClient } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { useEffect, useEffectEvent, useLayoutEffect, useState } from "react";
import { useStore } from "@/platform/use-store";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { studyServer } from "./queries";
import { type ReviewRoundInput, reviewCardKey } from "./review-queue";
import type { ReviewQueueCard } from "./review-records";
import { studyResetAt } from "./study-clock";
import { useStudySetup } from "./study-plan";
import { StudyRound } from "./study-round";
import { canStartOver, isSettled, roundQuery, roundView, type StudyRoundState } from "./study-round-state";
import { useStudyNow } from "./use-study-now";
import type { WordbookSelectionState } from "./wordbook-selection";

export type StudySessionInput = {
  userId: string | undefined;
  input: ReviewRoundInput;
  /** The query of the learner's wordbook, where the session is about it. */
  selection?: WordbookSelectionState;
};

function useRound({ userId, input }: StudySessionInput) {
  const cache = useQueryClient();
  const [round] = useState(() => {
    const owner = [userId, randomUUID()];
    return {
      owner,
      flow: new StudyRound({ server: studyServer, cache, input, owner, newRequestId: randomUUID }),
    };
  });
  return { ...round, state: useStore(round.flow) };
}

/** One study screen: its round, the queue behind it and the moments at which that is read anew. */
export function useStudySession(session: StudySessionInput) {
  const { userId, selection } = session;
  const { owner, flow, state } = useRound(session);
  const setup = useStudySetup();
  const queue = useQuery({
    ...roundQuery(owner, state, flow.load),
    enabled: setup.data !== undefined && (!selection || selection.data !== undefined),
  });
  const now = useStudyNow(queue.data?.serverNow, queue.dataUpdatedAt);
  const view = roundView(state, queue.data, now);

  // At once: a press before it would begin another round, which would then pass for the one that has ended.
  useLayoutEffect(() => flow.keep(view));
  const { card } = view;
  const [newCardCount, setNewCardCount] = useState("10");
  useMissingPreviews(flow, state, card);

  const { data } = queue;
  const transitionAt = setup.data?.timeZoneTransition?.effectiveAt;
  const resetAt =
    data && isSettled(state)
      ? studyResetAt(data.resetAt, transitionAt, data.serverNow, queue.dataUpdatedAt)
      : undefined;

  const refetchSetup = setup.refetch;
  const refetchQueue = queue.refetch;
  const refetchSelection = selection && !selection.isSuccess ? selection.refetch : undefined;
  const refresh = async () => {
    if (!isSettled(flow.getState())) return;
    flow.forgetErrors();
    const { isSuccess } = await refetchSetup();
    if (!isSuccess) return;
    if (refetchSelection && !(await refetchSelection()).isSuccess) return;
    if (!isSettled(flow.getState())) return;
    const isNewDay = resetAt !== undefined && Date.now() >= resetAt;
    if (!flow.beginDay(isNewDay)) await refetchQueue();
  };
  useStudyRefresh(refresh, userId !== undefined, resetAt);

  const startOver = () => {
    if (!canStartOver(flow.getState())) return;
    flow.startOver();
    void refresh();
  };
  const retry = () => {
    if (!flow.retry(card)) void refresh();
  };
  const unread = setup.error ?? selection?.error;
  return {
    ...view,
    flow,
    state,
    now,
    queue: data,
    /** How many more new cards the learner wants, as typed; kept from round to round. */
    newCardCount,
    setNewCardCount,
    /** Nothing can be studied. What could only not be read anew leaves the cards as they are. */
    blocked: Boolean((setup.error && !setup.data) || (selection?.error && !selection.data)),
    isPending: queue.isPending,
    error: state.localError ?? unread ?? queue.error ?? state.submitError ?? state.failed?.error ?? undefined,
    retry,
    startOver,
  };
}
export type StudySessionView = ReturnType<typeof useStudySession>;

/** A short-term step comes back without previews; they are read while it is on screen. */
function useMissingPreviews(
  flow: StudyRound,
  { session }: StudyRoundState,
  card: ReviewQueueCard | undefined,
) {
  const missing = !session.attempt && card?.dueKind === "minute" && card.previews.length === 0;
  const missingKey = missing ? reviewCardKey(card) : undefined;
  const read = useEffectEvent((signal: AbortSignal) => card && flow.readPreviews(card, signal));
  useEffect(() => {
    if (!missingKey) return;
    const reading = new AbortController();
    void read(reading.signal);
    return () => reading.abort();
  }, [missingKey]);
}
