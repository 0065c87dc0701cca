import { useState } from "react";
import { fillCopy } from "@/i18n/fill-copy";
import type { MaterialRef } from "@/model/material-kind";
import { PrimaryButton } from "@/ui/button";
import { FailureLine } from "@/ui/failure-line";
import { FullScreenForm } from "@/ui/full-screen-form";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { SearchInput } from "../../components/search-input";
import { useSaveMaterialMemberships } from "../changes";
import { type MaterialMemberships, useCollectionPage, useMaterialCollectionMemberships } from "../queries";
import { isSameChoice, toggleChoice } from "../selection";
import { pageCount, useListPage } from "../use-list-page";
import { CheckCard } from "./check-card";
import { CollectionEditor } from "./collection-editor";

type CollectionChooserProps = { userId: string | undefined; material: MaterialRef; onClose: () => void };

/** Decides which of the learner's collections hold one item of material. */
export function CollectionChooser({ userId, material, onClose }: CollectionChooserProps) {
  const memberships = useMaterialCollectionMemberships(material, userId);
  const save = useSaveMaterialMemberships();
  // What the cache remembers may be out of date, and a save would write it back.
  const current = memberships.isFetchedAfterMount && !memberships.isError ? memberships.data : undefined;
  return (
    <FullScreenForm title="选择所属合集" locked={save.isPending} onClose={onClose}>
      {memberships.isFetchedAfterMount && (
        <FailureLine error={memberships.error} onRetry={() => void memberships.refetch()} />
      )}
      {current ? (
        <MembershipList
          userId={userId}
          material={material}
          memberships={current}
          save={save}
          onSaved={onClose}
        />
      ) : (
        !memberships.isFetchedAfterMount && <LoadingSkeleton label="正在加载…" layout="list" />
      )}
    </FullScreenForm>
  );
}

type MembershipListProps = {
  userId: string | undefined;
  material: MaterialRef;
  memberships: MaterialMemberships;
  save: ReturnType<typeof useSaveMaterialMemberships>;
  onSaved: () => void;
};

function MembershipList({ userId, material, memberships, save, onSaved }: MembershipListProps) {
  const kit = useMobileStyles();
  // Later replies must not undo what the learner is choosing.
  const [initial] = useState(memberships.collectionIds);
  const [chosen, setChosen] = useState<readonly string[]>(initial);
  const [search, setSearch] = useState("");
  const [page, setPage] = useListPage(search);
  const [creating, setCreating] = useState(false);
  /** The search begins anew behind it, or it might not show. */
  const [created, setCreated] = useState<string>();
  const { type } = memberships;
  const collections = useCollectionPage({ scope: "mine", type, search, page }, userId);
  const { data } = collections;
  const changed = !isSameChoice(initial, chosen);
  const busy = save.isPending;

  return (
    <>
      <SearchInput key={created} placeholder="搜索合集名称" onSearch={setSearch} />
      <FailureLine error={collections.error} onRetry={() => void collections.refetch()} />
      <FailureLine error={save.error} />
      {collections.isLoading && <LoadingSkeleton label="正在加载…" layout="list" />}
      {data?.total === 0 && <Text style={kit.subtitle}>没有找到匹配的内容</Text>}
      {data?.list.map(({ id, title, untitled }) => (
        <Surface key={id}>
          <CheckCard
            title={title}
            localize={untitled}
            state={chosen.includes(id) ? "已选择" : "未选择"}
            checked={chosen.includes(id)}
            disabled={busy}
            onToggle={() => setChosen(toggleChoice(chosen, id, Number.POSITIVE_INFINITY))}
          />
        </Surface>
      ))}
      <Pager page={page} last={data && pageCount(data.total)} onChange={setPage} />
      <Text style={kit.meta}>{fillCopy("已选择 {count} 个合集", { count: chosen.length })}</Text>
      {changed && chosen.length === 0 && (
        <Text role="alert" size="sm">
          保存后将从所有个人合集中移除该内容。
        </Text>
      )}
      <PrimaryButton disabled={busy} onPress={() => setCreating(true)}>
        新建合集
      </PrimaryButton>
      <PrimaryButton
        disabled={busy || !changed || !data || collections.isError}
        onPress={() => save.mutate({ material, opened: initial, chosen }, { onSuccess: onSaved })}
      >
        {busy ? "正在保存…" : "保存"}
      </PrimaryButton>
      {creating && (
        <CollectionEditor
          initialType={type}
          fixedType
          onClose={() => setCreating(false)}
          onSaved={({ id }) => {
            setCreating(false);
            setCreated(id);
            setPage(1);
            setChosen((before) => [...before, id]);
          }}
        />
      )}
    </>
  );
}
