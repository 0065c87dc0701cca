import { z } from "zod";
import { type CefrLevel, cefrLevelSchema } from "@/model/cefr-levels";
import { mobileContentLevel } from "@/model/content-item";
import { asList, asNumber, asRecord, asString, asTexts, type LooseRecord } from "@/model/record-fields";
import { type MobileCollection, mapMobileCollection } from "@/server/data/content-records";

export type CollectionType = MobileCollection["type"];

/** Books and documents stand in collections of their own; the others hold episodes. */
export const holdsDocuments = (type: CollectionType) => type === "book" || type === "document";

/** A collection without what it holds. */
export type CollectionSummary = Omit<MobileCollection, "episodes"> & {
  /** Every learner has one, which can be neither edited nor deleted. */
  isDefault: boolean;
  itemCount?: number;
  /** From the easiest to the hardest episode. */
  levelRange: string | null;
};

export function withCollectionSummary(value: unknown): CollectionSummary {
  const record = asRecord(value);
  const { episodes: _, ...collection } = mapMobileCollection(record);
  return {
    ...collection,
    mine: record.access === "private",
    isDefault: record.isDefault === true,
    itemCount:
      asNumber(record.itemCount) ?? (Array.isArray(record.episodes) ? record.episodes.length : undefined),
    levelRange: levelRange(asList(record.episodes)),
  };
}

function levelRange(episodes: unknown[]) {
  const held = new Set(episodes.map((episode) => asRecord(episode).level));
  const levels = cefrLevelSchema.options.filter((level) => held.has(level));
  return levels.length > 1 ? `${levels[0]}–${levels.at(-1)}` : (levels[0] ?? null);
}

const pageSchema = z.looseObject({ total: z.number(), list: z.array(z.unknown()) });

export type Page<Row> = { total: number; list: Row[] };

/** A reply that is no page is an error; a bad row is left out. */
export function readPage<Row>(reply: unknown, read: (row: LooseRecord) => Row | undefined): Page<Row> {
  const { total, list } = pageSchema.parse(reply);
  return { total, list: list.flatMap((row) => read(asRecord(row)) ?? []) };
}

export type CollectionMaterial = {
  id: string;
  title: string;
  author: string | null;
  level: CefrLevel | null;
  tags: string[];
  cover: string | null;
  /** In seconds. */
  duration: number | null;
};

export type CollectionItem = {
  id: string;
  /** Of the episode or document: what is opened, moved and removed. */
  materialId: string;
  progress: { progressPercent: number; positionMs: number } | null;
  /** Where episodes were taken from. */
  playlists: { id: string; title: string }[];
  /** Null when it is no longer available. */
  material: CollectionMaterial | null;
};

function readProgress(value: unknown) {
  if (!value) return null;
  const percent = asNumber(value, "progressPercent") ?? 0;
  return {
    progressPercent: Math.min(100, Math.max(0, percent)),
    positionMs: asNumber(value, "positionMs") ?? 0,
  };
}

export function readEpisodeItem(row: LooseRecord): CollectionItem | undefined {
  const materialId = asString(row.episodeId);
  if (!materialId) return;
  const episode = asRecord(row.episode);
  const title = asString(episode.name) ?? asString(episode.title);
  return {
    id: asString(row.id) ?? materialId,
    materialId,
    progress: readProgress(row.progress),
    playlists: asList(row.playlists).flatMap((entry) => readPlaylist(entry) ?? []),
    material: title
      ? {
          id: asString(episode.id) ?? materialId,
          title,
          author: asString(episode.artist) ?? null,
          level: mobileContentLevel(episode.level),
          tags: asTexts(episode.tags),
          cover: asString(episode.cover) ?? null,
          duration: asNumber(episode.duration) ?? null,
        }
      : null,
  };
}

export function readDocumentItem(row: LooseRecord): CollectionItem | undefined {
  const materialId = asString(row.documentId);
  if (!materialId) return;
  const document = asRecord(row.document);
  const title = asString(document.title);
  const unknown = { level: null, tags: [], cover: null, duration: null };
  return {
    id: materialId,
    materialId,
    progress: readProgress(row.progress),
    playlists: [],
    material: title
      ? {
          id: asString(document.id) ?? materialId,
          title,
          author: asString(document.author) ?? null,
          ...unknown,
        }
      : null,
  };
}

function readPlaylist(value: unknown) {
  const { id, title } = asRecord(value);
  const known = { id: asString(id), title: asString(title) };
  return known.id && known.title ? { id: known.id, title: known.title } : undefined;
}

export type CollectionPlaylist = { id: string; title: string; count: number };

export const readPlaylists = (reply: unknown): CollectionPlaylist[] =>
  asList(asRecord(reply).playlists).flatMap((entry) => {
    const playlist = readPlaylist(entry);
    return playlist ? { ...playlist, count: asNumber(entry, "count") ?? 0 } : [];
  });

/** Material that may be put into a collection. */
export type CollectionCandidate = {
  id: string;
  title?: string;
  cover: string | null;
  level: CefrLevel | null;
  tags: string[];
  added: boolean;
  mine: boolean;
  publicFavorite: boolean;
};

export function readCandidate(row: LooseRecord): CollectionCandidate | undefined {
  const id = asString(row.id);
  if (!id) return;
  return {
    id,
    title: asString(row.title) ?? asString(row.name),
    cover: asString(row.cover) ?? null,
    level: mobileContentLevel(row.level),
    tags: asTexts(row.tags),
    added: row.added === true,
    mine: row.mine === true,
    publicFavorite: row.publicFavorite === true,
  };
}
