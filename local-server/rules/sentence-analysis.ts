/*
 * Explains a sentence by patterns and dictionary lookups. The tense comes from the first matching
 * pattern, phrases and rarer words get their meaning in this sentence, and the parts are joined
 * into titled sections in Chinese or English.
 */
import { isChinese, meaningInContext } from "../dictionary/context-meaning";
import { findWord } from "../dictionary/dictionary";
import { knownTranslation } from "../dictionary/parallel-texts";
import { phrasesIn } from "../dictionary/phrases";

/**
 * The order matters, as the first match wins: "have been working" also fits the present perfect
 * through "been", and "was running" fits the past simple through "was".
 */
const tenses: [RegExp, chinese: string, english: string][] = [
  [/\b(has|have|'ve)\b( \w+)? been \w+ing\b/i, "现在完成进行时", "present perfect continuous"],
  [
    /\b(has|have|'ve)\b( (never|just|already|ever|not))? \w+(ed|en|n|t|ne|wn|de|ft)\b/i,
    "现在完成时",
    "present perfect",
  ],
  [/\bhad\b( \w+)? \w+(ed|en|ne|wn)\b/i, "过去完成时", "past perfect"],
  [/\b(was|were)\b( \w+)? \w+ing\b/i, "过去进行时", "past continuous"],
  [/\b(am|is|are|'m|'re|'s)\b( \w+)? \w+ing\b/i, "现在进行时", "present continuous"],
  [/\b(will|'ll|going to)\b/i, "将来时", "future"],
  [/\b(was|were|did|didn't|had|went|said|took|made|\w+ed)\b/i, "一般过去时", "past simple"],
];

/** An explanation from what the dictionary and the grammar of endings can tell: kind, tense, phrases, harder words. */
export function analyseSentence(sentence: string, targetLanguage: string) {
  const chinese = isChinese(targetLanguage);
  const say = (inChinese: string, inEnglish: string) => (chinese ? inChinese : inEnglish);
  // A closing quotation mark may follow the sign, so "Why?" in quotes is still a question.
  const kind = /\?["”’']?$/.test(sentence.trim())
    ? say("疑问句", "question")
    : /!["”’']?$/.test(sentence.trim())
      ? say("感叹句", "exclamation")
      : say("陈述句", "statement");
  const [, chineseTense, englishTense] = tenses.find(([pattern]) => pattern.test(sentence)) ?? [
    /./,
    "一般现在时",
    "present simple",
  ];
  // A text without a meaning gives no line, and a section without lines is dropped at the end.
  const line = (text: string) => {
    const meaning = meaningInContext(text, sentence, targetLanguage);
    return meaning ? [`- ${text}: ${meaning.translation}`] : [];
  };
  const phrases = phrasesIn(sentence).map(({ text }) => text);
  // Words that are unknown or have no rank count as 0 and are left out.
  const words = (sentence.match(/[A-Za-z][\w'-]*/g) ?? []).filter(
    (word) => (findWord(word)?.rank ?? 0) > 900,
  );
  // The limit of 8 comes before the lookup, so fewer words may be shown.
  const sections: [string, string[]][] = [
    [say("句子结构", "Structure"), [`- ${kind}${say("，", ", ")}${say(chineseTense, englishTense)}`]],
    [say("短语", "Phrases"), phrases.flatMap(line)],
    [say("重点词汇", "Words"), [...new Set(words)].slice(0, 8).flatMap(line)],
  ];
  // Only Chinese can be had: English definitions in a row make no sentence.
  const translation = chinese
    ? (knownTranslation(sentence) ?? meaningInContext(sentence, sentence, targetLanguage)?.translation)
    : undefined;
  return {
    translation: translation ?? sentence,
    markdown: sections
      .filter(([, lines]) => lines.length > 0)
      .map(([title, lines]) => `${title}\n${lines.join("\n")}`)
      .join("\n\n"),
  };
}
