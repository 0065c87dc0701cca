import type { QueryClient } from "@tanstack/react-query";
import { StoreOwner } from "@/platform/store";
import { invalidateStudyData } from "@/server/cache/invalidation";
import type { FsrsRating } from "./review-contract";
import {
  applyReviewAnswer,
  isReviewConflict,
  prepareReviewAnswer,
  type ReviewRoundInput,
  refreshReviewQueueCard,
  replaceReviewQueueCard,
  reviewCardKey,
  reviewRoundQueueInput,
} from "./review-queue";
import type { ReviewCounts, ReviewQueue, ReviewQueueCard } from "./review-records";
import type { ReviewServer } from "./review-server";
import { type ReviewSessionAction, reviewSessionReducer } from "./review-session";
import {
  beginRound,
  type CardWrite,
  isSettled,
  type RoundView,
  roundQuery,
  type StudyRoundState,
} from "./study-round-state";
import { countCard } from "./study-round-stats";

type RoundOptions = {
  server: ReviewServer;
  cache: QueryClient;
  input: ReviewRoundInput;
  /** The first parts of the round's cache key: they tell learners and open screens apart. */
  owner: readonly unknown[];
  newRequestId: () => string;
};

const savedWithoutCounts = "已保存，暂时无法刷新今日进度。";

/**
 * The flow of cards on one study screen. The server schedules; the round keeps its queue in the query cache and makes
 * sure that an answer counts once, whatever happens to the request.
 */
export class StudyRound extends StoreOwner<StudyRoundState> {
  constructor(private readonly options: RoundOptions) {
    super(beginRound(options.input));
  }

  private dispatch(action: ReviewSessionAction) {
    this.change({ session: reviewSessionReducer(this.state.session, action) });
  }

  private get queryKey() {
    return roundQuery(this.options.owner, this.state, this.load).queryKey;
  }

  readonly load = (signal?: AbortSignal): Promise<ReviewQueue> => {
    const held = this.isEmpty() ? undefined : this.readQueue()?.items;
    return this.options.server.queue(reviewRoundQueueInput(this.state.input, held), signal);
  };

  private readQueue() {
    return this.options.cache.getQueryData(this.queryKey);
  }

  private readonly editQueue = (edit: (queue: ReviewQueue | undefined) => ReviewQueue | undefined) => {
    const { cache } = this.options;
    // The study clock pairs the server's time with the moment of the load, so an edit must not renew that moment.
    const updatedAt = cache.getQueryState(this.queryKey)?.dataUpdatedAt;
    cache.setQueryData(this.queryKey, edit, { updatedAt });
  };

  /** A load that began before a write would bring the old cards back. */
  private cancelLoads() {
    return this.options.cache.cancelQueries({ queryKey: this.queryKey, exact: true });
  }

  /**
   * Nothing has been studied, and nothing is to come: cards that are there later, as from a wordbook, begin the round.
   * Not where one note was to be learnt anew: it would come back although it has been put off.
   */
  private isEmpty() {
    const { input, stats } = this.state;
    return input.mode !== "relearn" && stats.cards.size === 0 && this.readQueue()?.items.length === 0;
  }

  /** Holds on to what is shown: the card stays while it is ready, a finished round stays finished. */
  readonly keep = ({ card, finished }: Pick<RoundView, "card" | "finished">) => {
    if (finished && !this.state.finished && !this.isEmpty()) this.change({ finished });
    if (card && reviewCardKey(card) !== this.state.session.currentKey)
      this.dispatch({ type: "select", key: reviewCardKey(card) });
  };

  readonly reveal = () => this.dispatch({ type: "reveal" });

  readonly grade = async (card: ReviewQueueCard | undefined, rating: FsrsRating) => {
    const { busy, session } = this.state;
    if (busy) return;
    const answer = prepareReviewAnswer(session.attempt, card, rating, this.options.newRequestId);
    if (!answer) return;
    this.change({ busy: true, localError: null, submitError: null });
    this.dispatch({ type: "answer", answer });
    try {
      await this.cancelLoads();
      const response = await this.options.server.submit(answer);
      // The reply to a repeated answer tells the counts of its first arrival.
      const counts = session.attempt ? await this.readCounts() : response;
      await this.cancelLoads();
      const wasNew = card?.learningStatus === "new";
      this.editQueue((queue) => applyReviewAnswer(queue, answer, response, counts));
      this.change({ stats: countCard(this.state.stats, response, wasNew, answer.rating) });
      this.settle();
    } catch (error) {
      // Shown until the next answer, also beside the next card: a rating that came too late is dropped.
      this.change({ submitError: error });
      if (isReviewConflict(error)) await this.catchUp();
    }
    this.change({ busy: false });
  };

  private settle() {
    this.dispatch({ type: "advance" });
    void invalidateStudyData(this.options.cache);
  }

  /**
   * Another device has studied the card, and perhaps more of them: what was pressed is dropped, and the round goes on
   * with the cards as they are now.
   */
  private async catchUp() {
    try {
      const query = roundQuery(this.options.owner, this.state, this.load);
      await this.options.cache.fetchQuery({ ...query, staleTime: 0, retry: false });
      this.dispatch({ type: "advance" });
    } catch (error) {
      this.change({ localError: error });
    }
  }

  private async readCounts(): Promise<ReviewCounts | null> {
    try {
      return await this.options.server.queue({ cards: [] });
    } catch {
      this.change({ localError: new Error(savedWithoutCounts) });
      return null;
    }
  }

  /** A step that the app put back into the queue has no previews yet. */
  readonly readPreviews = async (card: ReviewQueueCard, signal: AbortSignal) => {
    try {
      await refreshReviewQueueCard(
        card,
        (input) => this.options.server.queue(input, signal),
        (edit) => signal.aborted || this.editQueue(edit),
      );
    } catch (error) {
      if (!signal.aborted) this.change({ localError: error });
    }
  };

  readonly skip = (card: ReviewQueueCard) => this.write({ kind: "skip", card });
  readonly master = (card: ReviewQueueCard) => this.write({ kind: "master", card });

  private async write({ kind, card }: CardWrite) {
    if (!isSettled(this.state)) return;
    this.change({ busy: true, failed: null });
    try {
      const counts = await (kind === "skip" ? this.sendSkip(card) : this.sendMastered(card));
      await this.cancelLoads();
      this.editQueue((queue) => replaceReviewQueueCard(queue, card, { counts }));
      this.settle();
    } catch (error) {
      if (isReviewConflict(error)) await this.catchUp();
      else this.change({ failed: { kind, card, error } });
    }
    this.change({ busy: false });
  }

  private async sendSkip(card: ReviewQueueCard) {
    const { id, itemType, scheduleVersion: expectedScheduleVersion } = card;
    await this.options.server.skip({ id, itemType, expectedScheduleVersion });
    return null;
  }

  private async sendMastered(card: ReviewQueueCard) {
    await this.options.server.master(card);
    if (card.learningStatus !== "new") return null;
    const counts = await this.readCounts();
    this.change({ stats: countCard(this.state.stats, card, true) });
    return counts;
  }

  /** Sends again what did not get through. False when there is nothing to send. */
  readonly retry = (card: ReviewQueueCard | undefined) => {
    const { session, failed } = this.state;
    if (session.attempt) void this.grade(card, session.attempt.rating);
    else if (failed) void this.write(failed);
    else return false;
    return true;
  };

  readonly forgetErrors = () => this.change({ localError: null });

  /** Gives up what did not get through and goes back to the first card. */
  readonly startOver = () => {
    this.change({ localError: null, submitError: null, failed: null });
    this.dispatch({ type: "advance" });
  };

  /**
   * Yesterday's round gives way to today's once it is over: cards that the learner is at are finished first. False where
   * none begins.
   */
  readonly beginDay = (isNewDay: boolean) => {
    const { input } = this.options;
    if (isNewDay) this.change({ outdated: true });
    const { outdated, finished } = this.state;
    if (!outdated || !(finished || this.isEmpty()) || input.mode === "relearn") return false;
    this.restart(input);
    return true;
  };

  readonly restart = (input: ReviewRoundInput) => {
    const { wordbookKey } = this.options.input;
    const session = reviewSessionReducer(this.state.session, { type: "restart" });
    this.change(beginRound({ ...input, ...(wordbookKey && { wordbookKey }) }, session));
  };
}
