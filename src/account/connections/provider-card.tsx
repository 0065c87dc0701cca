/*
 * Draws one storage provider's card: its status, the buttons to connect or disconnect, and the
 * destination picker for Notion or OneNote once connected. The card holds no state of its own;
 * dialogs, the busy flag and mutations come from the shared connections object. Because the cards
 * can share that object, consent, the pending disconnection and authorization errors are each
 * compared with this card's provider before anything is shown. Presses go back to the same object,
 * which decides whether consent is needed first.
 */
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import {
  type ConnectionProvider,
  isProviderConfigured,
  providerTitles,
  requiresConnectorConsent,
  type StorageConnectionListing,
  type StorageConnectionProvider,
} from "./connection-records";
import { ConnectorConsentDialog } from "./connector-consent-dialog";
import { McpBlock } from "./mcp-block";
import { NotionDestination } from "./notion-destination";
import { OneNoteDestination } from "./onenote-destination";
import type { ConnectionsState } from "./use-connections";

type ProviderCardProps = {
  provider: ConnectionProvider;
  listing: StorageConnectionListing;
  connections: ConnectionsState;
  userId: string;
};

export function ProviderCard({ provider, listing, connections, userId }: ProviderCardProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // A provider without a row in the listing is treated as not connected.
  const row = listing.providers.find((candidate) => candidate.provider === provider);
  const configured = isProviderConfigured(listing, provider);
  const { authorization, busy, consent } = connections;
  // Used as the key of the destination pickers. When a new authorization brings another connection
  // id, the picker is mounted afresh, and typed text, a chosen notebook and old save results go
  // with the old one.
  const connectionId = row?.connected ? row.connection?.id : undefined;
  return (
    <Surface>
      {consent?.provider === provider && requiresConnectorConsent(provider) && (
        <ConnectorConsentDialog
          provider={provider}
          onClose={connections.closeConsent}
          onConfirm={connections.confirmConsent}
        />
      )}
      {connections.leaving === provider && <DisconnectDialog provider={provider} connections={connections} />}
      <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
        {providerTitles[provider]}
      </Text>
      <StatusLine row={row} />
      {!configured && (
        <Text size="sm" tone="muted">
          该服务的授权暂未开放。
        </Text>
      )}
      <SideBySide>
        <Pill
          label={row?.connected ? "重新授权" : "连接"}
          disabled={!configured || busy}
          onPress={() => connections.requestAuthorization({ provider, mcp: false })}
        />
        {row?.connected && (
          <Pill label="断开连接" disabled={busy} onPress={() => connections.askToDisconnect(provider)} />
        )}
      </SideBySide>
      {authorization.isError && authorization.variables.provider === provider && (
        <AlertText localize={false}>
          {copy("无法开始授权：") + copy(failureText(authorization.error, "请稍后重试。"))}
        </AlertText>
      )}
      {provider !== "onenote" && row?.mcp?.available && (
        <McpBlock provider={provider} mcp={row.mcp} connections={connections} />
      )}
      {provider === "notion" && row?.connected && <NotionDestination key={connectionId} userId={userId} />}
      {provider === "onenote" && row?.connected && <OneNoteDestination key={connectionId} userId={userId} />}
    </Surface>
  );
}

function StatusLine({ row }: { row: StorageConnectionProvider | undefined }) {
  const copy = useZavCopy();
  // The need to authorize again is tested before connected, since a row may carry both; testing
  // connected first would show such a row as authorized.
  const status =
    row?.zavUnavailableReason === "reauthorization_required"
      ? copy("需要重新授权后才能使用。")
      : row?.connected
        ? copy("已授权")
        : copy("未连接");
  // An account name is appended when there is one, for example "已授权 · Work"; a missing or empty
  // name leaves the status alone.
  const account = row?.connection?.displayName;
  return (
    <Text localize={false} size="sm" tone="muted">
      {account ? `${status} · ${account}` : status}
    </Text>
  );
}

type DisconnectDialogProps = { provider: ConnectionProvider; connections: ConnectionsState };

/**
 * Stays open after a failed attempt so that the alert can be read and the button pressed again. A
 * successful disconnection closes it from within connections.disconnect, and askToDisconnect
 * clears an old failure before it opens.
 */
function DisconnectDialog({ provider, connections }: DisconnectDialogProps) {
  const { disconnection } = connections;
  return (
    <ConfirmationDialog
      title="断开连接？"
      confirmLabel="断开"
      destructive
      pending={disconnection.isPending}
      onClose={connections.closeLeaving}
      onConfirm={() => connections.disconnect(provider)}
    >
      <Text size="sm">{providerTitles[provider]}</Text>
      {disconnection.isError && <AlertText>断开失败，请重试。</AlertText>}
    </ConfirmationDialog>
  );
}
