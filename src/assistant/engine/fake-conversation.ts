import { QueryClient } from "@tanstack/react-query";
import type { ZavChatOptions } from "../contracts";
import type { ZavMessage } from "../records/messages";
import type { ZavRun } from "../records/runs";
import type { ZavChatConfig } from "./chat-config";
import type { ConversationInputs } from "./conversation-state";
import type { StoredSession } from "./stored-conversation";
import { createZavConversation } from "./zav-conversation";

/** An answer that a test gives when it likes. */
export function held<Answer>() {
  let give = (_answer: Answer) => {};
  let refuse = (_error: unknown) => {};
  const answer = new Promise<Answer>((resolve, reject) => {
    give = resolve;
    refuse = reject;
  });
  return { answer, give, refuse };
}

/** The line that a reply arrives on. */
function openLine(signal: AbortSignal | null | undefined, replyId: string) {
  let line: ReadableStreamDefaultController<Uint8Array> | undefined;
  const body = new ReadableStream<Uint8Array>({
    start: (controller) => {
      line = controller;
    },
  });
  const send = (chunk: object) =>
    line?.enqueue(new TextEncoder().encode(`data: ${JSON.stringify(chunk)}\n\n`));
  const cut = (error: Error) => line?.error(error);
  signal?.addEventListener("abort", () => cut(Object.assign(new Error("Aborted"), { name: "AbortError" })));
  send({ type: "start", messageId: replyId });
  send({ type: "text-start", id: "1" });
  return {
    body,
    cut,
    send,
    say: (delta: string) => send({ type: "text-delta", id: "1", delta }),
    end() {
      send({ type: "text-end", id: "1" });
      send({ type: "finish" });
      line?.close();
    },
  };
}

type Session = { session: StoredSession; messages: ZavMessage[]; runs: ZavRun[] };

/** A conversation over a server that keeps questions and runs, and answers as the test says. */
export function setUpConversation(first: Partial<ZavChatOptions> = {}) {
  const sessions = new Map<string, Session>();
  const lines: ReturnType<typeof openLine>[] = [];
  const waits: { ms: number; pass: () => void }[] = [];
  const invalidated: unknown[] = [];
  const errors: unknown[] = [];
  const settings = { areSaving: false };
  let names = 0;

  const runs = () => [...sessions.values()].flatMap((session) => session.runs);
  const runOf = (id: string) => {
    const run = runs().find((candidate) => candidate.id === id);
    if (!run) throw new Error("There is no such run");
    return run;
  };
  const textMessage = (id: string, role: "user" | "assistant", text: string): ZavMessage => ({
    ...{ id, role },
    parts: [{ type: "text", text }],
  });

  const api: jest.Mocked<ZavChatConfig["zavApi"]> = {
    startRun: jest.fn(async ({ sessionId = "chs_1", clientRequestId, modelId = "", text, retryRunId }) => {
      const known = runs().find((run) => run.clientRequestId === clientRequestId);
      if (known) return { sessionId: known.sessionId, runId: known.id };
      const session: Session = sessions.get(sessionId) ?? {
        session: { id: sessionId },
        messages: [],
        runs: [],
      };
      sessions.set(sessionId, session);
      const id = `run_${runs().length + 1}`;
      session.runs.push({ id, sessionId, status: "pending", model: modelId, clientRequestId });
      if (!retryRunId) session.messages.push(textMessage(`q_${id}`, "user", text ?? ""));
      return { sessionId, runId: id };
    }),
    cancelRun: jest.fn(async (id) => {
      const run = runOf(id);
      if (run.status === "pending" || run.status === "running") run.status = "cancelled";
    }),
    getRun: jest.fn(async (id) => ({ ...runOf(id) })),
    sessionRun: jest.fn(async (id) => {
      const run = sessions.get(id)?.runs.at(-1);
      return run && { ...run };
    }),
    generateTitle: jest.fn(async (_sessionId: string) => {}),
    sessionInfo: jest.fn(async (_id: string) => ({ title: "A title" })),
    updateConversationReferences: jest.fn(async ({ sessionId, add }) => {
      if (!sessions.has(sessionId))
        sessions.set(sessionId, { session: { id: sessionId }, messages: [], runs: [] });
      return { sessionId, references: add };
    }),
  };

  const config: ZavChatConfig = {
    zavApi: api,
    historyKey: ["history"],
    async loadSession(id) {
      const found = id && sessions.get(id);
      if (id && !found) throw new Error("Conversation is no longer available.");
      return found ? { session: found.session, messages: [...found.messages] } : null;
    },
    apiBaseUrl: () => "http://server.test/api",
    async streamFetch(address, options) {
      const run = runOf(/runs\/(.+)\/stream/.exec(String(address))?.[1] ?? "");
      if (options?.signal?.aborted) throw Object.assign(new Error("Aborted"), { name: "AbortError" });
      run.status = "running";
      const line = openLine(options?.signal, `a_${run.id}`);
      lines.push(line);
      return { ok: true, body: line.body } as Response;
    },
    createRequestId: () => `request_${++names}`,
    wait: (ms) => new Promise<void>((pass) => waits.push({ ms, pass })),
    hasPendingToolSettings: () => settings.areSaving,
    invalidateSavedCalls: async (_, tools) => void invalidated.push(...tools),
    invalidateCredits: async () => void invalidated.push("credits"),
    reportClientError: (error) => errors.push(error),
    errorMessage: (error) => (error instanceof Error ? error.message : String(error)),
  };

  const inputs = (options: Partial<ZavChatOptions>): ConversationInputs => ({
    options: { context: { type: "general" }, mode: "standalone", cancelOnUnmount: false, ...options },
    credits: { mode: "credits", canGenerate: true },
    models: [
      {
        id: "deepseek-flash",
        name: "",
        provider: "deepseek",
        multiplier: 1,
        available: true,
        supportsImages: false,
      },
    ],
    preferredModelId: "deepseek-flash",
  });
  const conversation = createZavConversation(config, new QueryClient(), inputs(first));

  return {
    ...{ conversation, api, config, sessions, lines, waits, invalidated, errors, settings },
    ...conversation.actions,
    state: conversation.getState,
    /** What the learner reads. */
    texts: () =>
      conversation
        .getState()
        .chat.messages.map(({ parts }) =>
          parts.map((part) => (part.type === "text" ? part.text : part.type)).join(" "),
        ),
    /** The owner draws with these options. */
    async show(options: Partial<ZavChatOptions> = first) {
      conversation.follow(inputs(options));
      conversation.open();
      await settled();
    },
    /** The server has written the reply to its end. */
    finish(runId: string, text: string) {
      const run = runOf(runId);
      run.status = "completed";
      sessions.get(run.sessionId)?.messages.push(textMessage(`a_${runId}`, "assistant", text));
    },
    /** Lets all waits of the clock pass. */
    async passTime() {
      const passed = waits.splice(0);
      for (const { pass } of passed) pass();
      await settled();
      return passed.map(({ ms }) => ms);
    },
  };
}

/** Until everything that needs no answer and no clock has been done. */
export async function settled() {
  for (let round = 0; round < 10; round++) await new Promise((resolve) => setImmediate(resolve));
}
