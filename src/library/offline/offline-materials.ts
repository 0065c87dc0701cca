import { randomUUID } from "expo-crypto";
import type { MaterialKind } from "@/model/material-kind";
import { asRecord, asString } from "@/model/record-fields";
import { documentFiles, keepsFiles } from "@/platform/file-store";
import { withinLimit } from "@/platform/signals";
import type { PlaybackData } from "@/playback/records/playback-record";
import type { MediaProgressItem } from "@/progress/media-progress-item";
import { pendingMediaProgress } from "@/progress/progress-queue-instance";
import type { OriginalArtifactRequest } from "@/reader/records/original-book";
import { materialProcedures } from "@/server/data/material-procedures";
import { sessionGeneration } from "@/server/session/auth-status";
import { getVerifiedStoredSession } from "@/server/session/session";
import { readServerErrorData } from "@/server/transport/server-error";
import { isServerSilent, noteServerSilence } from "@/server/transport/server-silence";
import { ebookFileName, writeDocument } from "./document-payload";
import { writeEpisode } from "./episode-payload";
import { OfflineStore } from "./offline-store";

/** A copy is opened with a poor connection, if any: it must not keep the learner waiting. */
const answerLimitMs = 5_000;
/** For a server that has kept silent before. */
const glanceMs = 300;
const refusals = ["UNAUTHORIZED", "FORBIDDEN", "NOT_FOUND"];

async function askForRecord(kind: MaterialKind, id: string) {
  const { get } = materialProcedures[kind];
  try {
    const record = asRecord(
      await withinLimit(answerLimitMs, (signal): Promise<unknown> => get.query({ id }, { signal })),
    );
    return asString(record.id) ? record : null;
  } catch (error) {
    const { code } = readServerErrorData(error);
    // Neither a dead line nor the sign-in page of a plane's network says anything about the material.
    if (!code) {
      if (error instanceof Error && error.name === "TimeoutError") noteServerSilence();
      return undefined;
    }
    if (refusals.includes(code)) return null;
    throw error;
  }
}

/** After a silence the copy opens at once, and the question goes on by itself: its answer ends the silence. */
function readRecord(kind: MaterialKind, id: string) {
  const answer = askForRecord(kind, id);
  if (!isServerSilent()) return answer;
  const glance = new Promise<undefined>((resolve) => setTimeout(resolve, glanceMs, undefined));
  return Promise.race([answer, glance]);
}

/** A download that nobody answers must fail in the end, or it could not be tried again. */
const downloadLimitMs = 12_000;

async function verifiedUserId() {
  const session = await withinLimit(downloadLimitMs, (signal) => getVerifiedStoredSession(signal));
  return session && "user" in session ? session.user.id : undefined;
}

async function readWaitingPlace(ownerId: string, kind: MaterialKind, id: string) {
  const waiting = await pendingMediaProgress(ownerId, kind, id);
  return waiting && { ...waiting, updatedAt: waiting.expectedUpdatedAt };
}

const store = new OfflineStore({
  files: documentFiles,
  createId: randomUUID,
  verifiedUserId,
  sessionGeneration,
  readRecord,
  readWaitingPlace,
});

/** Saves the episode as the player shows it now. */
export function downloadOfflineEpisode(ownerId: string, playback: PlaybackData) {
  const { episodeId, mediaUrl, title } = playback;
  if (!episodeId || !mediaUrl) throw new Error("当前内容没有可下载的媒体文件。");
  return store.save(ownerId, "episode", episodeId, title, (folder) =>
    writeEpisode(documentFiles, folder, episodeId, playback),
  );
}

export const downloadOfflineDocument = (ownerId: string, documentId: string, title: string) =>
  store.save(ownerId, "document", documentId, title, (folder) =>
    writeDocument(documentFiles, folder, documentId),
  );

export const openOfflineMaterial = store.open.bind(store);
export const listOfflineMaterials = store.list.bind(store);
export const removeOfflineMaterial = store.remove.bind(store);
export const removeOfflineMaterials = store.removeAll.bind(store);
export const offlineMediaUri = store.mediaUri.bind(store);

/** For the session that shows a saved book, which verifies what it reads. */
export const readOfflineEbookFile = (ownerId: string, documentId: string, request: OriginalArtifactRequest) =>
  store.readFile(ownerId, documentId, ebookFileName(request));

/** Takes a position that has just reached the server. */
export async function keepOfflinePlace(ownerId: string, item: MediaProgressItem, updatedAt: string) {
  const id = item.kind === "episode" ? item.episodeId : item.documentId;
  if (keepsFiles) await store.keepPlace(ownerId, item.kind, id, { ...item, updatedAt });
}
