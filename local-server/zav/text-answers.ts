/*
 * Writes Markdown answers about a text from the dictionary, the phrase list and the sentence
 * analysis. Some functions work on the subject that the inquiry names, others first await the
 * passage that it points to; where that text is missing they give undefined instead of an answer.
 * glossed supplies the word lists for several of them, and explained serves both long subjects and
 * whole passages. meaning and summary also call tools through the inquiry.
 */
import { meaningInContext } from "../dictionary/context-meaning";
import { findWord } from "../dictionary/dictionary";
import { knownTranslation } from "../dictionary/parallel-texts";
import { phrasesIn } from "../dictionary/phrases";
import { analyseSentence } from "../rules/sentence-analysis";
import { hardWords, type Inquiry, sentencesOf } from "./inquiry";

// What can be said about a text: nothing where the question names none.

export type Text = string | undefined;

export const quote = (text: string) => `> ${text}`;
export const list = (lines: string[]) => lines.map((line) => `- ${line}`).join("\n");
export const link = ({ title, href }: { title: string; href: string }) => `[${title}](${href})`;

/**
 * Repeated words are dropped and the first order is kept. A word without a meaning in this passage
 * leaves no line, so the result can be shorter than the input, or empty.
 */
const glossed = ({ language }: Inquiry, words: string[], passage: string) =>
  [...new Set(words)].flatMap((word) => {
    const meaning = meaningInContext(word, passage, language);
    return meaning ? `**${word}**: ${meaning.translation}` : [];
  });

/** Sentence by sentence, with its translation where the material has one, and the harder words. */
export function explained(inquiry: Inquiry, text: string) {
  const { say, language } = inquiry;
  const sentences = sentencesOf(text).map((sentence) => {
    // Known translations are looked up just for learners whose language code begins with "zh"; for
    // others the sentence stands alone.
    const translation = language.startsWith("zh") ? knownTranslation(sentence) : undefined;
    return [quote(sentence), ...(translation ? [translation] : [])].join("\n\n");
  });
  const phrases = phrasesIn(text).map((phrase) => phrase.text);
  // Phrases go before single words, and the cut to six comes before the glossing. With four
  // phrases and five hard words, two of the words are tried; a candidate without a meaning still
  // uses up its place.
  const words = glossed(inquiry, [...phrases, ...hardWords(text)].slice(0, 6), text);
  return [...sentences, ...(words.length > 0 ? [say("其中的词语：", "Words in it:"), list(words)] : [])].join(
    "\n\n",
  );
}

export async function meaning(inquiry: Inquiry): Promise<Text> {
  const { question, quoted, tools, say, asked } = inquiry;
  // A question about a word often names it without quotation marks.
  const subject = inquiry.subject ?? hardWords(question)[0];
  if (!subject) return undefined;
  // Up to three words go to the dictionary, so "in spite of" is looked up, while the four words of
  // "take it for granted" are explained as a text.
  if (subject.split(/\s+/).length > 3) return explained(inquiry, subject);
  const { exact, lemma } = await tools.call("lookupDictionary", { query: subject });
  // The entry for the exact form wins; the lemma's entry steps in when there is none.
  const entry = exact ?? lemma?.entry;
  if (!entry) return say(`词典里没有“${subject}”。`, `The dictionary does not know “${subject}”.`);
  // The closest context is taken first: the sentence around the excerpt, then the excerpt, then
  // the quoted text. If just the subject is left, there is no context to explain it in and the
  // "Here" part is dropped.
  const passage = asked.position?.excerptSourceSentence ?? asked.position?.excerpt ?? quoted ?? subject;
  const here = passage !== subject && glossed(inquiry, [subject], passage)[0];
  // The entries that lookupDictionary returns carry no examples, so the word is looked up again
  // for the first example among its senses.
  const [example] = findWord(entry.word)?.senses.flatMap(({ examples }) => examples) ?? [];
  return [
    `**${entry.word}** ${entry.phonetic ? `/${entry.phonetic}/` : ""}`,
    list((entry.translation ?? entry.definition).split("\n")),
    ...(here ? [say("在这句话里：", "Here:"), here] : []),
    ...(example ? [quote(example)] : []),
  ].join("\n\n");
}

/** A longer text is practised with its phrase or its rarest word. */
export function usage({ subject = "" }: Inquiry): Text {
  // The first phrase in the text wins over single words. Without one, the first hard word is
  // looked up, and failing that the subject itself.
  const [phrase] = phrasesIn(subject);
  const word = phrase?.phrase ?? findWord(hardWords(subject)[0] ?? subject);
  if (!word) return undefined;
  // The answer is held to four senses with at most one example each.
  const lines = word.senses
    .slice(0, 4)
    .map(({ pos, english, examples }) =>
      [`*${pos}* ${english}`, ...examples.slice(0, 1).map((example) => `“${example}”`)].join(" — "),
    );
  return `**${word.word}**\n\n${list(lines)}`;
}

export function rewritten({ subject, say }: Inquiry): Text {
  if (!subject) return undefined;
  // Up to three synonyms come from a word's first sense. Words without synonyms leave no line, and
  // the list disappears when none is left.
  const others = hardWords(subject).flatMap((word) => {
    const synonyms = findWord(word)?.senses[0]?.synonyms.slice(0, 3) ?? [];
    return synonyms.length > 0 ? `${word} → ${synonyms.join(", ")}` : [];
  });
  const task = say(
    "换掉一两个词，或者把时间、地点移到句首，再把你的句子发给我。",
    "Change a word or two, or begin with the time or the place, and send me your sentence.",
  );
  return [quote(subject), ...(others.length > 0 ? [list(others)] : []), task].join("\n\n");
}

export function imitated({ subject, say }: Inquiry): Text {
  if (!subject) return undefined;
  // Up to two hard words become gaps, one after the other, and each replacement touches the first
  // occurrence only. If they are "committee" and "postponed", "The committee postponed the
  // meeting" turns into "The … … the meeting".
  const frame = hardWords(subject)
    .slice(0, 2)
    .reduce((text, word) => text.replace(word, "…"), subject);
  const task = say("保留这个骨架，填进你自己的事：", "Keep this frame and fill in something of your own:");
  return `${quote(subject)}\n\n${task}\n\n${quote(frame)}`;
}

export async function summary(inquiry: Inquiry): Promise<Text> {
  const passage = await inquiry.passage();
  if (!passage) return undefined;
  // The passage is cited through the tool, and the link at the end is built from the material that
  // comes back with the citation.
  const { items } = await inquiry.tools.call("citeSources", { refs: [passage.ref] });
  const sentences = sentencesOf(passage.text);
  // Nothing is condensed here: the first and last sentences stand for the section, followed by the
  // meanings of up to three hard words.
  return [
    inquiry.say("这一节从这里开始，到这里结束：", "This section begins and ends like this:"),
    ...[sentences[0], sentences.at(-1)].map((sentence) => quote(sentence ?? "")),
    list(glossed(inquiry, hardWords(passage.text).slice(0, 3), passage.text)),
    ...items.map(({ passage: { material } }) => link(material)),
  ].join("\n\n");
}

export async function expressions(inquiry: Inquiry): Promise<Text> {
  const text = (await inquiry.passage())?.text;
  if (!text) return undefined;
  const phrases = phrasesIn(text).map((phrase) => phrase.text);
  // The first three candidates are taken, phrases before words, and glossed afterwards, so fewer
  // than three lines can come out.
  return list(glossed(inquiry, [...phrases, ...hardWords(text)].slice(0, 3), text));
}

export async function retelling(inquiry: Inquiry): Promise<Text> {
  const text = (await inquiry.passage())?.text;
  if (!text) return undefined;
  const words = hardWords(text).slice(0, 6);
  // The six words are chosen in the order of hardWords and then sorted by where they first occur
  // in the text. The sort works in place, on the copy that slice made.
  const inOrder = words.sort((a, b) => text.indexOf(a) - text.indexOf(b));
  const task = inquiry.say(
    "按这些词的顺序，用三四句英语复述：",
    "Retell it in three or four sentences, with these words in order:",
  );
  return `${task}\n\n${inOrder.join(" → ")}`;
}

export async function shadowing(inquiry: Inquiry): Promise<Text> {
  const text = (await inquiry.passage())?.text;
  if (!text) return undefined;
  // Apostrophes and hyphens belong to a word, so "don't" is looked up in one piece. A word is made
  // bold when its rank is above 200; unknown words count as 0 and stay plain.
  const stressed = text.replace(/[A-Za-z][\w'-]*/g, (word) =>
    (findWord(word)?.rank ?? 0) > 200 ? `**${word}**` : word,
  );
  const guide = inquiry.say("在 / 处停顿，重读加粗的词：", "Pause at each / and stress the bold words:");
  return `${guide}\n\n${stressed.replace(/([,;:.!?])\s+/g, "$1 / ")}`;
}

/**
 * A missing subject is passed through as it is, and no analysis is run.
 */
export const structure = ({ subject, language }: Inquiry): Text =>
  subject && `${quote(subject)}\n\n${analyseSentence(subject, language).markdown}`;

export async function subtitles(inquiry: Inquiry): Promise<Text> {
  const text = (await inquiry.passage())?.text;
  return text && explained(inquiry, text);
}
