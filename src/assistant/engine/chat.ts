import type { ChatStatus } from "ai";
import type { MobileAiCreditBudgetState } from "@/server/credits/credits-budget";
import type { ZavAttachment } from "../records/attachments";
import type { ZavBrowserContext } from "../records/browser-context";
import type { ZavContext, ZavSessionContext } from "../records/contexts";
import type { ZavMessage } from "../records/messages";
import type { ZavModelEntry } from "../records/models";
import type { NotionReadAction } from "../records/notion-records";
import type { ZavPosition } from "../records/positions";
import type { ZavMaterialReference, ZavStoredReference } from "../records/references";
import type { ZavRun } from "../records/runs";
import type { ZavSentenceAnalysisAction } from "../records/sentence-analysis-action";

/*
 * The engine of a conversation. The server holds it: each question starts a run there, which writes its reply whether or
 * not anybody reads it. The app reads along, then reads the stored conversation again, and what is stored always wins. So
 * a broken line, a closed app or another device lose nothing.
 *
 * `use-mobile-zav-chat.ts` gives it to a view, in the types below. Without React it is `zav-conversation.ts`, around one
 * `conversation-store.ts`, whose `reply` says where the latest reply stands: `-runs.ts` asks and stops, `-sync.ts` keeps
 * step with the server, `-references.ts` knows the materials that replies may read from.
 */

export type ZavChatOptions = {
  context: ZavContext;
  /** The conversation to open; without it a new one begins, or for a sentence in a panel its latest goes on. */
  sessionId?: string;
  mode: "panel" | "standalone";
  /** Begins anew even where a latest conversation would go on. */
  newDraft?: boolean;
  /** Each change loads afresh. */
  draftVersion?: number;
  /** False while the sheet around it is closed: the material is not referenced yet. */
  active?: boolean;
  /** False leaves a reply running at the server when the view goes away. */
  cancelOnUnmount?: boolean;
  position?: () => ZavPosition | undefined;
  /** Keeps references on the device until the first question. */
  deferDraftReferences?: boolean;
  draftSourceReadingEnabled?: boolean;
  readOnly?: boolean;
  onSession?: (id: string) => void;
  onMessages?: (messages: ZavMessage[]) => void;
  /** Once for each completed reply that was asked for here. */
  onResponseComplete?: (reply: ZavReply) => unknown;
};

type ZavReply = { sessionId: string; runId: string; replyId: string; title: string; text: string };

/** What a question held that never got through, as far as is known. */
export type ZavUnsentQuestion = {
  text?: string;
  quotedExcerpt?: string;
  attachments?: readonly ZavAttachment[];
};

export type ZavSendOptions = {
  requestId?: string;
  attachments?: ZavAttachment[];
  /** Takes the place of the screen's own position. */
  position?: ZavPosition;
  /** Text that the learner chose in an earlier message; no position goes along with it. */
  quotedExcerpt?: string;
  notionAction?: NotionReadAction;
  sentenceAnalysisAction?: ZavSentenceAnalysisAction;
  browserContext?: ZavBrowserContext;
  /** The question is on its way: the composer may be emptied, or take back one that never got through before it. */
  onSubmitted?: (unsent: ZavUnsentQuestion | undefined) => void;
};

export type ZavChat = {
  messages: ZavMessage[];
  status: ChatStatus;
  sessionId?: string;
  sessionTitle?: string;
  loading: boolean;
  /** It has been deleted: only another conversation leads on. */
  isGone: boolean;
  /** A question may be sent, as far as the conversation goes. */
  ready: boolean;
  /** A reply has been asked for and has not ended, here or at the server. */
  busy: boolean;
  /** Something is being done about it. Else it waits for the learner, since the request for it got lost. */
  answering: boolean;
  /** Settings of the tools are still on their way to the server. */
  toolsPending: boolean;
  /** It waits for `retry`, or to be taken back. */
  unsent?: ZavUnsentQuestion;
  canRetry: boolean;
  hasFailed: boolean;
  /** Copy for a widget that localizes, where the failure needs words. */
  failure?: string;
  failureRun?: string;
  cancelledRun?: string;
  lastRun?: string;
  credits: MobileAiCreditBudgetState;
  models: ZavModelEntry[];
  /** The model of the next question. */
  modelId?: string;
  modelsLoading: boolean;
  modelsError: unknown;
  refetchModels: () => void;
  selectModel: (id: string) => void;
  send: (text: string, options?: ZavSendOptions) => Promise<void>;
  stop: () => Promise<void>;
  retry: () => Promise<void>;
  regenerate: () => Promise<void>;
  /** Reads no further, but leaves the reply running at the server. */
  disconnect: () => void;
  /** Reads the stored conversation; nothing when another one was opened meanwhile. */
  refresh: () => Promise<ZavRun | undefined>;
  reportError: (error: unknown) => void;
  referencesSaving: boolean;
  referenceFailure?: string;
  draftReferences?: ZavMaterialReference[];
  updateReferences: (
    add: ZavMaterialReference[],
    remove: ZavMaterialReference[],
  ) => Promise<{ sessionId?: string; references: ZavStoredReference[] }>;
  readImportedMaterial: (material: ZavMaterialReference, question: string) => Promise<void>;
  voiceContext: () => ZavVoiceContext;
  acceptVoiceSession: (id: string) => void;
  acceptVoiceMessage: (message: unknown) => Promise<void>;
};

/** What a call or a dictation takes over from the conversation. */
export type ZavVoiceContext = {
  sessionId?: string;
  context: ZavSessionContext;
  position?: ZavPosition;
  initialReferences?: ZavMaterialReference[];
};
