/*
 * Connects the drive screens to the server through cached queries and mutations. The connection is
 * picked out of the shared list of connections, and its ids become part of the key under which
 * files are cached. Listings arrive in pages that are parsed, then joined into one list. Imports
 * go out file by file, each ending in a result instead of an exception, after which the cached
 * import data is invalidated.
 */
import { infiniteQueryOptions, useInfiniteQuery, useQuery, useQueryClient } from "@tanstack/react-query";
import { connectionsQuery } from "@/account/connections/queries";
import { asRecord, asString } from "@/model/record-fields";
import { invalidateImportData } from "@/server/cache/invalidation";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { failureText } from "@/server/transport/failure-text";
import { wasRefused } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { useIsMounted } from "@/ui/use-is-mounted";
import type { DriveView } from "./drive-browser";
import {
  type BaiduFile,
  type BaiduImportResult,
  type DrivePage,
  driveListingSchema,
  joinDrivePages,
  nextDrivePage,
} from "./drive-files";

export type MobileBaiduConnection = {
  connected: boolean;
  displayName: string | null;
  accountId?: string;
  connectionId?: string;
  /** Whether the server can connect it at all, as far as it says. */
  configured?: boolean;
};

export const useMobileBaiduConnectionQuery = (userId: string) =>
  useQuery({
    ...connectionsQuery(userId),
    // Without a row for this provider the drive counts as not connected, while `configured` stays
    // undefined, which is not the same as false.
    select: ({ providers }): MobileBaiduConnection => {
      const row = providers.find(({ provider }) => provider === "baidu_netdisk");
      return {
        connected: row?.connected ?? false,
        displayName: row?.connection?.displayName ?? null,
        accountId: row?.connection?.accountId ?? undefined,
        connectionId: row?.connection?.id,
        configured: row?.configured,
      };
    },
  });

/** Gives the address at which the learner gives the consent. */
export const useStartMobileBaiduAuthorizationMutation = () =>
  useSingleMutation({
    async mutationFn() {
      const reply: unknown = await trpcClient.storageConnections.startBaiduAuthorization.mutate();
      const address = asString(asRecord(reply).authorizeUrl);
      // A missing or empty address becomes an error, so callers never receive one they could not
      // open.
      if (!address) throw new Error("百度网盘授权地址不可用。");
      return address;
    },
  });

type DrivePlace = Pick<MobileBaiduConnection, "accountId" | "connectionId"> & {
  userId: string;
  /** Without one a folder is listed. */
  category?: Exclude<DriveView, "folders">;
  dir: string;
  search: string;
};

/**
 * Every part of the place is in the key, so each folder, search or category has its own pages, and
 * another account does not see those of the last.
 */
const driveFilesQuery = ({ accountId, connectionId, userId, category, dir, search }: DrivePlace) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.driveFiles(userId, connectionId, accountId, category, dir, search),
    // A category spans the whole drive, so `dir` is replaced by the root, and only there is the
    // cursor sent. An empty search is left out of the request.
    queryFn: async ({ pageParam: { page, cursor }, signal }) =>
      driveListingSchema.parse(
        await trpcClient.storageConnections.previewBaiduFiles.query(
          {
            dir: category ? "/" : dir,
            search: search || undefined,
            limit: category ? 50 : 100,
            page,
            accountId,
            category,
            cursor: category && cursor,
          },
          { signal },
        ),
      ),
    initialPageParam: { page: 1 } as DrivePage,
    // `loaded` is the parameter of the last page, against which the new cursor is compared. After
    // a page loaded with cursor 50, another 50 ends a category; the first page has no cursor and
    // counts as -1, so even 0 is an advance.
    getNextPageParam: (listing, _pages, loaded) => nextDrivePage(listing, loaded, category !== undefined),
    staleTime: mobileStaleTime,
  });

/** The files of a folder, a search or a category of the connected drive. */
export const useMobileBaiduFilesQuery = ({ enabled, ...place }: DrivePlace & { enabled: boolean }) =>
  useInfiniteQuery({
    ...driveFilesQuery(place),
    enabled,
    select: ({ pages }) => ({ pages, ...joinDrivePages(pages) }),
  });

/**
 * Catches its own failures, which is what lets the loop below go on to the next file.
 */
async function importFile(
  { fsId, thumbnailUrl }: BaiduFile,
  accountId: string | undefined,
): Promise<BaiduImportResult> {
  try {
    // One file per request, so that success or failure belongs to exactly this file.
    const files = [{ fsId, thumbnailUrl }];
    await trpcClient.storageConnections.createMineBaiduImports.mutate({ accountId, files });
    return { fsId, success: true, message: "已创建任务", unknown: false };
  } catch (error) {
    // Whatever `wasRefused` does not confirm as a refusal stays unknown, since the import may have
    // begun although the reply was lost.
    const unknown = !wasRefused(error, "CONFLICT");
    return { fsId, success: false, message: failureText(error, "创建失败"), unknown, failure: error };
  }
}

/** Imports files one after another, as long as the screen is there. One that fails does not hold up the others. */
export function useCreateMobileBaiduImportsMutation(accountId: string | undefined) {
  const queryClient = useQueryClient();
  const isMounted = useIsMounted();
  return useSingleMutation({
    mutationFn: async (files: readonly BaiduFile[]) => {
      const results: BaiduImportResult[] = [];
      for (const file of files) {
        // Asked before each file, so a request under way is still finished. If the screen goes
        // during the second of five files, the results hold two entries and the other three were
        // never sent.
        if (!isMounted()) break;
        results.push(await importFile(file, accountId));
      }
      return results;
    },
    // Runs even when every file failed, because those failures are returned as results; an unknown
    // one may still have created a task.
    onSuccess: () => invalidateImportData(queryClient),
  });
}
