// Not run by the app: a server for tests of the conversation.

import { QueryClient } from "@tanstack/react-query";
import type { ZavMessage } from "../records/messages";
import type { ZavRun } from "../records/runs";
import type { ZavChatOptions } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import type { ConversationInputs } from "./conversation-state";
import { goneError, type StoredSession } from "./stored-conversation";
import { createZavConversation } from "./zav-conversation";

type Api = ZavChatConfig["zavApi"];
type Session = { session: StoredSession; messages: ZavMessage[]; runs: ZavRun[] };

const textMessage = (id: string, role: "user" | "assistant", text: string): ZavMessage => ({
  id,
  role,
  parts: [{ type: "text", text }],
});

/** Keeps questions, runs and replies in memory, as the real one does. */
class FakeServer {
  readonly sessions = new Map<string, Session>();
  readonly runs: ZavRun[] = [];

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

  readonly start: Api["startRun"] = async (input) => {
    const { sessionId = "chs_1", clientRequestId, modelId = "", text = "", retryRunId } = input;
    const known = this.runs.find((run) => run.clientRequestId === clientRequestId);
    if (known) return { sessionId, runId: known.id };
    const id = `run_${this.runs.length + 1}`;
    const run: ZavRun = { id, sessionId, status: "pending", model: modelId, clientRequestId };
    this.runs.push(run);
    const session = this.session(sessionId);
    session.runs.push(run);
    if (!retryRunId) session.messages.push(textMessage(`question of ${id}`, "user", text));
    return { sessionId, runId: id };
  };

  /** Has written the reply to its end, in place of an earlier one. */
  finish(id: string, text: string) {
    const run = this.run(id);
    const { messages } = this.session(run.sessionId);
    if (messages.at(-1)?.role === "assistant") messages.pop();
    messages.push(textMessage(`reply of ${id}`, "assistant", text));
    run.status = "completed";
  }
}

const aborted = () => Object.assign(new Error("Aborted"), { name: "AbortError" });

/** The line that a reply arrives on. */
function openLine(signal: AbortSignal | null | undefined) {
  let line: ReadableStreamDefaultController<Uint8Array> | undefined;
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      line = controller;
    },
  });
  const send = (chunk: object) =>
    line?.enqueue(new TextEncoder().encode(`data: ${JSON.stringify(chunk)}\n\n`));
  const cut = (error: Error) => line?.error(error);
  signal?.addEventListener("abort", () => cut(aborted()));
  send({ type: "text-start", id: "1" });
  return {
    body,
    send,
    cut,
    say: (delta: string) => send({ type: "text-delta", id: "1", delta }),
    end() {
      send({ type: "text-end", id: "1" });
      send({ type: "finish" });
      line?.close();
    },
  };
}

/** Until everything has been done that waits neither for an answer nor for the clock. */
export async function settled() {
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

const drawnWith = (options: Partial<ZavChatOptions>): ConversationInputs => ({
  options: { context: { type: "general" }, mode: "standalone", cancelOnUnmount: false, ...options },
  credits: { mode: "credits", canGenerate: true },
  models,
  preferredModelId: "deepseek-flash",
});

/** A conversation whose server, line and clock do as the test says. */
export function setUpConversation(first: Partial<ZavChatOptions> = {}) {
  const server = new FakeServer();
  const lines: ReturnType<typeof openLine>[] = [];
  const waits: { ms: number; pass: () => void }[] = [];
  const refreshed: string[] = [];
  const settings = { areSaving: false, losesStreams: false };
  let names = 0;

  const api: jest.Mocked<Api> = {
    startRun: jest.fn(server.start),
    cancelRun: jest.fn(async (id) => {
      const run = server.run(id);
      if (run.status === "pending" || run.status === "running") run.status = "cancelled";
    }),
    getRun: jest.fn(async (id) => ({ ...server.run(id) })),
    sessionRun: jest.fn(async (id) => {
      const run = server.sessions.get(id)?.runs.at(-1);
      return run && { ...run };
    }),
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
    async loadSession(id) {
      const found = id && server.sessions.get(id);
      if (id && !found) throw goneError();
      return found ? { session: { ...found.session }, messages: [...found.messages] } : null;
    },
    apiBaseUrl: () => "http://server.test/api",
    async streamFetch(address, options) {
      if (options?.signal?.aborted) throw aborted();
      if (settings.losesStreams) throw new Error("fetch failed");
      server.run(/runs\/(.+)\/stream/.exec(String(address))?.[1] ?? "").status = "running";
      const line = openLine(options?.signal);
      lines.push(line);
      return { ok: true, body: line.body } as Response;
    },
    createRequestId: () => `request ${++names}`,
    wait: (ms) => new Promise<void>((pass) => waits.push({ ms, pass })),
    hasPendingToolSettings: () => settings.areSaving,
    invalidateSavedCalls: async (_, tools) => void refreshed.push(...tools),
    invalidateCredits: async () => void refreshed.push("credits"),
    reportClientError: (error) => refreshed.push(String(error)),
    errorMessage: (error) => (error instanceof Error ? error.message : String(error)),
  };
  const conversation = createZavConversation(config, new QueryClient(), drawnWith(first));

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
    texts: () =>
      conversation
        .getState()
        .chat.messages.map(({ parts }) =>
          parts.map((part) => (part.type === "text" ? part.text : "")).join(""),
        ),
    /** The owner draws with these options. */
    async show(options = first) {
      conversation.follow(drawnWith(options));
      await settled();
    },
    /** The reply to what was just asked arrives, and the server keeps it. */
    async answer(asked: Promise<void>, text: string) {
      await settled();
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
      api.startRun.mockImplementationOnce((input) => held.then(() => server.start(input)));
      return letStart;
    },
    /** Lets all waits pass that are on, and says how long they were. */
    async passTime() {
      const passed = waits.splice(0);
      for (const { pass } of passed) pass();
      await settled();
      return passed.map(({ ms }) => ms);
    },
  };
}
