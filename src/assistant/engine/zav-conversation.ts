import type { QueryClient } from "@tanstack/react-query";
import { deviceTimeZone } from "@/model/statistics-input";
import { zavSessionContext } from "../records/contexts";
import type { ZavMaterialReference } from "../records/references";
import type { ZavChatOptions, ZavSendOptions, ZavVoiceContext } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import { ConversationReferences } from "./conversation-references";
import { ConversationRuns } from "./conversation-runs";
import { type ConversationInputs, freshState, isBusy, isReady } from "./conversation-state";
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
    const { isMounted, state } = store;
    if (!isMounted || before.sessionId || !sessionId || sessionId !== state.sessionId) return false;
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
    store.opened = options;
    if (isKnown(before, options)) return;
    store.isMounted = true;
    store.endEarlierWork();
    runs.end();
    references.forget();
    store.change({ ...freshState(store.inputs), chat: runs.createChat() });
    void sync.load();
  }

  /** The owner goes away. A reply goes on at the server if the options say so. */
  function leave() {
    const { state, inputs } = store;
    openKey = undefined;
    store.isMounted = false;
    store.endEarlierWork();
    // Nothing is to be looked after any more.
    store.change({ loaded: false, serverRunActive: false });
    if (!isBusy(state) || inputs.options.cancelOnUnmount === false) return;
    void state.chat.stop();
    // A run that is only being started is cancelled as soon as it has an id.
    if (!state.activeRunId) return;
    config.zavApi
      .cancelRun(state.activeRunId)
      .catch((error) => console.warn("Zav cancellation failed", error));
  }

  async function send(text: string, options: ZavSendOptions = {}) {
    if (!isReady(store.state, store.inputs.options)) return;
    const isOpen = store.watch();
    // A question is taken at once, or a second press would ask it again.
    const unsettled = references.settle();
    if (unsettled) await unsettled;
    if (isOpen()) await runs.send(text, options);
  }

  async function repeat(regenerate: boolean) {
    const { materialReference, referencesSaving } = store.state;
    if (materialReference === "failed") return references.retryMaterial();
    if (store.inputs.options.readOnly || referencesSaving) return;
    await runs.retry(regenerate);
  }

  /** References a material that was imported for the conversation, and asks about it. */
  async function readImportedMaterial(material: ZavMaterialReference, question: string) {
    const { sessionId } = store.state;
    if (!sessionId) throw new Error("Open the saved conversation before reading its imports.");
    const isOpen = store.watch();
    await references.update([material], []);
    if (!isOpen() || store.state.sessionId !== sessionId)
      throw new Error("The conversation changed before reading could start.");
    void cache.invalidateQueries({
      predicate: ({ queryKey }) =>
        queryKey.includes("conversation-references") && queryKey.includes(sessionId),
    });
    await send(question);
  }

  function voiceContext(): ZavVoiceContext {
    const { context } = store.opened;
    const position = readerPosition(context, store.inputs.options.position?.());
    return {
      sessionId: store.state.sessionId,
      context: zavSessionContext(context),
      position: position && { ...position, timeZone: deviceTimeZone() },
      initialReferences: references.initial(),
    };
  }

  /** Takes in what was said in a call. */
  async function acceptVoiceMessage(message: unknown) {
    const { chat, sessionId } = store.state;
    const isOpen = store.watch();
    const spoken = await readZavMessage(message);
    if (!isOpen() || store.state.sessionId !== sessionId) return;
    const isThere = chat.messages.some(({ id }) => id === spoken.id);
    chat.messages = isThere
      ? chat.messages.map((each) => (each.id === spoken.id ? spoken : each))
      : [...chat.messages, spoken];
  }

  return {
    subscribe: store.subscribe,
    getState: () => store.state,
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
      disconnect: () => void store.state.chat.stop(),
      refresh: sync.refresh,
      reportError: store.reportError,
      selectModel: runs.selectModel,
      updateReferences: references.update,
      acceptVoiceSession: store.adopt,
    },
  };
}
