import { useMutation, useQuery } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { openAddress } from "@/platform/open-address";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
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
  const [consent, setConsent] = useState<AuthorizationRequest>();
  const [leaving, setLeaving] = useState<ConnectionProvider>();
  const [awaitsBrowser, setAwaitsBrowser] = useState(false);
  /** Counts the visits of the screen; nothing while it is out of view. */
  const visits = useRef(0);
  const visit = useRef<number>(undefined);

  const rowOf = (provider: ConnectionProvider) =>
    listing.data?.providers.find((row) => row.provider === provider);

  const authorization = useMutation({
    async mutationFn(request: AuthorizationRequest) {
      const begun = visit.current;
      const address = await startAuthorization(request, rowOf(request.provider));
      // A late answer must not open a browser over whatever the learner does now.
      if (begun === undefined || visit.current !== begun) return;
      await openAddress(address);
      if (visit.current === begun) setAwaitsBrowser(true);
    },
  });
  const busy = authorization.isPending || disconnection.isPending || mcpChange.isPending;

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
    busy,
    authorization,
    disconnection,
    mcpChange,
    consent,
    leaving,
    awaitsBrowser,
    closeConsent: () => setConsent(undefined),
    closeLeaving: () => setLeaving(undefined),
    requestAuthorization(request: AuthorizationRequest) {
      if (busy || visit.current === undefined) return;
      if (requiresConnectorConsent(request.provider)) setConsent(request);
      else authorization.mutate(request);
    },
    confirmConsent() {
      setConsent(undefined);
      if (!consent || busy || !listing.data || !isProviderConfigured(listing.data, consent.provider)) return;
      if (consent.mcp && !rowOf(consent.provider)?.mcp?.available) return;
      authorization.mutate(consent);
    },
    askToDisconnect(provider: ConnectionProvider) {
      disconnection.reset();
      setLeaving(provider);
    },
    disconnect(provider: ConnectionProvider) {
      if (busy || !rowOf(provider)?.connected) return;
      disconnection.mutate(provider, { onSuccess: () => setLeaving(undefined) });
    },
    changeMcp(change: McpChange) {
      if (!busy) mcpChange.mutate(change);
    },
  };
}

export type ConnectionsState = ReturnType<typeof useConnections>;
