/** @jest-environment-options { "localServer": true } */
import type { TRPCClientError } from "@trpc/client";
import type { AppRouter } from "./router";
import { signedIn as signIn } from "./test-learner";

const signedIn = async (email?: string) => (await signIn(email)).api;
type Client = Awaited<ReturnType<typeof signedIn>>;

const islandBus = "epi_5b0c7a521e0f4c399b516f0d2a7e4c11";
const sentence = "In the evening the sun returns, and the sea turns gold.";
const question = { language: "en", targetLanguage: "zh-Hans", sentence };

/**
 * Meant for catch: it turns a refusal into its appErrorCode. A call that unexpectedly succeeds
 * passes its result on instead, and the comparison with the code then fails.
 */
const codeOf = (error: unknown) => (error as TRPCClientError<AppRouter>).data?.appErrorCode;
const available = async (client: Client) => (await client.billing.wallet.query()).available;

test("a meaning is written once for credits, then read for nothing, and becomes a note with its place", async () => {
  const client = await signedIn();
  const asked = { ...question, targetWord: "turns" };
  // Asking for the context writes nothing: there are no results yet, though the dictionary already
  // leads from "turns" to its entry "turn".
  const before = await client.skills.wordContext.query(asked);
  expect(before).toMatchObject({ results: [], dictionaryEntry: { word: "turn" } });

  const balance = await available(client);
  const written = await client.skills.translateWord.mutate(asked);
  expect(written.creditOperationId).toEqual(expect.any(String));
  const paid = await available(client);
  // Only the direction is checked, so the test does not depend on what a meaning costs.
  expect(paid).toBeLessThan(balance);
  // Written meanings are shared: a second learner reads the same results without asking for them
  // to be written.
  const other = await signedIn("second@example.com");
  expect((await other.skills.wordContext.query(asked)).results).toEqual(written.results);
  // A null operation means that no credits were taken; the unchanged balance on the next line
  // backs this up.
  expect((await client.skills.translateWord.mutate(asked)).creditOperationId).toBeNull();
  expect(await available(client)).toBe(paid);

  const [meaning] = written.results;
  const { id } = await client.vocabulary.create.mutate({
    contextDictionaryId: meaning?.contextDictionaryId ?? "",
    learningStatus: "new",
    episodeSource: { episodeId: islandBus, episodeStartTime: 101.5 },
  });
  // The note marks the word's place with double braces. Replacing "sea turns" rather than "turns"
  // matters here, because "returns" comes earlier in the sentence and contains the same letters.
  expect(await client.vocabulary.get.query({ id })).toMatchObject({
    word: "turns",
    translation: meaning?.translation,
    sourceSentence: sentence.replace("sea turns", "sea {{turns}}"),
    episodeName: "The Island with One Bus",
    episodeStartTime: 101.5,
    dictionaryEntry: { word: "turn" },
  });
});

test("a meaning that is asked for again while it is being written is charged once", async () => {
  const client = await signedIn();
  const asked = { ...question, targetWord: "clouds", credit: { requestId: "a request" } };
  // Both calls start before either has answered, with the same request id, so the second meets a
  // meaning that is still being written.
  const [first, again] = await Promise.all(
    [asked, asked].map((input) => client.skills.translateWord.mutate(input)),
  );
  expect(first?.creditOperationId).toEqual(expect.any(String));
  // One shared operation id shows that both answers belong to a single charge.
  expect(again?.creditOperationId).toBe(first?.creditOperationId);
});

test("without credits nothing is written, but what exists is read", async () => {
  const client = await signedIn("spent@example.com");
  const asked = { ...question, targetWord: "evening" };
  const refused = await client.skills.translateWord.mutate(asked).catch(codeOf);
  expect(refused).toBe("INSUFFICIENT_CREDITS");
  // The refused call must not leave a meaning behind that could then be read for nothing.
  expect((await client.skills.wordContext.query(asked)).results).toEqual([]);
  // The dictionary's own entries need no credits, so this account can still look the word up.
  const { exact } = await client.dictionary.lookup.query({ query: "evening", targetLanguage: "zh-Hans" });
  expect(exact?.translation).toContain("晚上");
});

test.each([
  ["the ferry", "ferry", "The first stop is the ferry.", "渡轮"],
  ["a verb by its form", "waves", "At nine o'clock, the last passenger gets off and waves.", "挥手"],
  [
    "an idiom by its own meaning",
    "calls it a day",
    "The lighthouse comes on, and Moira calls it a day.",
    "收工",
  ],
  ["an adjective before its noun", "cold", "One cold night in November, I ran out of bread.", "寒冷"],
])("a word means what its sentence makes of it: %s", async (_, text, line, translation) => {
  const client = await signedIn();
  const asked = { ...question, sentence: line };
  const phraseStart = line.indexOf(text);
  // A text with a space goes to the phrase procedure, which also wants its place in the line. The
  // end is exclusive: "calls it a day" starts at 35, is 14 characters long and ends at 49.
  const result = text.includes(" ")
    ? (
        await client.skills.translatePhrase.mutate({
          ...asked,
          phrase: text,
          phraseStart,
          phraseEnd: phraseStart + text.length,
        })
      ).result
    : (await client.skills.translateWord.mutate({ ...asked, targetWord: text })).results[0];
  expect(result?.translation).toContain(translation);
});

test("a rare word gets a generated entry; a made-up one is not found and costs nothing", async () => {
  const client = await signedIn();
  const ask = (query: string) => client.dictionary.generateMissing.mutate({ query, targetLanguage: "en" });
  // First makes sure that the dictionary lacks the word; otherwise the generated entry below would
  // prove nothing.
  expect(await client.dictionary.lookup.query({ query: "tsunami", targetLanguage: "en" })).toEqual({
    exact: null,
    lemma: null,
  });
  expect(await ask("tsunami")).toMatchObject({
    status: "ready",
    lookup: { exact: { word: "tsunami", provenance: { source: "ai" } } },
  });
  // Read after the first word was generated, so that the comparison covers the made-up word alone.
  const balance = await available(client);
  expect(await ask("blorptastic")).toEqual({ status: "not_found" });
  expect(await available(client)).toBe(balance);
});

test("removing a place keeps its sentence as an example, unless the example itself was to go", async () => {
  const client = await signedIn();
  const { list } = await client.vocabulary.list.query({ filters: { episodeId: islandBus }, limit: 2 });
  // Each of the two notes takes one case: the first keeps its example, the second gives it up.
  for (const [index, removeExample] of [false, true].entries()) {
    const id = list[index]?.id ?? "";
    const [source] = (await client.vocabulary.sources.query({ id })).list;
    await client.vocabulary.deleteSourceLocation.mutate({ id, sourceId: source?.id ?? "", removeExample });
    // The total falls to 0 in both cases, so the notes picked here must have exactly one place
    // each.
    expect((await client.vocabulary.sources.query({ id })).total).toBe(0);
    expect((await client.vocabulary.relatedExamples.query({ id })).examples).toHaveLength(
      removeExample ? 0 : 1,
    );
  }
});

test("a wordbook's words and an episode's phrases become notes, each counted once", async () => {
  const client = await signedIn("second@example.com");
  const wordbookKey = "cefr-a1" as const;
  const { list } = await client.wordbooks.entries.query({ wordbookKey, limit: 3 });
  const entryIds = list.map(({ id }) => id);
  const mark = () => client.wordbooks.markEntriesMastered.mutate({ wordbookKey, entryIds });
  // The count relies on three words that this account has not mastered yet. On the second run they
  // have the status already and are skipped, not counted again.
  expect(await mark()).toEqual({ updatedCount: 3, skippedCount: 0 });
  expect(await mark()).toEqual({ updatedCount: 0, skippedCount: 3 });
  const mastered = { wordbookKey, learningStatuses: ["mastered" as const] };
  // Three in the whole book, not just among the entries listed: the learner starts with no
  // mastered word in it.
  expect((await client.wordbooks.entries.query(mastered)).total).toBe(3);

  const found = await client.episodePhrases.get.query({ episodeId: islandBus });
  const phrase = found?.phrases.find(({ text }) => text === "keeps an eye on");
  // The offsets count within the sentence, with the end exclusive, so a slice gives back exactly
  // the phrase.
  expect(phrase?.sentence.slice(phrase.start, phrase.end)).toBe("keeps an eye on");
  const occurrenceIds = [phrase?.id ?? ""];
  const markPhrases = () =>
    client.episodePhrases.markCandidatesMastered.mutate({ episodeId: islandBus, occurrenceIds });
  expect(await markPhrases()).toEqual({ updatedCount: 1, skippedCount: 0 });
  // Phrases follow the same rule as words: marking one again changes nothing and reports it as
  // skipped.
  expect(await markPhrases()).toEqual({ updatedCount: 0, skippedCount: 1 });
});

test("words are spoken in two accents", async () => {
  const client = await signedIn();
  const speak = async (accent: "uk" | "us") => {
    // The procedure returns an address, not the sound itself, so fetching it also checks that the
    // address works.
    const { audioUrl } = await client.dictionaryAudio.resolve.mutate({ word: "water", accent });
    return Buffer.from(await (await fetch(audioUrl)).arrayBuffer());
  };
  const [uk, us] = [await speak("uk"), await speak("us")];
  // A WAV file begins with the four letters RIFF, which shows that sound came back and not an
  // error page.
  expect([uk, us].map((sound) => sound.subarray(0, 4).toString())).toEqual(["RIFF", "RIFF"]);
  // Equal bytes would mean that the accent had no effect on the recording.
  expect(uk.equals(us)).toBe(false);
});
