/*
 * Checks the saving hooks against a fake server that answers by procedure path and records each
 * call. The tests cover which procedure a looked-up word goes to, the second call that marks a
 * word as mastered, and what a sentence sends along with its place. Others check that a save
 * lacking what it needs is rejected before anything is sent.
 */
import { fakeServer, renderWithCache } from "@/server/data/fake-server";
import { type LookupWordToSave, useSaveContextSentenceMutation, useSaveLookupWord } from "./saving";

const saved = () => ({ id: "note", learningStatus: "new" });

// Each row gives the fields of the word, the one procedure that must be called and its exact
// input. The first row also carries a stored meaning, which shows that an episode's phrase takes
// precedence over it.
test.each<[string, Partial<LookupWordToSave>, string, object]>([
  [
    "a phrase found in an episode",
    { occurrenceId: "o", contextDictionaryId: "c", source: { episodeId: "e" } },
    "episodePhrases.setCandidateMastery",
    { episodeId: "e", occurrenceId: "o", learningStatus: "new" },
  ],
  [
    "a known meaning in a document",
    { occurrenceId: "o", contextDictionaryId: "c", sourceSentence: "S.", source: { documentId: "d" } },
    "vocabulary.create",
    { contextDictionaryId: "c", learningStatus: "new", documentSource: { documentId: "d" } },
  ],
  [
    "a dictionary entry",
    { dictionaryEntryId: "x", sourceSentence: "S." },
    "vocabulary.saveDictionaryEntry",
    { dictionaryEntryId: "x", learningStatus: "new", sourceSentence: "S." },
  ],
])("%s is saved by its own procedure", async (_, word, path, input) => {
  const calls = fakeServer({ [path]: saved });
  const { result } = renderWithCache(useSaveLookupWord);
  // The row is spread last, so its own source replaces the empty one.
  await result.current.mutateAsync({ learningStatus: "new", source: {}, ...word });
  // In the document row the sentence is passed in but is missing from the expected input. toEqual
  // treats a key set to undefined like an absent one.
  expect(calls).toEqual([{ path, input }]);
});

test("a word whose mastery is refused is still in the notebook, and screens learn of it", async () => {
  const calls = fakeServer({
    "vocabulary.create": saved,
    "vocabulary.update": () => {
      throw new Error("Changed elsewhere");
    },
  });
  const { result, queryClient } = renderWithCache(useSaveLookupWord);
  // Only a query that is already in the cache can be marked as invalidated, so an empty list is
  // put there first.
  queryClient.setQueryData(["mobile", "notes"], []);
  const word = { learningStatus: "mastered", contextDictionaryId: "c", source: {} } as const;
  await expect(result.current.mutateAsync(word)).rejects.toThrow("Changed elsewhere");
  // The first call created the word as new; the second asks for the mastery, using the id from the
  // first answer.
  expect(calls[1]).toEqual({ path: "vocabulary.update", input: { id: "note", learningStatus: "mastered" } });
  expect(queryClient.getQueryState(["mobile", "notes"])?.isInvalidated).toBe(true);
});

test("a word counts as mastered also when the server's answer does not repeat it", async () => {
  // The first answer has no status and the second is null, so the expected status can only come
  // from the request.
  fakeServer({ "vocabulary.create": () => ({ id: "note" }), "vocabulary.update": () => null });
  const { result } = renderWithCache(useSaveLookupWord);
  const word = { learningStatus: "mastered", contextDictionaryId: "c", source: {} } as const;
  expect(await result.current.mutateAsync(word)).toEqual({ id: "note", learningStatus: "mastered" });
});

test("a sentence of a book is saved with its place", async () => {
  const calls = fakeServer({ "sentences.create": saved });
  const { result } = renderWithCache(useSaveContextSentenceMutation);
  const place = {
    documentId: "d",
    ebookLocator: { kind: "epub", contentChecksum: "c", cfi: "epubcfi(/6/2)" },
  } as const;
  await result.current.mutateAsync({ text: "It floats.", source: place });
  expect(calls[0]?.input).toMatchObject({ text: "It floats.", ebookSource: place });
});

test("without a meaning or a chosen sentence nothing is sent", async () => {
  const calls = fakeServer({});
  const word = renderWithCache(useSaveLookupWord).result;
  const sentence = renderWithCache(useSaveContextSentenceMutation).result;
  // A document and a section alone don't say which sentence is meant, so the sentence save is
  // refused. The word save fails for another reason: it has neither a meaning nor an entry.
  const source = { documentId: "d", documentSectionId: "s" };
  await expect(word.current.mutateAsync({ learningStatus: "new", source })).rejects.toThrow(
    "请先选择词典条目或生成语境释义。",
  );
  await expect(sentence.current.mutateAsync({ text: "It floats.", source })).rejects.toThrow(
    "请先从当前章节选择一个句子。",
  );
  expect(calls).toEqual([]);
});
