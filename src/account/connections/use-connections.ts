/*
 * Holds the state and actions behind the connection cards. Focusing the screen starts a numbered
 * visit and leaving it ends the visit and closes both dialogs. An authorization request either
 * waits for consent or starts at once; its address is opened only if the same visit still lasts
 * when the server answers. Authorizing, disconnecting and MCP changes pass through one shared
 * runner, whose state gives the busy flag.
 */
import { useQuery } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { openAddress } from "@/platform/open-address";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import {
  type ConnectionProvider,
  isProviderConfigured,
  requiresConnectorConsent,
} from "./connection-records";
import {
  type AuthorizationRequest,
  connectionsQuery,
  type McpChange,
  startAuthorization,
  useDisconnect,
  useMcpChange,
  useRefreshConnections,
} from "./queries";

/** The connected services and what can be done with them: one thing at a time, and only while the screen is in view. */
export function useConnections(userId: string) {
  const listing = useQuery(connectionsQuery(userId));
  const refresh = useRefreshConnections(userId);
  const disconnection = useDisconnect(userId);
  const mcpChange = useMcpChange(userId);
  const { running, run } = useOneAtATime<"change">();
  const [consent, setConsent] = useState<AuthorizationRequest>();
  const [leaving, setLeaving] = useState<ConnectionProvider>();
  const [awaitsBrowser, setAwaitsBrowser] = useState(false);
  /** Counts the visits of the screen; nothing while it is out of view. */
  const visits = useRef(0);
  // A new number for each visit, not a plain flag: a request begun in visit 1 must not count as
  // current when the user has left and come back as visit 2.
  const visit = useRef<number>(undefined);

  const rowOf = (provider: ConnectionProvider) =>
    listing.data?.providers.find((row) => row.provider === provider);

  const authorization = useSingleMutation({
    async mutationFn(request: AuthorizationRequest) {
      const begun = visit.current;
      const address = await startAuthorization(request, rowOf(request.provider));
      // A late answer must not open a browser over whatever the learner does now.
      if (begun === undefined || visit.current !== begun) return;
      await openAddress(address);
      // Checked once more, because the screen may have been left while the address was opening.
      if (visit.current === begun) setAwaitsBrowser(true);
    },
  });
  // A failure is told by the mutation itself.
  const start = (change: () => Promise<unknown>) => void run("change", () => change().catch(() => {}));

  // The stable callback is needed: a new function on each render would run the cleanup and start
  // another visit, closing dialogs and disowning requests under way.
  useFocusEffect(
    useCallback(() => {
      visits.current += 1;
      visit.current = visits.current;
      return () => {
        visit.current = undefined;
        setConsent(undefined);
        setLeaving(undefined);
      };
    }, []),
  );
  useStudyRefresh(refresh);

  return {
    listing,
    refresh,
    busy: running !== undefined,
    authorization,
    disconnection,
    mcpChange,
    consent,
    leaving,
    awaitsBrowser,
    closeConsent: () => setConsent(undefined),
    closeLeaving: () => setLeaving(undefined),
    requestAuthorization(request: AuthorizationRequest) {
      if (visit.current === undefined) return;
      if (requiresConnectorConsent(request.provider)) setConsent(request);
      else start(() => authorization.mutateAsync(request));
    },
    // The listing may have changed while the dialog was open, so configuration and MCP
    // availability are checked again. Clearing the state first does no harm, as consent here is
    // still the value from this render.
    confirmConsent() {
      setConsent(undefined);
      if (!consent || !listing.data || !isProviderConfigured(listing.data, consent.provider)) return;
      if (consent.mcp && !rowOf(consent.provider)?.mcp?.available) return;
      start(() => authorization.mutateAsync(consent));
    },
    askToDisconnect(provider: ConnectionProvider) {
      disconnection.reset();
      setLeaving(provider);
    },
    // The dialog closes only on success; a failure leaves it open to show the error.
    disconnect(provider: ConnectionProvider) {
      if (rowOf(provider)?.connected)
        start(() => disconnection.mutateAsync(provider, { onSuccess: () => setLeaving(undefined) }));
    },
    changeMcp(change: McpChange) {
      start(() => mcpChange.mutateAsync(change));
    },
  };
}

export type ConnectionsState = ReturnType<typeof useConnections>;
