import Ellipsis from "lucide-react-native/icons/ellipsis";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { ContentTag } from "@/model/content-tags";
import { flattenMobilePages } from "@/server/cache/paging";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import type { ManagedContentItem } from "@/server/data/content-records";
import { CardColumns } from "@/ui/card-columns";
import { ContentRow } from "@/ui/content-row";
import { DataState } from "@/ui/data-state";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Tabs } from "@/ui/tabs";
import { MaterialActions } from "../../components/material-actions";
import { MaterialSearchControls } from "../../components/material-search-controls";
import { MaterialTypeTabs } from "../../components/material-type-tabs";
import { contentHref } from "../../content-href";
import { libraryTypeOptions } from "../../library-filters";
import { isInProgress, ownContentActions, ownContentItem } from "../own-content";
import { useMobileManagedContentQuery } from "../queries";
import { useOwnDeletion } from "../use-own-deletion";
import { OwnDeletionDialog } from "./own-deletion-dialog";
import { ProcessingLine } from "./processing-line";
import { UnfinishedImports } from "./unfinished-imports";

type UploadsListProps = {
  /** Whether the list is in view; a hidden one loads nothing. */
  active: boolean;
  userId: string | undefined;
};

/** What the learner brought in, with the state that each item is in. */
export function UploadsList({ active, userId }: UploadsListProps) {
  const [search, setSearch] = useState("");
  const [tags, setTags] = useState<readonly ContentTag[]>([]);
  const [type, setType] = useState("all");
  const [more, setMore] = useState<ManagedContentItem>();
  const content = useMobileManagedContentQuery(search, type, active, userId, tags);
  useStudyRefresh(content.refetch, active);
  const deletion = useOwnDeletion(userId);
  const items = flattenMobilePages(content.data?.pages);
  const filtered = type !== "all" || search !== "" || tags.length > 0;

  return (
    <Tabs
      value={type}
      onValueChange={(next) => {
        Keyboard.dismiss();
        setType(next);
      }}
      style={styles.list}
    >
      <MaterialSearchControls
        active={active}
        label="搜索我的内容"
        onSearch={setSearch}
        tags={tags}
        onTagsChange={setTags}
      />
      <MaterialTypeTabs value={type} options={libraryTypeOptions} />
      <UnfinishedImports active={active && !filtered && userId !== undefined} hidden={content.isLoading} />
      {content.isLoading && (
        <DataState loading skeleton="list" title="正在加载内容" detail="正在读取当前账号的导入内容。" />
      )}
      {hasListFailed(content) && (
        <DataState title="内容加载失败" detail="请检查网络后重试。" onRetry={() => void content.refetch()} />
      )}
      {content.isSuccess && items.length === 0 && <NoUploads filtered={filtered} />}
      <CardColumns gap={8}>
        {items.map((item) => (
          <UploadRow
            key={`${item.kind} ${item.id}`}
            item={item}
            locked={deletion.isDeleting}
            onMore={userId === undefined ? undefined : () => setMore(item)}
          />
        ))}
      </CardColumns>
      <LoadMore list={content} failed="重试加载更多" />
      {active && more && (
        <MaterialActions
          title={more.title}
          localize={more.untitled}
          onClose={() => setMore(undefined)}
          actions={[
            {
              Icon: Trash2,
              label: ownContentActions[more.kind].remove,
              destructive: true,
              onPress: () => deletion.ask(more),
            },
          ]}
        />
      )}
      {deletion.dialog && <OwnDeletionDialog {...deletion.dialog} />}
    </Tabs>
  );
}

const NoUploads = ({ filtered }: { filtered: boolean }) =>
  filtered ? (
    <DataState title="没有匹配的内容" detail="试试其他关键词或筛选条件。" />
  ) : (
    <DataState title="还没有导入内容" detail="可以从内容导入页面添加 YouTube、本地媒体或文档。" />
  );

type UploadRowProps = { item: ManagedContentItem; locked: boolean; onMore?: () => void };

function UploadRow({ item, locked, onMore }: UploadRowProps) {
  const copy = useZavCopy();
  const kit = useMobileStyles();
  const row = ownContentItem(item);
  return (
    <View>
      <ContentRow
        item={row}
        titleLines={2}
        ruled={!item.processing}
        href={isInProgress(item) ? undefined : contentHref(row)}
        accessory={
          onMore && (
            <IconButton
              variant="card"
              Icon={Ellipsis}
              label={fillCopy("{title}的更多操作", {
                title: item.untitled ? copy(item.title) : item.title,
              })}
              disabled={locked}
              onPress={onMore}
            />
          )
        }
      />
      {item.processing && (
        <View style={[styles.processing, { borderBottomColor: kit.row.borderBottomColor }]}>
          <ProcessingLine processing={item.processing} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 8 },
  // Below the row's text, beside its picture.
  processing: { paddingLeft: 76, paddingBottom: 10, borderBottomWidth: StyleSheet.hairlineWidth },
});
