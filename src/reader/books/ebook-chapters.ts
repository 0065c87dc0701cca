import { fillCopy } from "@/i18n/fill-copy";
import type { EbookLocator } from "@/model/ebook-locator";
import { throwIfAborted } from "@/platform/signals";
import type { EbookLinkRange } from "@/reader/records/ebook-linked-text";
import {
  type EbookCanonicalChapter,
  type EbookCue,
  ebookCanonicalChapterSchema,
  ebookTranslationChapterSchema,
} from "@/reader/records/ebook-records";
import { readEbookTranslationEntries } from "@/reader/records/ebook-translations";
import {
  type EbookReaderManifest,
  ebookArtifacts,
  ebookReaderManifestSchema,
  type SelectArtifact,
} from "./ebook-artifacts";
import { type EbookChapterSource, offsetInSentence, readEbookChapterSource } from "./ebook-chapter-source";
import { mapEbookImages } from "./ebook-images";
import { type EbookLinkMap, mapEbookLinks, resolveEbookLink } from "./ebook-links";
import { checkManifest, cueIndexAt, openingPlace } from "./ebook-opening";
import type { EbookPictures } from "./ebook-pictures";
import { hasScheme, resolveEbookResourcePath } from "./ebook-resource-path";
import { projectEbookTranslations } from "./ebook-translations";
import { mapEbookWordLinks } from "./ebook-word-links";
import { pauseNow, workPace } from "./work-pace";

export type MobileEbookCue = {
  key: string;
  kind: EbookCue["kind"];
  text: string;
  /** The book's own links and the words between them, by their start. */
  links: EbookLinkRange[];
  translation: string | null;
  translationLinks?: EbookLinkRange[];
  locator: EbookLocator;
};

export type MobileEbookChapter = {
  id: string;
  /** Empty for one that the book does not name. */
  title: string;
  cfiBase: string;
  cues: MobileEbookCue[];
  /** A picture stands after the sentence of that index; -1: before the first. */
  images: { afterCueIndex: number; uri: string }[];
};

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
type ManifestChapter = EbookReaderManifest["chapters"][number];

/** A chapter whose markup no longer fits its sentences is still worth reading. */
function annotated<Result>(map: () => Result, otherwise: Result) {
  try {
    return map();
  } catch (error) {
    console.warn("Could not map EPUB chapter annotations", error);
    return otherwise;
  }
}

/** The whole of it: "3. Binary stars" is two sentences. */
export function firstHeading(cues: readonly Pick<EbookCue, "kind" | "containerCfi" | "text">[]) {
  const first = cues.find(({ kind }) => kind === "heading");
  const sentences = cues.filter(({ containerCfi }) => containerCfi === first?.containerCfi);
  return first && sentences.map(({ text }) => text).join(" ");
}

const overlap = (one: EbookLinkRange, other: EbookLinkRange) =>
  one.start < other.end && other.start < one.end;

/** Reads a book chapter by chapter: text, pictures, links, translations, and the place of each word. */
export async function loadMobileEbookChapters(
  reply: unknown,
  documentId: string,
  options: MobileEbookLoadOptions,
  { pictures, digest }: Services,
) {
  const manifest = ebookReaderManifestSchema.parse(reply);
  checkManifest(manifest, documentId);
  const opening = openingPlace(manifest, options);
  const { contentChecksum, cueSetChecksum, targetLanguage, translationUnavailable } = manifest;
  const { signal, ownerId, anchor } = options;
  const artifacts = ebookArtifacts(manifest, options.refreshManifest);

  /** Steps aside between its parts: a search reads one chapter after another while the learner goes on reading. */
  async function readJson(select: SelectArtifact, readSignal?: AbortSignal): Promise<unknown> {
    const response = await artifacts.fetch(select, readSignal);
    if (!response.ok)
      throw new Error(fillCopy("EPUB 章节加载失败（HTTP {status}）。", { status: response.status }));
    const bytes = new Uint8Array(await response.arrayBuffer());
    throwIfAborted(readSignal);
    if ((await digest(bytes)) !== select(manifest)?.checksum)
      throw new Error("EPUB 章节 checksum 校验失败。");
    await pauseNow();
    const record = JSON.parse(new TextDecoder().decode(bytes));
    await pauseNow();
    throwIfAborted(readSignal);
    return record;
  }

  async function loadSource(index: number, readSignal?: AbortSignal): Promise<EbookCanonicalChapter> {
    const expected = manifest.chapters[index];
    if (!expected) throw new Error("无效的书籍章节。");
    const chapter = ebookCanonicalChapterSchema.parse(
      await readJson(({ chapters }) => chapters[index]?.cues, readSignal),
    );
    const isExpected =
      chapter.contentChecksum === contentChecksum &&
      chapter.spineIndex === index &&
      chapter.spineHref === expected.spineHref &&
      chapter.cfiBase === expected.cfiBase;
    if (!isExpected) throw new Error("EPUB 章节版本校验失败。");
    return chapter;
  }

  async function loadTranslations({ spineIndex, translation }: ManifestChapter, cues: readonly EbookCue[]) {
    if (!translation) return new Map<string, string>();
    const record = ebookTranslationChapterSchema.parse(
      await readJson(({ chapters }) => chapters[spineIndex]?.translation, signal),
    );
    const policy = translation.translationPolicyChecksum ?? manifest.translationPolicyChecksum;
    const isExpected =
      record.contentChecksum === contentChecksum &&
      record.cueSetChecksum === cueSetChecksum &&
      record.translationPolicyChecksum === policy &&
      record.targetLanguage === targetLanguage &&
      record.spineIndex === spineIndex;
    if (!isExpected) throw new Error("EPUB 译文版本校验失败。");
    return readEbookTranslationEntries(cues, record.translations);
  }

  async function loadImages({ chapter }: EbookChapterSource, placements: ReturnType<typeof mapEbookImages>) {
    const addresses = await pictures.load({
      package: manifest.package,
      chapters: [{ path: chapter.spineHref, xhtml: chapter.xhtml }],
      paths: placements.map(({ path }) => path),
      fetchPackage: (packageSignal) => artifacts.fetch((current) => current.package, packageSignal),
      signal,
      ownerId,
    });
    return placements.flatMap(({ afterCueIndex, path }) => {
      const uri = addresses.get(path);
      return uri ? [{ afterCueIndex, uri }] : [];
    });
  }

  async function loadChapter(index: number) {
    const chapter = await loadSource(index, signal);
    const translations = await loadTranslations(manifest.chapters[index] as ManifestChapter, chapter.cues);
    const pause = workPace();
    const source = annotated<EbookChapterSource | null>(() => readEbookChapterSource(chapter), null);
    const placements = source ? annotated(() => mapEbookImages(source), []) : [];
    const images = source ? await loadImages(source, placements) : [];
    await pause();
    const linkMap: EbookLinkMap = { anchors: new Map(), links: [] };
    return {
      chapter,
      source,
      images,
      translations,
      linkMap: source ? annotated(() => mapEbookLinks(source), linkMap) : linkMap,
    };
  }

  async function loadOpenChapter() {
    const first = await loadChapter(opening.chapter);
    const isEmpty = ({ chapter, images }: typeof first) => chapter.cues.length === 0 && images.length === 0;
    const isFree = options.chapterIndex === undefined && !anchor && opening.positionChapter === -1;
    if (!isFree || !isEmpty(first)) return first;
    for (let index = opening.chapter + 1; index < manifest.chapters.length; index++) {
      const next = await loadChapter(index);
      if (!isEmpty(next)) return next;
    }
    return first;
  }

  const open = await loadOpenChapter();
  const { chapter, source, linkMap } = open;
  const { spineIndex, spineHref, cues } = chapter;
  const targets = manifest.chapters.map((target, index) => ({
    spineHref: target.spineHref,
    anchors: index === spineIndex ? linkMap.anchors : new Map<string, number>(),
  }));

  function resolveLink(href: string) {
    const link = resolveEbookLink(href, spineHref, targets);
    if (link || hasScheme(href) || href.startsWith("//")) return link;
    try {
      const [reference = "", fragment = ""] = href.split("#");
      const path = reference === "" ? spineHref : resolveEbookResourcePath(spineHref, reference);
      const target = targets.findIndex((candidate) => candidate.spineHref === path);
      if (target === -1 || target === spineIndex) return null;
      return `brimvex-ebook-href:${target}:${encodeURIComponent(decodeURIComponent(fragment))}`;
    } catch {
      return null;
    }
  }

  const titles = new Map<string, string>();
  for (const { href, label } of manifest.toc?.entries ?? []) {
    const path = href?.split("#", 1)[0];
    if (path && !titles.has(path)) titles.set(path, label);
  }
  const words = source ? annotated(() => mapEbookWordLinks(source), []) : [];
  const bookLinks = cues.map((): EbookLinkRange[] => []);
  for (const { cueIndex, start, end, href } of linkMap.links) {
    const target = resolveLink(href);
    if (target) bookLinks[cueIndex]?.push({ start, end, href: target });
  }
  const translated = source && projectEbookTranslations(source, open.translations, resolveLink);
  const openChapter: MobileEbookChapter = {
    id: `epub:${spineIndex}`,
    title: firstHeading(cues) ?? titles.get(spineHref) ?? "",
    cfiBase: chapter.cfiBase,
    images: open.images,
    cues: cues.map(({ cueKey, kind, text, rangeCfi }, index) => {
      const own = bookLinks[index] ?? [];
      const between = (words[index] ?? []).filter((word) => !own.some((link) => overlap(link, word)));
      const translation = translated?.get(cueKey);
      return {
        ...{ key: cueKey, kind, text },
        links: [...own, ...between].sort((one, other) => one.start - other.start),
        translation: translation?.text ?? null,
        ...(translation?.links.length && { translationLinks: translation.links }),
        locator: { kind: "epub", contentChecksum, cfi: rangeCfi },
      };
    }),
  };

  function initialPlace(): { sentence?: number; offset?: number } {
    // A page that is a mere picture has no sentence to lead to, and is itself what a link means.
    if (cues.length === 0) return {};
    if (anchor) {
      const sentence = linkMap.anchors.get(anchor);
      if (sentence === undefined) throw new Error("书籍链接的目标不存在。");
      return { sentence };
    }
    const { position, positionChapter } = opening;
    const isAsked = options.chapterIndex === undefined || options.sourceLocator;
    if (!position || positionChapter !== spineIndex || !isAsked) return {};
    const sentence = cueIndexAt(cues, position.cfi);
    return { sentence, offset: source ? offsetInSentence(source, sentence, position.cfi) : undefined };
  }
  const initial = initialPlace();

  return {
    chapters: manifest.chapters.map((entry, index): MobileEbookChapter => {
      if (index === spineIndex) return openChapter;
      const title = titles.get(entry.spineHref) ?? "";
      return { id: `epub:${index}`, title, cfiBase: entry.cfiBase, cues: [], images: [] };
    }),
    chapterIndex: spineIndex,
    loadSource,
    initialCueKey: cues[initial.sentence ?? -1]?.cueKey,
    /** How far into that sentence the place lies, as far as can be told. */
    initialOffset: initial.offset,
    ...{ contentChecksum, translationUnavailable, targetLanguage },
  };
}
