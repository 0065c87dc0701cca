/*
 * Joins the routers of all areas into the single tree that the server answers from. The key a
 * router is mounted under becomes the first part of its procedures' paths, so `claimDailyCredits`
 * of the billing router is called as `billing.claimDailyCredits`. Renaming a key therefore breaks
 * every caller of that area, even if the router itself stays the same. A new router is out of
 * reach until it is both imported and given a key here; the two import routers share one module
 * but have a key each.
 */
import { billingRouter } from "./routers/billing";
import { chatSessionsRouter } from "./routers/chat-sessions";
import { clientSettingsRouter } from "./routers/client-settings";
import { collectionsRouter } from "./routers/collections";
import { dictionaryRouter } from "./routers/dictionary";
import { dictionaryAudioRouter } from "./routers/dictionary-audio";
import { documentsRouter } from "./routers/documents";
import { ebookAudioRouter } from "./routers/ebook-audio";
import { ebookBookmarksRouter } from "./routers/ebook-bookmarks";
import { episodePhrasesRouter } from "./routers/episode-phrases";
import { episodesRouter } from "./routers/episodes";
import { favoritesRouter } from "./routers/favorites";
import { filesRouter } from "./routers/files";
import { documentImportsRouter, episodeImportsRouter } from "./routers/imports";
import { libraryHistoryRouter } from "./routers/library-history";
import { onboardingRouter } from "./routers/onboarding";
import { recommendationsRouter } from "./routers/recommendations";
import { referralsRouter } from "./routers/referrals";
import { reviewRouter } from "./routers/review";
import { searchRouter } from "./routers/search";
import { sentencesRouter } from "./routers/sentences";
import { skillsRouter } from "./routers/skills";
import { statisticsRouter } from "./routers/statistics";
import { storageConnectionsRouter } from "./routers/storage-connections";
import { userRouter } from "./routers/user";
import { vocabularyRouter } from "./routers/vocabulary";
import { wordbooksRouter } from "./routers/wordbooks";
import { zavRouter } from "./routers/zav";
import { zavMemoryRouter } from "./routers/zav-memory";
import { router } from "./trpc";

/** One file for each of the server's routers. */
export const appRouter = router({
  billing: billingRouter,
  chatSessions: chatSessionsRouter,
  clientSettings: clientSettingsRouter,
  collections: collectionsRouter,
  dictionary: dictionaryRouter,
  dictionaryAudio: dictionaryAudioRouter,
  documentImports: documentImportsRouter,
  documents: documentsRouter,
  ebookAudio: ebookAudioRouter,
  ebookBookmarks: ebookBookmarksRouter,
  episodeImports: episodeImportsRouter,
  episodePhrases: episodePhrasesRouter,
  episodes: episodesRouter,
  favorites: favoritesRouter,
  files: filesRouter,
  libraryHistory: libraryHistoryRouter,
  onboarding: onboardingRouter,
  recommendations: recommendationsRouter,
  referrals: referralsRouter,
  review: reviewRouter,
  search: searchRouter,
  sentences: sentencesRouter,
  skills: skillsRouter,
  statistics: statisticsRouter,
  storageConnections: storageConnectionsRouter,
  user: userRouter,
  vocabulary: vocabularyRouter,
  wordbooks: wordbooksRouter,
  zav: zavRouter,
  zavMemory: zavMemoryRouter,
});

/**
 * Carries the inputs and outputs of all procedures as a type. Client code can import it with
 * `import type` and get checked calls without loading any server code, so a changed procedure
 * shows up as a type error at its callers.
 */
export type AppRouter = typeof appRouter;
