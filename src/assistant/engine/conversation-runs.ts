import { Chat } from "@ai-sdk/react";
import { DefaultChatTransport } from "ai";
import { cancelled } from "@/platform/signals";
import { wasRefused } from "@/server/transport/outcomes";
import { readServerErrorData } from "@/server/transport/server-error";
import { zavMessageMaxImages } from "../records/attachments";
import { readZavMetadata, type ZavMessage } from "../records/messages";
import { defaultZavModelId, findZavModel } from "../records/models";
import { isZavRunActive } from "../records/runs";
import type { ZavSendOptions } from "./chat";
import type { ConversationReferences } from "./conversation-references";
import { isAnswering, isBusy, nextModelId, usableModelId } from "./conversation-state";
import type { ConversationStore } from "./conversation-store";
import type { ConversationSync } from "./conversation-sync";
import { type Question, questionParts, questionPosition, type RunRequest, startInput } from "./question";

/** Whether the last question asks for the analysis of a sentence, which goes without credits and without a choice of model. */
export const endsWithSentenceAnalysis = (messages: readonly ZavMessage[]) => {
  const question = messages.findLast(({ role }) => role === "user");
  return question !== undefined && readZavMetadata(question).sentenceAnalysisAction !== undefined;
};

/** Asks questions: starts runs at the server, reads their replies, stops and repeats them. */
export class ConversationRuns {
  private retryJob: { cancelled: boolean } | undefined;

  constructor(
    private readonly store: ConversationStore,
    private readonly sync: ConversationSync,
    private readonly references: ConversationReferences,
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
          api: `${config.apiBaseUrl().replace(/\/$/, "")}/zav/runs/${await this.prepareRun()}/stream`,
          body: {},
        }),
      }),
      onError: (error) => {
        if (!isOpen()) return;
        store.reportError(error);
        this.lookForOthers(error);
      },
      // It calls a reply finished also when it failed or was stopped.
      onFinish: ({ isError, isAbort }) => {
        if (isOpen() && !isError && !isAbort) sync.refresh().catch(store.reportError);
      },
    });
  }

  /** Another device may have gone on in the conversation, or have deleted it: the learner sees which. */
  private lookForOthers(error: unknown) {
    const { code = "" } = readServerErrorData(error);
    if (this.store.state.sessionId && ["CONFLICT", "NOT_FOUND"].includes(code))
      this.sync.refresh().catch(this.store.reportError);
  }

  /** Ends what belongs to the conversation that was open. Its run goes on at the server. */
  end() {
    if (this.retryJob) this.retryJob.cancelled = true;
    this.retryJob = undefined;
    this.store.question = undefined;
    void this.store.state.chat.stop();
  }

  /** A reply is wanted as long as its conversation is open, and by whoever leaves to come back for it. */
  private isWanted(isOpen: () => boolean) {
    const { isMounted, inputs } = this.store;
    return isOpen() || (!isMounted && inputs.options.cancelOnUnmount === false);
  }

  /** Sends a question to the server. A run that nobody wants any more by then is ended again. */
  private start(request: RunRequest) {
    const { store, sync } = this;
    const { config, opened, state } = store;
    const { zavApi } = config;
    const isOpen = store.watch();
    sync.asked.add(request.requestId);
    const answer = zavApi.startRun(startInput(request, opened.context, state.sessionId));
    const question: Question = {
      request,
      state: "starting",
      run: answer.then(
        async (started) => {
          question.state = "started";
          if (this.isWanted(isOpen)) {
            sync.startedRuns.add(started.runId);
            store.change({ sessionId: started.sessionId, activeRunId: started.runId });
            return started;
          }
          await zavApi.cancelRun(started.runId);
          return undefined;
        },
        (error) => {
          question.state = wasRefused(error) ? "refused" : "lost";
          throw error;
        },
      ),
    };
    store.question = question;
    return question.run;
  }

  /** The chat library wants a reply: gives the run to read it from. */
  private async prepareRun() {
    const { store, sync } = this;
    const { question } = store;
    const started = await question?.run;
    if (!started) throw cancelled();
    const { sessionId, runId, titleGenerationPending } = started;
    if (titleGenerationPending)
      void sync.requestTitle({ id: sessionId, metadata: { titleGeneration: "pending" } });
    store.change({
      lastRun: runId,
      serverRunActive: true,
      isUnread: false,
      runModelId: question?.request.modelId,
    });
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

  async send(text: string, options: ZavSendOptions) {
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
      initialReferences: this.references.initial(),
      browserContext: options.browserContext,
      notionAction: options.notionAction,
      sentenceAnalysisAction,
      position: questionPosition(opened.context, { quotedExcerpt, position }),
    };
    const parts = questionParts(request);
    store.change({ activeRunId: undefined, failureRun: undefined, cancelledRun: undefined });
    options.onSubmitted?.();
    void this.start(request);
    await this.stream(() => state.chat.sendMessage({ id: request.requestId, role: "user", parts }));
  }

  readonly stop = async () => {
    const { store, sync } = this;
    const { config, state } = store;
    const { zavApi, wait } = config;
    const isOpen = store.watch();
    if (this.retryJob) this.retryJob.cancelled = true;
    try {
      if (store.question?.state === "starting") await store.question.run;
    } finally {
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
  async retry(regenerate: boolean) {
    const { store, sync } = this;
    if (isAnswering(store.state) || store.config.hasPendingToolSettings()) return;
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
      await this.repeat(job, regenerate);
    } catch (error) {
      if (isOpen()) this.lookForOthers(error);
      throw error;
    } finally {
      if (this.retryJob === job) {
        this.retryJob = undefined;
        store.change({ retrying: false });
      }
    }
  }

  private async repeat(job: { cancelled: boolean }, regenerate: boolean) {
    const { store, sync } = this;
    const { config, question, state } = store;
    const { zavApi, createRequestId } = config;
    const isOpen = store.watch();
    const isOver = () => job.cancelled || !this.isWanted(isOpen) || config.hasPendingToolSettings();
    const isUnsent = question !== undefined && question.state !== "started";
    if (isUnsent) {
      if (state.staleRunId) await zavApi.cancelRun(state.staleRunId);
      // The server may have refused the very references or the model, which the learner has changed since.
      const changes = question.state === "refused" && {
        initialReferences: this.references.initial(),
        modelId: usableModelId(state, store.inputs.models) ?? question.request.modelId,
      };
      await this.start({ ...question.request, ...changes });
    }
    const { activeRunId } = store.state;
    const run = activeRunId && (await zavApi.getRun(activeRunId));
    if (isOver()) return;
    if (!run || run.status === "running" || (run.status === "completed" && (isUnsent || !regenerate))) {
      await sync.refresh();
      return;
    }
    if (run.status === "pending") {
      // Its reply is not read yet.
      const found = await sync.refresh();
      if (isOver() || found?.id !== run.id || found.status !== "pending") return;
      const { id: runId, sessionId, clientRequestId: requestId, model } = run;
      store.question = {
        request: { requestId, modelId: findZavModel(model)?.id },
        state: "started",
        run: Promise.resolve({ sessionId, runId }),
      };
    } else {
      const isFree = endsWithSentenceAnalysis(state.chat.messages);
      const usable = usableModelId(store.state, store.inputs.models);
      const modelId = usable ?? (isFree ? defaultZavModelId : undefined);
      if (!modelId || !(isFree || store.inputs.credits.canGenerate)) {
        store.question = undefined;
        await sync.refresh();
        return;
      }
      store.change({ activeRunId: undefined });
      const started = await this.start({ requestId: createRequestId(), modelId, retryRunId: run.id });
      if (!started || job.cancelled) return;
    }
    store.change({ failureRun: undefined, cancelledRun: undefined });
    await this.stream(() => state.chat.regenerate());
  }
}
