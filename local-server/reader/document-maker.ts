/*
 * Turns Markdown into the JSON records of a document, held in one map by object key. Sections come
 * first, each with its HTML, plain text and cues; from them follow the source set, the cue set and
 * one translation set for each fully translated language. Every set has its own folder, named by a
 * checksum of its contents, and a manifest that lists its section records. The checksums form a
 * chain: the cue checksum takes in that of the source, and a translation checksum that of the
 * cues, so the sets must be made in this order.
 */
import { createHash } from "node:crypto";
import { segmentsOf } from "../../src/model/text-segments";
import {
  type DocumentCue,
  type DocumentSourceSection,
  documentCueArtifactVersion,
  documentManifestVersion,
  documentSourceArtifactVersion,
  documentTextOffsetEncoding,
  documentTranslationArtifactVersion,
} from "../../src/reader/records/document-artifacts";
import { countLearningWords } from "../../src/study/activity/word-count";
import { textBlocksOf } from "./html-blocks";
import { type PictureAddress, sectionsOfMarkdown } from "./markdown-html";

export type DocumentText = {
  /** In the form "doc_" and letters or digits: the names of the stored records contain it. */
  documentId: string;
  markdown: string;
  language: string;
  pictureAddress?: PictureAddress;
  /** The translation of a sentence in one of `targetLanguages`, where there is one. */
  translate?: (sentence: string, targetLanguage: string) => string | undefined;
  targetLanguages?: string[];
};

/** One kind of record of a document: where its manifest lies, and the records of the sections. */
type RecordSet = {
  objectKey: string;
  /**
   * Covers the manifest's JSON as stored, whereas `setChecksum` covers the contents of the
   * sections and names the folder.
   */
  checksum: string;
  setChecksum: string;
  /** Object keys by section. */
  sectionKeys: Map<string, string>;
};

export type MadeDocument = {
  /** Every record as the object storage keeps it, by its key. */
  objects: Map<string, string>;
  wordCount: number;
  sections: { sectionId: string; title: string | null }[];
  source: RecordSet;
  cues: RecordSet;
  /** By target language; only languages in which every sentence has a translation. */
  translations: Map<string, RecordSet>;
};

/**
 * Stands in every manifest and in the folder of translations, so a new value moves the
 * translations to other keys but leaves the source and cue folders where they are.
 */
const processorVersion = "local-markdown-v1";
const sha256 = (text: string) => createHash("sha256").update(text).digest("hex");

const sentences = new Intl.Segmenter("en", { granularity: "sentence" });

/** The sentences of a block. A heading is one, whatever its punctuation. */
function cuesOfBlock(block: { isHeading: boolean; text: string }, blockId: string): DocumentCue[] {
  const { isHeading, text } = block;
  const pieces = isHeading ? [{ segment: text, index: 0 }] : [...segmentsOf(sentences, text)];
  return pieces.flatMap(({ segment, index }) => {
    const sentence = segment.trim();
    if (!sentence) return [];
    // Offsets count UTF-16 units from the start of the block, and the end is exclusive. With the
    // pieces "One. " at 0 and "Two." at 5, the cues span 0 to 4 and 5 to 9. White space in front
    // of a sentence moves its start along.
    const startOffset = index + segment.indexOf(sentence);
    // The key contains block and offset, so a sentence that occurs twice gets two keys and each
    // can carry its own translation.
    return {
      key: sha256(`${blockId}:${startOffset}:${sentence}`),
      blockId,
      kind: isHeading ? ("title" as const) : ("sentence" as const),
      text: sentence,
      startOffset,
      endOffset: startOffset + sentence.length,
    };
  });
}

type Section = { source: DocumentSourceSection; cues: DocumentCue[] };

const placeOf = ({ sectionId, orderIndex }: DocumentSourceSection) => ({ sectionId, orderIndex });

function readSection(documentId: string, orderIndex: number, title: string | null, html: string): Section {
  // The first section of "doc_ab1" becomes "sec_ab1n1". The prefix is cut by length and not
  // checked.
  const sectionId = `sec_${documentId.slice("doc_".length)}n${orderIndex + 1}`;
  const blocks = textBlocksOf(html);
  // Blank lines part the blocks here, but cue offsets refer to the single block and not to this
  // joined text.
  const contentText = blocks.map(({ text }) => text).join("\n\n");
  return {
    source: {
      version: documentSourceArtifactVersion,
      documentId,
      sectionId,
      orderIndex,
      title,
      pageStart: null,
      pageEnd: null,
      sourceLocator: null,
      sourceChecksum: sha256(html),
      contentHtml: html,
      contentText,
    },
    cues: blocks.flatMap((block, index) => cuesOfBlock(block, `${sectionId}-b${index + 1}`)),
  };
}

/** The translated records of one section, or nothing when a sentence lacks its translation. */
function translateSection({ cues }: Section, translate: (sentence: string) => string | undefined) {
  const cueTranslations: Record<string, string> = {};
  const blocks = new Map<string, string[]>();
  for (const { key, blockId, text } of cues) {
    const translation = translate(text);
    // An empty translation counts as missing, and one gap gives up the whole section.
    if (!translation) return undefined;
    cueTranslations[key] = translation;
    blocks.set(blockId, [...(blocks.get(blockId) ?? []), translation]);
  }
  // Sentences are joined with nothing between them, so any space that the target language needs
  // must come with the translations.
  const blockTranslations = Object.fromEntries([...blocks].map(([id, texts]) => [id, texts.join("")]));
  return { cueTranslations, blockTranslations };
}

/** Keeps the records of the sections and the manifest that names them. */
function storeSet(
  objects: Map<string, string>,
  folder: string,
  manifest: object,
  records: { sectionId: string; orderIndex: number; cueCount?: number; record: object }[],
) {
  // The checksum is taken from the very string that is stored, so it can be compared with the
  // bytes of the record.
  const store = (name: string, record: object) => {
    const body = JSON.stringify(record);
    objects.set(`${folder}/${name}`, body);
    return { objectKey: `${folder}/${name}`, checksum: sha256(body) };
  };
  // Section records are stored before the manifest, which needs their keys and checksums. Whatever
  // else an entry holds, such as `cueCount`, passes into the manifest.
  const sections = records.map(({ record, ...entry }) => ({
    ...entry,
    ...store(`sections/${entry.orderIndex}-${entry.sectionId}.json`, record),
  }));
  return {
    ...store("manifest.v2.json", {
      version: documentManifestVersion,
      processorVersion,
      ...manifest,
      sections,
    }),
    sectionKeys: new Map(sections.map(({ sectionId, objectKey }) => [sectionId, objectKey])),
  };
}

/** Makes all that the app reads of a text document out of its Markdown. */
export function makeDocument(text: DocumentText): MadeDocument {
  // Without `pictureAddress` no picture gets an address, and its alternative text stands in its
  // place.
  const { documentId, markdown, language, pictureAddress = () => undefined } = text;
  const objects = new Map<string, string>();
  const folder = `document-derived/${documentId}`;
  const sections = sectionsOfMarkdown(markdown, pictureAddress).map(({ title, html }, index) =>
    readSection(documentId, index, title, html),
  );
  const sectionCount = sections.length;
  const cueCount = sections.reduce((sum, { cues }) => sum + cues.length, 0);
  // The line feed keeps the last word of a section apart from the first of the next.
  const wordCount = countLearningWords(sections.map(({ source }) => source.contentText).join("\n"));

  // Covers the whole records, ids and titles included, so any change to them leads to a new
  // folder.
  const sourceSetChecksum = sha256(JSON.stringify(sections.map(({ source }) => source)));
  const source = storeSet(
    objects,
    `${folder}/source/${sourceSetChecksum}`,
    { documentId, sourceSetChecksum, wordCount, sectionCount },
    sections.map(({ source }) => ({ ...placeOf(source), record: source })),
  );

  const cueSetChecksum = sha256(sourceSetChecksum + JSON.stringify(sections.map(({ cues }) => cues)));
  const cueSet = { sourceSetChecksum, cueSetChecksum, offsetEncoding: documentTextOffsetEncoding };
  const cues = storeSet(
    objects,
    `${folder}/cues/${cueSetChecksum}`,
    { documentId, sourceLanguage: language, ...cueSet, sectionCount, cueCount },
    sections.map(({ source, cues }) => {
      const { sourceChecksum } = source;
      const record = { documentId, ...placeOf(source), sourceChecksum, ...cueSet, cues };
      return {
        ...placeOf(source),
        cueCount: cues.length,
        record: { version: documentCueArtifactVersion, ...record },
      };
    }),
  );

  const translations = new Map<string, RecordSet>();
  for (const targetLanguage of text.targetLanguages ?? []) {
    const translated = sections.flatMap((section) => {
      // Without a `translate` function, every section that has cues fails here; one without cues
      // passes with empty records.
      const texts = translateSection(section, (sentence) => text.translate?.(sentence, targetLanguage));
      return texts ? { place: placeOf(section.source), cueCount: section.cues.length, texts } : [];
    });
    // Sections with a gap were left out above, so a shorter list means an incomplete language, of
    // which nothing is stored.
    if (translated.length < sectionCount) continue;
    // Takes in the cue checksum and the language, so equal translations of other cues or for
    // another language get a checksum of their own.
    const setChecksum = sha256(cueSetChecksum + targetLanguage + JSON.stringify(translated));
    const set = { documentId, sourceCueSetChecksum: cueSetChecksum, targetLanguage };
    const stored = storeSet(
      objects,
      `${folder}/translations/${cueSetChecksum}/${targetLanguage}/${processorVersion}/${setChecksum}`,
      { ...set, translationSetChecksum: setChecksum, modelName: null, sectionCount, cueCount },
      translated.map(({ place, cueCount, texts }) => ({
        ...place,
        cueCount,
        record: { version: documentTranslationArtifactVersion, ...set, ...place, ...texts },
      })),
    );
    translations.set(targetLanguage, { ...stored, setChecksum });
  }

  return {
    objects,
    wordCount,
    translations,
    sections: sections.map(({ source: { sectionId, title } }) => ({ sectionId, title })),
    source: { ...source, setChecksum: sourceSetChecksum },
    cues: { ...cues, setChecksum: cueSetChecksum },
  };
}
