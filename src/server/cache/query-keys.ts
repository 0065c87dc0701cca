const key = <Family extends string, Parts extends readonly unknown[]>(family: Family, ...parts: Parts) =>
  ["mobile", family, ...parts] as const;

/** Unknown while the session or the route has not told it. */
type Id = string | undefined;

/**
 * Keys of the server-state cache. A prefix selects every key behind it for a refresh, so the order of the parts decides
 * which lists a change reaches.
 */
export const mobileQueryKeys = {
  clientSettings: key("client-settings"),
  dictionaryCard: key("dictionary-card"),
  ebookBookmarks: key("ebook-bookmarks"),
  home: key("home"),
  imports: key("imports"),
  learn: key("learn"),
  learningCard: key("learning-card"),
  mine: key("mine"),
  /** Prefix of the queues of all study sessions. */
  review: key("review"),
  vocabularyIndex: key("vocabulary-index"),
  wordbookSettings: key("wordbook-settings"),
  activeDictionary: (query: string, targetLanguage: string, userId: string | null) =>
    key("active-dictionary", query, targetLanguage, userId),
  calendar: (month: string, timeZone: string, today: string) => key("calendar", month, timeZone, today),
  collection: (id: Id) => key("collections", "detail", id),
  collectionCandidates: (request: Readonly<Record<string, unknown>>, userId: Id) =>
    key("collections", "candidates", request, userId),
  collectionItems: (request: Readonly<Record<string, unknown>>, userId: Id) =>
    key("collections", "items", request, userId),
  collectionMetadata: (id: string, userId: Id) => key("collections", "metadata", id, userId),
  collectionPage: (request: Readonly<Record<string, unknown>>, userId: Id) =>
    key("collections", "page", request, userId),
  collections: (scope: string) => key("collections", scope),
  /** The panels of the connected services lie behind it, so that one refresh reaches all. */
  connections: (userId: Id, ...panel: readonly unknown[]) => key("connections", userId, ...panel),
  /** Behind `mobileCreditKey`. */
  credits: (
    figure: "daily-claim" | "history" | "import-quotes" | "membership" | "operation" | "rates" | "wallet",
    ...parts: readonly unknown[]
  ) => key("billing", "credits", figure, ...parts),
  dictionaryEntry: (word: string, targetLanguage: string) =>
    key("dictionary", "lookup", word, targetLanguage),
  dictionaryIndex: (...choice: readonly unknown[]) => key("dictionary", "browse", ...choice),
  /** What the dictionary screen finds, entries written for the learner included. */
  dictionarySearch: (query: string, targetLanguage: string, userId: string | null) =>
    key("dictionary", "lookup", query, targetLanguage, userId),
  ebookAudio: (userId: string, documentId: string, checksum: string) =>
    key("ebook-audio", userId, documentId, checksum),
  favoritesPage: (type: string, page: number, userId: Id, search: string, tags: readonly string[]) =>
    key("favorites", type, page, userId, search, ...(tags.length > 0 ? [tags] : [])),
  /** Behind "notes", so that a saved word refreshes it. */
  episodeNoteCounts: (userId: Id, episodeId: string) => key("notes", "episode-counts", userId, episodeId),
  episodeNotes: (userId: Id, episodeId: string, ...list: readonly unknown[]) =>
    key("notes", "episode", userId, episodeId, ...list),
  driveFiles: (userId: Id, ...place: readonly unknown[]) =>
    key("storage-connections", userId, "baidu", "files", ...place),
  fsrsStatistics: (userId: Id, days: number) => key("fsrs-statistics", userId, days),
  generatedAnalysis: (userId: Id, sentence: string, targetLanguage: string) =>
    key("generated-analysis", userId, sentence, targetLanguage),
  /** Outside of "lookup", which every saved word invalidates: the learner would pay again. */
  generatedContext: (...selection: readonly unknown[]) => key("generated-context", ...selection),
  loginMethods: (userId: Id) => key("login-methods", userId),
  lookup: (...selection: readonly unknown[]) => key("lookup", ...selection),
  managedContent: (search: string, type = "all") => key("managed-content", search, type),
  materialMembership: (material: Readonly<{ kind: string; id: string }>, userId: Id) =>
    key("material-memberships", material, userId),
  materialSearchPage: (userId: Id, ...search: readonly unknown[]) =>
    key("material-search", userId, ...search),
  library: (filter: string, level: string, language: string) => key("library", filter, level, language),
  librarySearch: (
    filter: string,
    level: string,
    language: string,
    search: string,
    tags: readonly string[] = [],
    contentType = "all",
  ) => [...mobileQueryKeys.library(filter, level, language), search, tags, contentType],
  notes: (itemType: string, search: string, filters: object) => key("notes", itemType, search, filters),
  noteDetail: (itemType: string, id: Id) => key("note-detail", itemType, id),
  noteRelatedExamples: (userId: Id, id: string) => key("note-related-examples", userId, id),
  noteSources: (itemType: string, id: string, userId: Id) => key("note-sources", itemType, id, userId),
  noteSourceTitle: (documentId: string | null | undefined, userId: Id) =>
    key("note-source-title", documentId, userId),
  noteStatusCounts: (userId: Id, type: string, text: string) =>
    key("notes", "status-counts", userId, type, text),
  /** Behind it lies each copy that is open. */
  offlineDownloads: (ownerId: Id) => key("offline-downloads", ownerId),
  offlineDownload: (ownerId: Id, kind: string, id: Id) => key("offline-downloads", ownerId, kind, id),
  passwordMode: (userId: Id) => key("password-mode", userId),
  onboarding: (userId: string) => key("onboarding", userId),
  onboardingWordbooks: (userId: string) => key("onboarding-wordbooks", userId),
  pendingReaderProgress: (ownerId: Id, documentId: Id, screen: string) =>
    key("pending-reader-progress", ownerId, documentId, screen),
  /** The episode comes first, so that its records can be named without their owner. */
  playback: (episodeId: Id, ownerId: Id) => key("playback", episodeId ?? "missing", ownerId ?? "anonymous"),
  playbackCues: (ownerId: Id, episodeId: Id, ...file: readonly unknown[]) =>
    key("playback-cues", ownerId, episodeId, ...file),
  playbackNotes: (ownerId: Id, episodeId: Id) => key("playback-notes", ownerId, episodeId),
  playbackSignedEpisode: (ownerId: Id, episodeId: Id) => key("playback-signed-episode", ownerId, episodeId),
  reader: (documentId: Id, targetLanguage: Id) =>
    key("reader", documentId ?? "missing", targetLanguage ?? "source"),
  readerArtifacts: (ownerId: Id, documentId: Id, targetLanguage: Id) =>
    key("reader-artifacts", ownerId, documentId, targetLanguage),
  readerDocument: (ownerId: Id, documentId: Id) => key("reader-document", ownerId, documentId),
  readerManifest: (ownerId: Id, documentId: Id, targetLanguage: Id) =>
    key("reader-manifest", ownerId, documentId, targetLanguage),
  referrals: (userId: Id, ...page: readonly number[]) => key("referrals", userId, ...page),
  readingHighlights: (userId: string, revision: number, passageId: string) =>
    key("reading-highlights", userId, revision, passageId),
  sentenceAnalysis: (userId: Id, sentence: string, targetLanguage: string) =>
    key("sentence-analysis", userId, sentence, targetLanguage),
  statistics: (range: string, timeZone: string, today: string) => key("statistics", range, timeZone, today),
  studyPlan: (userId: Id) => key("study-plan", userId),
  studySetup: (userId: Id) => key("fsrs-setup", userId),
  /** Everything behind this key is read anew after each change of the learner's notes. */
  subtitleHighlights: (userId: Id, ...kind: readonly unknown[]) =>
    key("subtitle-highlights", userId, ...kind),
  wordbookEntries: (
    wordbookKey: Id,
    sort: string,
    learningStatuses: readonly string[],
    targetLanguage?: string,
  ) =>
    key("wordbook-entries", wordbookKey, sort, learningStatuses, ...(targetLanguage ? [targetLanguage] : [])),
  wordbookSelection: (userId: Id) => key("fsrs-book", userId),
  /** Of the assistant. */
  zav: (
    list:
      | "bookmarks"
      | "conversation-references"
      | "history"
      | "notebook-source"
      | "reference-materials"
      | "starter-history"
      | "starter-profile"
      | "voice",
    ...parts: readonly unknown[]
  ) => key("zav", list, ...parts),
} as const;

/** Every list of earlier conversations lies below this key. */
export const mobileZavHistoryKey = mobileQueryKeys.zav("history");

/** Outside of "mobile": a refresh of everything that the learner's notes touch leaves these alone. */
export const zavQueryKeys = {
  models: ["zav", "models"],
  memory: (userId: Id, ...parts: readonly unknown[]) => ["zav-memory", userId, ...parts] as const,
  baiduImports: (userId: Id, card: Readonly<{ messageId: string; toolCallId: string }>) =>
    ["zav-baidu-card-imports", userId, card] as const,
} as const;

export const mobileLearningPreferencesKey = key("learning-preferences");

/** Names the current session, whichever account it is: the session service removes it at every change of account. */
export const onboardingSessionKey = key("onboarding-session");

/** Every credit figure lies below this key: after work that may have been charged, invalidate it. */
export const mobileCreditKey = key("billing", "credits");

type KeyOf<Entry> = Entry extends (...parts: never[]) => infer Key ? Key : Entry;
type KnownKey =
  | KeyOf<(typeof mobileQueryKeys)[keyof typeof mobileQueryKeys]>
  | typeof mobileLearningPreferencesKey
  | typeof onboardingSessionKey
  | typeof mobileCreditKey;
/** The kinds of cached records: what stands behind "mobile" in the keys of the table. */
export type MobileFamily = Extract<KnownKey, readonly ["mobile", string, ...unknown[]]>[1];

/** Selects all keys that begin with these parts. */
export const mobileFamilyKey = (family: MobileFamily, ...parts: readonly string[]) => key(family, ...parts);

/** How long a screen's data counts as fresh, in milliseconds. */
export const mobileStaleTime = 60_000;
