import BookmarkMinus from "lucide-react-native/icons/bookmark-minus";
import FolderPlus from "lucide-react-native/icons/folder-plus";
import { useState } from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import type { MaterialRef } from "@/model/material-kind";
import { CardColumns } from "@/ui/card-columns";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { SegmentedTabList } from "@/ui/segmented-control";
import { ShieldOfRows } from "@/ui/shield";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Tabs } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { CollectionChooser } from "../../collections/components/collection-chooser";
import { CollectionUnfavoriteDialog } from "../../collections/components/collection-unfavorite-dialog";
import { pageCount } from "../../collections/use-list-page";
import { MaterialActions } from "../../components/material-actions";
import { MaterialSearchControls } from "../../components/material-search-controls";
import { MaterialTagFilter } from "../../components/material-tag-filter";
import { MaterialTypeTabs } from "../../components/material-type-tabs";
import { SearchInput } from "../../components/search-input";
import { type FavoriteRecord, favoriteTypeOptions, isDocumentTab } from "../favorite-records";
import { type Favorites, useFavorites } from "../use-favorites";
import { FavoriteCard } from "./favorite-card";
import { FavoriteRow } from "./favorite-row";

type FavoritesListProps = {
  userId: string | undefined;
  /** Whether the list is in view; a hidden one loads nothing. */
  active?: boolean;
  /** As one source of the library tab, instead of a screen of its own. */
  compact?: boolean;
};

export function FavoritesList({ userId, active = true, compact = false }: FavoritesListProps) {
  const favorites = useFavorites(userId, active);
  const { list, page, type, locked, unfavorite } = favorites;
  const [more, setMore] = useState<FavoriteRecord>();
  const [placed, setPlaced] = useState<MaterialRef>();
  const { data } = list;
  const place = ({ id, tab }: FavoriteRecord) =>
    setPlaced({ kind: isDocumentTab(tab) ? "document" : "episode", id });

  const changeType = (value: string) => {
    if (compact) Keyboard.dismiss();
    favorites.setType(value);
  };
  return (
    <Tabs value={type} onValueChange={changeType} style={compact ? styles.compact : styles.wide}>
      <Controls favorites={favorites} active={active} compact={compact} />
      <FailureLine error={list.error} onRetry={() => void list.refetch()} />
      <FailureLine error={favorites.failure} onRetry={favorites.retryUnfavorite} />
      {list.isLoading && <LoadingSkeleton label="正在加载收藏" layout="list" />}
      {data?.total === 0 && <NoFavorites compact={compact} filtered={favorites.filtered} />}
      <View>
        <CardColumns gap={compact ? 8 : undefined}>
          {data?.list.map((record) =>
            compact ? (
              <FavoriteRow key={record.id} record={record} locked={locked} onMore={() => setMore(record)} />
            ) : (
              <FavoriteCard
                key={record.id}
                record={record}
                locked={locked}
                onPlace={() => place(record)}
                onUnfavorite={() => unfavorite(record)}
              />
            ),
          )}
        </CardColumns>
        {data && <ShieldOfRows key={type} count={data.total} />}
      </View>
      {(!compact || !data || pageCount(data.total) > 1) && (
        <Pager page={page} last={data && pageCount(data.total)} onChange={favorites.setPage} />
      )}
      {active && more && (
        <MaterialActions
          title={more.title ?? "未命名内容"}
          localize={!more.title}
          onClose={() => setMore(undefined)}
          actions={[
            ...(more.tab === "collections"
              ? []
              : [{ Icon: FolderPlus, label: "加入合集", onPress: () => place(more) }]),
            {
              Icon: BookmarkMinus,
              label: "取消收藏",
              destructive: true,
              onPress: () => unfavorite(more),
            },
          ]}
        />
      )}
      {active && placed && (
        <CollectionChooser userId={userId} material={placed} onClose={() => setPlaced(undefined)} />
      )}
      {favorites.confirmation && <CollectionUnfavoriteDialog {...favorites.confirmation} />}
    </Tabs>
  );
}

type ControlsProps = { favorites: Favorites; active: boolean; compact: boolean };

function Controls({ favorites, active, compact }: ControlsProps) {
  const { type, setSearch, tags, setTags } = favorites;
  if (compact)
    return (
      <>
        <MaterialSearchControls
          active={active}
          label="搜索收藏"
          onSearch={setSearch}
          tags={tags}
          onTagsChange={setTags}
        />
        <MaterialTypeTabs value={type} options={favoriteTypeOptions} />
      </>
    );
  return (
    <>
      <SearchInput placeholder="搜索收藏" onSearch={setSearch} />
      <MaterialTagFilter tags={tags} onChange={setTags} />
      <SegmentedTabList label="材料类型" options={favoriteTypeOptions} value={type} />
    </>
  );
}

function NoFavorites({ filtered, compact }: { filtered: boolean; compact: boolean }) {
  const kit = useMobileStyles();
  const [title, detail] = filtered
    ? ["没有匹配的收藏", "试试其他关键词或标签。"]
    : ["还没有收藏的内容", "收藏的资料会显示在这里。"];
  return compact ? <DataState title={title} detail={detail} /> : <Text style={kit.subtitle}>{title}</Text>;
}

const styles = StyleSheet.create({ compact: { gap: 8 }, wide: { gap: 16 } });
