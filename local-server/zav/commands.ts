import { demonstrateTools, showToolState } from "./demonstration";
import type { ToolContext } from "./tools-notes";
import type { ReplyWriter } from "./writer";

export type Command = {
  write: (reply: ReplyWriter, context: ToolContext) => Promise<void>;
  /** The line breaks after ten words, while the reply goes on. */
  cutsLine?: boolean;
  /** Milliseconds that the reply goes on after it was stopped. */
  lingers?: number;
};

const sentence = "The ferry leaves the harbour **at nine**, and the baker waves from the quay. ";

/** 3,000 words with what is hard to draw. */
const longText = Array.from({ length: 30 }, (_, index) =>
  [
    `## Chapter ${index + 1}`,
    sentence.repeat(6),
    "| word | meaning |\n| --- | --- |\n| harbour | 港口 |\n| ferry | 渡轮 |",
    "```ts\nconst ferry = { leaves: 9, from: 'harbour' };\n```",
  ].join("\n\n"),
).join("\n\n");

/** Questions that make a reply go wrong or take its time, for people as well as for tests. */
const commands: Record<string, Command> = {
  "!fail": {
    write: async (reply) => {
      await reply.say("This reply begins well, but");
      throw new Error("The model is overloaded. Please try again.");
    },
  },
  "!slow": { write: (reply) => reply.say(sentence.repeat(3), 1000) },
  /** The line breaks, and the reply goes on. */
  "!cut": { write: (reply) => reply.say(sentence.repeat(3), 50), cutsLine: true },
  /** Nothing more comes, and the run takes its time to stop. */
  "!stuck": {
    write: async (reply) => {
      await reply.say("One moment…");
      await reply.pause(3_600_000);
    },
    lingers: 40_000,
  },
  "!long": { write: (reply) => reply.say(longText, 8) },
  /** Every tool's card. */
  "!tools": { write: demonstrateTools },
  /** Parts from a newer server. */
  "!unknown": {
    write: async (reply) => {
      await reply.say("Here come a part and a tool that are newer than this app.");
      reply.write({ type: "data-hologram", data: { depth: 3 } });
      const call = { toolCallId: "call_unknown", toolName: "foldPaperCrane", dynamic: true };
      reply.write({ type: "tool-input-available", ...call, input: { sheets: 1 } });
      reply.write({ type: "tool-output-available", ...call, output: { cranes: 1 } });
      await reply.say("That was all.");
    },
  },
};

/**
 * Also "!tool searchWeb output-denied": the card of one tool in that state, or with an output of status "unknown",
 * "authorizationRequired", "failed" or "invalid".
 */
export function commandOf(question: string): Command | undefined {
  if (Object.hasOwn(commands, question)) return commands[question];
  const [, tool, state] = /^!tool (\w+) ([\w-]+)$/.exec(question) ?? [];
  return tool && state
    ? { write: (reply, context) => showToolState(reply, context, tool, state) }
    : undefined;
}
