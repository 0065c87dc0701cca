import type { QueryClient, QueryKey } from "@tanstack/react-query";
import type { ZavContext } from "../records/contexts";
import type { ZavMessage } from "../records/messages";
import type { ZavChatOptions } from "./chat";
import type { LoadedConversation } from "./stored-conversation";
import type { ZavApi } from "./zav-api";

/** Everything that conversations use of the app around them. */
export type ZavChatConfig = {
  zavApi: ZavApi;
  /** Begins the keys of all lists of conversations. */
  historyKey: QueryKey;
  /** `known` are the messages on screen: unchanged ones stay the objects that they are. */
  loadSession: (
    id: string | undefined,
    context: ZavContext,
    mode: ZavChatOptions["mode"],
    newDraft: boolean | undefined,
    known: readonly ZavMessage[],
  ) => Promise<LoadedConversation | null>;
  apiBaseUrl: () => string;
  streamFetch: typeof fetch;
  createRequestId: () => string;
  /** Milliseconds. */
  wait: (ms: number) => Promise<unknown>;
  /** Whether a save of the settings is on its way, which a reply would miss. */
  hasPendingToolSettings: () => boolean;
  invalidateSavedCalls: (cache: QueryClient, tools: ReadonlySet<string>) => Promise<unknown>;
  invalidateCredits: (cache: QueryClient) => Promise<unknown>;
  invalidateModels: (cache: QueryClient) => Promise<unknown>;
  /** For what the learner is not told. */
  reportClientError: (error: unknown) => void;
  /** Copy for a widget that localizes. */
  errorMessage: (error: unknown) => string;
};
