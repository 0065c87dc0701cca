import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useUserId } from "@/server/session/use-user-id";
import { Badge } from "@/ui/badge";
import { PrimaryButton } from "@/ui/button";
import { ContentMetadata } from "@/ui/content-metadata";
import { FailureLine } from "@/ui/failure-line";
import { FullScreenForm } from "@/ui/full-screen-form";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { SearchInput } from "../../components/search-input";
import { useCollectionAction } from "../changes";
import type { CollectionCandidate } from "../collection-records";
import { useCollectionCandidates } from "../queries";
import { choiceLimit, toggleChoice } from "../selection";
import { pageCount, useLastPage, useListPage } from "../use-list-page";
import { CheckCard } from "./check-card";
import { CollectionCover } from "./collection-cover";

type CollectionAddContentProps = {
  /** Of the collection. */
  id: string;
  /** Whether it holds documents. */
  document?: boolean;
  onClose: () => void;
};

/** Offers material for one of the learner's collections, and adds what they choose in one go. */
export function CollectionAddContent(props: CollectionAddContentProps) {
  const userId = useUserId();
  return <CollectionAddContentForm key={`${userId} ${props.id}`} userId={userId} {...props} />;
}

function CollectionAddContentForm({
  id,
  document = false,
  userId,
  onClose,
}: CollectionAddContentProps & { userId: string | undefined }) {
  const kit = useMobileStyles();
  const [search, setSearch] = useState("");
  const [page, setPage] = useListPage(search);
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const candidates = useCollectionCandidates({ id, page, search, document }, userId);
  const { data } = candidates;
  useLastPage(candidates, page, setPage);
  const change = useCollectionAction(document);
  const busy = change.isPending;

  const add = () =>
    change.mutate({ action: "add", id, materialIds: [...chosen] }, { onSuccess: () => setChosen([]) });

  return (
    <FullScreenForm title="管理内容" locked={busy} onClose={onClose}>
      <SearchInput placeholder="搜索内容" editable={!busy} onSearch={setSearch} />
      <FailureLine error={candidates.error} onRetry={() => void candidates.refetch()} />
      <FailureLine error={change.error} />
      {candidates.isLoading && <LoadingSkeleton label="正在加载…" layout="list" />}
      {data?.total === 0 && <Text style={kit.subtitle}>没有找到匹配的内容</Text>}
      {data?.list.map((candidate) => (
        <CandidateCard
          key={candidate.id}
          candidate={candidate}
          chosen={chosen.includes(candidate.id)}
          full={chosen.length >= choiceLimit}
          busy={busy}
          onToggle={() => setChosen(toggleChoice(chosen, candidate.id))}
          onRemove={() => change.mutate({ action: "remove", id, materialIds: [candidate.id] })}
        />
      ))}
      <Pager page={page} last={data && pageCount(data.total)} disabled={busy} onChange={setPage} />
      <Text style={kit.meta}>
        {fillCopy("已选择 {count} / {limit}", { count: chosen.length, limit: choiceLimit })}
      </Text>
      <PrimaryButton disabled={busy || chosen.length === 0} onPress={add}>
        添加所选
      </PrimaryButton>
    </FullScreenForm>
  );
}

type CandidateCardProps = {
  candidate: CollectionCandidate;
  chosen: boolean;
  full: boolean;
  busy: boolean;
  onToggle: () => void;
  onRemove: () => void;
};

function CandidateCard({ candidate, chosen, full, busy, onToggle, onRemove }: CandidateCardProps) {
  const { title, added, mine, publicFavorite, level, tags } = candidate;
  return (
    <Surface>
      <View style={styles.row}>
        <CollectionCover uri={candidate.cover} />
        <View style={styles.choice}>
          <CheckCard
            title={title ?? "内容暂不可用"}
            localize={!title}
            state={added ? "已添加" : chosen ? "已选择" : "选择内容"}
            checked={added || chosen}
            disabled={added || busy || (full && !chosen)}
            onToggle={onToggle}
          />
        </View>
      </View>
      <View style={styles.badges}>
        {mine && <Origin label="我的材料" />}
        {publicFavorite && <Origin label="已收藏的公开材料" />}
        {added && <Pill label="移除" disabled={busy} onPress={onRemove} />}
      </View>
      {(level || tags.length > 0) && <ContentMetadata meta="" level={level ?? undefined} tags={tags} />}
    </Surface>
  );
}

const Origin = ({ label }: { label: string }) => (
  <Badge variant="secondary" style={styles.origin}>
    <Text size="xs" tone="muted">
      {label}
    </Text>
  </Badge>
);

const styles = StyleSheet.create({
  choice: { flex: 1, minWidth: 0 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  origin: { alignSelf: "center" },
  badges: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
});
