// Not run by the app: a server for tests of the conversation.

import { QueryClient } from "@tanstack/react-query";
import type { ZavMessage } from "../records/messages";
import { isZavRunActive, type ZavRun } from "../records/runs";
import type { ZavChatOptions } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import type { ConversationInputs } from "./conversation-state";
import { goneError, type StoredSession } from "./stored-conversation";
import { createZavConversation } from "./zav-conversation";

type Api = ZavChatConfig["zavApi"];
/** A run, and the question that it answers. */
type FakeRun = ZavRun & { question: string };
/**
 * `runs` holds the same objects as the server's own list, so a status that changes in one shows in
 * the other.
 */
type Session = { session: StoredSession; messages: ZavMessage[]; runs: FakeRun[] };

const textMessage = (id: string, role: "user" | "assistant", text: string): ZavMessage => ({
  id,
  role,
  parts: [{ type: "text", text }],
});

/**
 * Parts of other types count as empty text, so a quotation followed by "Hi" reads as "Hi".
 */
export const textOf = ({ parts }: ZavMessage) =>
  parts.map((part) => (part.type === "text" ? part.text : "")).join("");

/**
 * The code sits under `data.code`, in the same shape as that of `goneError`.
 */
const refusal = (code: string, message: string) => Object.assign(new Error(message), { data: { code } });

/** Keeps questions, runs and replies in memory, by the rules of the real one. */
class FakeServer {
  readonly sessions = new Map<string, Session>();
  /**
   * Runs of all sessions in the order of their start. The length gives the next id, so removing
   * one would hand out an id twice.
   */
  readonly runs: FakeRun[] = [];

  /**
   * Creates the session on first use. Whoever must notice a missing one asks `sessions` directly,
   * as `start` and `loadSession` do.
   */
  session(id: string) {
    const session = this.sessions.get(id) ?? { session: { id }, messages: [], runs: [] };
    this.sessions.set(id, session);
    return session;
  }

  run(id: string) {
    const run = this.runs.find((candidate) => candidate.id === id);
    if (!run) throw new Error("There is no such run");
    return run;
  }

  readonly start = (input: Parameters<Api["startRun"]>[0]) => {
    const { sessionId = "chs_1", clientRequestId, modelId = "", text = "", retryRunId } = input;
    // Comes before the other checks, so a question that is sent again under its request id gets
    // the first run back, even while that run is active, and no conflict.
    const known = this.runs.find((run) => run.clientRequestId === clientRequestId);
    if (known) return { sessionId, runId: known.id };
    // Only a session that the caller has named can be missing. Without a name the question goes to
    // "chs_1", which is created when needed.
    if (input.sessionId && !this.sessions.has(sessionId)) throw refusal("NOT_FOUND", "It has been deleted");
    const session = this.session(sessionId);
    const latest = session.runs.at(-1);
    if (latest && isZavRunActive(latest)) throw refusal("CONFLICT", "Another reply is on its way");
    const id = `run_${this.runs.length + 1}`;
    // A retry takes over the question of the earlier run and adds no message: if run_2 retries
    // run_1, it still answers "question of run_1", and `write` puts its reply in the same place.
    const question = retryRunId ? this.run(retryRunId).question : `question of ${id}`;
    const run: FakeRun = { id, sessionId, status: "pending", model: modelId, clientRequestId, question };
    this.runs.push(run);
    session.runs.push(run);
    if (!retryRunId) session.messages.push(textMessage(question, "user", text));
    return { sessionId, runId: id };
  };

  cancel(id: string) {
    const run = this.run(id);
    // A run that has ended keeps its status, so a late cancel does not undo "completed".
    if (isZavRunActive(run)) run.status = "cancelled";
  }

  /** Keeps the reply as far as it has been written, in place of an earlier one. */
  write(id: string, text: string) {
    const { sessionId, question } = this.run(id);
    const { messages } = this.session(sessionId);
    // With the question at index 0 `place` is 1. A reply that stands there makes `earlier` 1 and
    // is replaced; if a user's message or nothing follows, `earlier` is 0 and the reply is
    // inserted.
    const place = messages.findIndex((message) => message.id === question) + 1;
    const earlier = messages[place]?.role === "assistant" ? 1 : 0;
    messages.splice(place, earlier, textMessage(`reply of ${id}`, "assistant", text));
  }

  /** Has written the reply to its end. */
  finish(id: string, text: string) {
    this.write(id, text);
    this.run(id).status = "completed";
  }
}

const aborted = () => Object.assign(new Error("Aborted"), { name: "AbortError" });

/** The line that a reply arrives on. */
function openLine(signal: AbortSignal | null | undefined) {
  // Set while the line is open. After an end, a cut or a cancel it is undefined, which turns
  // `send` and `cut` into no-ops; a closed controller would throw on `enqueue`.
  let line: ReadableStreamDefaultController<Uint8Array> | undefined;
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      // The stream's constructor calls `start` at once, so the first `send` below already finds
      // the controller.
      line = controller;
    },
    cancel() {
      line = undefined;
    },
  });
  // One server-sent event for each chunk: a `data:` line with the JSON, then the blank line that
  // ends the event.
  const send = (chunk: object) =>
    line?.enqueue(new TextEncoder().encode(`data: ${JSON.stringify(chunk)}\n\n`));
  const cut = (error: Error) => {
    // An error also drops chunks that are queued but unread, so text said just before a cut may
    // not arrive unless the test lets it settle first.
    line?.error(error);
    line = undefined;
  };
  signal?.addEventListener("abort", () => cut(aborted()));
  // Opens the text part "1", which the later deltas and the end name by the same id.
  send({ type: "text-start", id: "1" });
  return {
    body,
    send,
    cut,
    isOpen: () => line !== undefined,
    say: (delta: string) => send({ type: "text-delta", id: "1", delta }),
    end() {
      send({ type: "text-end", id: "1" });
      send({ type: "finish" });
      line?.close();
      line = undefined;
    },
  };
}

/** Until everything has been done that waits neither for an answer nor for the clock. */
export async function settled() {
  // Promise callbacks that are due run before the next `setImmediate`, so every round lets one
  // more link of a chain of work finish.
  for (let round = 0; round < 10; round++) await new Promise((resolve) => setImmediate(resolve));
}

const models = ["deepseek-flash", "qwen3.8-flash"].map((id) => ({
  id,
  name: "",
  provider: "",
  multiplier: 1,
  available: true,
  supportsImages: false,
}));

const drawnWith = (
  options: Partial<ZavChatOptions>,
  settings: { isInView: boolean },
): ConversationInputs => ({
  options: { context: { type: "general" }, mode: "standalone", cancelOnUnmount: false, ...options },
  credits: { mode: "credits", canGenerate: true },
  models,
  preferredModelId: "deepseek-flash",
  // Reads `settings` at each call, so a test can change it without drawing again.
  isInView: () => settings.isInView,
});

/** The way to the server. */
type Reach = <Reply>(serve: () => Reply) => Promise<Reply>;

/** A conversation whose server, line and clock do as the test says. */
export function setUpConversation(
  first: Partial<ZavChatOptions> = {},
  reach: Reach = async (serve) => serve(),
) {
  const server = new FakeServer();
  /** The replies that are written to the phone, and whether it reads them yet. */
  const lines: (ReturnType<typeof openLine> & { runId: string; isHeard: boolean })[] = [];
  // No clock ends these: a wait lasts until `passTime` calls its `pass`.
  const waits: { ms: number; pass: () => void }[] = [];
  // One log, in order of arrival, for the tools whose records were refreshed, for "credits" and
  // "models", and for reported errors.
  const refreshed: string[] = [];
  const settings = { areSaving: false, losesStreams: false, isInView: true };
  let names = 0;

  const api: jest.Mocked<Api> = {
    startRun: jest.fn((input) => reach(() => server.start(input))),
    cancelRun: jest.fn((id) => reach(() => server.cancel(id))),
    getRun: jest.fn((id) => reach(() => ({ ...server.run(id) }))),
    sessionRun: jest.fn((id) =>
      reach(() => {
        // The conversation gets a copy, as from `getRun`, so it learns of a later change of status
        // only by asking again.
        const run = server.sessions.get(id)?.runs.at(-1);
        return run && { ...run };
      }),
    ),
    generateTitle: jest.fn(async (_id) => {}),
    sessionInfo: jest.fn(async (_id) => ({ title: "A title" })),
    updateConversationReferences: jest.fn(async ({ sessionId, add }) => {
      server.session(sessionId);
      return { sessionId, references: add };
    }),
  };

  const config: ZavChatConfig = {
    zavApi: api,
    historyKey: ["history"],
    loadSession: async (id) =>
      id
        ? reach(() => {
            // `server.session` would create the missing one and hide that it is gone. What is
            // returned has its own array, which later replies on the server leave as it is.
            const found = server.sessions.get(id);
            if (!found) throw goneError();
            return { session: { ...found.session }, messages: [...found.messages] };
          })
        : null,
    apiBaseUrl: () => "http://server.test/api",
    async streamFetch(address, options) {
      if (options?.signal?.aborted) throw aborted();
      if (settings.losesStreams) throw new Error("fetch failed");
      const line = await reach(() => {
        // An address that ends in `runs/run_2/stream` gives "run_2". One without such a part gives
        // an empty id, for which `run` throws.
        const run = server.run(/runs\/(.+)\/stream/.exec(String(address))?.[1] ?? "");
        // A run can be streamed once: opening turns "pending" into "running", so a second attempt
        // is refused even while the reply is still being written.
        if (run.status !== "pending") throw new Error("This reply has ended.");
        run.status = "running";
        const opened = { ...openLine(options?.signal), runId: run.id, isHeard: false };
        lines.push(opened);
        return opened;
      });
      // `reach` may hold the answer back. Until it lets go, the line is open at the server, but
      // the phone has not received it.
      line.isHeard = true;
      return { ok: true, body: line.body } as Response;
    },
    createRequestId: () => `request ${++names}`,
    wait: (ms) => new Promise<void>((pass) => waits.push({ ms, pass })),
    hasPendingToolSettings: () => settings.areSaving,
    invalidateSavedCalls: async (_, tools) => void refreshed.push(...tools),
    invalidateCredits: async () => void refreshed.push("credits"),
    invalidateModels: async () => void refreshed.push("models"),
    reportClientError: (error) => refreshed.push(String(error)),
    errorMessage: (error) => (error instanceof Error ? error.message : String(error)),
  };
  const conversation = createZavConversation(config, new QueryClient(), drawnWith(first, settings));

  return {
    server,
    api,
    lines,
    waits,
    refreshed,
    settings,
    ...conversation.actions,
    leave: conversation.leave,
    state: conversation.getState,
    /** What the learner reads. */
    texts: () => conversation.getState().chat.messages.map(textOf),
    /** The owner draws with these options. */
    async show(options = first) {
      conversation.follow(drawnWith(options, settings));
      await settled();
    },
    /** The reply to what was just asked arrives, and the server keeps it. */
    async answer(asked: Promise<void>, text: string) {
      // The question has to reach the server and open its line first; otherwise the newest run and
      // the last line could belong to an earlier question.
      await settled();
      // The server has the whole reply before the line ends, so a conversation that loads again at
      // the end finds the run completed.
      server.finish(`run_${server.runs.length}`, text);
      lines.at(-1)?.say(text);
      lines.at(-1)?.end();
      await asked;
      await settled();
    },
    /** The next question reaches the server when the result is called. */
    holdStart() {
      let letStart = () => {};
      const held = new Promise<void>((resolve) => {
        letStart = resolve;
      });
      // Holds back one call only, and the server does not know of the question until then. Later
      // calls go through `reach` again.
      api.startRun.mockImplementationOnce((input) => held.then(() => server.start(input)));
      return letStart;
    },
    /** Lets all waits pass that are on, and says how long they were. */
    async passTime() {
      // The list is emptied before any wait passes, so waits that begin as a result stay for the
      // next call.
      const passed = waits.splice(0);
      for (const { pass } of passed) pass();
      await settled();
      return passed.map(({ ms }) => ms);
    },
  };
}
