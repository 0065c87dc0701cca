/**
 * Keys of the server-state cache. A prefix selects every key behind it for a refresh, so the order of the parts decides
 * which lists a change reaches.
 */
export const mobileQueryKeys = {
  home: ["mobile", "home"],
  imports: ["mobile", "imports"],
  learn: ["mobile", "learn"],
  mine: ["mobile", "mine"],
  /** Prefix of the queues of all study sessions. */
  review: ["mobile", "review"],
  wordbookSettings: ["mobile", "wordbook-settings"],
  managedContent: (search: string, type = "all") => ["mobile", "managed-content", search, type],
  library: (filter: string, level: string, language: string) => [
    "mobile",
    "library",
    filter,
    level,
    language,
  ],
  librarySearch: (
    filter: string,
    level: string,
    language: string,
    search: string,
    tags: readonly string[] = [],
    contentType = "all",
  ) => [...mobileQueryKeys.library(filter, level, language), search, tags, contentType],
  notes: (itemType: string, search: string, filters: object) => [
    "mobile",
    "notes",
    itemType,
    search,
    filters,
  ],
  noteDetail: (itemType: string, id: string | undefined) => ["mobile", "note-detail", itemType, id],
  reader: (documentId: string | undefined, targetLanguage: string | undefined) => [
    "mobile",
    "reader",
    documentId ?? "missing",
    targetLanguage ?? "source",
  ],
  wordbookEntries: (
    wordbookKey: string | undefined,
    sort: string,
    learningStatuses: readonly string[],
    targetLanguage?: string,
  ) => [
    "mobile",
    "wordbook-entries",
    wordbookKey,
    sort,
    learningStatuses,
    ...(targetLanguage ? [targetLanguage] : []),
  ],
} as const;

export const mobileLearningPreferencesKey = ["mobile", "learning-preferences"] as const;

/** How long a screen's data counts as fresh, in milliseconds. */
export const mobileStaleTime = 60_000;
