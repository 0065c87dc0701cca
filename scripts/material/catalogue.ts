import type { Line } from "./parallel-text";
import type { Reading } from "./speech";

const author = "Brimvex Originals";

export type Entry = {
  id: string;
  /** Names the text and every file that is made from it. */
  slug: string;
  title: string;
  titleTranslation: string;
  description: string;
  author: string;
  level: "A1" | "A2" | "B1" | "B2" | "C1" | "C2";
  /** At most five ids of the content tags. */
  tags: string[];
};

const byName = (line: Line) => (line.mark === "ben" ? "alan" : "clara");

export const episodes: (Entry & { type: "video" | "audio"; subtitle: string; reading: Reading })[] = [
  {
    id: "5b0c7a52-1e0f-4c39-9b51-6f0d2a7e4c11",
    slug: "island-bus",
    type: "video",
    title: "The Island with One Bus",
    titleTranslation: "只有一辆公交车的小岛",
    subtitle: "A day on the road with Moira Kerr",
    description:
      "Bread, schoolchildren, medicine and gossip: on a small island, everything travels on Moira's bus. We ride along from sunrise until the lighthouse comes on.",
    author,
    level: "B1",
    tags: ["travel", "daily-life", "nature", "documentary", "story"],
    reading: { voiceOf: () => "clara", pace: 90, pause: 0.55, paragraphPause: 1.5 },
  },
  {
    id: "c2f4e8d1-73ab-4f6e-8d0c-1b9a5e3f7d22",
    slug: "soup-next-door",
    type: "audio",
    title: "The Soup Next Door",
    titleTranslation: "隔壁的汤",
    subtitle: "A short story in easy English",
    description:
      "Somebody who can only make toast, a neighbour with a pot that is always too full, and a year of Thursdays.",
    author,
    level: "A2",
    tags: ["daily-life", "food", "relationships", "story"],
    reading: { voiceOf: () => "clara", pace: 86, pause: 0.6, paragraphPause: 1.1 },
  },
  {
    id: "9e61d3b7-0c58-4a27-b4f3-d85c7a10e933",
    slug: "wrong-suitcase",
    type: "audio",
    title: "The Wrong Suitcase",
    titleTranslation: "拿错的行李箱",
    subtitle: "A phone call between two strangers",
    description:
      "Two black suitcases, eleven bow ties, one very old tooth, and three and a half hours until the concert.",
    author,
    level: "B1",
    tags: ["travel", "daily-life", "podcast", "conversation"],
    reading: { voiceOf: byName, pace: 95, pause: 0.4, paragraphPause: 0.7 },
  },
  {
    id: "3d87f0ac-b519-4e62-a7c8-40e2b6d95f44",
    slug: "getting-lost",
    type: "audio",
    title: "In Praise of Getting Lost",
    titleTranslation: "迷路的好处",
    subtitle: "A short talk about maps, mistakes and a parrot",
    description:
      "What a dead phone in a strange city can teach us about finding our way, and about learning anything at all.",
    author,
    level: "B2",
    tags: ["travel", "psychology", "personal-growth", "podcast", "talk"],
    reading: { voiceOf: () => "alan", pace: 90, pause: 0.5, paragraphPause: 1.1 },
  },
];

export const documents: (Entry & { type: "article" | "pasted_text"; format: "md" })[] = [
  {
    id: "71c9a4e6-5d28-4b83-9f16-a3e07b5c8d55",
    slug: "own-noon",
    type: "article",
    format: "md",
    title: "When Every Town Had Its Own Noon",
    titleTranslation: "每座城镇都有自己的正午",
    description:
      "Before the railways, clocks followed the sun, and Bristol was ten minutes behind London. How one time for everybody was made, and who refused it.",
    author,
    level: "B2",
    tags: ["technology", "travel", "history", "society"],
  },
  {
    id: "e84b06d3-2f97-4c15-8a60-5c91d7f3ab66",
    slug: "afraid-of-the-phone",
    type: "pasted_text",
    format: "md",
    title: "How I Stopped Being Afraid of the Phone",
    titleTranslation: "我是怎样不再害怕电话的",
    description: "A toothache, a dentist without a website, and one phone call a week.",
    author,
    level: "B1",
    tags: ["daily-life", "language-learning", "personal-growth"],
  },
];

export const books: (Entry & { coverTitle: string[] })[] = [
  {
    id: "a05d7c38-94e1-4f72-b6d9-0e8c2b4f1a77",
    slug: "green-umbrella",
    title: "The Green Umbrella",
    titleTranslation: "绿雨伞",
    coverTitle: ["The Green", "Umbrella"],
    description:
      "At the end of the railway line, forty umbrellas hang from a ceiling, and none of them is green. A story about lost things, and about people who take the slow train.",
    author,
    level: "B1",
    tags: ["relationships", "literature", "story"],
  },
];
