import { useRouter } from "expo-router";
import { useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import type { MaterialRef } from "@/model/material-kind";
import { flattenMobilePages } from "@/server/cache/paging";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { ChoicePills } from "@/ui/choice-pills";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { adaptiveLayout } from "@/ui/layout";
import { LoadMore } from "@/ui/load-more";
import { Page } from "@/ui/page";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { useBack } from "@/ui/use-back";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { useMobileCollectionsQuery } from "../collections/all-collections";
import { CollectionChooser } from "../collections/components/collection-chooser";
import { SearchInput } from "../components/search-input";
import { libraryTypeOptions } from "../library-filters";
import { OwnContentList } from "./components/own-content-list";
import { OwnDeletionDialog } from "./components/own-deletion-dialog";
import { useMobileManagedContentQuery } from "./queries";
import { OwnContentEditing, useOwnContentEditor } from "./use-own-content-editor";
import { useOwnDeletion } from "./use-own-deletion";

/** The learner's own material: to edit, to place in collections and to delete. */
export function ManagedContentScreen() {
  const userId = useUserId();
  return <ManagedContentForm key={userId} userId={userId} />;
}

function ManagedContentForm({ userId }: { userId: string | undefined }) {
  const router = useRouter();
  const goBack = useBack("/(tabs)/mine");
  const [search, setSearch] = useState("");
  const [type, setType] = useState<string>("all");
  const editor = useOwnContentEditor();
  const [placed, setPlaced] = useState<MaterialRef>();
  const content = useMobileManagedContentQuery(search, type, true, userId, [], editor.editedId);
  const collections = useMobileCollectionsQuery("mine");
  useStudyRefresh(() => {
    void content.refetch();
    void collections.refetch();
  }, content.isEnabled);
  const deletion = useOwnDeletion(userId, ({ id }) => {
    if (id === editor.editedId) editor.stop();
  });
  const actions = useStableFunctions({
    onEdit: editor.toggle,
    onPlace: ({ id, kind }: MaterialRef) => setPlaced({ id, kind }),
    onDelete: deletion.ask,
  });
  const items = useMemo(() => flattenMobilePages(content.data?.pages), [content.data]);
  const disabled = editor.running !== undefined || deletion.isDeleting;
  const filtered = search !== "" || type !== "all";

  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <Header title="我的内容" backLabel="返回上一页" onBack={goBack} />
      <View style={styles.ways}>
        <Pill label="导入内容" onPress={() => router.navigate("/import")} />
        <Pill label="手动创建媒体" onPress={() => router.navigate("/create-media")} />
      </View>
      <SearchInput placeholder="搜索我的内容" onSearch={setSearch} />
      <ChoicePills options={libraryTypeOptions} value={type} disabled={disabled} onChange={setType} />
      {content.isLoading && (
        <DataState loading skeleton="list" title="正在加载内容" detail="正在读取当前账号的导入内容。" />
      )}
      {hasListFailed(content) && (
        <DataState
          title={items.length > 0 ? "内容刷新失败" : "内容加载失败"}
          detail="请检查网络后重试。"
          onRetry={() => void content.refetch()}
        />
      )}
      <OwnContentEditing value={editor}>
        <OwnContentList
          items={items}
          disabled={disabled}
          {...actions}
          editedId={editor.editedId}
          failedId={deletion.dialog ? undefined : deletion.failure?.id}
          failure={deletion.failure?.message}
        />
      </OwnContentEditing>
      {content.isSuccess && items.length === 0 && (
        <DataState
          title={filtered ? "没有匹配内容" : "还没有导入内容"}
          detail="可以从内容导入页面添加 YouTube、本地媒体或文档。"
        />
      )}
      <LoadMore list={content} failed="后续内容加载失败，重试" />
      {placed && <CollectionChooser userId={userId} material={placed} onClose={() => setPlaced(undefined)} />}
      {deletion.dialog && <OwnDeletionDialog {...deletion.dialog} />}
    </Page>
  );
}

const styles = StyleSheet.create({
  ways: { flexDirection: "row", flexWrap: "wrap", columnGap: 8, rowGap: 14 },
});
