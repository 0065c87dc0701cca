/*
 * Shows the page of earlier conversations: a search field and the list, with a panel for changes
 * below. Rows and panel share one mutation. A pin goes from its row straight to that mutation,
 * while a rename or deletion is first held as pending, edited or confirmed in the panel, and
 * cleared once it has succeeded.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { inSense } from "@/i18n/fill-copy";
import { flattenMobilePages } from "@/server/cache/paging";
import { DataState } from "@/ui/data-state";
import { FullScreenPage } from "@/ui/full-screen-page";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { useLoadOnScroll } from "@/ui/use-load-on-scroll";
import type { ZavContext } from "../records/contexts";
import { ChangePanel } from "./components/change-panel";
import { ConversationRow } from "./components/conversation-row";
import { PageList } from "./components/page-list";
import { SearchLine } from "./components/search-line";
import { type HistoryChange, historyQuery, useHistoryChange } from "./queries";

type SessionHistoryProps = {
  visible: boolean;
  context: ZavContext;
  busy: boolean;
  activeId?: string;
  onSelect: (id: string) => void;
  onClose: () => void;
  onDeleteActive: () => void;
};

/** Finds an earlier conversation again. What was typed here is still there at the next opening. */
export function SessionHistory({ visible, ...props }: SessionHistoryProps) {
  const { context, busy, activeId, onSelect, onClose, onDeleteActive } = props;
  // Kept apart so that the query key changes on submitting and not with each letter: typing " cat
  // " leaves the list alone, and submitting it then searches for "cat".
  const [search, setSearch] = useState({ typed: "", applied: "" });
  const [pending, setPending] = useState<HistoryChange>();
  // The hooks run while the page is hidden, too, so the query has to be switched off then or it
  // would fetch for nobody.
  const list = useInfiniteQuery({ ...historyQuery(context, search.applied), enabled: visible });
  const loadMore = useLoadOnScroll(list);
  // Reached on success alone. After a failure the pending change stays, and the panel offers it
  // for another try beside the error.
  const change = useHistoryChange(({ kind, conversation }) => {
    setPending(undefined);
    if (kind === "delete" && conversation.id === activeId) onDeleteActive();
  });
  // Must stay below the hooks, which React needs in the same order on each render, whether the
  // page shows or not.
  if (!visible) return null;

  const apply = () => setSearch(({ typed }) => ({ typed, applied: typed.trim() }));
  function begin(next: HistoryChange) {
    // Drops the error of the change before, which would otherwise stand in the panel under the new
    // one.
    change.reset();
    if (next.kind === "pin") change.mutate(next);
    else setPending(next);
  }
  const header = (
    <View style={styles.header}>
      <SearchLine
        placeholder="搜索历史会话"
        value={search.typed}
        onChangeText={(typed) => setSearch((before) => ({ ...before, typed }))}
        onSubmit={apply}
      />
      {hasListFailed(list) && <Pill label="加载失败，重试" onPress={() => void list.refetch()} />}
    </View>
  );
  // Without data and no longer loading, this gives nothing, so a first page that failed doesn't
  // pass for an empty history.
  const empty = list.isLoading ? (
    <DataState loading skeleton="list" title="正在加载…" />
  ) : (
    list.data && <DataState title={search.applied ? "没有匹配的对话" : "还没有历史对话"} />
  );
  return (
    <FullScreenPage title="历史对话" closeLabel={inSense("关闭{window}")} scrolls={false} onClose={onClose}>
      <PageList
        listKey={search.applied}
        data={flattenMobilePages(list.data?.pages)}
        renderItem={({ item }) => (
          <ConversationRow
            conversation={item}
            busy={busy}
            isOpen={item.id === activeId}
            isChanging={change.isPending}
            onSelect={onSelect}
            onChange={begin}
          />
        )}
        ListHeaderComponent={header}
        ListEmptyComponent={empty}
        ListFooterComponent={<LoadMore list={list} loading="加载中…" failed="后续历史加载失败，重试" />}
        onEndReached={loadMore}
        onEndReachedThreshold={0.4}
      />
      <ChangePanel
        change={pending}
        error={change.error}
        isChanging={change.isPending}
        onEdit={setPending}
        onConfirm={change.mutate}
      />
    </FullScreenPage>
  );
}

const styles = StyleSheet.create({
  header: { gap: 12, paddingBottom: 16 },
});
