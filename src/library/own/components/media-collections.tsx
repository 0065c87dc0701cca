/*
 * Draws the collections that can be picked as pills, with a search field, loading and error states
 * and a pager. The search text and the page live here and feed the query, while the selection
 * belongs to the parent: it comes in as chosen and goes back through onChange as a whole new
 * array. A press therefore shows only once the parent has passed the new selection down again.
 */
import { useState } from "react";
import { fillCopy } from "@/i18n/fill-copy";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { CollectionSummary, CollectionType } from "../../collections/collection-records";
import { useCollectionPage } from "../../collections/queries";
import { pageCount, useListPage } from "../../collections/use-list-page";
import { SearchInput } from "../../components/search-input";

/**
 * The title and its untitled flag travel with the id, so that a pill can still be drawn when the
 * loaded page does not hold the collection.
 */
export type ChosenCollection = Pick<CollectionSummary, "id" | "title" | "untitled">;

type MediaCollectionsProps = {
  userId: string | undefined;
  type: CollectionType;
  chosen: readonly ChosenCollection[];
  disabled: boolean;
  onChange: (chosen: ChosenCollection[]) => void;
};

/** The collections that new media are to join. What was chosen stays in sight on every page. */
export function MediaCollections({ userId, type, chosen, disabled, onChange }: MediaCollectionsProps) {
  const kit = useMobileStyles();
  const [search, setSearch] = useState("");
  const [page, setPage] = useListPage(search);
  const collections = useCollectionPage({ scope: "mine", type, search, page }, userId);
  const { data } = collections;
  // Empty until a page has loaded; whatever is chosen then counts as elsewhere and keeps its pill.
  const listed = data?.list ?? [];
  // With A and B chosen and a page of B and C, this is [A], and the pills run A, B, C. Without the
  // filter B would be drawn twice under the same key.
  const elsewhere = chosen.filter(({ id }) => !listed.some((collection) => collection.id === id));
  return (
    <Surface>
      <Text style={kit.cardTitle}>所属合集</Text>
      <Text style={kit.meta}>{fillCopy("已选择 {count} 个合集", { count: chosen.length })}</Text>
      <SearchInput placeholder="搜索合集名称" editable={!disabled} onSearch={setSearch} />
      {collections.isError && (
        <DataState
          title="合集加载失败"
          detail="请检查网络后重试。"
          onRetry={() => void collections.refetch()}
        />
      )}
      {collections.isLoading && <LoadingSkeleton label="正在加载合集" layout="compact" />}
      <SideBySide>
        {[...elsewhere, ...listed].map((collection) => {
          const active = chosen.some(({ id }) => id === collection.id);
          return (
            <Pill
              key={collection.id}
              label={collection.title}
              localize={collection.untitled}
              active={active}
              disabled={disabled}
              onPress={() =>
                onChange(active ? chosen.filter(({ id }) => id !== collection.id) : [...chosen, collection])
              }
            />
          );
        })}
      </SideBySide>
      <Pager still page={page} last={data && pageCount(data.total)} disabled={disabled} onChange={setPage} />
    </Surface>
  );
}
