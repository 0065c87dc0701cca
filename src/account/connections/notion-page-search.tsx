/*
 * Searches the user's Notion pages by title and offers each result as a choice for the default
 * page. Text being typed is held apart from the submitted text, and only the latter feeds the
 * paged query, so keystrokes do not start requests. A chosen id goes up to the parent, which owns
 * the save and hands back the saving flag and the failure for each row. Results, an empty answer
 * and a refusal are all read from the loaded pages.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { foreignWords } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { flattenMobilePages } from "@/server/cache/paging";
import { AlertText } from "@/ui/alert-text";
import { Input } from "@/ui/input";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { DestinationChoice } from "./destination-parts";
import { notionPagesQuery } from "./destination-queries";

type NotionPageSearchProps = {
  userId: string;
  defaultPageId: string | undefined;
  saving: boolean;
  /** Why a page could not be saved. */
  failureOf: (pageId: string) => string | undefined;
  /**
   * Called before each submitted search, so the parent can drop the result of an earlier save.
   */
  onSearch: () => void;
  onChoose: (pageId: string) => void;
};

export function NotionPageSearch({
  userId,
  defaultPageId,
  saving,
  failureOf,
  onSearch,
  onChoose,
}: NotionPageSearchProps) {
  const copy = useZavCopy();
  const [typed, setTyped] = useState("");
  const [submitted, setSubmitted] = useState("");
  const search = useInfiniteQuery(notionPagesQuery(userId, submitted));
  const disabled = search.isFetching || saving;
  // Submitting the same text again would leave the state, and so the query, unchanged; it is
  // refetched instead. With "Notes" submitted, " Notes " trims to the same text and refetches,
  // while "Plans" becomes the new submitted text.
  function submit() {
    onSearch();
    if (typed.trim() === submitted) void search.refetch();
    else setSubmitted(typed.trim());
  }
  // The first page alone decides whether nothing matched; it is undefined until data arrives.
  const [first] = search.data?.pages ?? [];
  // A request can succeed and still carry a refusal in its status, so every loaded page is
  // checked, later ones included. Rows from the other pages stay listed above the message.
  const refused = search.data?.pages.find(({ status }) => status !== "success");
  return (
    <View style={styles.search}>
      <Input
        accessibilityLabel={copy("Notion 页面标题")}
        placeholder="按标题搜索页面"
        autoCapitalize="none"
        returnKeyType="search"
        maxLength={200}
        editable={!saving}
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={saving ? undefined : submit}
      />
      <SideBySide>
        <Pill label="搜索页面" disabled={disabled} onPress={submit} />
        <Pill label="刷新页面列表" disabled={disabled} onPress={() => void search.refetch()} />
      </SideBySide>
      {search.isPending && <LoadingSkeleton label="正在读取页面…" layout="list" />}
      {hasListFailed(search) && <AlertText>页面加载失败，请刷新重试。</AlertText>}
      {flattenMobilePages(search.data?.pages).map(({ id, title }) => (
        <DestinationChoice
          key={id}
          title={title || copy("未命名页面")}
          selected={id === defaultPageId}
          disabled={saving}
          failure={failureOf(id)}
          onPress={() => onChoose(id)}
        />
      ))}
      {first?.status === "success" && first.items.length === 0 && (
        <Text size="sm" tone="muted">
          没有匹配的页面。
        </Text>
      )}
      {refused && (
        <AlertText localize={false}>
          {refused.status === "authorizationRequired"
            ? copy("连接已失效，请重新授权。")
            : copy(foreignWords(refused.message ?? "", "页面加载失败，请刷新重试。"))}
        </AlertText>
      )}
      <LoadMore list={search} more="更多页面" failed="重试后续页面" disabled={saving} />
    </View>
  );
}

const styles = StyleSheet.create({
  search: { gap: 12 },
});
