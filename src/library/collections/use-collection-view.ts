import { useState } from "react";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { holdsDocuments } from "./collection-records";
import { type CollectionItemsRequest, useCollectionItems, useCollectionMetadata } from "./queries";
import { useLastPage, useListPage } from "./use-list-page";

/** One collection, the page of its content that is shown, and what the learner asks that page for. */
export function useCollectionView(routeId: string, userId: string | undefined) {
  const [chosenPlaylist, setChosenPlaylist] = useState<string>();
  const [search, setSearch] = useState("");
  const [order, setOrder] = useState<CollectionItemsRequest["order"]>("manual");

  const metadata = useCollectionMetadata(routeId, userId);
  const collection = metadata.data;
  const id = collection?.id ?? "";
  const document = collection ? holdsDocuments(collection.type) : false;
  /** Counts the whole collection, knows its first item and its playlists, whatever is shown. */
  const summary = useCollectionItems(
    { id, page: 1, search: "", order: "manual", document, includePlaylists: !document },
    userId,
  );
  const playlists = summary.data?.playlists ?? [];
  // With its last episode a playlist leaves the choice, and nobody could undo it any more.
  const playlistId = playlists.find((playlist) => playlist.id === chosenPlaylist)?.id;
  const [page, setPage] = useListPage(playlistId, search, order);
  const shown = useCollectionItems({ id, page, playlistId, search, order, document }, userId);
  useLastPage(shown, page, setPage);
  useStudyRefresh(() => {
    void metadata.refetch();
    if (!id) return;
    void shown.refetch();
    void summary.refetch();
  }, routeId !== "");

  const parts = [metadata, summary, shown];
  const first = (playlistId ? shown.data : summary.data)?.list[0]?.material;
  return {
    metadata,
    collection,
    /** What could not be read, or not again: without a network that is all of it. */
    error: parts.find(({ error }) => error)?.error,
    retry: () => {
      for (const part of parts) if (part.isError) void part.refetch();
    },
    document,
    shown,
    first,
    itemCount: summary.data?.total ?? 0,
    playlists,
    page,
    setPage,
    playlistId,
    setPlaylistId: setChosenPlaylist,
    search,
    setSearch,
    order,
    setOrder,
    /** Only then do neighbours on screen stand beside each other in the collection, too. */
    inOwnOrder: !search && !playlistId && order === "manual",
  };
}

export type CollectionView = ReturnType<typeof useCollectionView>;
