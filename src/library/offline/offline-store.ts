import type { MaterialKind } from "@/model/material-kind";
import { asRecord, type LooseRecord } from "@/model/record-fields";
import type { FileStore } from "@/platform/file-store-contract";
import { progressVersion } from "@/progress/progress-version";
import {
  damagedCopyText,
  type OfflineMaterialOf,
  type OfflineMaterialSummary,
  offlineMaterialSchema,
  offlineSummarySchema,
  progressFields,
} from "./offline-records";

type OfflineServices = {
  files: FileStore;
  createId: () => string;
  /** Asks the server whose session this device holds. */
  verifiedUserId: () => Promise<string | undefined>;
  /** Grows whenever a session begins or ends. */
  sessionGeneration: () => number;
  /** The server's record; null when the account may not open it, undefined when no answer came. */
  readRecord: (kind: MaterialKind, id: string) => Promise<LooseRecord | null | undefined>;
  /** A place that the server does not have yet, with the version of the one that it replaces. */
  readWaitingPlace: (ownerId: string, kind: MaterialKind, id: string) => Promise<LooseRecord | undefined>;
};

/** Puts the large files into the folder, and answers with what the copy's record says beside its summary. */
type WritePayload = (folder: string) => Promise<object>;

const root = "offline-materials-v1";
const stagePrefix = "stage-";

const ownerFolder = (ownerId: string) => `${root}/${encodeURIComponent(ownerId)}`;
const materialFolder = (ownerId: string, kind: MaterialKind, id: string) =>
  `${ownerFolder(ownerId)}/${kind}-${encodeURIComponent(id)}`;

const versionOf = (place: unknown) => progressVersion(asRecord(place).updatedAt) ?? "";

/** The place that the server's record in a new copy names. */
function placeIn(payload: object, kind: MaterialKind) {
  const { document, playback } = asRecord(payload);
  return asRecord(kind === "episode" ? asRecord(playback).episode : document)[progressFields[kind]];
}

/**
 * Whole copies of material, a tree of folders for each account. A copy is put together aside and moved to its place;
 * its record, "material.json", comes last. A folder without one is no copy, whatever stopped the work.
 */
export class OfflineStore {
  /** By the folder of the copy. */
  private readonly saves = new Map<string, Promise<void>>();
  /** The latest place in each item that the server took from this device, by the folder of its copy. */
  private readonly places = new Map<string, LooseRecord>();
  private clearing: Promise<void> | undefined;

  constructor(private readonly services: OfflineServices) {}

  /** Joins a save of the same item. A copy that is there already stays as it is. */
  save(ownerId: string, kind: MaterialKind, id: string, title: string, writePayload: WritePayload) {
    const folder = materialFolder(ownerId, kind, id);
    const running =
      this.saves.get(folder) ??
      this.make(ownerId, folder, { version: 1, id, title, kind }, writePayload).finally(() =>
        this.saves.delete(folder),
      );
    this.saves.set(folder, running);
    return running;
  }

  private async make(
    ownerId: string,
    folder: string,
    material: Omit<OfflineMaterialSummary, "downloadedAt">,
    writePayload: WritePayload,
  ) {
    const { files, createId, verifiedUserId, sessionGeneration } = this.services;
    await this.clearLitter();
    if (await this.isWhole(folder)) return;
    if ((await verifiedUserId()) !== ownerId) throw new Error("请联网登录后下载。");
    const generation = sessionGeneration();
    const stage = `${ownerFolder(ownerId)}/${stagePrefix}${createId()}`;
    try {
      await files.createFolder(stage);
      const payload = await writePayload(stage);
      const summary = { ...material, downloadedAt: Date.now() };
      if (generation !== sessionGeneration()) throw new Error("登录状态已更改。");
      await files.write(`${stage}/summary.json`, JSON.stringify(summary));
      // What stands there cannot be opened.
      await files.remove(folder);
      await files.move(stage, folder);
      await files.write(`${folder}/material.json`, JSON.stringify({ ...summary, ...payload }));
      // The learner may have gone on while it was being saved, or before that on another device.
      const place = this.places.get(folder);
      if (place && versionOf(place) > versionOf(placeIn(payload, material.kind)))
        await this.writePlace(folder, place);
    } catch (error) {
      await Promise.allSettled([files.remove(stage), files.remove(folder)]);
      throw error;
    }
  }

  private async isWhole(folder: string) {
    const material = await this.readMaterial(folder);
    if (material?.kind !== "episode") return material !== undefined;
    return this.services.files.exists(`${folder}/${material.mediaName}`);
  }

  /** Removes what a killed app left half done. Once, before the first save, so that it never meets a running one. */
  private clearLitter() {
    this.clearing ??= this.removeUnfinished().catch((error) =>
      console.warn("Could not remove unfinished downloads", error),
    );
    return this.clearing;
  }

  private async removeUnfinished() {
    const { files } = this.services;
    for (const owner of await files.list(root)) {
      for (const { name } of await files.list(`${root}/${owner.name}`)) {
        const folder = `${root}/${owner.name}/${name}`;
        const isCopy = !name.startsWith(stagePrefix) && (await files.exists(`${folder}/material.json`));
        if (!isCopy) await files.remove(folder);
      }
    }
  }

  private async readJson(path: string): Promise<unknown> {
    const { files } = this.services;
    try {
      return (await files.exists(path)) ? JSON.parse(await files.readText(path)) : undefined;
    } catch (error) {
      console.warn("Could not read a downloaded record", error);
      return undefined;
    }
  }

  private async readMaterial(folder: string) {
    return offlineMaterialSchema.safeParse(await this.readJson(`${folder}/material.json`)).data;
  }

  /**
   * With the learner's latest place. Null without a copy that this version of the app can open, or when the account may
   * not open it any more. A damaged copy fails.
   */
  async open<Kind extends MaterialKind>(
    ownerId: string,
    kind: Kind,
    id: string,
  ): Promise<OfflineMaterialOf<Kind> | null> {
    const { readRecord, readWaitingPlace, sessionGeneration } = this.services;
    const generation = sessionGeneration();
    const folder = materialFolder(ownerId, kind, id);
    const before = this.places.get(folder);
    const [record, material] = await Promise.all([readRecord(kind, id), this.readMaterial(folder)]);
    if (record === null) return null;
    if (material?.kind !== kind) {
      const { version = 1 } = asRecord(await this.readJson(`${folder}/material.json`));
      // Another version of the app has saved it, and can open it.
      if (version !== 1) return null;
      if (await this.services.files.exists(`${folder}/material.json`)) throw new Error(damagedCopyText);
      return null;
    }
    const field = progressFields[kind];
    const saved = material.kind === "episode" ? material.playback.episode : material.document;
    if (record) {
      // A place that arrived there meanwhile is newer than the answer.
      const since = this.places.get(folder);
      saved[field] = (since !== before && since) || (record[field] ?? null);
      await this.writePlace(folder, saved[field]);
      saved.isFavorited = record.isFavorited;
    } else {
      const kept = await this.readJson(`${folder}/place.json`);
      if (kept !== undefined) saved[field] = kept;
      // An app that ended at the wrong moment has only this trace of the last place that the server took.
      const waiting = await readWaitingPlace(ownerId, kind, id);
      if (waiting && versionOf(waiting) > versionOf(saved[field])) saved[field] = waiting;
    }
    return generation === sessionGeneration() ? (material as OfflineMaterialOf<Kind>) : null;
  }

  private async writePlace(folder: string, place: unknown) {
    const { files } = this.services;
    try {
      if (await files.exists(`${folder}/material.json`))
        await files.write(`${folder}/place.json`, JSON.stringify(place));
    } catch (error) {
      console.warn("Could not keep the place in a download", error);
    }
  }

  /**
   * Keeps a place that the server has just taken, for a later start without a network: what is read on from an older
   * one would be refused there.
   */
  async keepPlace(ownerId: string, kind: MaterialKind, id: string, place: LooseRecord) {
    const folder = materialFolder(ownerId, kind, id);
    this.places.set(folder, place);
    await this.writePlace(folder, place);
  }

  /** The newest first. */
  async list(ownerId: string): Promise<OfflineMaterialSummary[]> {
    await this.clearLitter();
    const entries = await this.services.files.list(ownerFolder(ownerId));
    const folders = entries.filter(({ name }) => !name.startsWith(stagePrefix));
    const summaries = await Promise.all(
      folders.map(({ name }) => this.readSummary(`${ownerFolder(ownerId)}/${name}`)),
    );
    return summaries
      .flatMap((summary) => summary ?? [])
      .sort((one, other) => other.downloadedAt - one.downloadedAt);
  }

  private async readSummary(folder: string) {
    if (!(await this.services.files.exists(`${folder}/material.json`))) return undefined;
    const summary = offlineSummarySchema.safeParse(await this.readJson(`${folder}/summary.json`)).data;
    return summary ?? (await this.readMaterial(folder));
  }

  remove(ownerId: string, kind: MaterialKind, id: string) {
    return this.services.files.remove(materialFolder(ownerId, kind, id));
  }

  /** For an account that no longer exists. */
  removeAll(ownerId: string) {
    return this.services.files.remove(ownerFolder(ownerId));
  }

  /** Where the player finds a file of an episode; null when it is gone. */
  async mediaUri(ownerId: string, episodeId: string, mediaName: string) {
    const { files } = this.services;
    const path = `${materialFolder(ownerId, "episode", episodeId)}/${mediaName}`;
    return (await files.exists(path)) ? files.address(path) : null;
  }

  readFile(ownerId: string, documentId: string, name: string) {
    return this.services.files.read(`${materialFolder(ownerId, "document", documentId)}/${name}`);
  }
}
