import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { subtitleAssetLanguage } from "@/model/subtitle-languages";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { FailureNotice } from "@/ui/failures-in-sight";
import { spacing } from "@/ui/kit-styles";
import { PageFrame } from "@/ui/page";
import { loadNextPage } from "@/ui/paged-list";
import { useLoadOnScroll } from "@/ui/use-load-on-scroll";
import { FilterSheet } from "./components/filter-sheet";
import { LibraryHeader } from "./components/library-header";
import { LibraryList } from "./components/library-list";
import { EmptyLibrary, LibraryFooter } from "./components/library-list-states";
import { libraryItems, libraryListKey } from "./library-filters";
import { useMobileLibraryQuery } from "./queries";
import { useLibraryChoice } from "./use-library-choice";

/** The catalogue of public material, or everything that the learner has opened before. */
export function LibraryScreen({ history = false }: { history?: boolean }) {
  const { bottom } = useSafeAreaInsets();
  const choice = useLibraryChoice(history ? "history" : "discover");
  const { list } = choice;
  const [filtersOpen, setFiltersOpen] = useState(false);
  const query = useMobileLibraryQuery({
    filter: history ? "continue" : list.filter,
    contentType: history ? list.filter : "all",
    level: list.level,
    language: subtitleAssetLanguage(list.language) ?? "english",
    search: list.searchQuery,
    tags: choice.tags,
  });
  useStudyRefresh(query.refetch, history);

  const items = libraryItems(query.data?.pages, history ? list.filter : "all");
  const { hasNextPage, isFetching, isFetchNextPageError } = query;
  const canLoadMore = hasNextPage && !isFetching && !isFetchNextPageError;
  const searching = history && list.filter !== "all" && items.length === 0 && hasNextPage;
  const lookFurther = useEffectEvent(() => void loadNextPage(query));
  useEffect(() => {
    if (searching && canLoadMore) lookFurther();
  }, [searching, canLoadMore]);

  return (
    <PageFrame>
      <LibraryList
        listKey={libraryListKey(list)}
        items={items}
        header={<LibraryHeader choice={choice} onOpenFilters={() => setFiltersOpen(true)} />}
        empty={<EmptyLibrary query={query} searching={searching} />}
        footer={<LibraryFooter query={query} empty={items.length === 0} />}
        onEndReached={useLoadOnScroll(query)}
      />
      {query.isRefetchError && items.length > 0 && (
        <View style={[styles.failure, { paddingBottom: bottom }]}>
          <FailureNotice title="内容刷新失败" onRetry={() => void query.refetch()} />
        </View>
      )}
      {filtersOpen && <FilterSheet choice={choice} onClose={() => setFiltersOpen(false)} />}
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  // Below the list, so that no row moves under the learner's finger.
  failure: { alignItems: "center", paddingHorizontal: spacing.gutter },
});
