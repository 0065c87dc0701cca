/*
 * Builds the catalogue that the server starts with, from sample material, plain texts, series and
 * books. The samples are read first because generated items have no content of their own: they
 * borrow the media or text of a sample and differ in title, date, level and length. Those
 * differences are drawn from a generator seeded with the item's key, so one item's draws do not
 * depend on how many others there are. At the end the mixed list is split into episodes and
 * documents.
 */
import { type Book, books } from "./catalogue-books";
import { type Series, series } from "./catalogue-series";
import { type Material, type MaterialEntry, readMaterial, readMaterialJson } from "./material-manifest";
import { plainDocuments } from "./plain-documents";
import { pick, seededNumbers } from "./seeded-numbers";

type Item = {
  id: string;
  author: string;
  description: string;
  level: string | null;
  tags: string[];
  /** By name: "english", "chinese", "japanese", "french" or "korean". */
  language: string;
  /** Who uploaded it; null for the public catalogue. */
  ownerId: string | null;
  /** An address or a file of the material; null lets the server draw one. */
  cover: string | null;
  createdAt: string;
  updatedAt: string;
};

/**
 * An audiobook and a book to read both have the type "book", so the type alone can't tell an
 * episode from a document; isEpisode looks for media instead.
 */
export type Episode = Item & {
  type: "video" | "audio" | "book";
  name: string;
  subtitle: string;
  /** In seconds. */
  duration: number;
  /** Names of stored objects. */
  media: string | null;
  subtitles: Record<string, string>;
};

export type LibraryDocument = Item & {
  type: "book" | "document" | "article" | "web_page" | "pasted_text";
  title: string;
  format: string;
  wordCount: number;
  sectionCount: number;
  pageCount: number | null;
  /** Whose text it shows: the id of an entry of the sample material, or the name of a Markdown file there. */
  material: string | null;
};

export type Catalogue = { episodes: Episode[]; documents: LibraryDocument[] };

const day = 86_400_000;
const wordsPerMinute = 180;

/** Ids are letters and digits behind the mark of their kind; names of stored objects contain them. */
const idOf = (mark: string, id: string) => `${mark}_${id.replace(/[^a-z0-9]/g, "")}`;

function sampleCatalogue({ episodes, documents, books }: Material, now: number): Catalogue {
  // Twelve hours ago, so never in the future, and newer than generated items, which are at least
  // one day old.
  const today = new Date(now - day / 2).toISOString();
  const shared = ({ author, description, level, tags, cover }: MaterialEntry) => ({
    author,
    description,
    level,
    tags,
    cover,
    language: "english",
    ownerId: null,
    createdAt: today,
    updatedAt: today,
  });
  // The sections are only counted here. The id loses characters that idOf strips, so material
  // keeps the entry's own id for finding the text again.
  const document = (
    entry: MaterialEntry,
    { type, format, sections }: Pick<LibraryDocument, "type" | "format"> & { sections: unknown[] },
  ): LibraryDocument => ({
    ...shared(entry),
    id: idOf("doc", entry.id),
    type,
    title: entry.title,
    format,
    wordCount: entry.wordCount,
    sectionCount: sections.length,
    pageCount: null,
    material: entry.id,
  });
  return {
    episodes: episodes.map((entry) => ({
      ...shared(entry),
      id: idOf("epi", entry.id),
      type: entry.type,
      name: entry.title,
      subtitle: entry.subtitle,
      duration: Math.round(entry.durationSeconds),
      media: entry.file,
      subtitles: entry.subtitles,
    })),
    documents: [
      ...documents.map((entry) => document(entry, { ...entry, ...readMaterialJson(entry.file) })),
      ...books.map((entry) => {
        const { chapters } = readMaterialJson(entry.translation);
        return document(entry, { type: "book", format: "epub", sections: chapters });
      }),
    ],
  };
}

type Draft = { key: string; series: Series; subject: string };

/** Everything about a generated item that both kinds share, drawn from its key. */
function generatedItem(key: string, levels: readonly string[], now: number) {
  // One generator per item. The order of the calls is part of the result: an extra draw in the
  // middle would shift every value drawn after it.
  const random = seededNumbers(key);
  // Draws of 0.25 and 0.5 give 1 + 100 whole days and half a day, so 101.5 days ago. The range
  // runs from one day to just under 401.
  const createdAt = new Date(now - day * (1 + Math.floor(random() * 400)) - random() * day).toISOString();
  const shared = {
    level: pick(levels, random()),
    language: "english",
    ownerId: null,
    cover: null,
    createdAt,
    updatedAt: createdAt,
  };
  // The generator goes back with the fields so that callers continue its sequence; starting it
  // again from the key would repeat the numbers already used for the date.
  return { random, shared };
}

const between = ([least, most]: [number, number], number: number) => least + (most - least) * number;

/** Items without media of their own play or show one of the samples, so that each of them can be opened. */
function generatedEpisode({ key, series, subject }: Draft, samples: Episode[], now: number): Episode {
  const { random, shared } = generatedItem(key, series.levels, now);
  const type = series.kind === "video" ? "video" : "audio";
  const fitting = samples.filter((sample) => sample.type === type);
  // A number is used up only if there is a fitting sample. Without one, the duration below takes
  // this number instead, and media ends up null.
  const sample = fitting.length > 0 ? pick(fitting, random()) : undefined;
  return {
    ...shared,
    id: `epi_${key}`,
    type,
    language: series.language ?? shared.language,
    name: series.title.replace("*", subject),
    subtitle: series.about,
    author: series.by,
    description: series.about,
    tags: series.tags,
    duration: Math.round(between(series.minutes, random()) * 60),
    media: sample?.media ?? null,
    subtitles: sample?.subtitles ?? {},
  };
}

function generatedDocument({ key, series, subject }: Draft, samples: LibraryDocument[], now: number) {
  const { random, shared } = generatedItem(key, series.levels, now);
  const type = series.kind === "article" || series.kind === "web_page" ? series.kind : "document";
  // Sample books are left out because these documents claim a single section.
  const fitting = samples.filter((sample) => sample.type !== "book");
  const sample = fitting.length > 0 ? pick(fitting, random()) : undefined;
  return {
    ...shared,
    id: `doc_${key}`,
    type,
    title: series.title.replace("*", subject),
    author: series.by,
    description: series.about,
    tags: series.tags,
    format: "md",
    wordCount: Math.round(between(series.minutes, random()) * wordsPerMinute),
    sectionCount: 1,
    pageCount: null,
    material: sample?.material ?? null,
  } satisfies LibraryDocument;
}

function generatedBook(
  entry: Book,
  index: number,
  samples: Catalogue,
  now: number,
): Episode | LibraryDocument {
  const key = `b${index + 1}`;
  const { random, shared } = generatedItem(key, [entry.level], now);
  const item = { ...shared, author: entry.author, description: "", tags: entry.tags };
  // Drawn before the branch, so a book keeps its length if it changes from read to spoken. A draw
  // of 0.5 gives 385 minutes: 23,100 seconds, or 69,300 words.
  const minutes = between([150, 620], random());
  if (entry.spoken) {
    // The first audio sample serves all spoken books, with no draw.
    const sample = samples.episodes.find(({ type }) => type === "audio");
    return {
      ...item,
      id: `epi_${key}`,
      type: "book",
      name: entry.title,
      subtitle: "",
      duration: Math.round(minutes * 60),
      media: sample?.media ?? null,
      subtitles: sample?.subtitles ?? {},
    };
  }
  return {
    ...item,
    id: `doc_${key}`,
    type: "book",
    title: entry.title,
    format: "epub",
    wordCount: Math.round(minutes * wordsPerMinute),
    sectionCount: 8 + Math.floor(random() * 30),
    pageCount: null,
    material: samples.documents.find(({ type }) => type === "book")?.material ?? null,
  };
}

/** A month old, so that they lie among the others and not on top of every list. */
const plainTexts = (now: number): LibraryDocument[] =>
  plainDocuments.map(({ file, ...entry }) => {
    const createdAt = new Date(now - 30 * day).toISOString();
    const item = {
      ...entry,
      language: "english",
      ownerId: null,
      cover: null,
      createdAt,
      updatedAt: createdAt,
    };
    // Here material is the name of a Markdown file, not the id of a sample entry.
    return { ...item, format: "md", pageCount: null, material: file };
  });

/**
 * Tests for the key and not its value, so an episode whose media is null still counts. A document
 * must never be given a media field.
 */
const isEpisode = (item: Episode | LibraryDocument): item is Episode => "media" in item;

/** The sample material first, then a few hundred items that fill lists, filters and searches. */
export function seedCatalogue(now: number): Catalogue {
  const samples = sampleCatalogue(readMaterial(), now);
  // Both positions count from 1, so the first subject of the first series is s1n1. Books use keys
  // starting with "b" and can't collide with these.
  const drafts = series.flatMap((entry, place) =>
    entry.subjects.map((subject, index) => ({ key: `s${place + 1}n${index + 1}`, series: entry, subject })),
  );
  const generated = [
    ...drafts.map((draft) =>
      draft.series.kind === "video" || draft.series.kind === "audio"
        ? generatedEpisode(draft, samples.episodes, now)
        : generatedDocument(draft, samples.documents, now),
    ),
    ...books.map((entry, index) => generatedBook(entry, index, samples, now)),
  ];
  // Filtering keeps the order, so generated items follow the samples in the order of their tables,
  // not by date.
  return {
    episodes: [...samples.episodes, ...generated.filter(isEpisode)],
    documents: [
      ...samples.documents,
      ...plainTexts(now),
      ...generated.filter((item): item is LibraryDocument => !isEpisode(item)),
    ],
  };
}
