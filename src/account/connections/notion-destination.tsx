/*
 * Shows which Notion page new notes go to and lets the user change or clear it. A status query
 * supplies the current page; a new one comes from the search list or from the text field, and both
 * routes end in one save mutation. The mutation's variables therefore tell which route was used,
 * and a failure is shown beside that route. Typing, searching and toggling the list reset the
 * mutation, so an old result does not outlive the input it belongs to.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { foreignWords } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { openAddress } from "@/platform/open-address";
import { failureText } from "@/server/transport/failure-text";
import { readServerErrorData } from "@/server/transport/server-error";
import { AlertText } from "@/ui/alert-text";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { SaveResult } from "./destination-parts";
import { type NotionStatus, notionStatusQuery, useSetNotionPage } from "./destination-queries";
import { NotionPageSearch } from "./notion-page-search";

const refusals: Record<string, string> = {
  PRECONDITION_FAILED: "连接已失效，请重新授权后保存。",
  FORBIDDEN: "没有访问该页面的权限，请在 Notion 中授权访问或选择其他页面。",
  NOT_FOUND: "页面不存在或已不可用，请选择其他页面。",
  TOO_MANY_REQUESTS: "Notion 请求过于频繁，请稍后重试。",
  BAD_GATEWAY: "暂时无法连接 Notion，请稍后重试。",
  CONFLICT: "Notion 工作区已更改，请刷新连接状态后重新选择页面。",
};

/**
 * An error without a code, or with a code that has no entry in the table, falls back to the
 * general failure text.
 */
const failureCopy = (error: Error) =>
  refusals[readServerErrorData(error).code ?? ""] ?? failureText(error, "请稍后重试。");

/** Under which page new notes are written. */
export function NotionDestination({ userId }: { userId: string }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const status = useQuery(notionStatusQuery(userId));
  const save = useSetNotionPage(userId);
  const [typed, setTyped] = useState("");
  const [searching, setSearching] = useState(false);
  // Kept even when the page is flagged unavailable, because the search list still marks it as the
  // current default.
  const page = status.data?.status === "success" ? status.data.defaultPage : undefined;
  const reachable = page && !status.data?.defaultPageUnavailable ? page : undefined;
  // A null target clears the default page. The field and the list are put away only on success, so
  // after a failure the same text can be corrected and sent again.
  const saveTarget = (target: string | null) =>
    save.mutate(target, {
      onSuccess: () => {
        setTyped("");
        setSearching(false);
      },
    });
  const failure = save.error ? copy(failureCopy(save.error)) : undefined;
  // With "abc" in the field and page "p1" chosen from the list, the variables are "p1", so the
  // failure goes to that row. Sending "abc" itself, or null to clear, gives false and the failure
  // appears under the buttons.
  const fromSearch = searching && save.variables !== null && save.variables !== typed.trim();
  return (
    <View style={styles.panel}>
      <Text style={kit.cardTitle}>默认保存页面</Text>
      {status.isPending ? (
        <Text size="sm" tone="muted">
          正在检查默认位置…
        </Text>
      ) : (
        status.data && <StatusText status={status.data} />
      )}
      {reachable && <NotionPageLink key={reachable.url} url={reachable.url} />}
      {(status.isError || status.data?.status === "failed") && (
        <Pill label="重试检查" disabled={status.isFetching} onPress={() => void status.refetch()} />
      )}
      <Pill
        label={searching ? "收起页面搜索" : "搜索 Notion 页面"}
        disabled={save.isPending}
        onPress={() => {
          // The reset belongs to the toggle: closing the list makes fromSearch false, which would
          // otherwise move a row's failure under the buttons.
          setSearching(!searching);
          save.reset();
        }}
      />
      {searching && (
        <NotionPageSearch
          userId={userId}
          defaultPageId={page?.id}
          saving={save.isPending}
          failureOf={(pageId) => (fromSearch && save.variables === pageId ? failure : undefined)}
          onSearch={save.reset}
          onChoose={saveTarget}
        />
      )}
      <Input
        accessibilityLabel={copy("Notion 页面地址或 ID")}
        placeholder="粘贴可访问的页面地址或 ID"
        autoCapitalize="none"
        maxLength={2000}
        editable={!save.isPending}
        value={typed}
        onChangeText={(text) => {
          // Without the reset, editing a refused "abc" to "abcd" while the list is open would make
          // the failure look like one from the list.
          setTyped(text);
          save.reset();
        }}
      />
      <SideBySide>
        <Pill
          label="设置默认页面"
          disabled={!typed.trim() || save.isPending}
          onPress={() => saveTarget(typed.trim())}
        />
        <Pill label="清除默认页面" disabled={save.isPending} onPress={() => saveTarget(null)} />
      </SideBySide>
      <SaveResult failure={fromSearch ? undefined : failure} saved={save.isSuccess} />
    </View>
  );
}

function StatusText({ status }: { status: NotionStatus }) {
  const copy = useZavCopy();
  const { defaultPage, defaultPageUnavailable, message } = status;
  const text = () => {
    switch (status.status) {
      case "success":
        if (defaultPageUnavailable) return copy("默认页面已不可用，请重新选择。");
        // An empty title counts as unnamed too, hence || and not ??.
        return defaultPage ? defaultPage.title || copy("未命名页面") : copy("未设置默认页面");
      case "authorizationRequired":
        return copy("连接已失效，请重新授权。");
      case "failed":
        return copy(foreignWords(message ?? "", "无法检查服务，请重试。"));
      default:
        return copy("服务暂不可用，请刷新连接状态。");
    }
  };
  return (
    <Text localize={false} size="sm" tone="muted">
      {text()}
    </Text>
  );
}

function NotionPageLink({ url }: { url: string }) {
  const [state, setState] = useState<"opening" | "failed">();
  // An address that is not https becomes a rejection and so ends like a failed opening. Only
  // "opening" disables the button, so a failed attempt can be repeated.
  async function open() {
    setState("opening");
    // The address comes from an outside service.
    const failed = await (url.startsWith("https://") ? openAddress(url) : Promise.reject()).then(
      () => false,
      () => true,
    );
    setState(failed ? "failed" : undefined);
  }
  return (
    <>
      <Pill label="在 Notion 中打开" disabled={state === "opening"} onPress={() => void open()} />
      {state === "failed" && <AlertText>无法打开页面，请重试。</AlertText>}
    </>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 12, paddingTop: 4 },
});
