import { notesOf } from "../rules/notes";
import { hardWords, type Inquiry, sentencesOf } from "./inquiry";

const talk = [
  "What did you have for breakfast today?",
  "Where do you like to go on a free afternoon?",
  "Tell me about a person who taught you something.",
  "What would you change about your town?",
  "Which film or episode did you like lately, and why?",
];

/** Asks for a word that is left out; the learner's next message is the answer. */
function gapExercise({ say, reply }: Inquiry, text: string) {
  const sentence = sentencesOf(text).find((each) => hardWords(each).length > 0);
  const [word] = hardWords(sentence ?? "");
  if (!sentence || !word) return undefined;
  reply.expects = word;
  const task = say("空格里是哪个词？", "Which word is missing?");
  return `${task}\n\n> ${sentence.replace(word, "____")}`;
}

export const practice = (inquiry: Inquiry) => gapExercise(inquiry, inquiry.subject ?? "");

export const comprehension = async (inquiry: Inquiry) =>
  gapExercise(inquiry, (await inquiry.passage())?.text ?? "");

/** With an example from the learner's own notes where there is one. */
export function noteExercise(inquiry: Inquiry) {
  const { words, sentences } = notesOf(inquiry.context);
  const examples = [
    ...words.flatMap((word) => word.examples.map(({ sentence }) => sentence)),
    ...sentences.map(({ text }) => text),
  ];
  // Another one each time, as far as there are any.
  const turn = inquiry.context.conversation.messages.length;
  return gapExercise(inquiry, examples[turn % examples.length] ?? "The ferry leaves the harbour at nine.");
}

/** Judges the answer to an exercise; nothing for a message that is about something else. */
export function judged({ say, question }: Inquiry, expected: string) {
  const isRight = new RegExp(`\\b${expected}\\b`, "i").test(question);
  if (isRight)
    return say(
      `对，就是 **${expected}**。再来一题吗？`,
      `Yes, **${expected}**. Shall we do another practice?`,
    );
  const isGuess = /^[A-Za-z'-]+( [A-Za-z'-]+)?[.!?]?$/.test(question);
  return isGuess ? say(`差一点：答案是 **${expected}**。`, `Not quite: it is **${expected}**.`) : undefined;
}

/** The next question of a small conversation, or its first. */
export function smallTalk({ say }: Inquiry, lastReply = "") {
  const next = talk[talk.findIndex((question) => lastReply.includes(question)) + 1];
  if (!next) return say("聊得很好，今天就到这里！", "That was a good talk. Let's stop here for today!");
  return lastReply.includes("?") && next !== talk[0]
    ? `I see, thank you! ${next}`
    : `${say("好，用英语回答我：", "Let's talk. Answer in a sentence or two:")} ${next}`;
}

export const isSmallTalk = (reply: string) => talk.some((question) => reply.includes(question));
