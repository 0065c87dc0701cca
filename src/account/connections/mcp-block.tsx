/*
 * Shows the state of a provider's MCP access and the buttons to authorize, enable, disable or
 * remove it. What is offered follows from the record passed in, while the actions and their
 * progress live in the connections object that the provider cards share.
 */
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { type ConnectionProvider, mcpState, type StorageConnectionProvider } from "./connection-records";
import type { McpChange } from "./queries";
import type { ConnectionsState } from "./use-connections";

type McpBlockProps = {
  provider: ConnectionProvider;
  mcp: NonNullable<StorageConnectionProvider["mcp"]>;
  connections: ConnectionsState;
};

/** The second way of access: allowed apart, switched on and off by the learner. */
export function McpBlock({ provider, mcp, connections }: McpBlockProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // Busy comes from the shared object and disables every button in this block, so no second action
  // starts from here while it is set.
  const { busy, mcpChange } = connections;
  const { authorized, selected, unavailableReason } = mcp;
  const change = (to: McpChange["change"]) => connections.changeMcp({ provider, change: to });
  // Not authorized: only authorizing is offered. Authorized, not selected and with a reason
  // against it: authorizing again and removing work, but enabling is disabled. Once selected,
  // switching off needs no more than that nothing is busy, so a reason never traps the learner in
  // this access. The last change is shared as well, so its error is matched by provider; otherwise
  // a failure for Notion would also show under Gmail.
  return (
    <View style={styles.block}>
      <Text style={kit.cardTitle}>新接入方式（预览）</Text>
      <Text style={kit.meta}>
        可兼容的操作使用官方 MCP，其他操作继续使用现有连接。授权后需手动启用，可随时关闭。
      </Text>
      <Text size="sm">{mcpState(mcp)}</Text>
      <SideBySide>
        {(!authorized || unavailableReason) && (
          <Pill
            label="授权新接入方式"
            disabled={busy}
            onPress={() => connections.requestAuthorization({ provider, mcp: true })}
          />
        )}
        {authorized && (
          <>
            {selected ? (
              <Pill label="关闭新接入方式" disabled={busy} onPress={() => change("disable")} />
            ) : (
              <Pill
                label="启用"
                disabled={busy || Boolean(unavailableReason)}
                onPress={() => change("enable")}
              />
            )}
            <Pill label="移除新授权" disabled={busy} onPress={() => change("remove")} />
          </>
        )}
      </SideBySide>
      {mcpChange.isError && mcpChange.variables.provider === provider && (
        <AlertText localize={false}>
          {`${copy("更新失败，请重试。")} ${copy(failureText(mcpChange.error, ""))}`}
        </AlertText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
});
