/*
 * Reduces a tool call to a status, with an error key or a count where there is one, and lists the
 * parameters it was called with. Errors and refusals are settled first, then calls without an
 * output, by whether their reply is still being written. An output is read through its tool's
 * schema before its fields are judged. The two predicates at the end sort the statuses into active
 * ones and ones that need attention.
 */
import { asList, asRecord } from "@/model/record-fields";
import { toolName, type ZavToolPart } from "../records/messages";
import { knownTool, readToolOutput, type ZavToolName } from "./tool-outputs";

/** How far a call of a tool has come. */
export type ToolCallState = {
  status:
    | "preparing"
    | "running"
    | "completed"
    | "failed"
    | "authorizationRequired"
    | "unknown"
    | "interrupted"
    | "unfinished"
    | "approvalRequested"
    | "approvalResponded"
    | "denied";
  /** Why it failed, as a key of the assistant's texts. */
  errorKey?: `zav.${string}`;
  /**
   * Can stand beside `errorKey` when a save succeeded in part. A search that found nothing keeps a
   * count of 0, while a save of words or sentences that stored nothing has no summary.
   */
  summary?: { kind: "saved" | "found"; count: number };
};

type Status = ToolCallState["status"];

const failed = (reason: string): ToolCallState => ({ status: "failed", errorKey: `zav.${reason}` });
const saved = (count: number): ToolCallState => ({ status: "completed", summary: { kind: "saved", count } });

/** `streaming`: the reply that holds the call is still being written. `interrupted`: it was cut off. */
export function getToolCallState(part: ZavToolPart, streaming: boolean, interrupted: boolean): ToolCallState {
  if (part.state === "output-error") return failed("toolChain.error");
  // Comes before the check for interruption, so a refused call stays `denied` even if its reply
  // was cut off. An approved one goes on to `unendedStatus`.
  if (part.state === "output-denied" || (part.state === "approval-responded" && !part.approval.approved))
    return { status: "denied" };
  if (part.state !== "output-available") return { status: unendedStatus(part.state, streaming, interrupted) };
  const name = toolName(part);
  // A tool without a schema has an output that cannot be judged, so having ended is enough.
  if (!knownTool(name)) return { status: "completed" };
  const output = readToolOutput(part);
  return output ? endedState(name, output) : failed("toolChain.invalidOutput");
}

/**
 * The order matters. An interruption outweighs every state passed in here, and a request for
 * approval outlasts the stream because it waits for the learner. Any other call without an output
 * is `unfinished` once the stream is over.
 */
function unendedStatus(state: ZavToolPart["state"], streaming: boolean, interrupted: boolean): Status {
  if (interrupted) return "interrupted";
  if (state === "approval-requested") return "approvalRequested";
  if (!streaming) return "unfinished";
  if (state === "approval-responded") return "approvalResponded";
  return state === "input-streaming" ? "preparing" : "running";
}

function endedState(name: ZavToolName, output: object): ToolCallState {
  // The outputs differ by tool, so the fields are read loosely and those a tool does not return
  // are undefined.
  const { status, errorCode, items, pages, files, results } = asRecord(output);
  if (name === "submitReviewResult") return saved(1);
  // A summary that does not exist yet is an answer, too.
  if (name === "getSourceSummary" || name === "getReviewQueue") return { status: "completed" };
  if (status === "authorizationRequired" || status === "unknown") return { status };
  // The code becomes part of the key: `rateLimited` gives `zav.notionError_rateLimited`.
  if (status === "failed") return failed(errorCode ? `notionError_${errorCode}` : "toolChain.error");
  // Statuses with a meaning of their own have been handled above, so what is left is a reason for
  // failing: `stale` gives `zav.sourceSearch_stale`.
  if (typeof status === "string" && status !== "ok" && status !== "success")
    return failed(`sourceSearch_${status}`);
  if (name === "saveNotionNote" || name === "appendNotionNote") return saved(1);
  // `??` passes over missing lists but keeps an empty one, which is then counted as 0 found.
  const list = items ?? pages ?? files ?? results;
  // Entries of these saves have their own statuses, so the length of the list would count words
  // that were not saved.
  if (name === "saveSentence" || name === "saveVocabulary") return savedNotes(asList(list));
  return {
    status: "completed",
    ...(Array.isArray(list) && { summary: { kind: "found", count: list.length } }),
  };
}

/**
 * One saved and one `notFound` give a failure with a count of 1. A lone `alreadySaved` gives
 * `completed` without a count.
 */
function savedNotes(notes: unknown[]): ToolCallState {
  const statuses = notes.map((note) => asRecord(note).status);
  const count = statuses.filter((status) => status === "saved").length;
  const isPartial = statuses.includes("notFound") || statuses.includes("sourceInvalid");
  return {
    ...(isPartial ? failed("toolChain.partialSave") : { status: "completed" }),
    ...(count > 0 && { summary: { kind: "saved", count } }),
  };
}

/** What the server may want to show of a call's input, in this order. */
export const toolParameterKeys = [
  "query",
  "word",
  "words",
  "kind",
  "match",
  "type",
  "language",
  "level",
  "includeNextLevel",
  "levels",
  "tags",
  "from",
  "to",
  "learningStatuses",
  "currentMaterial",
  "page",
  "limit",
  "sourceRef",
  "nodeRef",
  "startUnit",
  "endUnit",
  "alternatives",
  "sectionIndex",
  "pageNumber",
  "time",
  "direction",
  "range",
  "status",
  "scope",
  "dir",
  "recursion",
  "pageId",
  "blockId",
  "parentPageId",
  "title",
] as const;

type ToolParameter = { key: (typeof toolParameterKeys)[number]; value: string | number | boolean };

/** What a known tool was called with, as far as it can be read. */
export function toolParameters(part: ZavToolPart): ToolParameter[] {
  if (!knownTool(toolName(part))) return [];
  const input = asRecord(part.input);
  return toolParameterKeys.flatMap((key): ToolParameter[] => {
    const value = Object.hasOwn(input, key) ? input[key] : undefined;
    // Tests the type and not the truth of the value, so `false`, 0 and an empty string are kept.
    if (typeof value === "string" || typeof value === "number" || typeof value === "boolean")
      return [{ key, value }];
    // One entry of another type makes the whole list unreadable. An empty list passes and is shown
    // as an empty string.
    const isReadable =
      Array.isArray(value) && value.every((entry) => typeof entry === "string" || typeof entry === "number");
    return isReadable ? [{ key, value: value.join(", ") }] : [];
  });
}

/**
 * An approved call counts as active, since its output is still to come.
 */
export const toolIsActive = (status: Status) =>
  status === "preparing" || status === "running" || status === "approvalResponded";

/**
 * Whatever is neither completed nor active, which includes a request for approval and an
 * `unfinished` call. A new status lands here unless it is added to `toolIsActive`.
 */
export const toolNeedsAttention = (status: Status) => status !== "completed" && !toolIsActive(status);
