import { useState } from "react";
import { pageSize } from "@/server/data/list-requests";
import { CardColumns } from "@/ui/card-columns";
import { FailureLine } from "@/ui/failure-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { SearchInput } from "../../components/search-input";
import type { useCollectionAction } from "../changes";
import type { CollectionItem } from "../collection-records";
import { choiceLimit, toggleChoice } from "../selection";
import type { CollectionView } from "../use-collection-view";
import { pageCount } from "../use-list-page";
import { CollectionRemovalDialog } from "./collection-dialogs";
import { CollectionItemCard, type ItemManagement } from "./collection-item-card";

const orders = [
  { value: "manual", label: "手动顺序" },
  { value: "recent", label: "最近添加" },
] as const;

type Removal = { ids: readonly string[]; title?: string; batch: boolean };

type CollectionItemsProps = {
  view: CollectionView;
  collectionId: string;
  /** The learner puts their collection in order. */
  managing: boolean;
  action: ReturnType<typeof useCollectionAction>;
  onOpen: (materialId: string) => void;
};

/** The content of a collection, a page at a time. */
export function CollectionItems({ view, collectionId, managing, action, onOpen }: CollectionItemsProps) {
  const kit = useMobileStyles();
  const { shown, page, setPage, document, search } = view;
  const { data } = shown;
  const [selected, setSelected] = useState<readonly string[]>([]);
  const [removal, setRemoval] = useState<Removal>();
  const busy = action.isPending;

  const askToRemove = (asked: Removal) => {
    action.reset();
    setRemoval(asked);
  };
  const remove = ({ ids, batch }: Removal) =>
    action.mutate(
      { action: "remove", id: collectionId, materialIds: [...ids] },
      {
        onSuccess: () => {
          setSelected((before) => before.filter((id) => !ids.includes(id)));
          setRemoval(undefined);
          if (batch) setPage(1);
        },
      },
    );

  const manage = ({ materialId, material }: CollectionItem, position: number): ItemManagement => ({
    selected: selected.includes(materialId),
    full: selected.length >= choiceLimit,
    busy,
    move: view.inOwnOrder
      ? {
          isFirst: position === 1,
          isLast: position >= (data?.total ?? 0),
          by: (direction) => action.mutate({ action: "move", id: collectionId, materialId, direction }),
        }
      : undefined,
    onToggle: () => setSelected(toggleChoice(selected, materialId)),
    onRemove: () => askToRemove({ ids: [materialId], title: material?.title, batch: false }),
  });

  return (
    <>
      <SearchInput placeholder="搜索内容" initial={search} onSearch={view.setSearch} />
      <SegmentedControl label="排序" options={orders} value={view.order} onChange={view.setOrder} />
      {managing && (
        <Pill
          label="移除所选"
          disabled={busy || selected.length === 0}
          onPress={() => askToRemove({ ids: selected, batch: true })}
        />
      )}
      <FailureLine error={view.error} onRetry={view.retry} />
      {shown.isLoading && <LoadingSkeleton label="正在加载合集内容" layout="list" />}
      {data?.total === 0 && (
        <Text style={kit.subtitle}>{search ? "没有找到匹配的内容" : "合集还是空的"}</Text>
      )}
      <CardColumns>
        {data?.list.map((item, index) => {
          const position = (page - 1) * pageSize + index + 1;
          return (
            <CollectionItemCard
              key={item.id}
              item={item}
              position={position}
              document={document}
              manage={managing ? manage(item, position) : undefined}
              onOpen={() => item.material && onOpen(item.material.id)}
            />
          );
        })}
      </CardColumns>
      <Pager page={page} last={data && pageCount(data.total)} disabled={busy} onChange={setPage} />
      {removal && (
        <CollectionRemovalDialog
          title={removal.title}
          error={action.error}
          pending={busy}
          onClose={() => setRemoval(undefined)}
          onConfirm={() => remove(removal)}
        />
      )}
    </>
  );
}
