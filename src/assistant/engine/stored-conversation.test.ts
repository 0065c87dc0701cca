/*
 * Loads conversations through a router that answers from memory, and checks what `loadZavSession`
 * keeps, asks for, repeats and refuses. The same fixtures serve most cases: a sentence's session
 * and messages that hold parts unknown to the app. The last test gives tool calls to
 * `savedToolCalls` directly.
 */
import type { ZavContext } from "../records/contexts";
import { savedToolCalls } from "./saved-tool-calls";
import { type ConversationRouter, loadZavSession } from "./stored-conversation";

const sentence = { type: "sentence", id: "s" } as const;
const session = { id: "chs_1", title: null, contextType: "sentence", contextId: "s", metadata: {} };
const text = { type: "text", text: "Hi" };
/**
 * The type is one that the chat library knows, but the state is not, so this part is left out of
 * the check for its state alone.
 */
const newerTool = { type: "dynamic-tool", toolCallId: "1", toolName: "fold", state: "folding", input: {} };
/**
 * Two of the four are never shown: "0" is a system message and "3" has no parts.
 */
const messages = [
  { id: "0", role: "system", metadata: null, parts: [text] },
  { id: "1", role: "user", metadata: null, parts: [{ type: "hologram", depth: 3 }] },
  { id: "2", role: "assistant", metadata: { cost: 1 }, parts: [text, newerTool, { type: "smell" }, text] },
  { id: "3", role: "assistant", metadata: null, parts: [] },
];

/**
 * Both queries give the same answer, so only their recorded calls tell which one was asked.
 */
const keeping = (stored: unknown): ConversationRouter => ({
  get: { query: jest.fn(async () => stored) },
  latest: { query: jest.fn(async () => stored) },
});

test("parts and states that are newer than the app lock no conversation, and what is unchanged is not drawn anew", async () => {
  const loaded = await loadZavSession(keeping({ session, messages }), "chs_1", sentence);
  expect(loaded?.messages).toEqual([
    { id: "1", role: "user", parts: messages[1]?.parts },
    { id: "2", role: "assistant", metadata: { cost: 1 }, parts: messages[2]?.parts },
  ]);
  const changed = [...messages.slice(0, 2), { ...messages[2], parts: [text] }];
  // The clone shares no object with the first load. Message "1" can only be the same object below
  // if the loader has kept the known one.
  const again = await loadZavSession(
    keeping(structuredClone({ session, messages: changed })),
    ...(["chs_1", sentence, "panel", false, loaded?.messages] as const),
  );
  expect(again?.messages[0]).toBe(loaded?.messages[0]);
  expect(again?.messages[1]?.parts).toEqual([text]);
});

const general = { type: "general" } as const;
// An empty `asks` means that nothing is read and null comes back. The last case shows that an id
// outweighs the wish for a new draft.
test.each<[what: string, id: string | undefined, context: ZavContext, newDraft: boolean, asks: string]>([
  ["a sentence goes on with its latest", undefined, sentence, false, "latest"],
  ["a sentence begins anew on request", undefined, sentence, true, ""],
  ["anything else begins anew", undefined, general, false, ""],
  ["a chosen conversation is read", "chs_1", general, true, "get"],
])("in a panel %s", async (_, id, context, newDraft, asks) => {
  const sessions = keeping({ session, messages });
  const loaded = await loadZavSession(sessions, id, context, "panel", newDraft);
  expect(loaded?.session.id).toBe(asks ? "chs_1" : undefined);
  expect(jest.mocked(sessions.latest.query).mock.calls).toHaveLength(asks === "latest" ? 1 : 0);
});

test.each(["Unexpected end of JSON input", "JSON Parse error: Unexpected end of input"])(
  "an answer that was cut off is asked for twice more: %s",
  async (message) => {
    jest.useFakeTimers();
    const sessions = keeping({ session, messages });
    const read = jest.mocked(sessions.get.query);
    // Two answers fail and the third attempt gets the stored one. A third failure would be thrown,
    // as the loader stops after three attempts.
    read.mockRejectedValueOnce(new Error(message)).mockRejectedValueOnce(new Error(message));
    const loaded = loadZavSession(sessions, "chs_1", general);
    // The pauses are 500 ms after the first attempt and 1000 ms after the second, 1500 ms in all.
    await jest.advanceTimersByTimeAsync(1500);
    jest.useRealTimers();
    expect((await loaded)?.session.id).toBe("chs_1");
  },
);

test("a conversation that is gone or about something else is no empty one", async () => {
  await expect(loadZavSession(keeping(null), "chs_1", general)).rejects.toThrow("no longer available");
  // The id is found, but the session belongs to the sentence "other" and the panel shows "s".
  const other = keeping({ session: { ...session, contextId: "other" }, messages });
  await expect(loadZavSession(other, "chs_1", sentence)).rejects.toThrow("does not belong");
});

test("only what a tool has newly written counts as saved", () => {
  const call = (toolCallId: string, tool: string, output: unknown) => ({
    type: `tool-${tool}` as const,
    toolCallId,
    input: {},
    output,
    state: "output-available" as const,
  });
  const word = (status: string) => ({ items: [{ word: "quay", status }] });
  // Calls 1 and 5 count, the latter because a dynamic tool is known by its `toolName`. Call 2
  // changed nothing, call 3 has unreadable items, and `searchWeb` is no tool that saves.
  const parts = [
    call("1", "saveVocabulary", word("saved")),
    call("2", "saveVocabulary", word("alreadySaved")),
    call("3", "saveSentence", { items: "broken" }),
    call("4", "searchWeb", word("saved")),
    { ...call("5", "", word("saved")), type: "dynamic-tool" as const, toolName: "saveVocabulary" },
  ];
  expect([...savedToolCalls([{ id: "m", role: "assistant", parts }]).keys()]).toEqual(["m:1", "m:5"]);
});
