/*
 * Checks how a missing dictionary entry is requested and waited for, on fake timers, so that a
 * minute of polling takes no real time. A helper runs one look-up to its end and returns the
 * outcome, the number of calls and the seconds passed. The table compares these with what each
 * case expects, and cancellation has a test of its own.
 */
import { completeDictionaryLookup } from "./dictionary-completion";
import { type DictionaryLookupResult, dictionaryLookupResultSchema } from "./dictionary-entry";

const nothing: DictionaryLookupResult = { exact: null, lemma: null };
const ferry = dictionaryLookupResultSchema.parse({ exact: { id: "1", word: "ferry" } });
const waiting = { ...nothing, generationStatus: "pending" };

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Runs a look-up through all of its waits; polls answer in turn, the last one again and again. */
async function complete(found: DictionaryLookupResult, status: string, polls: DictionaryLookupResult[] = []) {
  // Only a "ready" reply carries an entry; any other status comes without one.
  const generate = jest.fn(async () => ({ status, lookup: status === "ready" ? ferry : undefined }));
  const answers = [...polls];
  // Answers are taken off the list until one is left, and that one repeats. With no list at all
  // the poll finds nothing.
  const poll = jest.fn(async () => (answers.length > 1 ? answers.shift() : answers[0]) ?? nothing);
  // Turns a rejection into its message, so both kinds of outcome compare alike. Attached before
  // the timers run, it also keeps the rejection from going unhandled.
  const outcome = completeDictionaryLookup(found, generate, poll).catch((error: Error) => error.message);
  const start = Date.now();
  // The fake clock moves Date.now as well, so the seconds are the sum of the waits: three polls
  // take 3 × 1.5 = 4.5, and forty take 60.
  await jest.runAllTimersAsync();
  return {
    outcome: await outcome,
    generated: generate.mock.calls.length,
    polled: poll.mock.calls.length,
    seconds: (Date.now() - start) / 1000,
  };
}

// In the second row the base form has a null entry and still counts as found, so nothing is
// generated.
test.each<[string, Parameters<typeof complete>, object]>([
  ["an entry is there", [ferry, "ready"], { outcome: ferry, generated: 0 }],
  ["the base form is there", [{ exact: null, lemma: { entry: null } }, "ready"], { generated: 0 }],
  ["it is written at once", [nothing, "ready"], { outcome: ferry, polled: 0 }],
  ["there is no such word", [nothing, "not_found"], { outcome: nothing, polled: 0 }],
  [
    "it takes two polls",
    [nothing, "pending", [waiting, { ...nothing, generationStatus: "ready" }, ferry]],
    { outcome: ferry, polled: 3, seconds: 4.5 },
  ],
  [
    "the word is not recognised after all",
    [nothing, "pending", [{ ...nothing, generationStatus: "unrecognized" }]],
    { outcome: { generationStatus: "unrecognized" }, polled: 1 },
  ],
  [
    "the server forgot about it",
    [nothing, "pending", [nothing]],
    { outcome: "Dictionary generation did not complete", polled: 1 },
  ],
  [
    "it never ends",
    [nothing, "pending", [waiting]],
    { outcome: "Dictionary generation is taking longer than expected", polled: 40, seconds: 60 },
  ],
])("%s", async (_, input, expected) => {
  // A partial match: a row names just the fields that matter to it.
  expect(await complete(...input)).toMatchObject(expected);
});

test("a cancelled look-up stops before it asks again", async () => {
  const abort = new AbortController();
  const poll = jest.fn(async () => waiting);
  const outcome = completeDictionaryLookup(nothing, async () => ({ status: "pending" }), poll, abort.signal);
  const failed = expect(outcome).rejects.toMatchObject({ name: "AbortError" });
  // The first poll comes at 1500 ms and the next is due at 3000 ms. Aborting at 2000 ms falls
  // within the second wait, so the count stays at one.
  await jest.advanceTimersByTimeAsync(2000);
  abort.abort();
  await jest.runAllTimersAsync();
  await failed;
  expect(poll).toHaveBeenCalledTimes(1);
});
