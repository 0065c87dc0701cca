import { subtitleAssetLanguage } from "./subtitle-languages";

type CachedTranslation = { text: string | null; language: string | null };

/** A translation at hand, if it is known to be in the wanted language. Subtitle files name theirs in their own way. */
export function cachedTranslationForLanguage(cached: CachedTranslation | null | undefined, code: string) {
  const language = cached?.language;
  if (!language || (language !== code && language !== subtitleAssetLanguage(code))) return null;
  return cached.text;
}
