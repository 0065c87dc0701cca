import type { DynamicToolUIPart, ToolUIPart, UIMessage } from "ai";
import { z } from "zod";
import type { LooseRecord } from "@/model/record-fields";
import { zavSentenceAnalysisAction } from "./sentence-analysis-action";

/** One message of a stored conversation, as a note saved from it names its source. */
export type ZavSource = { sessionId: string; messageId: string };

/** The parts of our own, with data as the server sent them: each has a schema or a reader in this folder. */
type ZavDataParts = Record<
  "zav-quoted-excerpt" | "zav-attachment" | "browser-context" | "sentence-summary",
  unknown
>;

/** Metadata is read with `readZavMetadata`. */
export type ZavMessage = UIMessage<unknown, ZavDataParts>;
export type ZavMessagePart = ZavMessage["parts"][number];
/** One call of a tool. */
export type ZavToolPart = ToolUIPart | DynamicToolUIPart;

/** Tools that the library has no type for carry their names apart. */
export const toolName = (part: ZavToolPart) =>
  part.type === "dynamic-tool" ? part.toolName : part.type.slice("tool-".length);

const metadataSchema = z
  .object({
    /** On a reply: what it cost. */
    creditOperationId: z.string().optional().catch(undefined),
    /** On a question: it asks for an analysis, which runs without credits. */
    sentenceAnalysisAction: zavSentenceAnalysisAction.optional().catch(undefined),
  })
  .catch({});
type ZavMetadata = z.infer<typeof metadataSchema>;

export const readZavMetadata = ({ metadata }: Pick<ZavMessage, "metadata">): ZavMetadata =>
  metadataSchema.parse(metadata);

export type StoredZavMessagePart = LooseRecord & { type: string };

/** Brings a stored part into the form that the chat library takes. */
export function restoreZavMessagePart(part: StoredZavMessagePart): StoredZavMessagePart {
  if (part.type === "sentence-summary") return { type: "data-sentence-summary", data: part };
  const isTool = part.type === "dynamic-tool" || part.type.startsWith("tool-");
  // A call that failed early has no input, and the library refuses a failed call without one.
  return isTool && part.state === "output-error" && part.input === undefined
    ? { ...part, input: null }
    : part;
}
