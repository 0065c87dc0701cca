import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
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
  const { busy, mcpChange } = connections;
  const { authorized, selected, unavailableReason } = mcp;
  const change = (to: McpChange["change"]) => connections.changeMcp({ provider, change: to });
  return (
    <View style={styles.block}>
      <Text localize={false} style={kit.cardTitle}>
        {copy("新接入方式（预览）", "New connection method (preview)")}
      </Text>
      <Text localize={false} style={kit.meta}>
        {copy(
          "可兼容的操作使用官方 MCP，其他操作继续使用现有连接。授权后需手动启用，可随时关闭。",
          "Compatible operations use official MCP. Other operations keep using your existing connection. Enable it after authorization, or turn it off at any time.",
        )}
      </Text>
      <Text localize={false} size="sm">
        {copy(...mcpState(mcp))}
      </Text>
      <View style={styles.actions}>
        {(!authorized || unavailableReason) && (
          <Pill
            label={copy("授权新接入方式", "Authorize new connection")}
            localize={false}
            disabled={busy}
            onPress={() => connections.requestAuthorization({ provider, mcp: true })}
          />
        )}
        {authorized && (
          <>
            {selected ? (
              <Pill
                label={copy("关闭新接入方式", "Disable new connection")}
                localize={false}
                disabled={busy}
                onPress={() => change("disable")}
              />
            ) : (
              <Pill
                label={copy("启用", "Enable")}
                localize={false}
                disabled={busy || Boolean(unavailableReason)}
                onPress={() => change("enable")}
              />
            )}
            <Pill
              label={copy("移除新授权", "Remove new authorization")}
              localize={false}
              disabled={busy}
              onPress={() => change("remove")}
            />
          </>
        )}
      </View>
      {mcpChange.isError && mcpChange.variables.provider === provider && (
        <Text role="alert" localize={false} size="sm" tone="danger">
          {`${copy("更新失败，请重试。", "Update failed. Please retry.")} ${copy(failureText(mcpChange.error, ""))}`}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
