/*
 * Turns dictionary words and generated entries into one reply shape, and finds them by id or by
 * query. Both kinds go through entryReply, where the optional generated record decides the id, the
 * provenance and the audio. Ids are built so that findEntry can lead them back to their word, also
 * when a saved form hangs on them after a tilde.
 */
import { displayDictionaryPartOfSpeech } from "../../src/dictionary/part-of-speech";
import { isChinese, senseTranslation } from "../dictionary/context-meaning";
import { baseForms, entryId, findWord, wordKey, wordOfEntry } from "../dictionary/dictionary";
import type { DictionaryWord } from "../dictionary/dictionary-file";
import { findPhrase } from "../dictionary/phrases";
import type { GeneratedEntry } from "../records/ai-texts";
import type { Context } from "../trpc";

type Asker = Pick<Context, "world" | "origin" | "now">;

export const dictionaryModel = "zav-standard";

/** The address under which a word is spoken. */
export const pronunciationUrl = ({ origin }: Pick<Context, "origin">, word: string, accent: "uk" | "us") =>
  `${origin}/pronunciation/${accent}/${encodeURIComponent(word)}.wav`;

/** One line for each part of speech, with its first meanings. */
export function translationOf({ senses }: DictionaryWord, targetLanguage: string) {
  // A Map keeps the order of insertion, so the lines follow the first sense of each part of
  // speech.
  const parts = new Map<string, string[]>();
  for (const sense of senses) {
    if (!isChinese(targetLanguage) || sense.chinese.length === 0) continue;
    // Senses that share a part of speech are merged without duplicates and cut at four: a, b, c
    // followed by b, d, e gives a, b, c, d.
    parts.set(sense.pos, [...new Set([...(parts.get(sense.pos) ?? []), ...sense.chinese])].slice(0, 4));
  }
  // Without any Chinese meanings the joined text is empty and becomes null.
  return (
    [...parts]
      .map(([pos, meanings]) => `${displayDictionaryPartOfSpeech(pos)} ${meanings.join("，")}`)
      .join("\n") || null
  );
}

/** The entry as clients read it. The dictionary translates into Chinese alone; others see the English meanings. */
export function entryReply(
  asker: Asker,
  word: DictionaryWord,
  targetLanguage: string,
  generated?: GeneratedEntry,
) {
  const id = generated?.id ?? entryId(word);
  // Undefined for a dictionary word. Further down, its presence adds the generated senses and
  // replaces the WordNet source in the corpus.
  const provenance = generated && {
    source: "ai" as const,
    provider: "Brimvex",
    modelId: dictionaryModel,
    generatedAt: new Date(generated.readyAt).toISOString(),
  };
  const translated = isChinese(targetLanguage);
  // Ids count from 1 by position: the first example of the second sense ends in "-2-1". Reordering
  // senses would therefore move ids to other meanings.
  const senses = word.senses.map((sense, index) => ({
    id: `${id}-${index + 1}`,
    pos: sense.pos,
    translation: translated ? senseTranslation(sense, targetLanguage) : null,
    displayLanguage: translated ? "zh-Hans" : "en",
    english: sense.english,
    examples: sense.examples.map((english, place) => ({ id: `${id}-${index + 1}-${place + 1}`, english })),
  }));
  return {
    id,
    word: word.word,
    translation: translationOf(word, targetLanguage),
    definition: word.senses
      .map(({ pos, english }) => `${displayDictionaryPartOfSpeech(pos)} ${english}`)
      .join("\n"),
    pos: [...new Set(word.senses.map(({ pos }) => pos))].join(", "),
    phonetic: null,
    phoneticUk: word.phoneticUk || null,
    phoneticUs: word.phoneticUs || null,
    audio: null,
    // A generated entry has no recording; clients then ask for one by the word.
    audioUk: generated ? null : pronunciationUrl(asker, word.word, "uk"),
    audioUs: generated ? null : pronunciationUrl(asker, word.word, "us"),
    tag: word.exams.join(" "),
    cefrLevel: word.level,
    ...(provenance && { provenance, generatedSenses: senses }),
    corpus: provenance
      ? { provenance, senses }
      : { selectedSource: { name: "WordNet", edition: "3.1" }, senses },
  };
}

/** The generated entry for a word, as soon as it is written. */
export const generatedEntry = ({ world }: Pick<Context, "world">, text: string, targetLanguage: string) =>
  world.aiTexts.entries.find(
    (entry) => entry.key === wordKey(text) && entry.targetLanguage === targetLanguage,
  );

/** A form such as "harbours", which the dictionary explains with its base word, can be saved by itself. */
export const formEntry = <Entry extends { id: string; word: string }>(entry: Entry, form: string): Entry => ({
  ...entry,
  id: `${entry.id}~${form}`,
  word: form,
});

export function findEntry(asker: Asker, id: string, targetLanguage: string) {
  // An id without a tilde leaves form undefined. With one, the part before it finds the base word
  // and the part after it becomes the word shown, as formEntry builds it.
  const [baseId = id, form] = id.split("~");
  const word = wordOfEntry(baseId);
  if (word) {
    const entry = entryReply(asker, word, targetLanguage);
    return form ? formEntry(entry, form) : entry;
  }
  const generated = asker.world.aiTexts.entries.find((entry) => entry.id === id);
  // The entry keeps the language for which it was generated, whatever language the caller asks
  // for.
  return generated ? entryReply(asker, generated.word, generated.targetLanguage, generated) : null;
}

export function lookUp(asker: Asker, query: string, targetLanguage: string) {
  const generated = generatedEntry(asker, query, targetLanguage);
  // The phrase search is a fallback, tried only if the query has a space between its words.
  const exact = findWord(query) ?? (/\s/.test(query.trim()) ? findPhrase(query) : undefined);
  // Only the first base form is offered, and only when the query itself is not in the dictionary.
  const lemma = exact ? undefined : baseForms(query)[0]?.word;
  // The time of readiness can lie ahead; until then the entry is treated as not there.
  const isWritten = generated && generated.readyAt <= asker.now();
  // A dictionary word wins over a generated entry. The generated entry and the base word can both
  // be in one reply, since the base word depends only on the dictionary.
  return {
    exact: exact
      ? entryReply(asker, exact, targetLanguage)
      : isWritten
        ? entryReply(asker, generated.word, targetLanguage, generated)
        : null,
    lemma: lemma ? { entry: entryReply(asker, lemma, targetLanguage) } : null,
  };
}
