/*
 * Lists the tools of the catalog with a switch each, and holds back those whose outside service
 * the assistant cannot use at the moment. A query for the learner's connections supplies the
 * state, from which reasonAgainst derives a text for each provider. That text both disables the
 * switch and explains why. Presses go to the parent, which saves them.
 */
import { useQuery } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import type { ConnectionProvider } from "@/account/connections/connection-records";
import { connectionsQuery } from "@/account/connections/queries";
import { zavEnUS, zavZhCN } from "@/i18n/assistant/zav-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { ZavTool, ZavTools } from "@/preferences/zav-tools";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { DataState } from "@/ui/data-state";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { zavToolCatalog } from "../tools/tool-catalog";
import { SettingToggle } from "./setting-toggle";
import { toolTitles } from "./tool-titles";

/** Whether the assistant may work in the learner's services, and why not. It changes while the learner is elsewhere. */
function useServiceAccess(userId: string) {
  const connections = useQuery(connectionsQuery(userId));
  // Connections can be altered outside this card, so the query is handed to the refresh hook
  // rather than read once.
  useStudyRefresh(connections.refetch);
  /** Nothing where the tools of the service can be changed. */
  function reasonAgainst(provider: ConnectionProvider) {
    // Pending and error must be ruled out before the providers are looked at. The error check also
    // wins over older data that a failed refetch has left behind, so the switches wait rather than
    // follow a stale state.
    if (connections.isPending) return "正在读取连接状态。";
    if (connections.isError) return "连接状态不可用。";
    const row = connections.data.providers.find((each) => each.provider === provider);
    if (row?.zavAvailable) return undefined;
    if (row?.zavUnavailableReason === "not_configured") return "此服务暂未开放。";
    // The last text also serves a provider that has no row at all, and any reason that is not
    // named here.
    return row?.zavUnavailableReason === "reauthorization_required"
      ? "需要重新授权后才能使用。"
      : "请先连接此服务。";
  }
  return { connections, reasonAgainst };
}

type ToolsCardProps = {
  userId: string;
  tools: ZavTools;
  disabled: boolean;
  onChange: (tool: ZavTool, isOn: boolean) => void;
};

/** A switch for each tool. Those of a service wait for its connection. */
export function ToolsCard({ userId, tools, disabled, onChange }: ToolsCardProps) {
  const copy = useZavCopy();
  const router = useRouter();
  const { connections, reasonAgainst } = useServiceAccess(userId);
  return (
    <TitledSurface title="可用工具">
      {connections.isError && (
        <DataState
          title="连接状态不可用"
          detail="外部工具暂不可修改，请重试。"
          onRetry={() => void connections.refetch()}
        />
      )}
      {zavToolCatalog.map(({ key, provider }) => {
        // A tool without a provider needs no connection, so it stays usable while connections load
        // or fail.
        const reason = provider ? reasonAgainst(provider) : undefined;
        // The literal type keeps the key checked against the copy; as a plain string it could not
        // index the settings texts.
        const description = `zavTool_${key}Description` as const;
        return (
          <SettingToggle
            key={key}
            title={copy(...toolTitles[key])}
            detail={copy(zavZhCN.settings[description], zavEnUS.settings[description])}
            unavailableReason={reason && copy(reason)}
            checked={tools[key]}
            disabled={disabled || reason !== undefined}
            onChange={(isOn) => onChange(key, isOn)}
          />
        );
      })}
      <Pill label="管理外部连接" onPress={() => router.navigate("/settings-integrations")} />
      <Text size="sm" tone="muted">
        工具开关同步到账号。写入和发送操作仍需按原有流程确认。
      </Text>
    </TitledSurface>
  );
}
