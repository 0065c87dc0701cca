/*
 * Ties a conversation object, which lives outside React, to a mounted screen. `config` gives it
 * the app's server calls, timer and cache keys; the hook creates it once, hands it the current
 * options, credits and models after each commit, and takes leave on unmount. What comes back is
 * read from two places: the store's state through `useStore`, and the streamed messages through
 * `useChat` on the chat held in that state. A failure that the credits already explain is returned
 * without its text.
 */
import { useChat } from "@ai-sdk/react";
import { useIsMutating, useQuery, useQueryClient } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { useLayoutEffect, useState } from "react";
import { isAppActive } from "@/platform/app-state";
import { useStore } from "@/platform/use-store";
import { mobileZavSettingsMutationKey } from "@/preferences/client-settings-sync";
import { queryClient } from "@/server/cache/query-client";
import { mobileCreditKey, mobileZavHistoryKey, zavQueryKeys } from "@/server/cache/query-keys";
import { useInView } from "@/server/cache/use-in-view";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { apiBaseUrl } from "@/server/transport/endpoints";
import { trpcClient } from "@/server/transport/procedure-client";
import { isZavComposerModel, zavModels } from "../records/models";
import type { ZavChat, ZavChatOptions } from "./chat";
import type { ZavChatConfig } from "./conversation-config";
import { endsWithSentenceAnalysis } from "./conversation-runs";
import { isAnswering, isBusy, isReady, latestRun, nextModelId } from "./conversation-state";
import { zavErrorMessage } from "./error-message";
import { useZavModelPreference } from "./model-preference";
import { unsentQuestion } from "./question";
import { loadZavSession } from "./stored-conversation";
import { streamFetch } from "./stream-request";
import { getZavModels, zavApi } from "./zav-api";
import { createZavConversation } from "./zav-conversation";

const settingsSaves = { mutationKey: mobileZavSettingsMutationKey };

const config: ZavChatConfig = {
  zavApi,
  historyKey: mobileZavHistoryKey,
  loadSession: (...conversation) => loadZavSession(trpcClient.chatSessions, ...conversation),
  apiBaseUrl: () => `${apiBaseUrl}/api`,
  streamFetch,
  createRequestId: randomUUID,
  wait: (ms) => new Promise((resolve) => setTimeout(resolve, ms)),
  // Asks the cache at the moment of the call, so a save that began after the last render counts
  // too; `toolsPending` in the hook is the same count as of the render.
  hasPendingToolSettings: () => queryClient.isMutating(settingsSaves) > 0,
  invalidateSavedCalls: async (cache, tools) => {
    // The key is a prefix that marks every query under "mobile" as stale, so a reply that used
    // none of these tools is kept from refetching them.
    if (tools.size > 0) await cache.invalidateQueries({ queryKey: ["mobile"] });
  },
  invalidateCredits: (cache) => cache.invalidateQueries({ queryKey: mobileCreditKey }),
  invalidateModels: (cache) => cache.invalidateQueries({ queryKey: zavQueryKeys.models }),
  reportClientError: (error) => console.error("Mobile Zav", error),
  errorMessage: zavErrorMessage,
};

/** The catalogue, until the server has said what can be chosen. */
const unknownModels = zavModels.map((model) => ({ ...model, available: false, supportsImages: false }));

/** A conversation with the assistant, below `ZavModelPreferenceProvider`. */
export function useMobileZavChat(options: ZavChatOptions): ZavChat {
  const cache = useQueryClient();
  const credits = useMobileAiCreditBudget();
  const preferredModelId = useZavModelPreference().modelId;
  const toolsPending = useIsMutating(settingsSaves) > 0;
  const list = useQuery({
    queryKey: zavQueryKeys.models,
    queryFn: ({ signal }) => getZavModels(signal),
  });
  // A list that is still loading, or failed to load at first, leaves the built-in catalogue, in
  // which nothing is available.
  const models = (list.data ?? unknownModels).filter(isZavComposerModel);

  const isInView = useInView();
  const inputs = {
    options,
    credits,
    models,
    preferredModelId,
    // Joins the focus as of the last render with the app's state at the time of the call, so going
    // to the background counts without a new render.
    isInView: () => isInView && isAppActive(),
  };
  // Only the first render's inputs get in here; later ones arrive through `follow`.
  const [conversation] = useState(() => createZavConversation(config, cache, inputs));
  // Without a dependency list this runs after each commit. `follow` compares the options that name
  // a conversation: if they are the same it keeps the conversation and takes the new inputs,
  // otherwise it opens the other one.
  useLayoutEffect(() => conversation.follow(inputs));
  // `leave` also clears the key that `follow` compares, so if React runs the effects again for the
  // same component, the conversation is opened anew.
  useLayoutEffect(() => () => conversation.leave(), [conversation]);

  const state = useStore(conversation);
  /** Another device may have gone on in the conversation, or have deleted it. */
  useStudyRefresh(() => {
    if (!state.sessionId || !isReady(state, options) || isBusy(state)) return;
    // The state is read again when the refresh fails, because `state` still shows the conversation
    // as it was before the refresh found it deleted.
    const { refresh, reportError } = conversation.actions;
    // The learner has asked for nothing that could fail.
    refresh().catch((error) => conversation.getState().isGone && reportError(error));
  });
  // Streamed words redraw the screen at most once in 50 ms, so about 20 times a second however
  // fast they come.
  const { messages, status } = useChat({ chat: state.chat, experimental_throttle: 50 });
  const { sessionId, sessionTitle, loading, isGone, failure } = state;
  const isExplained = useIsExplainedByCredits(failure?.cause);
  const { referencesSaving, referenceFailure, draftReferences } = state;
  return {
    ...conversation.actions,
    messages,
    status,
    sessionId,
    sessionTitle,
    loading,
    isGone,
    ready: isReady(state, options),
    busy: isBusy(state),
    answering: isAnswering(state),
    toolsPending,
    unsent: state.unsent && unsentQuestion(state.unsent.request),
    canRetry:
      !isAnswering(state) &&
      (state.reply.is === "unread" ||
        referenceFailure !== undefined ||
        credits.canGenerate ||
        endsWithSentenceAnalysis(messages)),
    hasFailed: referenceFailure !== undefined || failure !== undefined,
    failure: referenceFailure ?? (isExplained ? undefined : failure?.text),
    failureRun: failure?.run?.id,
    cancelledRun: failure?.run?.status === "cancelled" ? failure.run.id : undefined,
    lastRun: latestRun(state)?.id,
    credits,
    models,
    modelId: nextModelId(state, models),
    modelsLoading: list.isPending,
    modelsError: list.error,
    refetchModels: () => void list.refetch(),
    referencesSaving,
    referenceFailure,
    draftReferences: options.deferDraftReferences && !sessionId ? draftReferences : undefined,
  };
}
