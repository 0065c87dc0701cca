import {
  type EbookCue,
  type EbookProtectedMarker,
  type EbookTranslationChapter,
  type EbookTranslationPolicy,
  ebookTranslationPolicySchema,
} from "./ebook-records";
import { ebookChecksum } from "./ebook-text";

export type EbookTranslationPart = { text: string } | { marker: EbookProtectedMarker };

const markerStart = "⟦epub:";
const markerForm = /⟦epub:[^⟧]*⟧/g;

export async function translationPolicyChecksum(policy: EbookTranslationPolicy) {
  const { parameters, ...rest } = ebookTranslationPolicySchema.parse(policy);
  const sorted = Object.entries(parameters).sort(([one], [other]) => one.localeCompare(other, "en"));
  // A record in this order is what the checksum is taken of.
  return ebookChecksum(JSON.stringify({ ...rest, parameters: Object.fromEntries(sorted) }));
}

/** The translations of a chapter by cue, markers included. Each cue must have exactly one. */
export function readEbookTranslationEntries(
  cues: readonly Pick<EbookCue, "cueKey">[],
  translations: EbookTranslationChapter["translations"],
) {
  const keys = new Set(cues.map(({ cueKey }) => cueKey));
  if (keys.size !== cues.length || translations.length !== cues.length) {
    throw new Error("Translation cue count mismatch");
  }
  const texts = new Map<string, string>();
  for (const { cueKey, text } of translations) {
    if (!keys.has(cueKey) || texts.has(cueKey) || text.trim() === "") {
      throw new Error("Invalid or duplicate translation cue");
    }
    texts.set(cueKey, text);
  }
  return texts;
}

function markersOf({ cueKey, translationInput }: EbookCue) {
  const markers = new Map<string, EbookProtectedMarker>();
  for (const marker of translationInput?.markers ?? []) {
    if (markers.has(marker.token)) throw new Error("Duplicate protected EPUB marker");
    if (!marker.token.startsWith(`${markerStart}${cueKey}:`)) {
      throw new Error("Protected EPUB marker belongs to another cue");
    }
    markers.set(marker.token, marker);
  }
  return markers;
}

/** Cuts a translation at its markers. Every marker of the cue must stand in it once, with links nested properly. */
export function ebookTranslationParts(cue: EbookCue, translated: string): EbookTranslationPart[] {
  const markers = markersOf(cue);
  // A book about books may hold such signs itself: they are text.
  const literals = new Set(
    ((cue.translationInput?.text ?? cue.text).match(markerForm) ?? []).filter((token) => !markers.has(token)),
  );
  const parts: EbookTranslationPart[] = [];
  const seen = new Set<string>();
  const openLinks: string[] = [];
  let cursor = 0;
  for (const { 0: token, index } of translated.matchAll(markerForm)) {
    const marker = markers.get(token);
    if (!marker && literals.has(token)) {
      parts.push({ text: translated.slice(cursor, index + token.length) });
      cursor = index + token.length;
      continue;
    }
    if (!marker || seen.has(token)) throw new Error("Unknown or duplicate protected EPUB marker");
    if (marker.edge === "open") openLinks.push(marker.elementCfi);
    if (marker.edge === "close" && openLinks.pop() !== marker.elementCfi) {
      throw new Error("Unbalanced EPUB link markers");
    }
    if (index > cursor) parts.push({ text: translated.slice(cursor, index) });
    parts.push({ marker });
    seen.add(token);
    cursor = index + token.length;
  }
  if (openLinks.length > 0) throw new Error("Unbalanced EPUB link markers");
  if (seen.size < markers.size) throw new Error("Missing protected EPUB marker");
  if (cursor < translated.length) parts.push({ text: translated.slice(cursor) });
  for (const part of parts) {
    if (!("text" in part)) continue;
    const rest = part.text.replace(markerForm, (token) => (literals.has(token) ? "" : token));
    if (rest.includes(markerStart)) throw new Error("Malformed protected EPUB marker");
  }
  return parts;
}

export function validateEbookTranslations(
  cues: readonly EbookCue[],
  translations: EbookTranslationChapter["translations"],
) {
  const texts = readEbookTranslationEntries(cues, translations);
  for (const cue of cues) ebookTranslationParts(cue, texts.get(cue.cueKey) ?? "");
  return texts;
}
