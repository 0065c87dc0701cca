import { mutationOptions, type QueryClient, useQueryClient } from "@tanstack/react-query";
import type { ContentKind } from "@/model/content-item";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { trpcClient } from "@/server/transport/procedure-client";

export type FavoriteToggle = { id: string; kind: ContentKind | "collection"; favorited: boolean };

function toggleFavorite({ id, kind, favorited }: FavoriteToggle): Promise<unknown> {
  const { favorites } = trpcClient;
  if (kind === "collection") return favorites.toggleCollection.mutate({ collectionId: id, favorited });
  if (kind === "reading") return favorites.toggleDocument.mutate({ documentId: id, favorited });
  return favorites.toggleEpisode.mutate({ episodeId: id, favorited });
}

/** Settles once the lists on screen show the new state. */
export const favoriteToggleOptions = (queryClient: QueryClient) =>
  mutationOptions({
    mutationFn: toggleFavorite,
    onSuccess: (_, { id }) =>
      invalidateFamilies(queryClient, [
        "home",
        "favorites",
        "material-search",
        "collections",
        "library",
        ["playback", id],
        // Before what is made from it.
        "reader-document",
        ["reader", id],
        "offline-downloads",
      ]),
  });

export const useToggleFavoriteMutation = () => useSingleMutation(favoriteToggleOptions(useQueryClient()));
