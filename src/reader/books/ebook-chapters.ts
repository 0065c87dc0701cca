import type { EbookLocator } from "@/model/ebook-locator";
import { withoutSoftHyphens } from "@/model/soft-hyphens";
import { throwIfAborted, withinLimit } from "@/platform/signals";
import { chapterFinder } from "@/reader/records/ebook-toc";
import { type EbookReaderManifest, ebookReaderManifestSchema } from "./ebook-artifacts";
import { ebookChapterFiles } from "./ebook-chapter-files";
import { type EbookChapterSource, ebookChapterSource } from "./ebook-chapter-source";
import { mapEbookImages } from "./ebook-images";
import { type EbookLinkMap, mapEbookLinks } from "./ebook-links";
import { mapEbookListings } from "./ebook-listings";
import { checkManifest, openingPlace } from "./ebook-opening";
import type { EbookPictures } from "./ebook-pictures";
import { type LoadedEbookChapter, type MobileEbookChapter, shownEbookChapter } from "./ebook-shown-chapter";
import { ebookWordLinks } from "./ebook-word-links";
import { atPace } from "./work-pace";

export type MobileEbookLoadOptions = {
  chapterIndex?: number;
  /** The name of a place in the opened chapter. */
  anchor?: string;
  /** Where the reader was asked to open. It must belong to this version of the book. */
  sourceLocator?: EbookLocator;
  /** Where the learner stopped. One of an older version is ignored. */
  resumeLocator?: EbookLocator | null;
  refreshManifest?: () => Promise<unknown>;
  signal?: AbortSignal;
  ownerId?: string;
};

type Services = { pictures: EbookPictures; digest: (bytes: Uint8Array) => Promise<string> };

/** By chapter. Of several entries that lead into one, the first names it. */
function titlesOf({ toc, chapters }: EbookReaderManifest) {
  const chapterOf = chapterFinder(chapters);
  const titles = new Map<number | undefined, string>();
  for (const { href, label } of toc?.entries ?? []) {
    const chapter = chapterOf(href);
    if (!titles.has(chapter)) titles.set(chapter, label);
  }
  return titles;
}

/**
 * So long a text waits for its pictures, which come with all of the book. A first page of mere pictures may use up most
 * of it; those that are on the device already need a moment still.
 */
const picturePatienceMs = { first: 8_000, least: 1_000 };

const noLinks: EbookLinkMap = { anchors: new Map(), links: [] };

const isEmpty = ({ chapter, images, listings }: LoadedEbookChapter) =>
  chapter.cues.length + images.length + listings.length === 0;

/** Reads a book chapter by chapter: text, pictures, links, translations, and the place of each word. */
export async function readEbookChapters(
  reply: unknown,
  documentId: string,
  options: MobileEbookLoadOptions,
  { pictures, digest }: Services,
) {
  const manifest = ebookReaderManifestSchema.parse(reply);
  checkManifest(manifest, documentId);
  const { position, positionChapter, chapter: first } = openingPlace(manifest, options);
  const { chapterIndex, anchor, sourceLocator, signal, ownerId } = options;
  const files = ebookChapterFiles(manifest, digest, options.refreshManifest);
  const picturesDue = Date.now() + picturePatienceMs.first;

  /** A chapter is worth reading without its pictures, and when its markup no longer fits its sentences. */
  async function annotated<Result, Otherwise extends Result | null>(
    map: () => Result | Promise<Result>,
    otherwise: Otherwise,
  ) {
    try {
      return await map();
    } catch (error) {
      throwIfAborted(signal);
      console.warn("Could not map EPUB chapter annotations", error);
      return otherwise;
    }
  }

  async function loadImages(source: EbookChapterSource) {
    const { spineHref, xhtml } = source.chapter;
    const placements = await annotated(() => mapEbookImages(source), []);
    // Goes on when the text no longer waits: the next time the pictures are there.
    const loading = pictures.load({
      package: manifest.package,
      chapters: [{ path: spineHref, xhtml }],
      paths: placements.map(({ path }) => path),
      fetchPackage: files.fetchPackage,
      signal,
      ownerId,
    });
    const patience = Math.max(picturePatienceMs.least, picturesDue - Date.now());
    const addresses = await annotated(() => withinLimit(patience, () => loading, signal), null);
    const images = placements.flatMap(({ path, ...place }) => {
      const uri = addresses?.get(path);
      return uri ? [{ ...place, uri }] : [];
    });
    return { images, lacksPictures: !addresses };
  }

  async function loadChapter(index: number): Promise<LoadedEbookChapter> {
    const record = await files.readChapter(index, signal);
    const cues = record.cues.map((cue) => ({ ...cue, text: withoutSoftHyphens(cue.text) }));
    const chapter = { ...record, cues };
    const translations = await files.readTranslations(index, cues, signal);
    const source = await annotated(() => atPace(ebookChapterSource(chapter), signal), null);
    if (!source)
      return { chapter, source, translations, images: [], listings: [], links: noLinks, words: [] };
    return {
      chapter,
      source,
      translations,
      ...(await loadImages(source)),
      listings: await annotated(() => mapEbookListings(source), []),
      links: await annotated(() => mapEbookLinks(source), noLinks),
      words: await annotated(() => atPace(ebookWordLinks(source), signal), []),
    };
  }

  /** A book often begins with pages that hold nothing: who asks for no place is led to the first with content. */
  async function loadOpenChapter() {
    const loaded = await loadChapter(first);
    if (!isEmpty(loaded) || chapterIndex !== undefined || anchor || positionChapter !== -1) return loaded;
    for (let index = first + 1; index < manifest.chapters.length; index++) {
      const next = await loadChapter(index);
      if (!isEmpty(next)) return next;
    }
    return loaded;
  }

  const loaded = await loadOpenChapter();
  const { spineIndex, cues } = loaded.chapter;
  const { shown, anchors, placeAt, locatorAt } = shownEbookChapter(loaded, manifest);
  const titles = titlesOf(manifest);

  function initialPlace(): { key?: string; offset?: number } {
    // A page that is a mere picture has no sentence to lead to, and is itself what a link means.
    if (anchor && cues.length > 0) {
      const index = anchors.get(anchor);
      if (index === undefined) throw new Error("书籍链接的目标不存在。");
      return { key: cues[index]?.cueKey };
    }
    const isAsked = chapterIndex === undefined || sourceLocator;
    return position && positionChapter === spineIndex && isAsked ? placeAt(position.cfi) : {};
  }
  const initial = initialPlace();

  return {
    chapters: manifest.chapters.map((chapter, index): MobileEbookChapter => {
      const title = titles.get(index) ?? "";
      if (index === spineIndex) return { ...shown, title: shown.title || title };
      const nothing = { cues: [], images: [], listings: [] };
      return { id: `epub:${index}`, title, cfiBase: chapter.cfiBase, ...nothing };
    }),
    chapterIndex: spineIndex,
    loadSource: files.readChapter,
    initialCueKey: initial.key,
    /** How many characters of that text come before the place. */
    initialOffset: initial.offset,
    locatorAt,
    lacksPictures: loaded.lacksPictures,
    contentChecksum: manifest.contentChecksum,
    translationUnavailable: manifest.translationUnavailable,
    targetLanguage: manifest.targetLanguage,
  };
}
