import { Chat } from "@ai-sdk/react";
import type { QueryClient } from "@tanstack/react-query";
import { createListeners } from "@/platform/listeners";
import type { ZavMessage } from "../records/messages";
import type { ZavChatOptions } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import { type ConversationInputs, type ConversationState, freshState } from "./conversation-state";
import type { Question } from "./question";

/** What everything about an open conversation shares. */
export class ConversationStore {
  private readonly listeners = createListeners();
  /** Grows whenever another conversation is opened or the owner goes away. */
  private generation = 0;
  /** False once the owner has gone away. */
  isMounted = true;
  question: Question | undefined;
  /** The options that the conversation was opened with. */
  opened: ZavChatOptions;
  state: ConversationState;

  constructor(
    readonly config: ZavChatConfig,
    readonly cache: QueryClient,
    public inputs: ConversationInputs,
  ) {
    this.opened = inputs.options;
    // Holds nothing until a conversation is opened.
    this.state = { ...freshState(inputs), chat: new Chat<ZavMessage>({}) };
  }

  readonly subscribe = this.listeners.subscribe;

  readonly change = (change: Partial<ConversationState>) => {
    this.state = { ...this.state, ...change };
    this.listeners.notify();
  };

  /** After a wait, the answer of `watch` says whether the result still counts. */
  readonly watch = () => {
    const { generation } = this;
    return () => generation === this.generation;
  };

  readonly endEarlierWork = () => void this.generation++;

  readonly reportError = (error: unknown) =>
    this.change({
      failureRun: undefined,
      cancelledRun: undefined,
      failure: this.config.errorMessage(error),
    });

  readonly refreshHistory = () => this.cache.invalidateQueries({ queryKey: this.config.historyKey });

  /** The server has given the conversation this id. */
  readonly adopt = (sessionId: string) => {
    this.change({ sessionId, sessionTitle: this.state.sessionTitle || "Zav" });
    this.inputs.options.onSession?.(sessionId);
    void this.refreshHistory();
  };
}
