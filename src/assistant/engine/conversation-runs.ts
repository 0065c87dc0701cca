import { wasRefused } from "@/server/transport/outcomes";
import { readServerErrorData } from "@/server/transport/server-error";
import { zavMessageMaxImages } from "../records/attachments";
import { readZavMetadata, type ZavMessage } from "../records/messages";
import { defaultZavModelId } from "../records/models";
import { isZavRunActive, type ZavRun } from "../records/runs";
import type { ZavSendOptions } from "./chat";
import type { ConversationReferences } from "./conversation-references";
import {
  isAnswering,
  isBusy,
  latestRun,
  nextModelId,
  type ReplyState,
  stillUnsent,
  type UnsentQuestion,
  usableModelId,
} from "./conversation-state";
import type { ConversationStore } from "./conversation-store";
import type { ConversationSync } from "./conversation-sync";
import { questionParts, questionPosition, type RunRequest, startInput, unsentQuestion } from "./question";

/** Whether the last question asks for the analysis of a sentence, which goes without credits and without a choice of model. */
export const endsWithSentenceAnalysis = (messages: readonly ZavMessage[]) => {
  const question = messages.findLast(({ role }) => role === "user");
  return question !== undefined && readZavMetadata(question).sentenceAnalysisAction !== undefined;
};

/** Whether the reply is still to be read: not in another conversation, nor once the owner has given it up. */
type IsWanted = () => boolean;

/** Asks questions: starts runs at the server, reads their replies, stops and repeats them. */
export class ConversationRuns {
  constructor(
    private readonly store: ConversationStore,
    private readonly sync: ConversationSync,
    private readonly references: ConversationReferences,
  ) {}

  readonly selectModel = (id: string) => {
    const { inputs, getState, change } = this.store;
    const isAvailable = inputs.models.some((model) => model.id === id && model.available);
    if (isAvailable && !isBusy(getState())) change({ selectedModelId: id });
  };

  async send(text: string, options: ZavSendOptions) {
    const { config, inputs, opened, getState, change } = this.store;
    const { attachments = [], sentenceAnalysisAction } = options;
    const question = text.trim();
    const modelId = nextModelId(getState(), inputs.models);
    const isAllowed = sentenceAnalysisAction !== undefined || (modelId && inputs.credits.canGenerate);
    if (!isAllowed || isBusy(getState()) || config.hasPendingToolSettings()) return;
    if (!question && attachments.length === 0) return;
    const { supportsImages = false } = inputs.models.find(({ id }) => id === modelId) ?? {};
    if (attachments.length > (supportsImages ? zavMessageMaxImages : 0))
      throw new Error("Select an image-capable model and at most four images.");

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
    const { unsent } = getState();
    change({ failure: undefined, unsent: undefined });
    options.onSubmitted?.(unsent && unsentQuestion(unsent.request));
    const { chat } = getState();
    chat.messages = [
      ...chat.messages,
      { id: request.requestId, role: "user", parts: questionParts(request) },
    ];
    await this.readReply((isWanted) => this.start(request, isWanted));
  }

  /** Reads the reply of the run that is found for it. What goes wrong is for the learner to read. */
  private async readReply(find: (isWanted: IsWanted) => Promise<ZavRun | undefined>) {
    const { store, sync } = this;
    const { config, cache, getState, change, reportError } = store;
    const { chat, reply: before } = getState();
    const isOpen = store.watch();
    let reply = before;
    const isCurrent = () => getState().reply === reply;
    const move = (next: ReplyState) => {
      reply = next;
      change({ reply });
    };
    chat.clearError();
    const finding = find(isCurrent);
    move({ is: "asked", run: finding });
    try {
      const run = await finding;
      if (run?.status === "pending" && isCurrent()) {
        move({ is: "arriving", run });
        // It never fails, but keeps the error.
        await chat.regenerate({ metadata: run.id });
      }
      // The owner may have gone away, to come back for the reply.
      if (!isOpen() || !isCurrent()) return;
      move(run ? { is: "elsewhere", run } : before);
      if (chat.error) throw chat.error;
      await sync.refresh();
    } catch (error) {
      if (!isOpen()) return;
      reportError(error);
      if (reply.is === "elsewhere") return;
      move(before);
      // Another device may have gone on in the conversation, or have deleted it: the learner sees which.
      const { code = "" } = readServerErrorData(error);
      if (["CONFLICT", "NOT_FOUND"].includes(code)) sync.refresh().catch(reportError);
      // The model that the app offered may be gone.
      if (wasRefused(error, "PAYMENT_REQUIRED")) void config.invalidateModels(cache);
    }
  }

  /** Has the server take a question. A run that is no longer wanted by then is ended again. */
  private async start(request: RunRequest, isWanted: IsWanted): Promise<ZavRun | undefined> {
    const { store, sync } = this;
    const { config, opened, askedHere, getState, change } = store;
    const { requestId, modelId = "" } = request;
    askedHere.add(requestId);
    const answer = config.zavApi.startRun(startInput(request, opened.context, getState().sessionId));
    const { sessionId, runId, titleGenerationPending } = await answer.catch((error: unknown) => {
      if (isWanted()) change({ unsent: { request, wasRefused: wasRefused(error, "PAYMENT_REQUIRED") } });
      throw error;
    });
    if (!isWanted()) {
      await config.zavApi.cancelRun(runId);
      return undefined;
    }
    change({ sessionId, unsent: undefined });
    if (titleGenerationPending)
      void sync.requestTitle({ id: sessionId, metadata: { titleGeneration: "pending" } });
    store.inputs.options.onSession?.(sessionId);
    void store.refreshHistory();
    return { id: runId, sessionId, status: "pending", model: modelId, clientRequestId: requestId };
  }

  /** Ends the reply; one that is only being asked for, as soon as it has a run. */
  readonly stop = async () => {
    const { store, sync } = this;
    const { zavApi, wait } = store.config;
    const { chat, reply } = store.getState();
    const isOpen = store.watch();
    const run = await reply.run;
    if (!run) return;
    store.askedHere.delete(run.clientRequestId);
    // The learner may have left meanwhile, and still wants no reply.
    if (isOpen() && reply.is !== "over") store.change({ reply: { is: "elsewhere", run } });
    void chat.stop();
    await zavApi.cancelRun(run.id);
    for (let waits = 0; isOpen() && isZavRunActive(await zavApi.getRun(run.id)); waits++) {
      if (waits === 60) throw new Error("The reply has not finished saving. Please reload its saved state.");
      await wait(500);
    }
    if (isOpen()) await sync.refresh();
  };

  /** Asks again for the last reply; `regenerate` replaces a complete one, too. */
  async retry(regenerate: boolean) {
    const { config, getState, change } = this.store;
    const { loaded, loading } = getState();
    if (loading || isAnswering(getState()) || config.hasPendingToolSettings()) return;
    change({ failure: undefined });
    if (loaded) await this.readReply((isWanted) => this.findAgain(regenerate, isWanted));
    else await this.sync.load();
  }

  /** The run of a reply that is asked for again: the latest, or where that has ended, another in its place. */
  private async findAgain(regenerate: boolean, isWanted: IsWanted): Promise<ZavRun | undefined> {
    const { config, inputs, getState, change } = this.store;
    const { chat, sessionId, unsent } = getState();
    const shown = latestRun(getState());
    const latest = sessionId ? await config.zavApi.sessionRun(sessionId) : undefined;
    if (!isWanted()) return undefined;
    // An empty message: it shows nothing but the button that asks again.
    if (config.hasPendingToolSettings()) throw new Error("");
    const lost = stillUnsent(unsent, latest);
    change({ unsent: lost });
    if (lost && !lost.request.retryRunId) return this.sendAgain(lost, latest, isWanted);

    // Once another device has gone on, the learner sees that before anything is replaced.
    const isKnown = latest?.id === shown?.id || latest?.clientRequestId === unsent?.request.requestId;
    if (!latest || !isKnown) return undefined;
    if (isZavRunActive(latest) || (latest.status === "completed" && !regenerate && !lost)) return latest;
    const isFree = endsWithSentenceAnalysis(chat.messages);
    const modelId = usableModelId(getState(), inputs.models) ?? (isFree ? defaultZavModelId : undefined);
    if (!modelId || !(isFree || inputs.credits.canGenerate)) return latest;
    const requestId = lost?.request.requestId ?? config.createRequestId();
    return this.start({ requestId, modelId, retryRunId: latest.id }, isWanted);
  }

  private async sendAgain(lost: UnsentQuestion, latest: ZavRun | undefined, isWanted: IsWanted) {
    const { config, inputs, getState } = this.store;
    // An earlier question, which was given up for this one, would have to be answered first.
    if (latest && this.sync.replyStateOf(latest).is === "unread") await config.zavApi.cancelRun(latest.id);
    if (!isWanted()) return undefined;
    // The server may have refused the very references or the model, which the learner has changed since.
    const changes = lost.wasRefused && {
      initialReferences: this.references.initial(),
      modelId: usableModelId(getState(), inputs.models) ?? lost.request.modelId,
    };
    return this.start({ ...lost.request, ...changes }, isWanted);
  }
}
