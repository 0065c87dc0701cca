import { Chat } from "@ai-sdk/react";
import { DefaultChatTransport } from "ai";
import { wasRefused } from "@/server/transport/outcomes";
import type { ZavSendOptions } from "../contracts";
import { zavMessageMaxImages } from "../records/attachments";
import { readZavMetadata, type ZavMessage } from "../records/messages";
import { defaultZavModelId, findZavModel } from "../records/models";
import { isZavRunActive, type ZavStartResult } from "../records/runs";
import { isBusy, nextModelId, usableModelId } from "./conversation-state";
import type { ConversationStore } from "./conversation-store";
import type { ConversationSync } from "./conversation-sync";
import { questionParts, questionPosition, type RunRequest, startInput } from "./question";

/** Whether the last question asks for the analysis of a sentence, which goes without credits and without a choice of model. */
export const endsWithSentenceAnalysis = (messages: readonly ZavMessage[]) => {
  const question = messages.findLast(({ role }) => role === "user");
  return question !== undefined && readZavMetadata(question).sentenceAnalysisAction !== undefined;
};

/** Asks questions: starts runs at the server, reads their replies, stops and repeats them. */
export class ConversationRuns {
  /** The start that is on its way. */
  private start: Promise<ZavStartResult> | undefined;
  private retryJob: { cancelled: boolean } | undefined;

  constructor(
    private readonly store: ConversationStore,
    private readonly sync: ConversationSync,
  ) {}

  /** The library's half of a conversation. It reports failures here and never rejects. */
  createChat() {
    const { store, sync } = this;
    const { config } = store;
    const isOpen = store.watch();
    return new Chat<ZavMessage>({
      transport: new DefaultChatTransport({
        fetch: config.streamFetch,
        prepareSendMessagesRequest: async () => ({
          api: `${config.apiBaseUrl().replace(/\/$/, "")}/zav/runs/${await this.prepareRun(isOpen)}/stream`,
          body: {},
        }),
      }),
      onError: (error) => isOpen() && store.reportError(error),
      // It calls a reply finished also when it failed or was stopped.
      onFinish: ({ isError, isAbort }) => {
        if (isOpen() && !isError && !isAbort) sync.refresh().catch(store.reportError);
      },
    });
  }

  /** Ends what belongs to the conversation that was open. Its run goes on at the server. */
  end() {
    if (this.retryJob) this.retryJob.cancelled = true;
    this.retryJob = undefined;
    this.store.request = undefined;
    void this.store.state.chat.stop();
  }

  /** A reply is wanted as long as its conversation is open, and by whoever leaves to come back for it. */
  private isWanted(isOpen: () => boolean) {
    const { isMounted, inputs } = this.store;
    return isOpen() || (!isMounted && inputs.options.cancelOnUnmount === false);
  }

  /** Starts a run. One that nobody wants any more by then is ended again, and gives nothing. */
  private async startRun(request: RunRequest, isOpen: () => boolean): Promise<ZavStartResult | undefined> {
    const { store, sync } = this;
    const { config, opened, state } = store;
    const { zavApi } = config;
    request.rejected = false;
    this.start = zavApi.startRun(startInput(request, opened.context, state.sessionId));
    let started: ZavStartResult;
    try {
      started = await this.start;
    } catch (error) {
      request.rejected = wasRefused(error);
      throw error;
    } finally {
      this.start = undefined;
    }
    if (this.isWanted(isOpen)) {
      request.resume = started;
      sync.startedRuns.add(started.runId);
      store.change({ sessionId: started.sessionId, activeRunId: started.runId });
      return started;
    }
    await zavApi.cancelRun(started.runId);
    return undefined;
  }

  /** The chat library wants a reply: gives the run to read it from. */
  private async prepareRun(isOpen: () => boolean) {
    const { store, sync } = this;
    const { config, request } = store;
    if (config.hasPendingToolSettings())
      throw new Error("Zav settings are still syncing. Please try again once saved.");
    if (!request) throw new Error("Missing request identity. Reload this conversation.");
    const started = request.resume ?? (await this.startRun(request, isOpen));
    if (!started) throw Object.assign(new Error("Conversation changed"), { name: "AbortError" });
    const { sessionId, runId, titleGenerationPending } = started;
    if (titleGenerationPending)
      void sync.requestTitle({ id: sessionId, metadata: { titleGeneration: "pending" } });
    store.change({ lastRun: runId, serverRunActive: true, runModelId: request.modelId });
    store.inputs.options.onSession?.(sessionId);
    void store.refreshHistory();
    return runId;
  }

  readonly selectModel = (id: string) => {
    const { state, inputs, change } = this.store;
    const isAvailable = inputs.models.some((model) => model.id === id && model.available);
    if (isAvailable && !isBusy(state)) change({ selectedModelId: id });
  };

  private async stream(ask: () => Promise<void>) {
    const { store } = this;
    const isOpen = store.watch();
    store.change({ streaming: true });
    try {
      await ask();
    } finally {
      if (isOpen()) store.change({ streaming: false });
    }
  }

  private forgetFailure() {
    this.store.change({ failure: undefined });
    this.store.state.chat.clearError();
  }

  async send(text: string, options: ZavSendOptions, initialReferences: RunRequest["initialReferences"]) {
    const { store } = this;
    const { config, inputs, opened, state } = store;
    const { attachments = [], sentenceAnalysisAction } = options;
    const question = text.trim();
    const modelId = nextModelId(state, inputs.models);
    const isAllowed = sentenceAnalysisAction !== undefined || (modelId && inputs.credits.canGenerate);
    if (!isAllowed || isBusy(state) || config.hasPendingToolSettings()) return;
    if (!question && attachments.length === 0) return;
    const { supportsImages = false } = inputs.models.find(({ id }) => id === modelId) ?? {};
    if (attachments.length > (supportsImages ? zavMessageMaxImages : 0))
      throw new Error("Select an image-capable model and at most four images.");

    this.forgetFailure();
    const { quotedExcerpt, position = inputs.options.position?.() } = options;
    const request: RunRequest = {
      requestId: options.requestId ?? config.createRequestId(),
      modelId: modelId ?? defaultZavModelId,
      text: question || undefined,
      attachments,
      initialReferences,
      browserContext: options.browserContext,
      notionAction: options.notionAction,
      sentenceAnalysisAction,
      position: questionPosition(opened.context, { quotedExcerpt, position }),
    };
    store.request = request;
    store.change({ activeRunId: undefined });
    options.onSubmitted?.();
    await this.stream(() =>
      state.chat.sendMessage({ id: request.requestId, role: "user", parts: questionParts(request) }),
    );
  }

  readonly stop = async () => {
    const { store, sync } = this;
    const { config, state } = store;
    const { zavApi, wait } = config;
    const isOpen = store.watch();
    if (this.retryJob) this.retryJob.cancelled = true;
    try {
      await this.start;
    } finally {
      // While a start is on its way the library would wait for it, too.
      if (isOpen()) void state.chat.stop();
    }
    const { activeRunId } = store.state;
    if (!isOpen() || !activeRunId) return;
    sync.stoppedRuns.add(activeRunId);
    await zavApi.cancelRun(activeRunId);
    for (let waits = 0; isOpen() && isZavRunActive(await zavApi.getRun(activeRunId)); waits++) {
      if (waits === 60) throw new Error("The reply has not finished saving. Please reload its saved state.");
      await wait(500);
    }
    if (isOpen()) await sync.refresh();
  };

  /** Asks again for the last reply; `regenerate` replaces a complete one, too. */
  async retry(regenerate: boolean, initialReferences: RunRequest["initialReferences"]) {
    const { store, sync } = this;
    if (isBusy(store.state) || store.config.hasPendingToolSettings()) return;
    this.forgetFailure();
    const isOpen = store.watch();
    if (!store.state.loaded) {
      store.change({ loading: true });
      try {
        await sync.refresh();
      } finally {
        if (isOpen()) store.change({ loading: false });
      }
      return;
    }
    const job = { cancelled: false };
    this.retryJob = job;
    store.change({ retrying: true });
    try {
      await this.repeat(job, isOpen, regenerate, initialReferences);
    } finally {
      if (this.retryJob === job) {
        this.retryJob = undefined;
        store.change({ retrying: false });
      }
    }
  }

  private async repeat(
    job: { cancelled: boolean },
    isOpen: () => boolean,
    regenerate: boolean,
    initialReferences: RunRequest["initialReferences"],
  ) {
    const { store, sync } = this;
    const { config, request, state } = store;
    const { zavApi } = config;
    const isOver = () => job.cancelled || !this.isWanted(isOpen) || config.hasPendingToolSettings();
    const isUnsent = request !== undefined && !request.resume;
    if (isUnsent) {
      // The server may have refused the very references, which the learner has changed since.
      if (request.rejected && !state.sessionId) request.initialReferences = initialReferences;
      await this.startRun(request, isOpen);
    }
    const { activeRunId } = store.state;
    const run = activeRunId && (await zavApi.getRun(activeRunId));
    if (isOver()) return;
    if (!run || run.status === "running" || (run.status === "completed" && (isUnsent || !regenerate))) {
      await sync.refresh();
      return;
    }
    if (run.status === "pending") {
      // Nobody reads it yet.
      const found = await sync.refresh();
      if (isOver() || found?.id !== run.id || found.status !== "pending") return;
      const { id: runId, sessionId, clientRequestId: requestId, model } = run;
      store.request = { requestId, modelId: findZavModel(model)?.id, resume: { sessionId, runId } };
    } else {
      const isFree = endsWithSentenceAnalysis(state.chat.messages);
      const modelId =
        usableModelId(store.state, store.inputs.models) ?? (isFree ? defaultZavModelId : undefined);
      store.request = undefined;
      if (!modelId || !(isFree || store.inputs.credits.canGenerate)) {
        await sync.refresh();
        return;
      }
      store.request = { requestId: config.createRequestId(), modelId, retryRunId: run.id };
      store.change({ activeRunId: undefined });
      if (!(await this.startRun(store.request, isOpen)) || job.cancelled) return;
    }
    store.change({ failureRun: undefined, cancelledRun: undefined });
    await this.stream(() => state.chat.regenerate());
  }
}
