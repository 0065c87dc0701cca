import {
  type QueryClient,
  queryOptions,
  useMutation,
  useMutationState,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import type { MaterialKind, MaterialRef } from "@/model/material-kind";
import { keepsFiles } from "@/platform/file-store";
import type { PlaybackData } from "@/playback/records/playback-record";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import {
  downloadOfflineDocument,
  downloadOfflineEpisode,
  listOfflineMaterials,
  openOfflineMaterial,
  removeOfflineMaterial,
} from "./offline-materials";

/** A browser may have nowhere to keep them. */
export const offlineDownloadsAvailable = keepsFiles;

export const offlineQueryKey = mobileQueryKeys.offlineDownloads;

/** One copy, read anew by each screen that opens it: the learner's place moves on behind the cache's back. */
export const offlineMaterialQuery = <Kind extends MaterialKind>(
  ownerId: string | undefined,
  kind: Kind,
  id: string | undefined,
  enabled: boolean,
) =>
  queryOptions({
    queryKey: mobileQueryKeys.offlineDownload(ownerId, kind, id),
    queryFn: async () => (ownerId && id ? openOfflineMaterial(ownerId, kind, id) : null),
    enabled: Boolean(enabled && ownerId && id),
    gcTime: 0,
    retry: false,
  });

export const useOfflineDownloads = (ownerId: string | undefined) =>
  useQuery({
    queryKey: offlineQueryKey(ownerId),
    queryFn: async () => (ownerId ? listOfflineMaterials(ownerId) : []),
    enabled: Boolean(offlineDownloadsAvailable && ownerId),
  });

export type DownloadableMaterial =
  { kind: "episode"; playback: PlaybackData } | { kind: "document"; id: string; title: string };

const refreshDownloads = (queryClient: QueryClient, ownerId: string | undefined) =>
  queryClient.invalidateQueries({ queryKey: offlineQueryKey(ownerId) });

/** The state of a download outlives the sheet that it was started from. */
export function useOfflineDownload(ownerId: string | undefined, material: DownloadableMaterial) {
  const queryClient = useQueryClient();
  const { kind } = material;
  const id = material.kind === "episode" ? material.playback.episodeId : material.id;
  const mutationKey = [...offlineQueryKey(ownerId), kind, id];
  const states = useMutationState({
    filters: { mutationKey, exact: true },
    select: ({ state }) => state.status,
  });
  // biome-ignore lint/plugin: another material may open while one is loading, and a second press joins its download
  const { mutate } = useMutation({
    mutationKey,
    // Pressed without a network, it waits and starts by itself.
    networkMode: "online",
    mutationFn: async () => {
      if (!ownerId) throw new Error("Sign in to download");
      if (material.kind === "episode") await downloadOfflineEpisode(ownerId, material.playback);
      else await downloadOfflineDocument(ownerId, material.id, material.title);
    },
    onSuccess: () => refreshDownloads(queryClient, ownerId),
  });
  return { id, download: () => mutate(), status: states.at(-1) };
}

/** Fine without a copy, too. */
export async function removeDownload(queryClient: QueryClient, ownerId: string, { kind, id }: MaterialRef) {
  await removeOfflineMaterial(ownerId, kind, id);
  queryClient.removeQueries({ queryKey: mobileQueryKeys.offlineDownload(ownerId, kind, id) });
  await refreshDownloads(queryClient, ownerId);
}

export function useOfflineRemoval(ownerId: string | undefined) {
  const queryClient = useQueryClient();
  return useSingleMutation({
    mutationFn: async (material: MaterialRef) => {
      if (!ownerId) throw new Error("Sign in to manage downloads");
      await removeDownload(queryClient, ownerId, material);
    },
  });
}
