import type { Chat } from "@ai-sdk/react";
import type { MobileAiCreditBudgetState } from "@/server/credits/credits-budget";
import type { ZavMessage } from "../records/messages";
import { availableZavModelId, type ZavModelEntry } from "../records/models";
import { type ZavMaterialReference, zavContextMaterial } from "../records/references";
import type { ZavChatOptions } from "./chat";

/** What the owner of a conversation tells with each drawing. */
export type ConversationInputs = {
  options: ZavChatOptions;
  credits: Pick<MobileAiCreditBudgetState, "mode" | "canGenerate">;
  models: readonly ZavModelEntry[];
  preferredModelId: string;
};

export type ConversationState = {
  /** A new one for each opened conversation: what still streams into the earlier one shows nowhere. */
  chat: Chat<ZavMessage>;
  sessionId?: string;
  sessionTitle?: string;
  loading: boolean;
  /** The server's copy has been read. */
  loaded: boolean;
  /** It has been deleted, perhaps on another device. */
  isGone: boolean;
  /** A reply is being asked for or arrives here. */
  streaming: boolean;
  retrying: boolean;
  /** The run that the conversation follows. */
  activeRunId?: string;
  /** The server still works on that run. */
  serverRunActive: boolean;
  /** The server waits in vain for someone to read the reply to a question of ours. */
  isUnread: boolean;
  /** The run that does so for a question from before the last one, which has to wait for it. */
  staleRunId?: string;
  runModelId?: string;
  lastRun?: string;
  failureRun?: string;
  cancelledRun?: string;
  failure?: string;
  selectedModelId: string;
  /** Kept here until the conversation exists. */
  draftReferences: ZavMaterialReference[];
  referencesSaving: boolean;
  referenceFailure?: string;
  /** How far the material that is open has been referenced. */
  materialReference: "pending" | "saving" | "done" | "failed";
};

/** A new conversation about a material references it: at once, or with the first question. */
function firstReferences({
  context,
  sessionId,
  deferDraftReferences,
  draftSourceReadingEnabled,
}: ZavChatOptions) {
  const material = sessionId ? undefined : zavContextMaterial(context);
  const waits = deferDraftReferences && draftSourceReadingEnabled !== false;
  return {
    draftReferences: material && waits ? [material] : [],
    referencesSaving: false,
    referenceFailure: undefined,
    materialReference: material && !deferDraftReferences ? "pending" : "done",
  } satisfies Partial<ConversationState>;
}

/** What every conversation begins with. */
export const freshState = ({ options, preferredModelId }: ConversationInputs) =>
  ({
    sessionId: options.sessionId,
    sessionTitle: undefined,
    loading: true,
    loaded: false,
    isGone: false,
    streaming: false,
    retrying: false,
    activeRunId: undefined,
    serverRunActive: false,
    isUnread: false,
    staleRunId: undefined,
    runModelId: undefined,
    lastRun: undefined,
    failureRun: undefined,
    cancelledRun: undefined,
    failure: undefined,
    selectedModelId: preferredModelId,
    ...firstReferences(options),
  }) satisfies Partial<ConversationState>;

export const isBusy = ({ streaming, serverRunActive, retrying }: ConversationState) =>
  streaming || serverRunActive || retrying;

/** Unlike `isBusy`, not while a reply merely waits to be asked for again. */
export const isAnswering = ({ streaming, serverRunActive, retrying, isUnread }: ConversationState) =>
  streaming || retrying || (serverRunActive && !isUnread);

export const usableModelId = ({ selectedModelId }: ConversationState, models: readonly ZavModelEntry[]) =>
  availableZavModelId(models, selectedModelId);

/** The model of the next question; while a reply is written, that of the reply. */
export const nextModelId = (state: ConversationState, models: readonly ZavModelEntry[]) =>
  state.runModelId ?? usableModelId(state, models);

/** Whether a question may be sent, as far as the conversation goes. */
export const isReady = (
  { loaded, loading, materialReference, referencesSaving }: ConversationState,
  { readOnly }: ZavChatOptions,
) => loaded && !loading && materialReference === "done" && !readOnly && !referencesSaving;
