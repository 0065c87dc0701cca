import { QueryClient } from "@tanstack/react-query";
import { createTRPCClient, httpLink } from "@trpc/client";
import type { AppRouter } from "../../local-server/router";
import { signedIn } from "../../local-server/test-learner";
import type { ReviewRoundInput } from "./review-queue";
import type { ReviewQueue, ReviewQueueCard } from "./review-records";
import { reviewServer } from "./review-server";
import { StudyRound } from "./study-round";
import { canStartOver, roundQueryKey, roundView } from "./study-round-state";
import { roundFigures } from "./study-round-stats";

const second = 1000;
const minute = 60 * second;
/** Of the seeded learner, in UTC. */
const learnersNoon = 11 * 60 * minute;

let server: Awaited<ReturnType<typeof startServer>>;
beforeEach(async () => {
  server = await startServer({ port: 0 });
  // Always noon: answers are counted by the learner's day, which must not end within a run.
  const day = 24 * 60 * minute;
  server.control.clock({ milliseconds: day + learnersNoon - (Date.now() % day) });
});
afterEach(() => server.close());

/** A round over saved words, on the real local server. */
async function openRound(words = ["water", "bread", "tea"], input: ReviewRoundInput = { mode: "daily" }) {
  const { headers } = await signedIn("second@example.com", server);
  const client = createTRPCClient<AppRouter>({
    links: [httpLink({ url: `${server.baseURL}/api/trpc`, headers, methodOverride: "POST" })],
  });
  const save = async (word: string) => {
    await client.vocabulary.saveDictionaryEntry.mutate({ dictionaryEntryId: `dic_${word}` });
    server.control.clock({ milliseconds: second });
  };
  for (const word of words) await save(word);

  const cache = new QueryClient({ defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY } } });
  const owner = ["usr_second", "screen"];
  const round = new StudyRound({
    server: reviewServer(client),
    cache,
    owner,
    input,
    newRequestId: () => crypto.randomUUID(),
  });
  const load = () =>
    cache.fetchQuery({ queryKey: roundQueryKey(owner, round.getState()), queryFn: () => round.load() });
  const look = () => {
    const queue = cache.getQueryData<ReviewQueue>(roundQueryKey(owner, round.getState()));
    const view = roundView(round.getState(), queue, Date.now() + server.world.clockOffset);
    round.keep(view);
    return { ...view, queue };
  };
  await load();
  return { client, save, round, load, look };
}
type Round = Awaited<ReturnType<typeof openRound>>;

const rate = ({ round, look }: Round, rating: 1 | 2 | 3 | 4) => round.grade(look().card, rating);
const trouble = (at: string, kind: "drop" | "lose") => server.control.trouble({ at, kind });

const steps: Record<string, (round: Round) => unknown> = {
  forgot: (round) => rate(round, 1),
  good: (round) => rate(round, 3),
  easy: (round) => rate(round, 4),
  skip: ({ round, look }) => round.skip(look().card as never),
  master: ({ round, look }) => round.master(look().card as never),
  retry: ({ round, look }) => round.retry(look().card),
  reload: ({ load }) => load(),
  save: ({ save }) => save("coffee"),
  "10min": () => server.control.clock({ milliseconds: 10 * minute }),
  "lose-answer": () => trouble("review.submit", "lose"),
  "drop-answer": () => trouble("review.submit", "drop"),
  "refuse-answer": () => server.control.trouble({ at: "review.submit", kind: "fail", code: "BAD_REQUEST" }),
  "start-over": ({ round }) => canStartOver(round.getState()) && round.startOver(),
  "lose-counts": () => trouble("review.queue", "lose"),
  "lose-mastering": () => trouble("vocabulary.update", "lose"),
  /** The card on screen is answered on another device. */
  elsewhere: (round) => answerElsewhere(round, round.look().card),
  "all-elsewhere": async (round) => {
    for (const card of round.look().queue?.items ?? []) await answerElsewhere(round, card);
  },
};

async function answerElsewhere({ client }: Round, card: ReviewQueueCard | undefined) {
  const { id = "", itemType = "vocabulary", scheduleVersion: expectedScheduleVersion = 0 } = card ?? {};
  const answer = { id, itemType, rating: 3 as const, requestId: crypto.randomUUID() };
  await client.review.submit.mutate({ ...answer, expectedScheduleVersion });
}

// Each run: what happens; the cards on screen along the way; what the queue still holds, in its order; new cards,
// reviewed cards and accuracy of the summary; answers that the server counted.
test.each([
  ["good good good", "tea bread water -", "tea bread water", "3 0 100%", 3],
  ["easy forgot good", "tea bread water -", "bread water", "3 0 67%", 3],
  // A short-term step comes back when it is due: not in place of the card on screen, but before the day's other cards.
  ["good 10min good good good", "tea bread bread tea water -", "bread water", "3 0 100%", 4],
  // Both are due again, but a finished round stays finished.
  ["good good good 10min", "tea bread water - -", "tea bread water", "3 0 100%", 3],
  ["lose-answer good retry good", "tea tea tea bread water", "tea bread water", "2 0 100%", 2],
  ["drop-answer good reload retry", "tea tea tea tea bread", "tea bread water", "1 0 100%", 1],
  // Whatever is pressed now, the pending answer is the one that counts.
  ["lose-answer good forgot", "tea tea tea bread", "tea bread water", "1 0 100%", 1],
  [
    "lose-answer good lose-counts retry good",
    "tea tea tea tea bread water",
    "tea bread water",
    "2 0 100%",
    2,
  ],
  ["elsewhere forgot good", "tea tea bread water", "tea bread water", "1 0 100%", 2],
  // One refusal is enough to learn that the round is over.
  ["all-elsewhere good", "tea tea -", "tea bread water", "0 0 —", 3],
  ["all-elsewhere skip", "tea tea -", "tea bread water", "0 0 —", 3],
  // The repeated answer never arrived the first time, and comes too late now.
  ["drop-answer good elsewhere retry good", "tea tea tea tea bread water", "tea bread water", "1 0 100%", 2],
  // Only an answer that the server will never take can be given up.
  ["drop-answer good start-over forgot", "tea tea tea tea bread", "tea bread water", "1 0 100%", 1],
  ["refuse-answer good start-over forgot", "tea tea tea tea bread", "tea bread water", "1 0 0%", 1],
  ["master good", "tea bread water", "bread water", "2 0 100%", 1],
  ["lose-mastering master retry", "tea tea tea bread", "bread water", "1 0 —", 0],
  // Nothing was studied, and the summary asks for new words.
  ["skip skip skip save reload", "tea bread water - - coffee", "coffee", "0 0 —", 0],
  ["good 10min good skip good", "tea bread bread tea water -", "bread water", "3 0 100%", 3],
])("%s", async (run, shown, held, figures, counted) => {
  const round = await openRound();
  const prompt = () => round.look().card?.prompt ?? "-";
  const seen = [prompt()];
  for (const step of run.split(" ")) {
    await steps[step]?.(round);
    await settled(round);
    seen.push(prompt());
  }
  const { newCards, reviewedCards, accuracy } = roundFigures(round.round.getState().stats);
  expect(seen.join(" ")).toBe(shown);
  expect(
    round
      .look()
      .queue?.items.map((card) => card.prompt)
      .join(" "),
  ).toBe(held);
  expect(`${newCards} ${reviewedCards} ${accuracy === undefined ? "—" : `${accuracy}%`}`).toBe(figures);
  expect((await round.client.review.queue.query()).answerCount).toBe(counted);
});

test("the learner hears of a rating that came after another device's until the next one is sent", async () => {
  const round = await openRound();
  const error = () => round.round.getState().submitError;
  await steps.elsewhere?.(round);
  await steps.forgot?.(round);
  expect([round.look().card?.prompt, error()]).toEqual(["bread", expect.any(Error)]);
  await steps.good?.(round);
  expect(error()).toBeNull();
});

test("a note that is put off again instead of being learnt anew stays away", async () => {
  const { look, round } = await openRound(["tea"]);
  const { card } = look();
  if (!card) throw new Error("The saved word is missing");
  await round.master(card);

  const again = await openRound([], { mode: "relearn", relearn: card });
  expect(again.look().card?.prompt).toBe("tea");
  await again.round.master(again.look().card as never);
  expect(again.look().finished).toBe(true);
  await again.load();
  expect(again.look().card).toBeUndefined();
});

/** A retry is sent without waiting for it. */
async function settled({ round }: Round) {
  while (round.getState().busy) await new Promise((resolve) => setTimeout(resolve, 5));
}
