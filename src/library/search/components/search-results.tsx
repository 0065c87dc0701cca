/*
 * Shows the state of a search: a hint, a skeleton, an error with a retry, or the sections found. A
 * single favorite mutation serves all the rows, so its pending state locks every button and its
 * variables tell which row failed. In the "all" view a section can lead on to its own type, and a
 * view of one type has a pager instead. The search itself and its page belong to the caller, which
 * is told of changes through the two callbacks.
 */
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { CardColumns } from "@/ui/card-columns";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { type FavoriteToggle, useToggleFavoriteMutation } from "../../favorite-toggle";
import type { FoundSection } from "../found-material";
import type { useMobileMaterialSearch } from "../queries";
import { asksForSomething, lastSearchPage, type MaterialSearch, type SearchSection } from "../search-params";
import { searchTypeLabels } from "../search-types";
import { FoundMaterialRow } from "./found-material-row";

type SearchResultsProps = {
  search: MaterialSearch;
  result: ReturnType<typeof useMobileMaterialSearch>;
  /**
   * Shown as it is in the pager's label, while the pager itself goes no further than
   * `lastSearchPage`.
   */
  lastPage: number;
  onShowType: (type: SearchSection) => void;
  onShowPage: (page: number) => void;
};

/** What was found, by type; or why there is nothing to see. */
export function SearchResults({ search, result, lastPage, onShowType, onShowPage }: SearchResultsProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // Taken apart, because each letter typed replaces the whole, which would draw every row anew.
  const { mutate, variables, isError: hasToggleFailed, isPending: locked } = useToggleFavoriteMutation();
  const { data, isPending, isError, isFetching } = result;
  // Must come before the pending check: a query that is not enabled and has no data also counts as
  // pending, and would show the skeleton without end.
  if (!asksForSomething(search))
    return <Text style={kit.subtitle}>输入关键词查找视频、播客、书籍与文档。</Text>;
  if (isPending) return <DataState loading skeleton="list" title="正在搜索" />;
  const { page, type } = search;
  // React Query also reports an error when a refetch fails while older data is still held, so the
  // message then takes the place of those results. The pager stays, to let the learner leave a
  // page that fails; its last page is given as unknown.
  if (isError)
    return (
      <>
        <DataState
          title="搜索失败"
          detail={copy("请检查网络后重试。", "Check your connection and retry.")}
          onRetry={() => void result.refetch()}
        />
        <Pager page={page} last={undefined} onChange={onShowPage} />
      </>
    );
  // A mutation keeps its variables after a success too, so they are passed on as a failure just
  // when there is an error.
  const failed = hasToggleFailed ? variables : undefined;
  return (
    <>
      {data.total === 0 && <Text style={kit.subtitle}>未找到相关材料</Text>}
      {data.sections.map((section) => (
        <FoundSectionList
          key={section.name}
          section={section}
          onShowAll={
            type === "all" && section.total > section.found.length
              ? () => onShowType(section.name)
              : undefined
          }
          failed={failed}
          locked={locked}
          onToggleFavorite={mutate}
        />
      ))}
      {type !== "all" && (
        <Pager
          page={page}
          last={Math.min(lastPage, lastSearchPage)}
          label={`${page} / ${lastPage}`}
          disabled={isFetching}
          onChange={onShowPage}
        />
      )}
    </>
  );
}

type FoundSectionListProps = {
  section: FoundSection;
  /** Absent when all of it is in sight. */
  onShowAll?: () => void;
  /** The last change of a mark, if it failed. */
  failed?: FavoriteToggle;
  locked: boolean;
  onToggleFavorite: (toggle: FavoriteToggle) => void;
};

/**
 * Draws one type with its total and the rows in sight. With 12 in total and 5 found, the "all"
 * view passes `onShowAll` and the pill appears; with 5 of 5 it does not. A row shows the failure
 * if both id and kind match the failed change. The toggle sends the wanted state, the opposite of
 * the one shown, rather than a bare request to flip it.
 */
function FoundSectionList({ section, onShowAll, failed, locked, onToggleFavorite }: FoundSectionListProps) {
  const kit = useMobileStyles();
  return (
    <View style={styles.section}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          {searchTypeLabels[section.name]}
        </Text>
        <Text localize={false} style={kit.meta}>
          · {section.total}
        </Text>
        {onShowAll && (
          <View style={styles.all}>
            <Pill label="查看全部" onPress={onShowAll} />
          </View>
        )}
      </View>
      <CardColumns gap={8}>
        {section.found.map((found) => (
          <FoundMaterialRow
            key={found.item.id}
            found={found}
            failed={failed?.id === found.item.id && failed.kind === found.favoriteKind}
            locked={locked}
            onToggleFavorite={() =>
              onToggleFavorite({
                id: found.item.id,
                kind: found.favoriteKind,
                favorited: !found.item.isFavorited,
              })
            }
          />
        ))}
      </CardColumns>
    </View>
  );
}

/**
 * The automatic margin takes up the free width of the heading and so pushes the pill to its far
 * end.
 */
const styles = StyleSheet.create({
  section: { gap: 4 },
  heading: { minHeight: 36, flexDirection: "row", alignItems: "center", gap: 4 },
  all: { marginLeft: "auto" },
});
