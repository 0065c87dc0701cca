import type { QueryClient } from "@tanstack/react-query";
import { zavSessionContext } from "../records/contexts";
import type { ZavMaterialReference } from "../records/references";
import type { ZavChatOptions, ZavSendOptions, ZavVoiceContext } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import { ConversationReferences } from "./conversation-references";
import { ConversationRuns } from "./conversation-runs";
import { type ConversationInputs, isReady } from "./conversation-state";
import { ConversationStore } from "./conversation-store";
import { ConversationSync } from "./conversation-sync";
import { readerPosition } from "./question";
import { readZavMessage } from "./stored-conversation";

const contextKey = ({ context: { type, id } }: ZavChatOptions) => JSON.stringify([type, id]);

/** A change of any of these opens another conversation. */
const openingKey = (options: ZavChatOptions) => {
  const { sessionId, mode, draftVersion, newDraft, deferDraftReferences } = options;
  return JSON.stringify([contextKey(options), sessionId, mode, draftVersion, newDraft, deferDraftReferences]);
};

/** What one view of the assistant has open, and all that can be done there. */
export function createZavConversation(config: ZavChatConfig, cache: QueryClient, first: ConversationInputs) {
  const store = new ConversationStore(config, cache, first);
  const sync = new ConversationSync(store);
  const references = new ConversationReferences(store);
  const runs = new ConversationRuns(store, sync, references);
  let openKey: string | undefined;

  /** Whether the owner has only taken up the id that a new conversation was given. */
  function isKnown(before: ZavChatOptions, { context, mode, sessionId }: ZavChatOptions) {
    if (!store.isMounted || before.sessionId || !sessionId) return false;
    if (sessionId !== store.getState().sessionId) return false;
    return (
      mode === before.mode && (mode === "standalone" || contextKey({ context, mode }) === contextKey(before))
    );
  }

  /** To be called after each drawing: opens the conversation that the options name. */
  function follow(inputs: ConversationInputs) {
    const { options } = inputs;
    const key = openingKey(options);
    const isSame = key === openKey;
    openKey = key;
    store.inputs = inputs;
    if (isSame) void references.addMaterial();
    else open(options);
  }

  function open(options: ZavChatOptions) {
    const before = store.opened;
    if (isKnown(before, options)) {
      store.opened = options;
      return;
    }
    store.open(options);
    references.forget();
    void sync.load();
  }

  /** The owner goes away. A reply goes on at the server if the options say so. */
  function leave() {
    const { chat, reply } = store.getState();
    openKey = undefined;
    store.isMounted = false;
    // Nothing is to be looked after any more.
    store.change({ loaded: false });
    if (reply.is === "over" || store.inputs.options.cancelOnUnmount === false) return;
    store.change({ reply: { is: "over" } });
    void chat.stop();
    // One that is only being asked for ends as soon as it has a run.
    if (reply.is === "asked") return;
    config.zavApi.cancelRun(reply.run.id).catch((error) => console.warn("Zav cancellation failed", error));
  }

  async function send(text: string, options: ZavSendOptions = {}) {
    if (!isReady(store.getState(), store.inputs.options)) return;
    const isOpen = store.watch();
    // A question is taken at once, or a second press would ask it again.
    const unsettled = references.settle();
    if (unsettled) await unsettled;
    if (isOpen()) await runs.send(text, options);
  }

  async function repeat(regenerate: boolean) {
    const { materialReference, referencesSaving } = store.getState();
    if (materialReference === "failed") return references.retryMaterial();
    if (store.inputs.options.readOnly || referencesSaving) return;
    await runs.retry(regenerate);
  }

  /** References a material that was imported for the conversation, and asks about it. */
  async function readImportedMaterial(material: ZavMaterialReference, question: string) {
    const { sessionId } = store.getState();
    if (!sessionId) throw new Error("Open the saved conversation before reading its imports.");
    const isOpen = store.watch();
    await references.update([material], []);
    if (!isOpen() || store.getState().sessionId !== sessionId)
      throw new Error("The conversation changed before reading could start.");
    void cache.invalidateQueries({
      predicate: ({ queryKey }) =>
        queryKey.includes("conversation-references") && queryKey.includes(sessionId),
    });
    await send(question);
  }

  function voiceContext(): ZavVoiceContext {
    const { context } = store.opened;
    return {
      sessionId: store.getState().sessionId,
      context: zavSessionContext(context),
      position: readerPosition(context, store.inputs.options.position?.()),
      initialReferences: references.initial(),
    };
  }

  /** Takes in what was said in a call. */
  async function acceptVoiceMessage(message: unknown) {
    const { chat, sessionId } = store.getState();
    const isOpen = store.watch();
    const spoken = await readZavMessage(message);
    if (!isOpen() || store.getState().sessionId !== sessionId) return;
    const isThere = chat.messages.some(({ id }) => id === spoken.id);
    chat.messages = isThere
      ? chat.messages.map((each) => (each.id === spoken.id ? spoken : each))
      : [...chat.messages, spoken];
  }

  return {
    subscribe: store.subscribe,
    getState: store.getState,
    follow,
    leave,
    /** What the owner and its screens may do. They stay the same functions. */
    actions: {
      send,
      readImportedMaterial,
      voiceContext,
      acceptVoiceMessage,
      stop: runs.stop,
      retry: () => repeat(false),
      regenerate: () => repeat(true),
      disconnect: () => void store.getState().chat.stop(),
      refresh: sync.refresh,
      reportError: store.reportError,
      selectModel: runs.selectModel,
      updateReferences: references.update,
      acceptVoiceSession: store.adopt,
    },
  };
}
