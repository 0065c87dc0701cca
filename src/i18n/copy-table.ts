/** One text in the languages other than Chinese. A language without a text is served by English. */
export type CopyRow = { en: string; ja?: string; ko?: string; de?: string; hi?: string };

/** Keyed by the whole Chinese text as the screens write it. */
export type CopyTable = Readonly<Record<string, CopyRow>>;
