import type { View } from "react-native";
import type { ZavMessage } from "../../records/messages";
import type { NotionReadAction } from "../../records/notion-records";

/** They stay the same functions for the life of the conversation. */
export type MessageHandlers = {
  keepRow: (id: string, row: View | null) => void;
  onRowLayout: (id: string) => void;
  openSession: (id: string) => void;
  copy: (message: ZavMessage) => void;
  saveNote: (message: ZavMessage) => void;
  selectText: (message: ZavMessage) => void;
  readAloud: (id: string) => void;
  regenerate: () => void;
  ask: (text: string, action?: NotionReadAction) => void;
};

/** What a button offers; without it the button is not there. */
type Offer = "ready" | "locked";

export type MessageRowProps = {
  message: ZavMessage;
  /** What a note was saved from, on the message that the learner came for. */
  focusText?: string;
  /** The reply still grows. */
  isWriting: boolean;
  canSelect: boolean;
  /** Cards may offer questions. */
  canAsk: boolean;
  readAloud?: Offer | "reading";
  readingPrice: number;
  regenerate?: Offer;
  handlers: MessageHandlers;
};
