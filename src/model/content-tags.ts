/*
 * Defines the one tag vocabulary and the rules for lists drawn from it. Each list operation goes
 * through `normalizeContentTags`, which refuses unknown tags and returns distinct ones in the
 * order of `contentTags`. Learner interests and item assignments share vocabulary and toggling;
 * the assignment functions add the limit on top. The zod schemas wrap the same functions, so
 * parsing and direct calls agree on what a valid list is.
 */
import { z } from "zod";

/** In canonical order: every normalised list of tags comes out in it. */
export const contentTags = [
  "technology",
  "business",
  "science",
  "culture",
  "travel",
  "daily-life",
  "education",
  "history",
  "health",
  "productivity",
  "ai",
  "startup",
  "finance",
  "society",
  "politics",
  "sports",
  "entertainment",
  "food",
  "arts",
  "nature",
  "psychology",
  "career",
  "gaming",
  "relationships",
  "language-learning",
  "personal-growth",
  "philosophy",
  "literature",
  "film-tv",
  "music",
  "news",
  "podcast",
  "vlog",
  "documentary",
  "conversation",
  "talk",
  "audiobook",
  "tutorial",
  "story",
] as const;
export type ContentTag = (typeof contentTags)[number];

export const contentInterestTags = contentTags;
export const contentTagTaxonomyVersion = "unified-tags-v1";
/** The most tags one item or collection may carry. A learner's interests have no limit. */
export const contentTagAssignmentLimit = 5;

/**
 * Typed by `ContentTag`, so a tag added to the list without a label here fails to compile.
 */
export const contentInterestLabels: Record<ContentTag, string> = {
  technology: "科技",
  business: "商业",
  science: "科学",
  culture: "文化",
  travel: "旅行",
  "daily-life": "日常生活",
  education: "教育",
  history: "历史",
  health: "健康",
  productivity: "效率",
  ai: "AI",
  startup: "创业",
  finance: "金融",
  society: "社会",
  politics: "政治",
  sports: "体育",
  entertainment: "娱乐",
  food: "美食",
  arts: "艺术",
  nature: "自然",
  psychology: "心理学",
  career: "职业发展",
  gaming: "游戏",
  relationships: "人际关系",
  "language-learning": "语言学习",
  "personal-growth": "个人成长",
  philosophy: "哲学",
  literature: "文学",
  "film-tv": "影视",
  music: "音乐",
  news: "新闻",
  podcast: "播客",
  vlog: "视频博客",
  documentary: "纪录片",
  conversation: "对话与访谈",
  talk: "讲座与演讲",
  audiobook: "有声书",
  tutorial: "教程",
  story: "故事",
};

export const contentTagEnglishLabels: Record<ContentTag, string> = {
  technology: "Technology",
  business: "Business",
  science: "Science",
  culture: "Culture",
  travel: "Travel",
  "daily-life": "Daily life",
  education: "Education",
  history: "History",
  health: "Health",
  productivity: "Productivity",
  ai: "AI",
  startup: "Startup",
  finance: "Finance",
  society: "Society",
  politics: "Politics",
  sports: "Sports",
  entertainment: "Entertainment",
  food: "Food",
  arts: "Arts",
  nature: "Nature",
  psychology: "Psychology",
  career: "Career",
  gaming: "Gaming",
  relationships: "Relationships",
  "language-learning": "Language learning",
  "personal-growth": "Personal growth",
  philosophy: "Philosophy",
  literature: "Literature",
  "film-tv": "Film & TV",
  music: "Music",
  news: "News",
  podcast: "Podcast",
  vlog: "Vlog",
  documentary: "Documentary",
  conversation: "Conversation & Interview",
  talk: "Lecture & Speech",
  audiobook: "Audiobook",
  tutorial: "Tutorial",
  story: "Story",
};

/**
 * Typed as a set of `unknown` so that `isContentTag` can ask about any value without a cast.
 */
const knownTags: ReadonlySet<unknown> = new Set(contentTags);

export const isContentTag = (value: unknown): value is ContentTag => knownTags.has(value);

/** The distinct tags in canonical order. A stray value is an error: who reads old records filters them first. */
export function normalizeContentTags(tags: readonly string[]): ContentTag[] {
  // The whole input is checked before anything is built, so one stray value fails the call.
  for (const tag of tags) if (!isContentTag(tag)) throw new Error(`Unknown content tag: ${tag}`);
  const chosen = new Set(tags);
  // Filtering the vocabulary rather than the input gives both order and distinctness: talk, ai,
  // talk becomes ai, talk.
  return contentTags.filter((tag) => chosen.has(tag));
}
export const normalizeContentInterestTags = normalizeContentTags;

/**
 * An unknown `tag` is never among the chosen ones, so it reaches the second normalising and throws
 * there.
 */
export function toggleContentInterestTag(tags: readonly string[], tag: string): ContentTag[] {
  const chosen = normalizeContentTags(tags);
  return chosen.some((other) => other === tag)
    ? chosen.filter((other) => other !== tag)
    : normalizeContentTags([...chosen, tag]);
}

/** Like a learner's interests, but nothing is added beyond the limit. */
export function toggleContentTagAssignment(tags: readonly string[], tag: string): ContentTag[] {
  // Taking a tag off is never blocked, even from a list above the limit: seven tags become six.
  return isContentTagAssignmentOptionDisabled(tags, tag)
    ? normalizeContentTags(tags)
    : toggleContentInterestTag(tags, tag);
}

export function isContentTagAssignmentOptionDisabled(tags: readonly string[], tag: string): boolean {
  const chosen = normalizeContentTags(tags);
  // Counts distinct tags, so repeats in the input do not use up places. A tag already chosen stays
  // enabled, or a full list could not be changed.
  return chosen.length >= contentTagAssignmentLimit && !chosen.some((other) => other === tag);
}

/**
 * Gives an empty list or a single entry with the distinct count. Unknown tags are no issue entry;
 * they throw.
 */
export function getContentTagAssignmentIssues(tags: readonly string[]) {
  const actual = normalizeContentTags(tags).length;
  return actual > contentTagAssignmentLimit ? [{ actual, maximum: contentTagAssignmentLimit }] : [];
}

export const isValidContentTagAssignment = (tags: readonly string[]) =>
  getContentTagAssignmentIssues(tags).length === 0;

export const contentTagSchema = z.enum(contentTags);
export const contentInterestTagSchema = contentTagSchema;

/**
 * The enum rejects stray values before the transform runs, so bad input ends as a zod issue rather
 * than as the error thrown while normalising.
 */
export const contentTagListSchema = z.array(contentTagSchema).transform(normalizeContentTags);
export const contentInterestTagListSchema = contentTagListSchema;

/**
 * Refined after the transform, so the limit applies to distinct tags: ten entries naming five tags
 * pass.
 */
export const contentTagAssignmentSchema = contentTagListSchema.refine(isValidContentTagAssignment, {
  message: `Select at most ${contentTagAssignmentLimit} tags`,
});

/** Fills what the existing tags leave free, in the order of the proposal. */
export function mergeContentTagAssignments(existing: readonly string[], proposed: readonly string[]) {
  // Throws when the existing tags are unknown or already above the limit; they are not cut down to
  // fit.
  const merged = new Set<string>(contentTagAssignmentSchema.parse(existing));
  // Called only for its error: the loop may stop early, and a stray tag behind that point would go
  // unnoticed.
  normalizeContentTags(proposed);
  for (const tag of proposed) {
    if (merged.size >= contentTagAssignmentLimit) break;
    // A tag that is already in the set does not make it grow, so repeats cost no place.
    merged.add(tag);
  }
  return normalizeContentTags([...merged]);
}

/** The required tags within the limit; those already chosen keep their place before new ones. */
export function reconcileContentTagAssignment(current: readonly string[], required: readonly string[]) {
  const wanted = normalizeContentTags(required);
  let chosen = normalizeContentTags(current).filter((tag) => wanted.includes(tag));
  // The check for chosen tags is needed because toggling one would remove it. Once five are
  // chosen, toggling adds nothing more, so further required tags are left out.
  for (const tag of wanted) if (!chosen.includes(tag)) chosen = toggleContentTagAssignment(chosen, tag);
  return chosen;
}
