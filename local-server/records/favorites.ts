/*
 * Seeds the favourites of one learner, `usr_learner`, with dates counted back from `now`. Entries
 * refer to materials and collections by kind and id.
 */
import type { MaterialKind } from "../../src/model/material-kind";
import type { PerUser } from "./per-user";

export type Favorite = { kind: MaterialKind | "collection"; id: string; createdAt: string };

export function seedFavorites({ now }: { now: number }): PerUser<Favorite[]> {
  const favorite = (kind: Favorite["kind"], id: string, daysAgo: number): Favorite => ({
    kind,
    id,
    createdAt: new Date(now - daysAgo * 86_400_000).toISOString(),
  });
  // Grouped by kind, not sorted by date: the collection comes last although it is only 3 days old.
  return {
    usr_learner: [
      favorite("episode", "epi_s1n3", 2),
      favorite("episode", "epi_s8n5", 4),
      favorite("episode", "epi_s11n1", 9),
      favorite("document", "doc_s16n2", 5),
      favorite("document", "doc_b3", 12),
      favorite("collection", "col_s1", 3),
    ],
  };
}
