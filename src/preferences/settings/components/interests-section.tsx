import { useState } from "react";
import { changedChoice } from "@/model/changed-fields";
import { type ContentTag, normalizeContentInterestTags } from "@/model/content-tags";
import { useUpdateLearningPreferencesMutation } from "@/server/data/learning-preferences";
import { useMobileWordbookSettingsQuery } from "@/server/data/wordbooks";
import { ContentInterestTagSelector } from "@/ui/content-tag-selectors";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";

export function InterestsSection() {
  const kit = useMobileStyles();
  const { data, isPending, isError, refetch } = useMobileWordbookSettingsQuery();
  return (
    <TitledSurface title="感兴趣的标签">
      <Text style={kit.meta}>选择你感兴趣的内容标签，帮助我们了解你的偏好。</Text>
      {isPending ? (
        <DataState loading title="正在同步兴趣标签" detail="正在读取已保存的内容偏好。" />
      ) : isError ? (
        <DataState title="兴趣标签加载失败" detail="请检查网络后重试。" onRetry={() => void refetch()} />
      ) : (
        // Another saved list, from another device perhaps, is a new start.
        <InterestTagsEditor key={data.interestTags.join()} savedTags={data.interestTags} />
      )}
    </TitledSurface>
  );
}

function InterestTagsEditor({ savedTags }: { savedTags: ContentTag[] }) {
  const [tags, setTags] = useState(savedTags);
  const update = useUpdateLearningPreferencesMutation();
  function change(next: ContentTag[]) {
    setTags(next);
    update.mutate(
      ({ interestTags }) => ({
        interestTags: normalizeContentInterestTags(changedChoice(tags, next, interestTags)),
      }),
      { onError: () => setTags(tags) },
    );
  }
  return (
    <>
      <ContentInterestTagSelector value={tags} disabled={update.isPending} onChange={change} />
      {update.isError && (
        <Text role="alert" size="sm" tone="danger">
          兴趣标签保存失败，请重试。
        </Text>
      )}
    </>
  );
}
