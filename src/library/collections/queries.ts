/*
 * Reads collections, their items, the candidates for them and the memberships of a material, as
 * TanStack Query options with a hook around each. The builders make the cache key from the request
 * and the user id, and send the query's abort signal along, so that an unneeded request can be
 * cancelled. Replies pass through a reader or a schema before a component sees them.
 */
import { queryOptions, useQuery } from "@tanstack/react-query";
import { z } from "zod";
import type { MaterialRef } from "@/model/material-kind";
import { keepRows } from "@/server/cache/keep-rows";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { newestFirst, pageSize } from "@/server/data/list-requests";
import { isGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  type CollectionType,
  readCandidate,
  readDocumentItem,
  readEpisodeItem,
  readPage,
  readPlaylists,
  withCollectionSummary,
} from "./collection-records";

type UserId = string | undefined;

type CollectionPageRequest = {
  /** "mine" reads the learner's own, "all" the public ones. */
  scope: "mine" | "all";
  type?: CollectionType;
  search: string;
  page: number;
};

const collectionPageQuery = (request: CollectionPageRequest, userId: UserId) =>
  queryOptions({
    queryKey: mobileQueryKeys.collectionPage(request, userId),
    queryFn: async ({ signal }) => {
      const { scope, type } = request;
      // The type travels inside `filters` as well as beside it; without a type `filters` is
      // undefined. Episodes are asked for only with the scope "all".
      const input = {
        ...request,
        limit: pageSize,
        filters: type && { type },
        includeEpisodes: scope === "all",
        sort: newestFirst("updatedAt"),
      };
      const { collections } = trpcClient;
      const list = scope === "mine" ? collections.listMine : collections.list;
      return readPage(await list.query(input, { signal }), withCollectionSummary);
    },
    ...keepRows(request.scope, request.type),
  });

/**
 * Disabled for an empty id, so the hook can be called before there is a collection to ask for.
 */
const collectionMetadataQuery = (id: string, userId: UserId) =>
  queryOptions({
    queryKey: mobileQueryKeys.collectionMetadata(id, userId),
    queryFn: async ({ signal }) => {
      const reply: unknown = await trpcClient.collections.get
        .query({ id, includeEpisodes: false }, { signal })
        .catch((error: unknown) => {
          // Deleted on another device, or not this learner's: another try would not help.
          if (isGone(error)) return null;
          // Must stay an error: turned into null, a lost connection would look like a deleted
          // collection.
          throw error;
        });
      // Null rather than undefined, which TanStack Query does not accept as the result of a query
      // function.
      return reply ? withCollectionSummary(reply) : null;
    },
    enabled: id !== "",
  });

export type CollectionItemsRequest = {
  id: string;
  page: number;
  search: string;
  order: "manual" | "recent";
  playlistId?: string;
  includePlaylists?: boolean;
  /**
   * Picks the procedure and the reader, so it has to fit the type of the collection.
   * `useCollectionView` derives it with `holdsDocuments`.
   */
  document: boolean;
};

/**
 * Serves both queries of `useCollectionView`: the summary, which stays on page 1 without a search,
 * and the page on screen. That hook passes an empty id until the metadata has arrived, and
 * `enabled` holds both queries back until then.
 */
const collectionItemsQuery = (request: CollectionItemsRequest, userId: UserId) =>
  queryOptions({
    queryKey: mobileQueryKeys.collectionItems(request, userId),
    queryFn: async ({ signal }) => {
      const input = { ...request, limit: pageSize };
      const { collections } = trpcClient;
      if (request.document) {
        const reply: unknown = await collections.listDocumentItems.query(input, { signal });
        // The empty list gives both branches the same shape, so that callers can read `playlists`
        // without asking for the kind first.
        return { ...readPage(reply, readDocumentItem), playlists: [] };
      }
      const reply: unknown = await collections.listItems.query(input, { signal });
      // One reply is read twice: for its page of rows, and for the playlists that come with it.
      return { ...readPage(reply, readEpisodeItem), playlists: readPlaylists(reply) };
    },
    enabled: request.id !== "",
    ...keepRows("items", request.id, request.includePlaylists),
  });

type CandidatesRequest = { id: string; page: number; search: string; document: boolean };

const collectionCandidatesQuery = (request: CandidatesRequest, userId: UserId) =>
  queryOptions({
    queryKey: mobileQueryKeys.collectionCandidates(request, userId),
    queryFn: async ({ signal }) => {
      const { id, page, search } = request;
      // Built field by field: `document` goes into the cache key with the request but is not sent.
      const input = { id, page, search, limit: pageSize };
      const reply: unknown = await trpcClient.collections.listManageableMaterials.query(input, { signal });
      return readPage(reply, readCandidate);
    },
    ...keepRows("candidates", request.id),
    ...readAnew,
  });

/**
 * Parsing throws when a field is missing or the type is none of these four, so such a reply fails
 * the query instead of reaching a component half read.
 */
const membershipsSchema = z.object({
  /** Of the collections that can hold the material. */
  type: z.enum(["video", "audio", "book", "document"]),
  collectionIds: z.array(z.string()),
});
export type MaterialMemberships = z.infer<typeof membershipsSchema>;

/**
 * Also usable without the hook and its cache; the signal is optional because such a caller may
 * have none.
 */
export const readMemberships = async (material: MaterialRef, signal?: AbortSignal) =>
  membershipsSchema.parse(await trpcClient.collections.materialMemberships.query(material, { signal }));

/**
 * The two refetch options stand after `readAnew`, so they win over whatever it sets for them.
 * Coming back to the app or to the network does not by itself replace the memberships on screen.
 */
const membershipsQuery = (material: MaterialRef, userId: UserId) =>
  queryOptions({
    queryKey: mobileQueryKeys.materialMembership(material, userId),
    queryFn: ({ signal }) => readMemberships(material, signal),
    ...readAnew,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });

export const useCollectionPage = (request: CollectionPageRequest, userId: UserId) =>
  useQuery(collectionPageQuery(request, userId));

/** Null for a collection that does not exist, or not for this learner. */
export const useCollectionMetadata = (id: string, userId: UserId) =>
  useQuery(collectionMetadataQuery(id, userId));

export const useCollectionItems = (request: CollectionItemsRequest, userId: UserId) =>
  useQuery(collectionItemsQuery(request, userId));

export const useCollectionCandidates = (request: CandidatesRequest, userId: UserId) =>
  useQuery(collectionCandidatesQuery(request, userId));

export const useMaterialCollectionMemberships = (material: MaterialRef, userId: UserId) =>
  useQuery(membershipsQuery(material, userId));
