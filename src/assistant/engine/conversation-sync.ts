import { isGone } from "@/server/transport/outcomes";
import { findZavModel } from "../records/models";
import { isZavRunActive, type ZavRun } from "../records/runs";
import type { ConversationStore } from "./conversation-store";
import { savedToolCalls } from "./saved-tool-calls";
import type { LoadedConversation, StoredSession } from "./stored-conversation";

type SavedConversation = LoadedConversation & { run: ZavRun | undefined };

/** Keeps a conversation in step with the server's copy, which always wins. */
export class ConversationSync {
  private polling: object | undefined;
  private seenSaves = new Set<string>();
  private readonly titled = new Set<string>();
  /** The names of the questions that were asked here. */
  readonly asked = new Set<string>();
  readonly startedRuns = new Set<string>();
  readonly stoppedRuns = new Set<string>();
  private readonly reportedRuns = new Set<string>();

  constructor(private readonly store: ConversationStore) {
    store.subscribe(() => this.followRun());
  }

  /** The run first: one that is read after the messages may have ended with a reply that they lack. */
  private async read(id: string | undefined): Promise<SavedConversation | undefined> {
    const { config, opened, state } = this.store;
    const run = id ? ((await config.zavApi.sessionRun(id)) ?? undefined) : undefined;
    const { context, mode, newDraft } = opened;
    const found = await config.loadSession(id, context, mode, newDraft, state.chat.messages);
    if (!found) return undefined;
    return id ? { ...found, run } : this.read(found.session.id);
  }

  /** Reads the conversation that the options name. */
  async load() {
    const { store } = this;
    const isCurrent = store.watch();
    this.seenSaves = new Set();
    try {
      const { sessionId } = store.opened;
      const found = await this.read(sessionId);
      if (!isCurrent()) return;
      this.seenSaves = new Set(savedToolCalls(found?.messages ?? []).keys());
      this.showMessages(found);
      this.showRun(found?.run);
      store.change({
        loaded: true,
        selectedModelId: findZavModel(found?.run?.model ?? "")?.id ?? store.inputs.preferredModelId,
      });
      if (!found) return;
      void this.requestTitle(found.session);
      if (found.session.id !== sessionId) store.inputs.options.onSession?.(found.session.id);
    } catch (error) {
      if (!isCurrent()) return;
      store.change({ isGone: isGone(error) });
      store.reportError(error);
    } finally {
      if (isCurrent()) store.change({ loading: false });
    }
  }

  /** Shows what the server holds by now. Answers with the latest run, or with nothing when another conversation was opened. */
  readonly refresh = async (): Promise<ZavRun | undefined> => {
    const { store } = this;
    const { config, cache, state, question } = store;
    const isOpen = store.watch();
    const found = await this.read(state.sessionId).catch((error: unknown) => {
      // Nothing goes on in a deleted conversation that one would have to wait for.
      if (isOpen() && isGone(error)) store.change({ isGone: true, serverRunActive: false });
      throw error;
    });
    // A question that was asked meanwhile is not in this copy.
    if (!isOpen() || store.state.sessionId !== state.sessionId || store.question !== question)
      return undefined;
    this.showMessages(found);
    await this.reportReply(found);
    if (!isOpen() || store.state.sessionId !== found?.session.id) return undefined;
    this.showRun(found?.run);
    store.change({ loaded: true });
    if (found) void this.requestTitle(found.session);
    await this.refreshRecords(found);
    await store.refreshHistory();
    const { mode } = store.inputs.credits;
    if (found?.run && !isZavRunActive(found.run) && mode) await config.invalidateCredits(cache);
    return found?.run;
  };

  /** The id of a question that has not reached the server, as far as is known. It stays in sight, to be asked again. */
  private unsentId(run: ZavRun | undefined) {
    const { question } = this.store;
    const requestId = question?.request.requestId;
    return question?.state === "started" || requestId === run?.clientRequestId ? undefined : requestId;
  }

  private showMessages(found: SavedConversation | undefined) {
    const { state, inputs, change } = this.store;
    const { chat } = state;
    const unsentId = this.unsentId(found?.run);
    chat.messages = [...(found?.messages ?? []), ...chat.messages.filter(({ id }) => id === unsentId)];
    // The new title may still be on its way.
    change({ sessionId: found?.session.id, sessionTitle: found?.session.title || state.sessionTitle });
    inputs.options.onMessages?.(chat.messages);
  }

  /** The server begins a reply when it is read. Another device may be about to read its own. */
  private isUnread(run: ZavRun | undefined) {
    return run?.status === "pending" && this.asked.has(run.clientRequestId) && !this.stoppedRuns.has(run.id);
  }

  private showRun(run: ZavRun | undefined) {
    const { store } = this;
    const active = run !== undefined && isZavRunActive(run);
    const hasFailed = run?.status === "failed" || run?.status === "cancelled";
    const isUnread = this.isUnread(run);
    const isLast = run?.clientRequestId === store.question?.request.requestId;
    store.change({
      activeRunId: run?.id,
      lastRun: run?.id,
      serverRunActive: active,
      isUnread,
      staleRunId: isUnread && !isLast ? run?.id : undefined,
      runModelId: active ? findZavModel(run.model)?.id : undefined,
      failureRun: hasFailed ? run.id : undefined,
      cancelledRun: run?.status === "cancelled" ? run.id : undefined,
    });
    if (!run || active) return;
    // Its failure is the one to show.
    if (this.unsentId(run)) return;
    store.question = undefined;
    store.change({
      failure: hasFailed ? store.config.errorMessage(run.error ?? "回答已停止。") : undefined,
    });
  }

  /** Tells the owner of a reply once, if it was asked for here. */
  private async reportReply(found: SavedConversation | undefined) {
    const { config, inputs } = this.store;
    const reply = found?.messages.findLast(({ role }) => role === "assistant");
    if (!found?.run || !reply || found.run.status !== "completed") return;
    const { id: runId } = found.run;
    if (!this.startedRuns.has(runId) || this.stoppedRuns.has(runId) || this.reportedRuns.has(runId)) return;
    this.reportedRuns.add(runId);
    const text = reply.parts.flatMap((part) => (part.type === "text" ? part.text : [])).join("\n");
    const { id: sessionId, title } = found.session;
    try {
      await inputs.options.onResponseComplete?.({
        sessionId,
        runId,
        replyId: reply.id,
        text,
        title: title || "Zav 对话",
      });
    } catch (error) {
      this.reportedRuns.delete(runId);
      config.reportClientError(error);
    }
  }

  /** The learner's notes and reviews elsewhere in the app, where the assistant has changed them. */
  private async refreshRecords(found: SavedConversation | undefined) {
    const { config, cache } = this.store;
    const fresh = [...savedToolCalls(found?.messages ?? [])].filter(([call]) => !this.seenSaves.has(call));
    for (const [call] of fresh) this.seenSaves.add(call);
    await config.invalidateSavedCalls(cache, new Set(fresh.map(([, tool]) => tool)));
  }

  /** A run that goes on without a stream is looked after until it has ended. */
  private followRun() {
    const { isMounted, state } = this.store;
    const isNeeded = isMounted && state.serverRunActive && !state.streaming && !state.retrying;
    if (isNeeded === (this.polling !== undefined)) return;
    this.polling = isNeeded ? {} : undefined;
    if (this.polling) void this.poll(this.polling);
  }

  private async poll(polling: object) {
    const { config, reportError } = this.store;
    await config.wait(1000);
    while (this.polling === polling) {
      await this.refresh().catch(reportError);
      await config.wait(2000);
    }
  }

  /** The server names a conversation after its first question, and wants to be asked for it. */
  async requestTitle({ id, metadata }: Pick<StoredSession, "id" | "metadata">) {
    const { store, titled } = this;
    const { config } = store;
    if (metadata?.titleGeneration !== "pending" || titled.has(id)) return;
    titled.add(id);
    const isOpen = store.watch();
    try {
      await config.zavApi.generateTitle(id);
      await store.refreshHistory();
      const { title } = await config.zavApi.sessionInfo(id);
      if (isOpen() && id === store.state.sessionId) store.change({ sessionTitle: title });
    } catch (error) {
      config.reportClientError(error);
    } finally {
      titled.delete(id);
    }
  }
}
