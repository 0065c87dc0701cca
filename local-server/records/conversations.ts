import type { ZavAttachment } from "../../src/assistant/records/attachments";
import type { ZavBrowserContext } from "../../src/assistant/records/browser-context";
import type { NotionReadAction } from "../../src/assistant/records/notion-records";
import type { ZavPosition } from "../../src/assistant/records/positions";
import type { ZavMaterialReference } from "../../src/assistant/records/references";
import type { ZavRun } from "../../src/assistant/records/runs";
import type { ZavSentenceAnalysisAction } from "../../src/assistant/records/sentence-analysis-action";

type Part = { type: string } & Record<string, unknown>;

export type StoredMessage = {
  id: string;
  role: "system" | "user" | "assistant";
  metadata: Record<string, unknown> | null;
  parts: Part[];
  createdAt: string;
};

export type Conversation = {
  id: string;
  ownerId: string;
  /** Null until the first question has given it one. */
  title: string | null;
  titleIsPending: boolean;
  /** The saved sentence that it is about. */
  sentenceId: string | null;
  pinned: boolean;
  references: ZavMaterialReference[];
  /** Ids of questions. */
  bookmarks: string[];
  messages: StoredMessage[];
  updatedAt: string;
};

/** What came with a question, besides what its message shows. */
export type Asked = {
  position?: ZavPosition;
  notionAction?: NotionReadAction;
  sentenceAnalysisAction?: ZavSentenceAnalysisAction;
  browserContext?: ZavBrowserContext;
};

export type Run = ZavRun & {
  ownerId: string;
  questionId: string;
  replyId: string;
  /** Its question is the one that names the conversation. */
  namesConversation: boolean;
  asked: Asked;
  /** Milliseconds of the world's clock, like the end. */
  createdAt: number;
  startedAt?: number;
  /** Until then the run seems to go on, although it was stopped. */
  lingersUntil?: number;
};

/** A picture for a question. */
export type Attachment = ZavAttachment & {
  ownerId: string;
  clientUploadId: string;
  createdAt: number;
  /** Its name among the uploads, or in the sample material. */
  file: string;
};

export type Conversations = { sessions: Conversation[]; runs: Run[]; attachments: Attachment[] };
