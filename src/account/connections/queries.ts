import { queryOptions, useMutation, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  type ConnectionProvider,
  connectionListingSchema,
  type StorageConnectionProvider,
} from "./connection-records";

export const connectionsQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.connections(userId),
    queryFn: async () => connectionListingSchema.parse(await trpcClient.storageConnections.listMine.query()),
    ...readAnew,
  });

const authorizationSchema = z.object({ authorizeUrl: z.string() });

export type AuthorizationRequest = {
  provider: ConnectionProvider;
  /** For the second way of access. */
  mcp: boolean;
};

/** Where the learner gives the consent. */
export async function startAuthorization(
  { provider, mcp }: AuthorizationRequest,
  row: StorageConnectionProvider | undefined,
) {
  const { storageConnections } = trpcClient;
  const renewsMcp = row?.mcp?.selected === true && !row.mcp.enabled;
  const reply = await (() => {
    if (provider === "onenote") return storageConnections.startOneNoteAuthorization.mutate();
    if (mcp || renewsMcp) return storageConnections.startMcpAuthorization.mutate({ provider });
    if (provider === "baidu_netdisk") return storageConnections.startBaiduAuthorization.mutate();
    if (provider === "notion") return storageConnections.startNotionAuthorization.mutate();
    return storageConnections.startGoogleWorkspaceAuthorization.mutate({ provider });
  })();
  const address = new URL(authorizationSchema.parse(reply).authorizeUrl);
  if (address.protocol !== "https:") throw new Error("Authorization requires a secure browser URL");
  return address.href;
}

export function useRefreshConnections(userId: string) {
  const cache = useQueryClient();
  return () => cache.invalidateQueries({ queryKey: mobileQueryKeys.connections(userId) });
}

export function useDisconnect(userId: string) {
  const refresh = useRefreshConnections(userId);
  return useMutation({
    mutationFn: (provider: ConnectionProvider): Promise<unknown> =>
      trpcClient.storageConnections.disconnectMine.mutate({ provider }),
    onSuccess: () => void refresh(),
  });
}

export type McpChange = { provider: ConnectionProvider; change: "enable" | "disable" | "remove" };

export function useMcpChange(userId: string) {
  const refresh = useRefreshConnections(userId);
  return useMutation({
    mutationFn: ({ provider, change }: McpChange): Promise<unknown> =>
      change === "remove"
        ? trpcClient.storageConnections.removeMcpAuthorization.mutate({ provider })
        : trpcClient.storageConnections.setMcpEnabled.mutate({ provider, enabled: change === "enable" }),
    onSuccess: () => void refresh(),
  });
}
