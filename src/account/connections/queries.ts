/*
 * Reads the connection listing and carries out the server calls that change it. Replies that are
 * used for their content are parsed with schemas, so an unexpected shape ends as an error.
 * Disconnecting and MCP changes go through one helper that can compare a fresh listing with the
 * intended result. After success they invalidate the listing query, which brings the new state to
 * the screen.
 */
import { queryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { answeredOrDone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  type ConnectionProvider,
  connectionListingSchema,
  type StorageConnectionProvider,
} from "./connection-records";

const readConnections = async () =>
  connectionListingSchema.parse(await trpcClient.storageConnections.listMine.query());

export const connectionsQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.connections(userId),
    queryFn: readConnections,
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
  // MCP access that is selected but not enabled is renewed even if the caller asked for plain
  // access: selected true, enabled false and mcp false still lead to the MCP call. A missing row
  // gives false.
  const renewsMcp = row?.mcp?.selected === true && !row.mcp.enabled;
  // The order matters. OneNote comes first and so never reaches the MCP call; MCP precedes the
  // remaining providers' own calls, and whatever is left goes to Google Workspace.
  const reply = await (() => {
    if (provider === "onenote") return storageConnections.startOneNoteAuthorization.mutate();
    if (mcp || renewsMcp) return storageConnections.startMcpAuthorization.mutate({ provider });
    if (provider === "baidu_netdisk") return storageConnections.startBaiduAuthorization.mutate();
    if (provider === "notion") return storageConnections.startNotionAuthorization.mutate();
    return storageConnections.startGoogleWorkspaceAuthorization.mutate({ provider });
  })();
  // A malformed address throws here and any scheme but https throws below, so the caller gets
  // either an https address or an error.
  const address = new URL(authorizationSchema.parse(reply).authorizeUrl);
  if (address.protocol !== "https:") throw new Error("Authorization requires a secure browser URL");
  return address.href;
}

export function useRefreshConnections(userId: string) {
  const cache = useQueryClient();
  return () => cache.invalidateQueries({ queryKey: mobileQueryKeys.connections(userId) });
}

/** A change whose answer got lost counts as made once the listing shows it. */
const changeConnection = (
  provider: ConnectionProvider,
  change: Promise<unknown>,
  isDone: (row: StorageConnectionProvider | undefined) => boolean,
) =>
  answeredOrDone(change, readConnections, ({ providers }) =>
    isDone(providers.find((row) => row.provider === provider)),
  );

export function useDisconnect(userId: string) {
  const refresh = useRefreshConnections(userId);
  return useSingleMutation({
    mutationFn: (provider: ConnectionProvider) =>
      changeConnection(
        provider,
        trpcClient.storageConnections.disconnectMine.mutate({ provider }),
        (row) => !row?.connected,
      ),
    onSuccess: () => void refresh(),
  });
}

export type McpChange = { provider: ConnectionProvider; change: "enable" | "disable" | "remove" };

/**
 * Removal is done when no authorization remains, also if the row is missing. Switching compares
 * selected, not enabled, because a selected access can still be disabled; a missing row confirms
 * neither enabling nor disabling.
 */
export function useMcpChange(userId: string) {
  const refresh = useRefreshConnections(userId);
  return useSingleMutation({
    mutationFn({ provider, change }: McpChange) {
      const { removeMcpAuthorization, setMcpEnabled } = trpcClient.storageConnections;
      const enabled = change === "enable";
      return change === "remove"
        ? changeConnection(
            provider,
            removeMcpAuthorization.mutate({ provider }),
            (row) => !row?.mcp?.authorized,
          )
        : changeConnection(
            provider,
            setMcpEnabled.mutate({ provider, enabled }),
            (row) => row?.mcp?.selected === enabled,
          );
    },
    onSuccess: () => void refresh(),
  });
}
