/*
 * Builds the conversations a learner starts with, together with the runs behind them and the
 * pictures one of them shows. Drafts hold just role, parts and metadata; `talk` turns a list of
 * them into a conversation by adding ids and times, and `endedRun` then derives a finished run
 * from its last two messages. Ids come from the conversation's short name and the message's
 * position, and other constants here refer to them, so the order of drafts matters. Lines to talk
 * about come from the first catalogue episode.
 */
import type { ZavSentenceAnalysisAction } from "../../src/assistant/records/sentence-analysis-action";
import { cuesOf, knownTranslation } from "../dictionary/parallel-texts";
import type { SeedContext } from "../world";
import type { Conversation, Conversations, Run, StoredMessage } from "./conversations";

const minute = 60_000;
const ownerId = "usr_learner";

const text = (words: string) => ({ type: "text", text: words });

/** The reply that a note was saved from. */
export const sampleReply = { zavSessionId: "chs_sentence", chatMessageId: "msg_sentence2" };

/** A picture that a question holds, and one whose file is gone. */
const pictures = [
  { id: "att_island", file: "covers/island-bus.jpg" },
  { id: "att_lost", file: "covers/nowhere.jpg" },
].map((picture) => ({
  ...picture,
  ownerId,
  clientUploadId: picture.id,
  createdAt: 0,
  filename: `${picture.id}.jpg`,
  mediaType: "image/jpeg" as const,
  size: 40_000,
}));

/**
 * A message before it has an id and a time. Metadata left out here becomes null in `talk`.
 */
type Draft = [
  role: StoredMessage["role"],
  parts: StoredMessage["parts"],
  metadata?: StoredMessage["metadata"],
];

/** One part of each kind, some in the forms of earlier years. */
const everyPart = (now: number): Draft[] => [
  ["system", [text("You help people to learn English.")]],
  [
    "user",
    [
      { type: "data-zav-quoted-excerpt", data: { kind: "phrase", text: "breaks up" } },
      text("这两张图里是哪儿？"),
      ...pictures.map(({ id, filename, mediaType, size }) => ({
        type: "data-zav-attachment",
        data: { id, filename, mediaType, size },
      })),
      {
        type: "data-browser-context",
        data: {
          version: 1,
          kind: "selection",
          url: "https://example.com/ferry",
          title: "A history of the ferry",
          text: "From rafts on a rope",
          capturedAt: new Date(now).toISOString(),
          truncated: false,
        },
      },
    ],
  ],
  [
    "assistant",
    [
      { type: "step-start" },
      { type: "reasoning", text: "The first picture shows an island.", state: "done" },
      {
        type: "tool-searchWeb",
        toolCallId: "call_1",
        state: "output-available",
        input: { query: "island bus" },
        output: {
          results: [
            {
              title: "A history of the ferry",
              url: "https://example.com/ferry",
              summary: "Rafts.",
              date: null,
            },
          ],
        },
      },
      // Calls that failed early were stored without an input.
      {
        type: "tool-lookupDictionary",
        toolCallId: "call_2",
        state: "output-error",
        errorText: "The dictionary is closed.",
      },
      {
        type: "dynamic-tool",
        toolName: "weatherAtSea",
        toolCallId: "call_3",
        state: "output-available",
        input: {},
        output: { wind: 4 },
      },
      {
        type: "tool-sendGmail",
        toolCallId: "call_4",
        state: "approval-requested",
        input: {},
        approval: { id: "approval_1" },
      },
      {
        type: "source-url",
        sourceId: "source_1",
        url: "https://example.com/ferry",
        title: "A history of the ferry",
      },
      text(
        "An island with **one** bus.\n\n| stop | time |\n| --- | --- |\n| ferry | 8:40 |\n\n1. [Listen again](/library/episode/video/epi_5b0c7a521e0f4c399b516f0d2a7e4c11)\n2. `bus` is short for `omnibus`.",
      ),
    ],
  ],
  ["user", [{ type: "data-zav-quoted-excerpt", data: "The first stop is the ferry." }, text("分析这一句。")]],
  [
    "assistant",
    [
      {
        type: "sentence-summary",
        text: "The first stop is the ferry.",
        translation: "第一站是渡轮码头。",
        structuredAnalysis: { patternStructure: "主系表", sentenceTense: "一般现在时", complexityScore: 3 },
      },
    ],
  ],
];

/**
 * Gives two drafts for each line, a question and a reply that quotes the line, so sixty lines make
 * 120 messages. A line with no known translation is repeated in its place.
 */
function lineTalk(lines: string[]): Draft[] {
  return lines.flatMap((line): Draft[] => [
    ["user", [text(`“${line}” 是什么意思？`)]],
    ["assistant", [text(`> ${line}\n\n${knownTranslation(line) ?? line}`)]],
  ]);
}

/** Conversations of every kind that a learner may come back to. */
export function seedConversations({ now, catalogue }: SeedContext): Conversations {
  const file = catalogue.episodes[0]?.subtitles.english;
  // The stand-by sentence is used when the first episode has no English subtitles, or when there
  // is no episode at all.
  const lines = file ? cuesOf(file).map((cue) => cue.text) : ["The first stop is the ferry."];
  const [first = ""] = lines;
  // The learner has saved it.
  const saved = lines.find((line) => line.includes("only one bus")) ?? first;
  // Goes into the metadata of the question, while the reply to it quotes the same `saved` line;
  // both must come from this one value to agree.
  const sentenceAnalysisAction: ZavSentenceAnalysisAction = { sentence: saved };
  // Numbers messages from 1, so the second draft of "sentence" becomes `msg_sentence2`. Fields in
  // `more` replace the defaults above them, but `messages` comes after and cannot be replaced.
  const talk = (
    id: string,
    title: string,
    hoursAgo: number,
    drafts: Draft[],
    more: Partial<Conversation> = {},
  ) => {
    // Messages stand a minute apart and `updatedAt` falls one minute after the last. With five
    // drafts and two hours, the first message is 125 minutes old, the last 121, and the
    // conversation was updated exactly 120 minutes ago.
    const begin = now - hoursAgo * 60 * minute - drafts.length * minute;
    const at = (index: number) => new Date(begin + index * minute).toISOString();
    return {
      id: `chs_${id}`,
      ownerId,
      title,
      titleIsPending: false,
      sentenceId: null,
      pinned: false,
      references: [],
      bookmarks: [],
      updatedAt: at(drafts.length),
      ...more,
      messages: drafts.map(([role, parts, metadata = null], index) => ({
        id: `msg_${id}${index + 1}`,
        role,
        parts,
        metadata,
        createdAt: at(index),
      })),
    };
  };
  // `sampleReply` names `chs_sentence` and its second message, so renaming that talk or putting a
  // draft before its reply breaks the link. The bookmarks of "long" rest on positions too: odd
  // numbers are questions, and `msg_long41` asks about the twenty-first line.
  const sessions: Conversation[] = [
    talk("parts", "每种内容各一份", 2, everyPart(now)),
    talk(
      "long",
      "一集一句地读",
      30,
      lineTalk(Array.from({ length: 60 }, (_, index) => lines[index % lines.length] ?? "")),
      {
        references: catalogue.episodes.slice(0, 1).map(({ id }) => ({ type: "episode", id })),
        bookmarks: ["msg_long1", "msg_long41"],
      },
    ),
    talk(
      "sentence",
      "只有一辆公交车",
      50,
      [
        ["user", [text("请解析这句话。")], { sentenceAnalysisAction }],
        ["assistant", [text(`> ${saved}\n\n${knownTranslation(saved) ?? ""}`)]],
      ],
      { sentenceId: "sen_1" },
    ),
    talk(
      "pinned",
      "怎样点咖啡",
      400,
      [
        ["user", [text("How do I order coffee politely?")]],
        ["assistant", [text("Say “Could I have a coffee, please?”")]],
      ],
      { pinned: true },
    ),
  ];
  // The list of attachments is copied so that adding or removing one leaves the shared constant as
  // it was; the picture objects themselves are still shared between calls.
  return { sessions, runs: sessions.map((session) => endedRun(session, now)), attachments: [...pictures] };
}

/** The run behind the last reply, so that it can be written anew. */
function endedRun({ id, messages }: Conversation, now: number): Run {
  // Relies on the conversation ending with a question and then its reply, as every talk above
  // does. For "long" these are messages 119 and 120, and the run is called `run_long`.
  const [question, reply] = messages.slice(-2);
  return {
    id: id.replace("chs_", "run_"),
    ownerId,
    sessionId: id,
    clientRequestId: id,
    status: "completed",
    model: "deepseek-flash",
    questionId: question?.id ?? "",
    replyId: reply?.id ?? "",
    namesConversation: false,
    asked: {},
    createdAt: now,
  };
}
