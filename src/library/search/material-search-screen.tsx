/*
 * Shows the search screen, with the route parameters as the only record of what is being searched.
 * Typing changes local state alone; submitting, switching tabs, choosing tags or paging writes new
 * parameters, which are parsed again on the next render and drive the query. The results then give
 * the last page, and an address beyond it is corrected.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { Header } from "@/ui/header";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SegmentedTabList } from "@/ui/segmented-control";
import { Tabs } from "@/ui/tabs";
import { useBack } from "@/ui/use-back";
import { MaterialTagFilter } from "../components/material-tag-filter";
import { SearchField } from "../components/search-field";
import { SearchResults } from "./components/search-results";
import { useMobileMaterialSearch } from "./queries";
import { asksForSomething, type MaterialSearch, parseMaterialSearchParams } from "./search-params";
import { searchTypeOptions } from "./search-types";

/** Searches the catalogue or the learner's own shelf. Its address says what for. */
export function MaterialSearchScreen() {
  const userId = useUserId();
  // The key remounts the body when the user changes, so text typed by one learner doesn't stay in
  // the field for the next.
  return <MaterialSearchBody key={userId} userId={userId} />;
}

function MaterialSearchBody({ userId }: { userId: string | undefined }) {
  const copy = useZavCopy();
  const router = useRouter();
  const goBack = useBack("/(tabs)/library");
  const search = parseMaterialSearchParams(useLocalSearchParams());
  const { q, type, personal, tags, page } = search;
  const result = useMobileMaterialSearch(userId, search);
  const asking = asksForSomething(search);
  // Refreshing needs the same two conditions as the query itself, since refetch would run even a
  // disabled query.
  useStudyRefresh(result.refetch, userId !== undefined && asking);

  const [typed, setTyped] = useState(q);
  const [lastQuery, setLastQuery] = useState(q);
  // Setting state during render makes the field follow a query that changed in the address,
  // without first painting the old text. Typing leaves q alone, so unsent text survives other
  // renders. lastQuery has to be updated here, or the condition would hold again on each render
  // without end.
  if (q !== lastQuery) {
    setLastQuery(q);
    setTyped(q);
  }

  // Scope and tags aren't named, so setParams leaves them in the address as they are.
  const commit = (next: Pick<MaterialSearch, "q" | "type" | "page">) =>
    router.setParams({ q: next.q, type: next.type, page: String(next.page) });
  const submit = () => commit({ q: typed.trim(), type: "all", page: 1 });

  const { data, isSuccess, isPlaceholderData, isFetching } = result;
  // A total of 41 with a limit of 20 gives page 3. No matches, or no data yet, give page 1.
  const lastPage = data ? Math.max(1, Math.ceil(data.total / data.limit)) : 1;
  // Waits for a settled answer to this very search: placeholder rows belong to another one, and
  // their total could send the learner to a wrong page. With 3 pages, an address asking for page 5
  // is set to 3. The type "all" is left out because its page is 1 anyway.
  const beyond = type !== "all" && isSuccess && !isPlaceholderData && !isFetching && page > lastPage;
  useEffect(() => {
    if (beyond) router.setParams({ page: String(lastPage) });
  }, [beyond, lastPage, router]);

  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <Header title={personal ? "搜索我的资料" : "搜索公开资料"} onBack={goBack} />
      <View style={styles.search}>
        <SearchField
          accessibilityLabel={copy("搜索材料关键词")}
          placeholder="搜索标题、作者或简介"
          autoFocus={personal && !asking}
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={submit}
        />
        <View>
          <Pill active label="搜索" onPress={submit} />
        </View>
      </View>
      {personal && (
        <MaterialTagFilter
          tags={tags}
          onChange={(next) => router.setParams({ tags: next.join(","), page: "1" })}
        />
      )}
      <Tabs
        value={type}
        onValueChange={(value) => {
          // The tab hands over a plain string, which the parser narrows to a known type. Without
          // the scope, "collection" would fall back to "all" on the learner's own shelf.
          const next = parseMaterialSearchParams({ type: value, scope: personal ? "personal" : undefined });
          // Uses the q of the address, so words typed but not submitted aren't searched by a
          // change of tab.
          commit({ q, type: next.type, page: 1 });
        }}
      >
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.tabs}
        >
          <SegmentedTabList
            variant="underline"
            label="材料类型"
            options={searchTypeOptions(personal)}
            value={type}
          />
        </ScrollView>
      </Tabs>
      <SearchResults
        search={search}
        result={result}
        lastPage={lastPage}
        onShowType={(next) => commit({ q, type: next, page: 1 })}
        onShowPage={(next) => commit({ q, type, page: next })}
      />
    </Page>
  );
}

const styles = StyleSheet.create({
  search: { flexDirection: "row", alignItems: "center", gap: 10 },
  // The line below the tabs runs on to the end of the row.
  tabs: { flexGrow: 1, flexDirection: "column" },
});
