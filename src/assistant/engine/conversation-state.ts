import type { Chat } from "@ai-sdk/react";
import type { MobileAiCreditBudgetState } from "@/server/credits/credits-budget";
import type { ZavMessage } from "../records/messages";
import { availableZavModelId, findZavModel, type ZavModelEntry } from "../records/models";
import { type ZavMaterialReference, zavContextMaterial } from "../records/references";
import { isZavRunActive, type ZavRun } from "../records/runs";
import type { ZavChatOptions } from "./chat";
import type { RunRequest } from "./question";

/** What the owner of a conversation tells with each drawing. */
export type ConversationInputs = {
  options: ZavChatOptions;
  credits: Pick<MobileAiCreditBudgetState, "mode" | "canGenerate">;
  models: readonly ZavModelEntry[];
  preferredModelId: string;
  /** Whether the learner can look at it now. */
  isInView: () => boolean;
};

/** Where the latest reply of a conversation stands. */
export type ReplyState =
  /** None is on its way. The run has written the latest, if there is one. */
  | { is: "over"; run?: ZavRun }
  /** It is asked for here, and comes from this run as soon as the server has given it one. */
  | { is: "asked"; run: Promise<ZavRun | undefined> }
  | { is: "arriving"; run: ZavRun }
  /** The server goes on with it without us, or another device reads it. */
  | { is: "elsewhere"; run: ZavRun }
  /** The server waits in vain for us to read it: only the request for it got lost. */
  | { is: "unread"; run: ZavRun };

/** A question that the server does not have, as far as is known. */
export type UnsentQuestion = { request: RunRequest; wasRefused: boolean };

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
  reply: ReplyState;
  unsent?: UnsentQuestion;
  /** What went wrong last, and the run that it ended. */
  failure?: { text: string; cause?: unknown; run?: ZavRun };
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
    reply: { is: "over" },
    unsent: undefined,
    failure: undefined,
    selectedModelId: preferredModelId,
    ...firstReferences(options),
  }) satisfies Partial<ConversationState>;

export const isBusy = ({ reply }: ConversationState) => reply.is !== "over";

/** Unlike `isBusy`, not while a reply merely waits to be asked for again. */
export const isAnswering = ({ reply }: ConversationState) => reply.is !== "over" && reply.is !== "unread";

/** The run of the latest reply, once it has one. */
export const latestRun = ({ reply }: ConversationState) => (reply.is === "asked" ? undefined : reply.run);

/** What is still to be asked, now that the server has told its latest run. */
export function stillUnsent(unsent: UnsentQuestion | undefined, latest: ZavRun | undefined) {
  const { requestId, retryRunId } = unsent?.request ?? {};
  const hasArrived = requestId === latest?.clientRequestId;
  // Another reply has followed the one that was to be replaced.
  const isOutdated = retryRunId !== undefined && retryRunId !== latest?.id;
  return hasArrived || isOutdated ? undefined : unsent;
}

export const usableModelId = ({ selectedModelId }: ConversationState, models: readonly ZavModelEntry[]) =>
  availableZavModelId(models, selectedModelId);

/** The model of the next question; while a reply is written, that of the reply. */
export function nextModelId(state: ConversationState, models: readonly ZavModelEntry[]) {
  const run = latestRun(state);
  const writing = run && isZavRunActive(run) ? findZavModel(run.model)?.id : undefined;
  return writing ?? usableModelId(state, models);
}

/** Whether a question may be sent, as far as the conversation goes. */
export const isReady = (
  { loaded, loading, materialReference, referencesSaving }: ConversationState,
  { readOnly }: ZavChatOptions,
) => loaded && !loading && materialReference === "done" && !readOnly && !referencesSaving;
