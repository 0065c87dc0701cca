/*
 * Joins the connection to the drive, the consent, the browser and the import in one card. The
 * connection comes first: its account goes to the import, and it decides whether files are listed
 * at all. Import results are kept by the mutation and filtered here before the browser shows them.
 * A refresh reads connection and files again, which also settles outcomes that were unknown.
 */
import { useIsFocused } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { ConnectorConsentDialog } from "@/account/connections/connector-consent-dialog";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useCreateMobileBaiduImportsMutation, useMobileBaiduConnectionQuery } from "../queries";
import { useDriveAuthorization } from "../use-drive-authorization";
import { useDriveBrowser } from "../use-drive-browser";
import { DriveBrowser, type DriveBrowserProps } from "./drive-browser-view";

type DriveSectionProps = Pick<DriveBrowserProps, "enabled" | "paused" | "waits" | "lock"> & {
  userId: string;
  /** Whether its tab is the one that shows. */
  shown: boolean;
  /**
   * Called only by the refresh pill, not by the refresh handed to `useStudyRefresh`.
   */
  refreshTasks: () => unknown;
};

/** Imports files of a connected cloud drive. */
export function DriveSection({ userId, shown, refreshTasks, ...rest }: DriveSectionProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const connection = useMobileBaiduConnectionQuery(userId);
  const { data } = connection;
  // False while the connection is still loading, so nothing that needs a drive appears too early.
  const connected = data?.connected === true;
  const creation = useCreateMobileBaiduImportsMutation(data?.accountId);
  // No files are requested until the tab shows and the drive is connected.
  const browser = useDriveBrowser({ userId, connection: data, enabled: shown && connected });
  // Leaving the screen or the tab ends the visit: the consent dialog closes, and an address that
  // arrives late is not opened.
  const authorization = useDriveAuthorization(useIsFocused() && shown);

  // Once the drive has been read again it tells what became of the files whose outcome was unknown.
  const [settled, setSettled] = useState<typeof creation.data>();
  // Compared by identity, so the results of a new import differ from the settled ones and their
  // unknown entries show again. With file 1 imported and file 3 unknown, both are passed on at
  // first; after a successful reading of the files only file 1 remains.
  const results = creation.data?.filter(({ unknown }) => !unknown || creation.data !== settled);

  const refreshFiles = async () => {
    // `refetch` reports a failure in its result and does not throw by default. After a failed
    // reading the unknown entries must stay, as nothing new was learnt about them.
    const { isSuccess } = await browser.listing.refetch();
    if (isSuccess) setSettled(creation.data);
  };
  const refresh = () => {
    void connection.refetch();
    if (connected) void refreshFiles();
  };
  useStudyRefresh(refresh, shown);

  // Only an explicit false rules the connection out. A server that says nothing about `configured`
  // leaves the pill usable.
  const unavailable = data?.configured === false || authorization.connecting;
  const connectLabel = (label: string) => (authorization.connecting ? "连接中" : label);
  return (
    <Surface>
      <View style={styles.header}>
        <View style={styles.title}>
          <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
            百度网盘
          </Text>
          <Text style={kit.meta}>
            {connected
              ? fillCopy("已连接 {name}", { name: data.displayName ?? copy("百度网盘") })
              : "连接个人网盘后选择媒体、文档或书籍"}
          </Text>
        </View>
        {data && !connection.isError && !connected && (
          <Pill active label={connectLabel("连接网盘")} disabled={unavailable} onPress={authorization.ask} />
        )}
      </View>
      {connected && !connection.isError && (
        <SideBySide>
          <Pill
            label="刷新"
            onPress={() => {
              refresh();
              refreshTasks();
            }}
          />
          <Pill
            label={connectLabel("重新连接网盘")}
            disabled={unavailable || creation.isPending}
            onPress={authorization.ask}
          />
        </SideBySide>
      )}
      {connection.isPending && (
        <DataState loading skeleton="compact" title="正在读取网盘连接" detail="正在检查授权状态。" />
      )}
      {connection.isError && (
        <DataState
          title="网盘连接状态加载失败"
          detail="请检查网络后重试。"
          onRetry={() => void connection.refetch()}
        />
      )}
      {authorization.failed && <AlertText>无法打开网盘授权，请重试。</AlertText>}
      {connected && !connection.isError && (
        <DriveBrowser browser={browser} creation={creation} results={results} {...rest} />
      )}
      {authorization.asking && (
        <ConnectorConsentDialog
          provider="baidu_netdisk"
          onClose={authorization.close}
          onConfirm={authorization.confirm}
        />
      )}
    </Surface>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "flex-start", gap: 12 },
  title: { flex: 1, gap: 4 },
});
