/*
 * Carries the progress sync's session check and its two kinds of save to the server. Each save
 * builds a client from the headers given for that call and passes the abort signal on, so the
 * caller decides whose session is used and when to give up.
 */
import { createOwnerClient, readSessionUserId, requestSession } from "@/server/transport/owner-connection";
import { mobileTrpcHeaders } from "@/server/transport/procedure-client";
import type { ProgressConnection } from "./media-progress-sync";

export const progressConnection: ProgressConnection = {
  headers: mobileTrpcHeaders,
  async sessionUserId(headers, signal) {
    const response = await requestSession(headers, signal);
    // An unsuccessful response gives undefined instead of throwing, and its body is not read for a
    // user.
    return response.ok ? readSessionUserId(response) : undefined;
  },
  saveEpisode: (
    { episodeId, positionMs, progressPercent, expectedUpdatedAt, progressCheckpoint },
    headers,
    signal,
  ) =>
    createOwnerClient(headers).libraryHistory.updateProgress.mutate(
      {
        resourceType: "episode",
        episodeId,
        positionMs,
        progressPercent,
        expectedUpdatedAt: expectedUpdatedAt ?? null,
        progressCheckpoint,
      },
      { signal },
    ),
  // A missing base goes out as an explicit null, since JSON would drop an undefined field.
  saveDocument: (item, headers, signal) =>
    createOwnerClient(headers).documents.updateProgress.mutate(
      { ...item, expectedUpdatedAt: item.expectedUpdatedAt ?? null },
      { signal },
    ),
};
