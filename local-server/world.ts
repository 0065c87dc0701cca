import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import path from "node:path";
import { deserialize, serialize } from "node:v8";
import type { Signing } from "./http/signed-urls";
import { seedAccountDeletions } from "./records/account-deletions";
import { type SignInTables, seedAccounts } from "./records/accounts";
import { seedActivity } from "./records/activity";
import { seedAiTexts } from "./records/ai-texts";
import { type Catalogue, seedCatalogue } from "./records/catalogue";
import { seedClientSettings } from "./records/client-settings";
import { seedCollections } from "./records/collections";
import { seedConnections } from "./records/connections";
import { seedCredits } from "./records/credits";
import { seedEbookBookmarks } from "./records/ebook-bookmarks";
import { seedFavorites } from "./records/favorites";
import { seedImports } from "./records/imports";
import { newLearnerPreferences, seedLearningPreferences } from "./records/learning-preferences";
import { seedNarrations } from "./records/narrations";
import { seedNotes } from "./records/notes";
import { seedOnboarding } from "./records/onboarding";
import { seedOwnMaterial } from "./records/own-material";
import { seedProgress } from "./records/progress";
import { seedReferrals } from "./records/referrals";
import { seedReview } from "./records/review";
import { seedConversations } from "./records/sample-conversations";
import { seedVerificationCodes } from "./records/verification-codes";
import { seedWordbookChoices } from "./records/wordbook-choices";
import { seedZavMemory } from "./records/zav-memory";

/** What every subject's seed may build on. */
export type SeedContext = { now: number; catalogue: Catalogue };

/** One line a subject: its records appear in the world under the same name. */
const subjects = {
  accountDeletions: seedAccountDeletions,
  activity: seedActivity,
  aiTexts: seedAiTexts,
  clientSettings: seedClientSettings,
  collections: seedCollections,
  connections: seedConnections,
  conversations: seedConversations,
  credits: seedCredits,
  ebookBookmarks: seedEbookBookmarks,
  favorites: seedFavorites,
  imports: seedImports,
  learningPreferences: seedLearningPreferences,
  narrations: seedNarrations,
  notes: seedNotes,
  onboarding: seedOnboarding,
  ownMaterial: seedOwnMaterial,
  progress: seedProgress,
  referrals: seedReferrals,
  review: seedReview,
  verificationCodes: seedVerificationCodes,
  wordbookChoices: seedWordbookChoices,
  zavMemory: seedZavMemory,
};

/** Raise it when records change their shape: a saved world of another edition is dropped. */
const edition = 5;

type Subjects = { [Name in keyof typeof subjects]: ReturnType<(typeof subjects)[Name]> };
export type World = Subjects & {
  edition: number;
  name: string;
  signIn: SignInTables;
  /** Public material. It is made anew at each start, because it follows the files in the material folder. */
  catalogue: Catalogue;
  /** Milliseconds that this world's clock is ahead of the machine's. */
  clockOffset: number;
  signing: Signing;
};

/** Every world is the default one with something changed. */
const changes = {
  default: () => {},
  /** Accounts that have done nothing yet, and nothing to find. */
  empty: (world) => {
    world.catalogue = { episodes: [], documents: [] };
    world.collections = [];
    world.ownMaterial = { episodes: [], documents: [] };
    Object.assign(world, { activity: {}, favorites: {}, notes: {}, progress: {}, review: {}, zavMemory: {} });
    world.conversations = { sessions: [], runs: [], attachments: [] };
    world.imports = { uploads: [], tasks: [], cards: [] };
  },
  /** The first account has just signed up. */
  "new-learner": (world) => {
    for (const records of [
      world.activity,
      world.favorites,
      world.notes,
      world.progress,
      world.review,
      world.wordbookChoices,
      world.zavMemory,
    ])
      delete records.usr_learner;
    world.learningPreferences.usr_learner = newLearnerPreferences();
    world.collections = world.collections.filter(({ ownerId }) => ownerId === null);
    world.ownMaterial = { episodes: [], documents: [] };
    world.imports = { uploads: [], tasks: [], cards: [] };
    world.conversations = { sessions: [], runs: [], attachments: [] };
  },
} satisfies Record<string, (world: World) => void>;

type WorldName = keyof typeof changes;
const isWorldName = (name: string): name is WorldName => Object.hasOwn(changes, name);

export async function createWorld(name = "default"): Promise<World> {
  if (!isWorldName(name))
    throw new Error(`No world is called "${name}". There are: ${Object.keys(changes).join(", ")}.`);
  const now = Date.now();
  const context: SeedContext = { now, catalogue: seedCatalogue(now) };
  const records = Object.entries<(context: SeedContext) => unknown>(subjects).map(([subject, seed]) => [
    subject,
    seed(context),
  ]);
  const world: World = {
    ...(Object.fromEntries(records) as Subjects),
    edition,
    name,
    signIn: await seedAccounts(now),
    catalogue: context.catalogue,
    clockOffset: 0,
    signing: { seconds: 3600, generation: 0 },
  };
  changes[name](world);
  return world;
}

/** Puts another world in place; the sign-in library holds on to its tables, so that object stays the same. */
export function replaceWorld(world: World, next: World) {
  const { signIn } = world;
  Object.assign(world, next, { signIn: Object.assign(signIn, next.signIn) });
}

export async function loadWorld(file: string): Promise<World | undefined> {
  if (!existsSync(file)) return undefined;
  const saved = deserialize(readFileSync(file)) as Omit<World, "catalogue">;
  if (saved.edition !== edition) return undefined;
  // A world saved before a subject existed gets that subject's first records.
  return { ...(await createWorld(saved.name)), ...saved };
}

export function saveWorld(file: string, { catalogue: _, ...world }: World) {
  mkdirSync(path.dirname(file), { recursive: true });
  const unfinished = `${file}.tmp`;
  writeFileSync(unfinished, serialize(world));
  renameSync(unfinished, file);
}
