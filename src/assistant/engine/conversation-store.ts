import { Chat } from "@ai-sdk/react";
import type { QueryClient } from "@tanstack/react-query";
import { DefaultChatTransport } from "ai";
import { Store } from "@/platform/store";
import type { ZavMessage } from "../records/messages";
import type { ZavChatOptions } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import { type ConversationInputs, type ConversationState, freshState } from "./conversation-state";

/** The chat library's half of a conversation. It reads the reply of the run whose id is given along. */
const createChat = ({ streamFetch, apiBaseUrl }: ZavChatConfig) =>
  new Chat<ZavMessage>({
    transport: new DefaultChatTransport({
      fetch: streamFetch,
      prepareSendMessagesRequest: ({ requestMetadata: runId }) => ({
        api: `${apiBaseUrl().replace(/\/$/, "")}/zav/runs/${runId}/stream`,
        body: {},
      }),
    }),
  });

/** What everything about an open conversation shares. */
export class ConversationStore extends Store<ConversationState> {
  /** False once the owner has gone away. */
  isMounted = true;
  /** The names of the questions that were asked here and whose replies are still to come. */
  readonly askedHere = new Set<string>();
  /** The options that the conversation was opened with. */
  opened: ZavChatOptions;

  constructor(
    readonly config: ZavChatConfig,
    readonly cache: QueryClient,
    public inputs: ConversationInputs,
  ) {
    // Holds nothing until a conversation is opened.
    super({ ...freshState(inputs), chat: createChat(config) });
    this.opened = inputs.options;
  }

  open(options: ZavChatOptions) {
    this.opened = options;
    this.isMounted = true;
    // The run of a reply that still arrives goes on at the server.
    void this.getState().chat.stop();
    this.change({ ...freshState(this.inputs), chat: createChat(this.config) });
  }

  /** After a wait, the answer of `watch` says whether the conversation is still the one on screen. */
  readonly watch = () => {
    const { chat } = this.getState();
    return () => this.isMounted && this.getState().chat === chat;
  };

  readonly reportError = (error: unknown) =>
    this.change({ failure: { text: this.config.errorMessage(error), cause: error } });

  readonly refreshHistory = () => this.cache.invalidateQueries({ queryKey: this.config.historyKey });

  /** The server has given the conversation this id. */
  readonly adopt = (sessionId: string) => {
    this.change({ sessionId, sessionTitle: this.getState().sessionTitle || "Zav" });
    this.inputs.options.onSession?.(sessionId);
    void this.refreshHistory();
  };
}
