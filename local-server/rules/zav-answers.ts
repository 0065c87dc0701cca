/*
 * Builds one reply: a short thought, then the analysis of a sentence, a dictionary entry or a
 * request for more. The sentence of an analysis action goes before the excerpt at the learner's
 * position, and either one settles the reply before any word is looked up.
 */
import { findWord } from "../dictionary/dictionary";
import type { Asked } from "../records/conversations";
import type { AiContext } from "./ai-work";
import { lookUp } from "./dictionary-entries";
import { ownLanguage } from "./own-language";
import { analyseSentence } from "./sentence-analysis";
import type { ReplyWriter } from "./zav-writer";

type Inquiry = Asked & { context: AiContext; question: string; reply: ReplyWriter };

/** Answers from what the server has: no model stands behind it. */
export async function answer({ context, question, position, sentenceAnalysisAction, reply }: Inquiry) {
  const say = (chinese: string, english: string) => (/\p{Script=Han}/u.test(question) ? chinese : english);
  const sentence = sentenceAnalysisAction?.sentence ?? position?.excerpt;
  await reply.think(say("先看看问的是哪句话、哪个词。", "First see which words the question is about."));
  if (sentence) return reply.say(analyseSentence(sentence, ownLanguage(context)).markdown);
  // Takes the last word ranked beyond 300, so that very common words are passed over; unknown and
  // unranked ones count as 0 and are skipped too.
  const word = (question.match(/[A-Za-z][\w'-]*/g) ?? []).findLast(
    (part) => (findWord(part)?.rank ?? 0) > 300,
  );
  const entry = word && lookUp(context, word, ownLanguage(context));
  const found = entry && (entry.exact ?? entry.lemma?.entry);
  if (found) return reply.say(`**${found.word}**\n\n${found.translation ?? found.definition}`);
  return reply.say(
    say(
      "把想弄懂的单词或句子发给我，我来解释。",
      "Send me the word or sentence that you want to understand, and I'll explain it.",
    ),
  );
}
