/*
 * Finds the text of a reply by trying fixed steps in order, from the most definite to the vaguest.
 * A sentence from a card's button comes first, then the answer to an open exercise, the table of
 * patterns, a running small talk, and at last the meaning of the words or a general offer of help.
 * Each step may decline by yielding nothing, which hands the question to the next. What one
 * question leaves for the following one travels in the last reply: its text and its expected word.
 */
import type { Asked, StoredMessage } from "../records/conversations";
import { textOf } from "../rules/conversations";
import { comprehension, isSmallTalk, judged, noteExercise, practice, smallTalk } from "./exercises";
import { followUp } from "./follow-ups";
import { Inquiry } from "./inquiry";
import { ZavProblem } from "./problem";
import * as records from "./record-answers";
import * as texts from "./text-answers";
import type { ToolContext } from "./tools-notes";
import type { ReplyWriter } from "./writer";

/**
 * An undefined or empty text means that this answer has nothing to say, and the search goes on
 * with the rows below.
 */
type Answer = (inquiry: Inquiry) => string | undefined | Promise<string | undefined>;

const advice =
  (chinese: string, english: string): Answer =>
  ({ say }) =>
    say(chinese, english);

/**
 * These texts depend on nothing but the language, so a row that uses one ends the search as soon
 * as its pattern fits.
 */
const helpWith = {
  polishing: advice(
    "把你写的英文发给我，再说一句写给谁看。",
    "Send me your text, and tell me who will read it.",
  ),
  expression: advice(
    "把那个表达连同它所在的句子发给我。",
    "Send me the expression with the sentence that it stands in.",
  ),
  asking: advice(
    "把难句贴进来，问“解释”“拆解结构”或“换一种说法”。",
    "Paste the sentence and ask me to explain it, to break down its structure or to rephrase it.",
  ),
  spotting: advice(
    "留意三种：常在一起的词、换个场合也能说的句子、字面之外另有意思的短语。",
    "Look for three kinds: words that keep company, sentences that fit elsewhere too, and phrases that mean more than their words.",
  ),
};

/** The first row whose pattern fits and that has something to say answers; those above are the more particular ones. */
const rows: [RegExp, Answer][] = [
  [/润色|polish/i, helpWith.polishing],
  [/弄懂一个|get started understanding/i, helpWith.expression],
  [/怎样向你提问|how can i ask/i, helpWith.asking],
  [/识别实用表达|how to spot/i, helpWith.spotting],
  [/结构|解析|语法|structure|grammar/i, texts.structure],
  [/换一种|改写|rephrase|rewrite/i, texts.rewritten],
  [/仿写|similar sentence/i, texts.imitated],
  [/例句|用法|搭配|examples of|usage/i, texts.usage],
  [/练习题|practice question/i, practice],
  [/理解题|comprehension question/i, comprehension],
  [/实用表达|useful expressions/i, texts.expressions],
  [/复述|retell/i, texts.retelling],
  [/跟读|shadow/i, texts.shadowing],
  [/当前片段|字幕|this clip|subtitles/i, texts.subtitles],
  [/这一节|主要内容|总结|this section|summar/i, texts.summary],
  [/网盘|netdisk|notion|onenote|邮件|邮箱|mail|google drive|云端硬盘/i, records.service],
  [/保存|收藏|\bsave\b/i, records.saving],
  [/查找|在哪|where does|search .*for/i, records.places],
  [/聊过|以前的对话|earlier|past conversation/i, records.earlier],
  [/网上|联网|\bweb\b|online/i, records.web],
  [/找.*材料|推荐|find .*(study|material)|recommend/i, records.materials],
  [/复习|记得|忘了|\breview|remember|forgot/i, records.review],
  [/统计|我的进度|my progress|statistics/i, records.statistics],
  [/安排|计划|热身|warm-up|\bplan\b/i, records.plan],
  [/笔记|生词|my (notes|words)/i, records.notes],
  [/对话|问答|conversation|question and answer/i, (inquiry) => smallTalk(inquiry)],
  [/练习|exercise|practi[cs]e/i, noteExercise],
  [/解释|意思|什么|explain|mean|what is/i, texts.meaning],
];

async function textFor(inquiry: Inquiry, lastReply: StoredMessage | undefined): Promise<string> {
  const { question, subject = "", say } = inquiry;
  // Has to come before the patterns: a button's sentence carries titles and parameters, and a word
  // such as "notion" in them would fit a row.
  const call = followUp(inquiry);
  if (call) {
    await inquiry.tools.callService(...call);
    return say("好了，见卡片。", "Here it is, on the card.");
  }
  // Metadata is untyped, so only a string counts as an open exercise. A message that does not look
  // like an answer gets no verdict and goes on as a question.
  const expected = lastReply?.metadata?.expects;
  const verdict = typeof expected === "string" ? judged(inquiry, expected) : undefined;
  if (verdict) return verdict;
  // The text itself may speak of e-mails or of plans.
  const wish = question.replace(subject, "");
  for (const [pattern, write] of rows) {
    // Stays false where the pattern does not fit, and the row's function is not called then, so
    // rows that are passed over call no tools.
    const text = pattern.test(wish) && (await write(inquiry));
    if (text) return text;
  }
  // Comes after the rows so that a learner can leave the small talk with a request. That a talk is
  // running is seen by its question in the last reply.
  if (isSmallTalk(textOf(lastReply))) return smallTalk(inquiry, textOf(lastReply));
  const about =
    (await texts.meaning(inquiry)) ??
    (question.split(" ").length > 3 ? texts.explained(inquiry, question) : undefined);
  return (
    about ??
    say(
      "我可以解释单词和句子，读你引用的资料，也能陪你复习。想从哪里开始？",
      "I can explain words and sentences, read the materials that you reference, and review with you. Where shall we begin?",
    )
  );
}

type Question = {
  context: ToolContext;
  question: string;
  asked: Asked;
  /** What was said before the question. */
  lastReply?: StoredMessage;
  reply: ReplyWriter;
};

/** Answers from the material, the dictionary and the learner's notes: no model stands behind it. */
export async function answer({ context, question, asked, lastReply, reply }: Question) {
  const inquiry = new Inquiry(context, question, asked, reply);
  await reply.think(
    inquiry.say(
      "先看看问的是哪段话，再找资料和笔记。",
      "First see which words this is about, then look into the material and the notes.",
    ),
  );
  // A ZavProblem becomes an ordinary reply in the language of the question. Other errors go on to
  // the caller, and then no text is said.
  const text = await textFor(inquiry, lastReply).catch((error: unknown) => {
    if (error instanceof ZavProblem) return inquiry.say(error.chinese, error.english);
    throw error;
  });
  await reply.say(text);
}
