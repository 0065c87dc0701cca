/*
 * Builds the starting collections from the catalogue's series and from two fixed entries owned by
 * `usr_learner`. A collection holds ids and not the materials themselves. Dates count back from
 * the `now` passed in, so the same `now` gives the same records.
 */
import { series } from "./catalogue-series";

export type Collection = {
  id: string;
  title: string;
  subtitle: string;
  description: string;
  /** Episodes in the first two, documents in the others. */
  type: "video" | "audio" | "book" | "document";
  cover: string | null;
  language: string;
  tags: string[];
  /** Who made it; null for public ones. */
  ownerId: string | null;
  isDefault: boolean;
  /** In the order of the collection. */
  materialIds: string[];
  createdAt: string;
  updatedAt: string;
};

/** One public collection a series, and two that belong to the learner. */
export function seedCollections({ now }: { now: number }): Collection[] {
  const dates = (daysAgo: number) => {
    const date = new Date(now - daysAgo * 86_400_000).toISOString();
    return { createdAt: date, updatedAt: date };
  };
  // Ids follow from positions: the second subject of the first series is `epi_s1n2` or `doc_s1n2`,
  // inside `col_s1`. Reordering series or subjects shifts these ids, while the learner's own
  // collections below name theirs literally.
  const publicOnes = series.map(({ kind, by, about, tags, subjects }, index): Collection => {
    // Decides both the type and the id prefix; a series of any other kind becomes a "document"
    // collection with `doc_` ids.
    const holdsEpisodes = kind === "video" || kind === "audio";
    return {
      id: `col_s${index + 1}`,
      title: by,
      subtitle: about,
      description: about,
      type: holdsEpisodes ? kind : "document",
      cover: null,
      language: "english",
      tags,
      ownerId: null,
      isDefault: false,
      materialIds: subjects.map((_, item) => `${holdsEpisodes ? "epi" : "doc"}_s${index + 1}n${item + 1}`),
      ...dates(index * 3 + 1),
    };
  });
  const own = {
    subtitle: "",
    description: "",
    cover: null,
    language: "english",
    tags: [],
    ownerId: "usr_learner",
  };
  return [
    ...publicOnes,
    {
      ...own,
      id: "col_own1",
      title: "默认合集",
      type: "video",
      isDefault: true,
      materialIds: ["epi_s1n3", "epi_s2n1"],
      ...dates(60),
    },
    {
      ...own,
      id: "col_own2",
      title: "通勤路上",
      type: "audio",
      isDefault: false,
      materialIds: ["epi_s8n2", "epi_own1", "epi_s10n4"],
      ...dates(8),
    },
  ];
}
