import { zavReferenceSource } from "../../src/assistant/records/references";
import { findWord } from "../dictionary/dictionary";
import { knownSentences } from "../dictionary/parallel-texts";
import type { Asked } from "../records/conversations";
import { notesOf } from "../rules/notes";
import { ownLanguage } from "../rules/own-language";
import { Toolbox } from "./tools";
import type { ToolContext } from "./tools-notes";
import type { ReplyWriter } from "./writer";

/** A question with all that it may be about. */
export class Inquiry {
  readonly tools: Toolbox;
  /** In which meanings are given. */
  readonly language: string;
  readonly quoted: string | undefined;
  /** The text that is to be explained or practised: named in the question, in view, or saved. */
  readonly subject: string | undefined;

  constructor(
    readonly context: ToolContext,
    readonly question: string,
    readonly asked: Asked,
    readonly reply: ReplyWriter,
  ) {
    this.tools = new Toolbox(context, reply);
    this.language = ownLanguage(context);
    const { position, sentenceAnalysisAction } = asked;
    const excerpt = position?.excerpt?.trim() || undefined;
    const saved = notesOf(context).sentences.find(({ id }) => id === context.conversation.sentenceId);
    this.quoted = /[“„"《]([^“”„"》]+)[”“"》]/.exec(question)?.[1];
    this.subject =
      sentenceAnalysisAction?.sentence ??
      (excerpt && question.includes(excerpt) ? excerpt : this.quoted) ??
      /[:：]\s*([A-Za-z].+)$/s.exec(question)?.[1] ??
      excerpt ??
      saved?.text;
  }

  /** A reply speaks the language of its question. */
  say = (chinese: string, english: string) => (/\p{Script=Han}/u.test(this.question) ? chinese : english);

  /** The material that the learner is in, else the first one that the conversation references. */
  get sourceRef() {
    const [reference] = this.context.conversation.references;
    return this.asked.position?.sourceRef ?? (reference && zavReferenceSource(reference));
  }

  /** What the learner hears or reads just now. */
  async passage() {
    const { sourceRef } = this;
    if (!sourceRef) return undefined;
    const { sectionIndex, currentTime: time } = this.asked.position ?? {};
    const place = { sourceRef, ...(time === undefined ? { sectionIndex } : { time }) };
    return (await this.tools.call("readSourceExcerpt", place)).passages[0];
  }
}

/** The less usual words of a text, the rarest first. */
export const hardWords = (text: string) =>
  [...new Set(text.match(/[A-Za-z][\w'-]*/g) ?? [])]
    .map((word) => ({ word, rank: findWord(word)?.rank ?? 0 }))
    .filter(({ word, rank }) => rank > 300 && !word.includes("'"))
    .sort((a, b) => b.rank - a.rank)
    .map(({ word }) => word);

export const sentencesOf = (text: string) => knownSentences(text).map(({ text: sentence }) => sentence);
