/*
 * Brings subtitles, document cues and EPUB chapters into one shape: sections that hold units,
 * where a unit is a piece of text with its place. readSource finds the material, picks the loader
 * that fits it and gives undefined when there is no text at all; passageOf then cuts a run of
 * units out of that result. Sections and units are addressed by their position in these arrays, so
 * a ref made by passageOf stays right only while the loaders keep the same order and the same
 * filters.
 */
import { type ZavMaterialReference, zavReferenceSource } from "../../src/assistant/records/references";
import type { ZavSourcePassage, ZavToolMaterial } from "../../src/assistant/records/tool-sources";
import type { DocumentCue } from "../../src/reader/records/document-artifacts";
import { ebookCueChapterSchema } from "../../src/reader/records/ebook-records";
import { cuesOf } from "../dictionary/parallel-texts";
import { storedBook } from "../reader/stored-books";
import { storedDocument } from "../reader/stored-documents";
import type { Episode, LibraryDocument } from "../records/catalogue";
import { findMaterial, materialHref } from "../rules/material-replies";
import type { LearnerContext } from "../trpc";

/** A sentence or a subtitle line with its place. */
type Unit = { text: string } & Pick<
  ZavSourcePassage,
  "startTime" | "endTime" | "ebookLocator" | "documentSource"
>;
type Section = { title?: string; units: Unit[] };

/** The text of a material, as the assistant's tools read it. */
export type Source = { ref: string; material: ZavToolMaterial; version: string; sections: Section[] };

/**
 * An episode becomes one untitled section even without subtitles in its own language. That section
 * is then empty, and readSource turns it into undefined.
 */
function spokenText({ subtitles, language }: Episode): Section[] {
  const file = subtitles[language];
  // Milliseconds become seconds, so a line that starts at 1500 gets startTime 1.5. A missing time
  // counts as 0.
  const units = (file ? cuesOf(file) : []).map(({ text, startMs, endMs }) => ({
    text,
    startTime: (startMs ?? 0) / 1000,
    endTime: (endMs ?? 0) / 1000,
  }));
  return [{ units }];
}

/**
 * Undefined means that nothing is stored for this document in this form, which lets readSource go
 * on to the book text.
 */
function documentText(context: LearnerContext, document: LibraryDocument): Section[] | undefined {
  const made = storedDocument(document, context.origin);
  return made?.sections.map(({ sectionId, title }) => {
    // A section without a key, or a key without an object, is read as an empty cue list. The
    // section thus keeps its slot and the indexes of later sections do not shift.
    const record = made.objects.get(made.cues.sectionKeys.get(sectionId) ?? "") ?? '{"cues":[]}';
    const { cues } = JSON.parse(record) as { cues: DocumentCue[] };
    const place = { documentId: document.id, documentSectionId: sectionId };
    return {
      title: title ?? undefined,
      units: cues
        .filter(({ kind }) => kind !== "title")
        .map(({ key: cueKey, blockId, startOffset, endOffset, text }) => ({
          text,
          documentSource: {
            ...place,
            cueSetChecksum: made.cues.setChecksum,
            cueKey,
            blockId,
            startOffset,
            endOffset,
          },
        })),
    };
  });
}

async function bookText(document: LibraryDocument): Promise<Section[] | undefined> {
  const book = await storedBook(document);
  return book?.chapters.map(({ cues: { body }, spineHref }) => {
    const { cues, contentChecksum } = ebookCueChapterSchema.parse(JSON.parse(new TextDecoder().decode(body)));
    // The first entry of the contents whose href begins with the chapter's file names the chapter,
    // so "ch1.xhtml#part2" also matches "ch1.xhtml". Without such an entry the chapter has no
    // title.
    return {
      title: book.toc.entries.find(({ href }) => href?.startsWith(spineHref))?.label,
      units: cues
        .filter(({ kind }) => kind !== "heading")
        .map(({ text, rangeCfi: cfi }) => ({
          text,
          ebookLocator: { kind: "epub" as const, contentChecksum, cfi },
        })),
    };
  });
}

/** Nothing for a material that is gone or has no text here. */
export async function readSource(
  context: LearnerContext,
  reference: ZavMaterialReference,
): Promise<Source | undefined> {
  const { type, id } = reference;
  const found = findMaterial[type](context, id);
  if (!found) return undefined;
  // The presence of "name" tells an episode from a library document. The book is loaded only when
  // documentText gives undefined; an empty list of sections does not lead there.
  const sections =
    "name" in found ? spokenText(found) : (documentText(context, found) ?? (await bookText(found)));
  // One section with text is enough. Empty sections beside it are kept, since removing them would
  // renumber the others.
  if (!sections?.some(({ units }) => units.length > 0)) return undefined;
  return {
    ref: zavReferenceSource(reference),
    material: toolMaterial(found),
    version: found.updatedAt,
    sections,
  };
}

/** The material as results of tools name it. */
export const toolMaterial = (material: Episode | LibraryDocument): ZavToolMaterial => ({
  type: "name" in material ? "episode" : "document",
  id: material.id,
  title: "name" in material ? material.name : material.title,
  language: material.language,
  href: materialHref(material),
});

/** Some units of a section in one piece, with the place where it begins. */
export function passageOf(source: Source, sectionIndex: number, from: number, to: number): ZavSourcePassage {
  // An index outside the source does not throw: the passage then has empty text and no place.
  const section = source.sections[sectionIndex];
  const units = section?.units.slice(from, to) ?? [];
  const { text: _, ...place } = units[0] ?? { text: "" };
  // The order of the spreads matters. The place brings the first unit's endTime, and the last
  // spread replaces it with that of the last unit, so timed text spans the whole run. A passage
  // from unit 12 of section 1 gets a ref that ends in "#1.12".
  return {
    ref: `${source.ref}#${sectionIndex}.${from}`,
    material: source.material,
    version: source.version,
    text: units.map(({ text }) => text).join(" "),
    ...(section?.title && { sectionTitle: section.title }),
    ...(source.material.type === "document" && { sectionIndex }),
    ...place,
    ...(place.startTime !== undefined && { endTime: units.at(-1)?.endTime }),
  };
}
