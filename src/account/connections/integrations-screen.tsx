/*
 * Lists the services an account can be linked with and the state of each connection. The screen
 * waits for a user id, then one shared connections object feeds the refresh button, the notices
 * and the provider cards. Cards therefore see the same listing and the same running actions.
 */
import { Activity } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import { connectionProviders } from "./connection-records";
import { ProviderCard } from "./provider-card";
import { useConnections } from "./use-connections";

export function IntegrationsScreen() {
  const userId = useUserId();
  // The key starts a fresh state when the account changes, so nothing typed or pending passes to
  // another one. The back hook is called inside this markup, so no early return may come before
  // it.
  return (
    <Page>
      <Header title="外部服务" onBack={useBack("/(tabs)/mine")} />
      {userId ? (
        <AccountConnections key={userId} userId={userId} />
      ) : (
        <LoadingSkeleton label="正在读取账号" layout="list" />
      )}
    </Page>
  );
}

/** The five services that an account can be linked with. */
function AccountConnections({ userId }: { userId: string }) {
  const copy = useZavCopy();
  const connections = useConnections(userId);
  const { listing, disconnection, leaving } = connections;
  const { data, isPending, isError, isFetching } = listing;
  // After a failed refresh the earlier data is still there, so the error with its retry and the
  // hidden cards exist side by side. A first read that fails has no data and shows the error
  // alone. While leaving is set, this page shows no alert of its own for a failed disconnection.
  return (
    <>
      <Pill label="刷新连接状态" disabled={isFetching} onPress={() => void connections.refresh()} />
      {connections.awaitsBrowser && (
        <Text size="sm" tone="muted">
          浏览器授权完成后返回应用并刷新。取消授权不会建立连接。
        </Text>
      )}
      {disconnection.isError && !leaving && <AlertText>断开失败，请重试。</AlertText>}
      {isPending && <LoadingSkeleton label="正在读取服务" layout="list" />}
      {isError && (
        <DataState
          title="连接状态不可用"
          detail={copy("检查网络后重试。", "Check your connection and retry.")}
          onRetry={() => void connections.refresh()}
        />
      )}
      {data && (
        // Out of sight until the refresh succeeds, with what the learner has typed there.
        <Activity mode={isError ? "hidden" : "visible"}>
          {connectionProviders.map((provider) => (
            <ProviderCard
              key={provider}
              provider={provider}
              listing={data}
              connections={connections}
              userId={userId}
            />
          ))}
        </Activity>
      )}
    </>
  );
}
