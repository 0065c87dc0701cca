import { replaceEqualDeep } from "@tanstack/react-query";
import { isGone } from "@/server/transport/outcomes";
import { findZavModel } from "../records/models";
import { isZavRunActive, type ZavRun } from "../records/runs";
import { type ReplyState, stillUnsent } from "./conversation-state";
import type { ConversationStore } from "./conversation-store";
import { savedToolCalls } from "./saved-tool-calls";
import type { LoadedConversation, StoredSession } from "./stored-conversation";

type SavedConversation = LoadedConversation & { run: ZavRun | undefined };

/** Keeps a conversation in step with the server's copy, which always wins. */
export class ConversationSync {
  private polling: object | undefined;
  private seenSaves = new Set<string>();
  private readonly titled = new Set<string>();

  constructor(private readonly store: ConversationStore) {
    store.subscribe(() => this.followReply());
  }

  /** The run first: one that is read after the messages may have ended with a reply that they lack. */
  private async read(id: string | undefined): Promise<SavedConversation | undefined> {
    const { config, opened, getState } = this.store;
    const run = id ? await config.zavApi.sessionRun(id) : undefined;
    const { context, mode, newDraft } = opened;
    const found = await config.loadSession(id, context, mode, newDraft, getState().chat.messages);
    if (!found) return undefined;
    return id ? { ...found, run } : this.read(found.session.id);
  }

  /**
   * Another device may have asked since the run was read: its question is in sight then, and nobody follows the reply.
   * The learner need not wait for this.
   */
  private async lookForLater({ session, run }: SavedConversation) {
    if (run && isZavRunActive(run)) return;
    const { config, getState, reportError } = this.store;
    const { reply } = getState();
    try {
      const latest = await config.zavApi.sessionRun(session.id);
      if (latest?.id !== run?.id && getState().reply === reply) await this.refresh();
    } catch (error) {
      // The learner has asked for nothing that could fail.
      if (getState().isGone) reportError(error);
    }
  }

  /** Shows what the server holds by now. Gives nothing when there is nothing, or when a question was asked meanwhile. */
  private async catchUp(): Promise<SavedConversation | undefined> {
    const { getState, change } = this.store;
    const { reply, sessionId } = getState();
    // While a reply streams in there is nothing to catch up with. The stored copy is read once it has ended.
    if (reply.is === "asked" || reply.is === "arriving") return undefined;
    const isCurrent = () => getState().reply === reply;
    const found = await this.read(sessionId).catch((error: unknown) => {
      if (!isCurrent()) return undefined;
      // Nothing goes on in a deleted conversation that one would have to wait for.
      if (isGone(error)) change({ isGone: true, reply: { is: "over" } });
      throw error;
    });
    if (!isCurrent()) return undefined;
    this.show(found);
    if (found) void this.lookForLater(found);
    return found;
  }

  /** Reads the conversation that was opened. */
  async load() {
    const { store } = this;
    const isOpen = store.watch();
    store.change({ loading: true });
    try {
      const found = await this.catchUp();
      if (!found) return;
      this.seenSaves = new Set(savedToolCalls(found.messages).keys());
      const model = findZavModel(found.run?.model ?? "");
      if (model) store.change({ selectedModelId: model.id });
      void this.requestTitle(found.session);
      if (found.session.id !== store.opened.sessionId) store.inputs.options.onSession?.(found.session.id);
    } catch (error) {
      if (isOpen()) store.reportError(error);
    } finally {
      if (isOpen()) store.change({ loading: false });
    }
  }

  /** Reads it again, once it exists. Answers with the latest run, or with nothing when another reply was asked for. */
  readonly refresh = async (): Promise<ZavRun | undefined> => {
    const { store } = this;
    const { config, cache, getState } = store;
    const found = getState().sessionId ? await this.catchUp() : undefined;
    if (!found) return undefined;
    await this.reportReply(found);
    void this.requestTitle(found.session);
    await this.refreshRecords(found);
    await store.refreshHistory();
    const { run } = found;
    if (run && !isZavRunActive(run) && store.inputs.credits.mode) await config.invalidateCredits(cache);
    return run;
  };

  /** Of a reply that does not arrive here. */
  replyStateOf(run: ZavRun | undefined): ReplyState {
    if (!run || !isZavRunActive(run)) return { is: "over", run };
    // The server begins a reply when it is read. Another device may be about to read its own.
    const isUnread = run.status === "pending" && this.store.askedHere.has(run.clientRequestId);
    return { is: isUnread ? "unread" : "elsewhere", run };
  }

  private show(found: SavedConversation | undefined) {
    const { config, inputs, getState, change } = this.store;
    const { chat, reply, sessionTitle, failure, unsent: before } = getState();
    const run = found?.run;
    const unsent = stillUnsent(before, run);
    // A question that was not sent stays in sight, to be asked again.
    const kept = chat.messages.filter(({ id }) => id === unsent?.request.requestId);
    chat.messages = [...(found?.messages ?? []), ...kept];
    const hasFailed = run?.status === "failed" || run?.status === "cancelled";
    const end = hasFailed ? { text: config.errorMessage(run.error ?? "回答已停止。"), run } : undefined;
    change({
      loaded: true,
      sessionId: found?.session.id,
      // The new title may still be on its way.
      sessionTitle: found?.session.title || sessionTitle,
      // Keeps the object if nothing changed: `isCurrent` compares by identity, and would drop a read that is under way.
      reply: replaceEqualDeep(reply, this.replyStateOf(run)),
      unsent,
      failure: !run || isZavRunActive(run) || unsent ? failure : end,
    });
    inputs.options.onMessages?.(chat.messages);
  }

  /** Tells the owner of a reply once, if it was asked for here. */
  private async reportReply({ session, messages, run }: SavedConversation) {
    const { config, inputs, askedHere } = this.store;
    const reply = messages.findLast(({ role }) => role === "assistant");
    if (!reply || run?.status !== "completed" || !askedHere.delete(run.clientRequestId)) return;
    const text = reply.parts.flatMap((part) => (part.type === "text" ? part.text : [])).join("\n");
    const title = session.title || "Zav 对话";
    try {
      const { onResponseComplete } = inputs.options;
      await onResponseComplete?.({ sessionId: session.id, runId: run.id, replyId: reply.id, text, title });
    } catch (error) {
      askedHere.add(run.clientRequestId);
      config.reportClientError(error);
    }
  }

  /** The learner's notes and reviews elsewhere in the app, where the assistant has changed them. */
  private async refreshRecords({ messages }: SavedConversation) {
    const { config, cache } = this.store;
    const fresh = [...savedToolCalls(messages)].filter(([call]) => !this.seenSaves.has(call));
    for (const [call] of fresh) this.seenSaves.add(call);
    await config.invalidateSavedCalls(cache, new Set(fresh.map(([, tool]) => tool)));
  }

  /** A reply that does not arrive here is looked after until it is over. */
  private followReply() {
    const { isMounted, getState } = this.store;
    const isNeeded = isMounted && ["elsewhere", "unread"].includes(getState().reply.is);
    if (isNeeded === (this.polling !== undefined)) return;
    this.polling = isNeeded ? {} : undefined;
    if (this.polling) void this.poll(this.polling);
  }

  private async poll(polling: object) {
    const { config, reportError } = this.store;
    await config.wait(1000);
    while (this.polling === polling) {
      if (this.store.inputs.isInView()) await this.refresh().catch(reportError);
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
      if (isOpen() && id === store.getState().sessionId) store.change({ sessionTitle: title });
    } catch (error) {
      config.reportClientError(error);
    } finally {
      titled.delete(id);
    }
  }
}
