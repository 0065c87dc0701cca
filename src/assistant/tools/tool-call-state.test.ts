/*
 * Checks how a tool call's state is worked out, and which of its parameters can be shown. Ended
 * calls are tested by a table of outputs, calls without an output by their state during and after
 * streaming. Outputs pass through the real schemas, so the rows also depend on what these accept.
 */
import type { ZavToolPart } from "../records/messages";
import { getToolCallState, type ToolCallState, toolParameters } from "./tool-call-state";

/**
 * The cast lets a test give just the fields its case needs. `rest` is spread last, so it can
 * replace the empty input.
 */
const call = (toolName: string, rest: object) =>
  ({ type: "dynamic-tool", toolName, toolCallId: "call", input: {}, ...rest }) as ZavToolPart;
const ended = (toolName: string, output: unknown) => call(toolName, { state: "output-available", output });

const saved = (count: number) => ({ kind: "saved", count }) as const;
const found = (count: number) => ({ kind: "found", count }) as const;
const page = {
  id: "0b9f1f52-9d0b-4a55-8f0c-000000000001",
  title: "Words",
  url: "https://www.notion.so/words",
};
const words = (...statuses: string[]) => ({
  items: statuses.map((status) => ({ word: "quay", status })),
});

/**
 * `searchGmail` and `sendGmail` return the same `unknown` status with different results, because
 * the schema for reading refuses it and the one for writing has it. `foldPaperCrane` has no
 * schema, so even its failed output counts as completed. `constructor` makes sure that names
 * inherited from Object.prototype are not taken for tools.
 */
const outputs: [name: string, output: unknown, state: ToolCallState][] = [
  [
    "searchWeb",
    { results: [{ title: "", url: "https://ada@example.com", summary: "", date: null }] },
    { status: "failed", errorKey: "zav.toolChain.invalidOutput" },
  ],
  [
    "saveVocabulary",
    words("saved", "notFound"),
    { status: "failed", errorKey: "zav.toolChain.partialSave", summary: saved(1) },
  ],
  [
    "searchNotionPages",
    { status: "failed", errorCode: "rateLimited" },
    { status: "failed", errorKey: "zav.notionError_rateLimited" },
  ],
  [
    "searchNotionPages",
    { status: "success", pages: [{ ...page, url: "https://notion.so.evil.example" }], nextCursor: null },
    { status: "failed", errorKey: "zav.toolChain.invalidOutput" },
  ],
  ["sendGmail", { status: "failed", message: "No." }, { status: "failed", errorKey: "zav.toolChain.error" }],
  ["searchGmail", { status: "unknown" }, { status: "failed", errorKey: "zav.toolChain.invalidOutput" }],
  [
    "readSourceExcerpt",
    { status: "stale", passages: [], truncated: false },
    { status: "failed", errorKey: "zav.sourceSearch_stale" },
  ],
  ["sendGmail", { status: "unknown" }, { status: "unknown" }],
  ["readNotionPage", { status: "authorizationRequired" }, { status: "authorizationRequired" }],
  ["saveVocabulary", words("alreadySaved"), { status: "completed" }],
  ["getSourceSummary", { status: "failed" }, { status: "completed" }],
  ["saveNotionNote", { status: "success", page }, { status: "completed", summary: saved(1) }],
  [
    "searchNotionPages",
    { status: "success", pages: [], nextCursor: null },
    { status: "completed", summary: found(0) },
  ],
  ["foldPaperCrane", { status: "failed" }, { status: "completed" }],
  ["constructor", null, { status: "completed" }],
];

// Both flags are false here, as neither plays a part once a call has an output.
test.each(outputs)("%s returned %j", (name, output, state) => {
  expect(getToolCallState(ended(name, output), false, false)).toEqual(state);
});

const refused = { state: "approval-responded", approval: { id: "a", approved: false } };
const allowed = { state: "approval-responded", approval: { id: "a", approved: true } };

// Each row gives a state, the status while streaming and the status afterwards. An approved call
// goes from `approvalResponded` to `unfinished`, whereas a refusal, an error and an open request
// for approval read the same at both times.
test.each([
  [{ state: "input-streaming" }, "preparing", "unfinished"],
  [{ state: "input-available" }, "running", "unfinished"],
  [{ state: "approval-requested" }, "approvalRequested", "approvalRequested"],
  [allowed, "approvalResponded", "unfinished"],
  [refused, "denied", "denied"],
  [{ state: "output-denied" }, "denied", "denied"],
  [{ state: "output-error" }, "failed", "failed"],
])("%j is %s while the reply is written, and %s afterwards", (rest, during, afterwards) => {
  const part = call("searchWeb", rest);
  expect(getToolCallState(part, true, false).status).toBe(during);
  expect(getToolCallState(part, false, false).status).toBe(afterwards);
});

test("the parameters of a call are those that can be read, in one order", () => {
  // The input starts with `page`, yet `query` is expected first, because the order is that of
  // `toolParameterKeys`. `tags` is dropped for holding an object, and `secret` because it is not a
  // listed key.
  const input = { page: 2, tags: [{ id: "news" }], levels: ["B1", "B2"], query: "a ferry", secret: "x" };
  expect(toolParameters(call("searchMaterials", { input }))).toEqual([
    { key: "query", value: "a ferry" },
    { key: "levels", value: "B1, B2" },
    { key: "page", value: 2 },
  ]);
});
