/*
 * Lets the user pick the OneNote section for new notes in two steps that share one list. The
 * status query must first yield an account; the places query then takes that account and, once
 * chosen, a notebook, so its items are notebooks at first and sections afterwards. Pressing a
 * notebook only narrows the list, while pressing a section saves it. Clearing the default saves
 * null, and that value also decides where a failure is shown.
 */
import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { flattenMobilePages } from "@/server/cache/paging";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { DestinationChoice, SaveResult } from "./destination-parts";
import { oneNotePlacesQuery, oneNoteStatusQuery, useSetOneNoteSection } from "./destination-queries";

/** In which section new notes are written: first the notebook is chosen, then the section. */
export function OneNoteDestination({ userId }: { userId: string }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const status = useQuery(oneNoteStatusQuery(userId));
  // An undefined default section means the status is not ready, whereas null is accepted and shown
  // as "not set".
  const isReady = status.data?.status === "success" && status.data.defaultSection !== undefined;
  const accountId = isReady ? status.data?.accountId : undefined;
  // The account is stored with the notebook so that a choice made under account "A" is ignored as
  // soon as the status reports account "B", and the list returns to the notebooks.
  const [choice, setChoice] = useState<{ accountId: string; notebookId: string }>();
  // Another account has other notebooks.
  const notebookId = choice && choice.accountId === accountId ? choice.notebookId : undefined;
  const places = useInfiniteQuery(oneNotePlacesQuery(userId, accountId, notebookId));
  const save = useSetOneNoteSection(userId, accountId);
  const failure = save.error ? copy(failureText(save.error, "请稍后重试。")) : undefined;
  const items = flattenMobilePages(places.data?.pages);

  // Pending and error are handled first, so status.data is present in the branches below. Data
  // from an earlier read can survive a failed refetch; this line then reports the failure while
  // the places below may still be listed.
  const line = () => {
    if (status.isPending) return copy("正在检查连接…");
    if (status.isError) return copy("无法读取默认位置。");
    if (isReady) {
      const { defaultSection, defaultSectionUnavailable } = status.data;
      if (defaultSectionUnavailable) return copy("默认分区已不可用，请重新选择。");
      return defaultSection?.displayName ?? copy("未设置默认分区");
    }
    return status.data.status === "authorizationRequired"
      ? copy("连接已失效，请重新授权。")
      : copy("无法检查服务，请重试。");
  };
  function retry() {
    void status.refetch();
    // In TanStack Query, refetch runs even a disabled query, so the account is tested here.
    if (accountId) void places.refetch();
  }
  return (
    <View style={styles.panel}>
      <Text style={kit.cardTitle}>默认保存分区</Text>
      <Text localize={false} size="sm" tone="muted">
        {line()}
      </Text>
      {(hasListFailed(places) || status.isError || status.data?.status === "failed") && (
        <Pill label="重试检查" onPress={retry} />
      )}
      {accountId && (
        <>
          <Pill label="刷新位置" disabled={places.isFetching} onPress={() => void places.refetch()} />
          {places.isPending && <LoadingSkeleton label="正在读取保存位置…" layout="list" />}
          {hasListFailed(places) && <AlertText>无法读取保存位置，请重试。</AlertText>}
          {places.isSuccess && items.length === 0 && (
            <Text size="sm" tone="muted">
              没有可用的保存位置。
            </Text>
          )}
        </>
      )}
      {notebookId && (
        <Pill
          label="重新选择笔记本"
          disabled={save.isPending}
          onPress={() => {
            // Going back to the notebooks also drops the last save result, which concerned a
            // section of the notebook being left.
            setChoice(undefined);
            save.reset();
          }}
        />
      )}
      {items.map(({ id, displayName }) => (
        <DestinationChoice
          key={id}
          title={displayName}
          selected={notebookId !== undefined && id === status.data?.defaultSection?.id}
          disabled={save.isPending}
          failure={save.variables === id ? failure : undefined}
          onPress={() => {
            // Whether a notebook is already chosen tells what the pressed id is: with one it is a
            // section to save, without one it is the notebook to open.
            if (notebookId) save.mutate(id);
            else if (accountId) setChoice({ accountId, notebookId: id });
          }}
        />
      ))}
      <LoadMore list={places} more="更多位置" failed="重试后续位置" />
      <Pill label="清除默认分区" disabled={!accountId || save.isPending} onPress={() => save.mutate(null)} />
      <SaveResult failure={save.variables === null ? failure : undefined} saved={save.isSuccess} />
    </View>
  );
}

const styles = StyleSheet.create({ panel: { gap: 12, paddingTop: 4 } });
