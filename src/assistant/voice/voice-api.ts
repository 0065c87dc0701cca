/*
 * Connects the voice code to the server and the device. Capabilities come through a cached query;
 * the rest is gathered in one services object, which lets the voice logic run with other
 * implementations. Sessions go through typed procedures, a call's live traffic through a
 * WebSocket, and speech through a streamed POST.
 */
import { queryOptions } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { z } from "zod";
import { isAppHidden } from "@/platform/app-state";
import { withinLimit } from "@/platform/signals";
import { queryClient } from "@/server/cache/query-client";
import { mobileCreditKey, mobileQueryKeys } from "@/server/cache/query-keys";
import { apiBaseUrl } from "@/server/transport/endpoints";
import { trpcClient } from "@/server/transport/procedure-client";
import { streamFetch } from "../engine/stream-request";
import { zavVoiceCapabilitiesSchema } from "../records/voice";
import type { VoiceServices } from "./voice-services";

const { zav } = trpcClient;

/**
 * The user id is part of the key, so one account does not see the capabilities cached for another.
 */
export const voiceCapabilitiesQuery = (userId = "") =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("voice", userId),
    queryFn: async ({ signal }) =>
      zavVoiceCapabilitiesSchema.parse(await zav.voiceCapabilities.query(undefined, { signal })),
  });

const sessionSchema = z.object({ id: z.string(), ticket: z.string() });

/** The next dictation or call waits for it. */
const closeLimitMs = 20_000;

async function readAloud(messageId: string, voice: string, signal: AbortSignal) {
  const response = await streamFetch(
    `${apiBaseUrl}/api/zav/messages/${encodeURIComponent(messageId)}/speech`,
    {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify({ requestId: randomUUID(), voice }),
      signal,
    },
  ).catch((error: unknown) => {
    // A refusal without a word.
    if (error instanceof Error && !error.message) return undefined;
    // Errors with a message go on to the caller; one without gets the fixed message below.
    throw error;
  });
  if (!response?.body) throw new Error("Speech request failed");
  return response.body;
}

export const voiceServices: VoiceServices = {
  isHidden: isAppHidden,
  // With the first sound: few conversations need it.
  loadAudio: async () => (await import("@/platform/voice-audio")).NativeZavVoiceAudio,
  // The reply is parsed, so a session without an id or a ticket fails here and not later on the
  // socket.
  createSession: async (session) => sessionSchema.parse(await zav.createVoiceSession.mutate(session)),
  closeSession: (id) =>
    withinLimit(closeLimitMs, (signal) => zav.closeVoiceSession.mutate({ id }, { signal })),
  // Replacing the leading "http" is enough for both schemes: http becomes ws, and https becomes
  // wss.
  openSocket: () => new WebSocket(`${apiBaseUrl.replace(/^http/, "ws")}/api/zav/voice`),
  readAloud,
  refreshCredits: () => queryClient.invalidateQueries({ queryKey: mobileCreditKey }),
};
