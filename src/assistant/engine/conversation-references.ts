import { wasRefused } from "@/server/transport/outcomes";
import { zavSessionContext } from "../records/contexts";
import {
  type ZavMaterialReference,
  type ZavStoredReference,
  zavContextMaterial,
  zavConversationReferenceLimit,
  zavReferenceKey,
} from "../records/references";
import { isBusy } from "./conversation-state";
import type { ConversationStore } from "./conversation-store";

/** The materials that a conversation may read from. */
export class ConversationReferences {
  /** The id of a conversation that begins with a reference: the same one when its answer was lost. */
  private newSessionId: string | undefined;
  /** What that conversation was to begin with, as long as nobody knows whether it did. */
  private unanswered: ZavMaterialReference[] | undefined;

  constructor(private readonly store: ConversationStore) {
    store.subscribe(() => void this.addMaterial());
  }

  forget() {
    this.newSessionId = undefined;
    this.unanswered = undefined;
  }

  /** Before a question, which would begin another conversation beside the one that gave no answer. */
  settle() {
    return this.unanswered && this.save(this.unanswered, []);
  }

  /** For the start of a conversation that does not exist yet. */
  readonly initial = () => {
    const { sessionId, draftReferences } = this.store.getState();
    return sessionId || draftReferences.length === 0 ? undefined : draftReferences;
  };

  readonly update = async (
    add: ZavMaterialReference[],
    remove: ZavMaterialReference[],
  ): Promise<{ sessionId?: string; references: ZavStoredReference[] }> => {
    const { inputs, getState } = this.store;
    const state = getState();
    const { readOnly, deferDraftReferences } = inputs.options;
    if (isBusy(state) || state.referencesSaving || readOnly || state.loading || !state.loaded)
      throw new Error("Conversation is not ready for reference changes.");
    return deferDraftReferences && !state.sessionId
      ? { references: this.changeDraft(add, remove) }
      : this.save(add, remove);
  };

  private changeDraft(add: ZavMaterialReference[], remove: ZavMaterialReference[]) {
    const { inputs, getState, change } = this.store;
    if (add.length > 0 && inputs.options.draftSourceReadingEnabled === false)
      throw new Error("Enable source reading before adding references.");
    const removed = new Set(remove.map(zavReferenceKey));
    const kept = getState().draftReferences.filter((reference) => !removed.has(zavReferenceKey(reference)));
    // One that is there already keeps its place.
    const draft = new Map([...kept, ...add].map((reference) => [zavReferenceKey(reference), reference]));
    if (draft.size > zavConversationReferenceLimit)
      throw new Error("A conversation can reference at most four materials.");
    const draftReferences = [...draft.values()];
    change({ draftReferences });
    return draftReferences;
  }

  private async save(add: ZavMaterialReference[], remove: ZavMaterialReference[]) {
    const { config, opened, getState, watch, change, adopt } = this.store;
    const { sessionId } = getState();
    const isOpen = watch();
    this.newSessionId ??= `chs_ref_${config.createRequestId()}`;
    change({ referencesSaving: true });
    try {
      const saved = await config.zavApi.updateConversationReferences({
        sessionId: sessionId ?? this.newSessionId,
        createContext: sessionId ? undefined : zavSessionContext(opened.context),
        add,
        remove,
      });
      this.unanswered = undefined;
      if (isOpen()) adopt(saved.sessionId);
      return saved;
    } catch (error) {
      if (isOpen() && !sessionId && !wasRefused(error)) this.unanswered = add;
      throw error;
    } finally {
      if (isOpen()) change({ referencesSaving: false });
    }
  }

  /** References what the learner has open as soon as somebody looks at the conversation. */
  async addMaterial() {
    const { config, inputs, opened, getState, watch, change } = this.store;
    const { materialReference, loaded, loading } = getState();
    const { active, readOnly } = inputs.options;
    const material = zavContextMaterial(opened.context);
    const isDue = materialReference === "pending" && loaded && !loading;
    if (!material || !isDue || active === false || readOnly) return;
    const isOpen = watch();
    change({ materialReference: "saving" });
    try {
      await this.update([material], []);
      if (isOpen()) change({ materialReference: "done" });
    } catch (error) {
      if (isOpen()) change({ materialReference: "failed", referenceFailure: config.errorMessage(error) });
    }
  }

  readonly retryMaterial = () =>
    this.store.change({ materialReference: "pending", referenceFailure: undefined });
}
