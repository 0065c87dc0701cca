/*
 * Lets the learner pick interest tags and saves each pick at once, without a save button. The
 * section reads the saved tags from the wordbook settings query and mounts the editor only when
 * they are there. The editor shows a pick before it is saved and locks the selector during the
 * save.
 */
import { useState } from "react";
import { changedChoice } from "@/model/changed-fields";
import { type ContentTag, normalizeContentInterestTags } from "@/model/content-tags";
import { useSaveInterestsMutation } from "@/server/data/learning-preferences";
import { useMobileWordbookSettingsQuery } from "@/server/data/wordbooks";
import { AlertText } from "@/ui/alert-text";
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
        <InterestTagsEditor savedTags={data.interestTags} />
      )}
    </TitledSurface>
  );
}

function InterestTagsEditor({ savedTags }: { savedTags: ContentTag[] }) {
  /** Stands in for the saved list until that has been read again, or the save has failed. */
  const [chosen, setChosen] = useState<ContentTag[]>();
  // Locks the selector, so that a second pick cannot start while the first is being saved. After a
  // success the callback handed to the mutation hook unlocks it, after a failure onError does.
  const [saving, setSaving] = useState(false);
  const update = useSaveInterestsMutation(() => setSaving(false));
  // An empty pick is still an array, so removing the last tag shows none instead of falling back
  // to the saved ones.
  const tags = chosen ?? savedTags;
  function change(next: ContentTag[]) {
    setChosen(next);
    setSaving(true);
    // The update is a function of the settings it is given: the tags shown before, the tags picked
    // and the tags in those settings together make the list to save, which is then normalized.
    update.mutate(
      ({ interestTags }) => ({
        interestTags: normalizeContentInterestTags(changedChoice(tags, next, interestTags)),
      }),
      {
        onError: () => setSaving(false),
        // Runs after success and failure alike; after a failure the selector thus returns to the
        // saved tags.
        onSettled: () => setChosen(undefined),
      },
    );
  }
  return (
    <>
      <ContentInterestTagSelector value={tags} disabled={saving} onChange={change} />
      {update.isError && <AlertText>兴趣标签保存失败，请重试。</AlertText>}
    </>
  );
}
