import { useEffect, useState } from "react";
import { subtitleAssetLanguage } from "@/model/subtitle-languages";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileLibraryQuery } from "@/server/data/content-lists";
import { PageFrame } from "@/ui/page";
import { FilterSheet } from "./components/filter-sheet";
import { LibraryHeader } from "./components/library-header";
import { LibraryList } from "./components/library-list";
import { EmptyLibrary, LibraryFooter } from "./components/library-list-states";
import { libraryItems, libraryListKey } from "./library-filters";
import { useLibraryChoice } from "./use-library-choice";

/** The catalogue of public material, or everything that the learner has opened before. */
export function LibraryScreen({ history = false }: { history?: boolean }) {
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
  const { hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = query;
  const canLoadMore = hasNextPage && !isFetching && !isFetchNextPageError;
  const searching = history && list.filter !== "all" && items.length === 0 && hasNextPage;
  useEffect(() => {
    if (searching && canLoadMore) void fetchNextPage();
  }, [searching, canLoadMore, fetchNextPage]);

  return (
    <PageFrame>
      <LibraryList
        listKey={libraryListKey(list)}
        items={items}
        header={<LibraryHeader choice={choice} onOpenFilters={() => setFiltersOpen(true)} />}
        empty={<EmptyLibrary query={query} searching={searching} />}
        footer={<LibraryFooter query={query} empty={items.length === 0} />}
        onEndReached={() => {
          if (canLoadMore) void fetchNextPage();
        }}
      />
      {filtersOpen && <FilterSheet choice={choice} onClose={() => setFiltersOpen(false)} />}
    </PageFrame>
  );
}
