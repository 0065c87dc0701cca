import type { UseMutationResult, UseQueryResult } from "@tanstack/react-query";
import type { ChatStatus } from "ai";
import type { FunctionComponent, ReactNode, Ref } from "react";
import type { LearningLanguage } from "@/model/learning-languages";
import type { MobileAiCreditBudgetState } from "@/server/credits/credits-budget";
import type { ZavAttachment } from "./records/attachments";
import type { ZavBrowserContext } from "./records/browser-context";
import type { ZavContentContext, ZavContext, ZavSessionContext } from "./records/contexts";
import type { ZavMessage, ZavToolPart } from "./records/messages";
import type { ZavModelEntry } from "./records/models";
import type { NotionReadAction } from "./records/notion-records";
import type { ZavPosition } from "./records/positions";
import type { ZavMaterialReference, ZavStoredReference } from "./records/references";
import type { ZavRun } from "./records/runs";
import type { ZavSentenceAnalysisAction } from "./records/sentence-analysis-action";
import type { ZavVoiceMode, ZavVoicePreferences } from "./records/voice";

// What the folders of the assistant expect of each other. Types alone: whoever needs the thing itself imports it from
// the file that is named above its type.

/** One message of a stored conversation, as a note saved from it names its source. */
export type ZavSource = { sessionId: string; messageId: string };

// The engine: one conversation and its replies.

export type ZavChatOptions = {
  context: ZavContext;
  /** The conversation to open; without it a new one begins, or for a sentence in a panel its latest goes on. */
  sessionId?: string;
  mode: "panel" | "standalone";
  /** Begins anew even where a latest conversation would go on. */
  newDraft?: boolean;
  /** Each change loads afresh. */
  draftVersion?: number;
  /** False as long as nobody looks: the material is not referenced yet. */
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

export type ZavReply = { sessionId: string; runId: string; replyId: string; title: string; text: string };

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
  /** The question is on its way: the composer may be emptied. */
  onSubmitted?: () => void;
};

export type ZavChat = {
  messages: ZavMessage[];
  status: ChatStatus;
  sessionId?: string;
  sessionTitle?: string;
  loading: boolean;
  /** A question may be sent, as far as the conversation goes. */
  ready: boolean;
  /** A reply is being written, here or at the server. */
  busy: boolean;
  /** Settings of the tools are still on their way to the server. */
  toolsPending: boolean;
  canRetry: boolean;
  /** Copy for a widget that localizes. */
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

/** `engine/use-mobile-zav-chat.ts` */
export type UseMobileZavChat = (options: ZavChatOptions) => ZavChat;

/** What a call or a dictation takes over from the conversation. */
export type ZavVoiceContext = {
  sessionId?: string;
  context: ZavSessionContext;
  position?: ZavPosition;
  initialReferences?: ZavMaterialReference[];
};

export type ZavModelPreference = { modelId: string; save: (id: string) => Promise<void> };
/** `engine/model-preference.tsx`; the hook works below `ZavModelPreferenceProvider` only. */
export type UseZavModelPreference = () => ZavModelPreference;
export type ZavModelPreferenceProvider = FunctionComponent<{ children: ReactNode }>;

// The sheet: what player and readers open over their material.

export type ZavSheetHandle = { present: () => void; dismiss: () => void };

/** `zav-sheet.tsx` */
export type MobileZavSheetProps = {
  ref?: Ref<ZavSheetHandle>;
  /** A pane at the right edge in place of a sheet. */
  inline?: boolean;
  inlineWidth?: number;
  initialQuestion?: string;
  /** Null as long as no material is loaded. */
  getContext: () => ZavContentContext | null;
  getPosition?: () => ZavPosition | undefined;
  onOpenChange?: (open: boolean) => void;
};

// Rooms beside the conversation.

/** `history/session-history.tsx` */
export type SessionHistoryProps = {
  visible: boolean;
  context: ZavContext;
  busy: boolean;
  activeId?: string;
  onSelect: (id: string) => void;
  onClose: () => void;
  onDeleteActive: () => void;
};

/** `history/zav-outline.tsx` */
export type ZavOutlineProps = {
  userId?: string;
  sessionId?: string;
  messages: ZavMessage[];
  allowBookmark: boolean;
  onJump: (messageId: string) => void;
  onClose: () => void;
};

/** `notes/zav-save-note.tsx` */
export type ZavSaveNoteProps = {
  text: string;
  source?: ZavSource;
  /** Drawn within another window. */
  embedded?: boolean;
  onClose: () => void;
};

/** `notes/zav-select-text.tsx` */
export type ZavSelectTextProps = {
  /** Markdown. */
  text: string;
  sourceMessage: ZavSource;
  translationLanguage: LearningLanguage;
  onClose: () => void;
  onQuote: (text: string) => void;
};

/** `references/mobile-zav-references.tsx` */
export type MobileZavReferencesProps = {
  chat: ZavChat;
  userId?: string;
  readingEnabled: boolean;
  /** What the learner has open. */
  material?: ZavMaterialReference;
  readOnly: boolean;
};

// Pictures of a question.

export type ZavPickedImage = {
  uri: string;
  name: string;
  mediaType: string;
  size: number;
};

export type ZavImageDraftItem = {
  id: string;
  image: ZavPickedImage;
  /** From 0 to 1. */
  progress: number;
  /** Of the upload that runs; a retry has a new one. */
  controller: AbortController;
  attachment?: ZavAttachment;
  error?: string;
};

export type ZavImageDraft = {
  items: readonly ZavImageDraftItem[];
  /** All pictures have arrived, or there are none. */
  ready: boolean;
  picking: boolean;
  pick: () => void;
  retry: (id: string) => void;
  remove: (id: string) => void;
  /** Throws while a picture is still missing at the server. */
  attachments: () => ZavAttachment[];
  /** Forgets pictures that were sent. */
  release: () => void;
  /** Throws the draft away, at the server as well. */
  clear: () => void;
};

/** `images/use-mobile-zav-image-draft.ts` */
export type UseMobileZavImageDraft = (scope: string, report: (error: unknown) => void) => ZavImageDraft;
/** `images/mobile-zav-image-drafts.tsx` */
export type MobileZavImageDraftsProps = { draft: ZavImageDraft; disabled: boolean };
/** `images/mobile-zav-history-image.tsx` */
export type MobileZavHistoryImageProps = { attachment: ZavAttachment };

// Calls of tools.

/** `tools/zav-tool-card.tsx` */
export type ZavToolCardProps = {
  part: ZavToolPart;
  /** The reply that holds the call is still being written. */
  streaming: boolean;
  messageId: string;
  onSession: (id: string) => void;
  /** Absent while no question can be sent, like the next one. */
  onFollowUp?: (text: string) => void;
  onNotionAction?: (text: string, action: NotionReadAction) => void;
};

// Voices.

/** `settings/use-zav-voice-preferences.ts` */
export type UseZavVoicePreferences = (userId?: string) => {
  query: UseQueryResult<ZavVoicePreferences>;
  save: UseMutationResult<ZavVoicePreferences, Error, ZavVoicePreferences>;
};

export type VoiceCaptureState = {
  mode: ZavVoiceMode;
  phase: "connecting" | "listening" | "paused" | "thinking" | "speaking" | "finishing";
  /** What has been understood so far. */
  text: string;
};

export type ZavSpeechOptions = {
  userId?: string;
  /** Names the open conversation: a change ends whatever speaks or listens. */
  scope: string;
  enabled: boolean;
  busy?: boolean;
  report: (error: unknown) => void;
  /** Dictation needs it. */
  appendDraft?: (text: string) => void;
  /** Calls need it. */
  chat?: ZavChat;
};

/** Prices are credits, for a minute of dictation and for 1,000 characters that are read aloud. */
export type ZavSpeech = {
  dictation?: VoiceCaptureState;
  call?: VoiceCaptureState;
  /** A dictation or a call holds the conversation. */
  locked: boolean;
  dictationAvailable: boolean;
  dictationPrice: number;
  startDictation: () => void;
  finishDictation: () => void;
  resumeDictation: () => void;
  cancelDictation: () => void;
  callAvailable: boolean;
  startCall: () => void;
  resumeCall: () => void;
  interruptCall: () => void;
  endCall: () => void;
  /** Of reading aloud, like the rest. */
  available: boolean;
  price: number;
  /** The message that is being read. */
  readId?: string;
  /** Reading it again costs nothing. */
  canReplay: (id: string) => boolean;
  /** Reads a message, or stops reading it. */
  read: (id: string) => void;
};

/** `voice/use-mobile-zav-speech.ts` */
export type UseMobileZavSpeech = (options: ZavSpeechOptions) => ZavSpeech;
