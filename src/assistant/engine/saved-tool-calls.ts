import { toolName, type ZavMessage } from "../records/messages";
import {
  zavSaveSentenceOutput,
  zavSaveVocabularyOutput,
  zavSubmitReviewResultOutput,
} from "../records/tool-notes";

const savedItems = (items: { status: string }[] | undefined) =>
  items?.some(({ status }) => status === "saved") ?? false;

/** Whether a tool's output tells of a change to the learner's records. */
const hasSaved: Record<string, (output: unknown) => boolean> = {
  submitReviewResult: (output) => zavSubmitReviewResultOutput.safeParse(output).success,
  saveVocabulary: (output) => savedItems(zavSaveVocabularyOutput.safeParse(output).data?.items),
  saveSentence: (output) => savedItems(zavSaveSentenceOutput.safeParse(output).data?.items),
};

/** The calls that have changed the learner's words, sentences or reviews: their tools by a key for each call. */
export function savedToolCalls(messages: readonly ZavMessage[]): Map<string, string> {
  const saved = new Map<string, string>();
  for (const { id, role, parts } of messages) {
    if (role !== "assistant") continue;
    for (const part of parts) {
      if (!("state" in part && part.state === "output-available")) continue;
      const tool = toolName(part);
      if (Object.hasOwn(hasSaved, tool) && hasSaved[tool]?.(part.output))
        saved.set(`${id}:${part.toolCallId}`, tool);
    }
  }
  return saved;
}
