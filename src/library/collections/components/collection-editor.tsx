import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { isContentTag } from "@/model/content-tags";
import { materialLanguages } from "@/model/material-languages";
import { useUserId } from "@/server/session/use-user-id";
import { isGone } from "@/server/transport/outcomes";
import { PrimaryButton } from "@/ui/button";
import { ContentTagSelector } from "@/ui/content-tag-selectors";
import { FailureLine } from "@/ui/failure-line";
import { FormField } from "@/ui/form-field";
import { FullScreenForm } from "@/ui/full-screen-form";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { Text } from "@/ui/text";
import { useChanges } from "@/ui/use-changes";
import { unsavedChanges, useLeaveGuard } from "@/ui/use-leave-guard";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useSaveCollection } from "../changes";
import type { CollectionSummary, CollectionType } from "../collection-records";
import { useCoverChoice } from "../use-cover-choice";
import { CoverField } from "./cover-field";

export const collectionTypes: readonly { value: CollectionType; label: string }[] = [
  { value: "video", label: "视频" },
  { value: "audio", label: "音频" },
  { value: "book", label: "书籍" },
  { value: "document", label: "文档" },
];

type CollectionEditorProps = {
  /** Absent: a new one is made. */
  collection?: CollectionSummary;
  initialType?: CollectionType;
  fixedType?: boolean;
  itemCount?: number;
  onClose: () => void;
  onSaved: (collection: CollectionSummary) => void;
};

/** Belongs to the learner who opened it. */
export const CollectionEditor = (props: CollectionEditorProps) => (
  <CollectionEditorForm key={useUserId()} {...props} />
);

function CollectionEditorForm({
  collection,
  initialType = "video",
  fixedType = false,
  itemCount = 0,
  onClose,
  onSaved,
}: CollectionEditorProps) {
  const kit = useMobileStyles();
  const {
    form: fields,
    changes,
    changed,
    change,
  } = useChanges({
    title: collection?.untitled ? "" : (collection?.title ?? ""),
    type: collection?.type ?? initialType,
    subtitle: collection?.subtitle ?? "",
    description: collection?.description ?? "",
    language: collection?.language ?? ("english" as const),
    tags: collection?.tags ?? [],
  });
  const [optionalOpen, setOptionalOpen] = useState(false);
  const [message, setMessage] = useState<string | null>(null);
  const [error, setError] = useState<unknown>(null);
  const { running, run } = useOneAtATime<"picking" | "saving">();
  const cover = useCoverChoice({ initial: collection?.cover || null, run, onMessage: setMessage });
  const { mutateAsync: save } = useSaveCollection();
  const busy = running !== undefined;
  const title = fields.title.trim();
  const askFirst = useLeaveGuard((changed || cover.changed) && running !== "saving", unsavedChanges);

  const submit = () =>
    run("saving", (isMounted) => {
      setError(null);
      return cover
        .upload()
        .then(async (uploaded) => {
          if (!isMounted()) return;
          const saved = await save(
            collection
              ? { ...changes, ...(changes.title && { title }), ...uploaded, id: collection.id }
              : { cover: null, ...fields, title, ...uploaded },
          );
          if (isMounted()) onSaved(saved);
        })
        .catch((failure: unknown) => {
          if (isMounted()) setError(failure);
        });
    });

  return (
    <FullScreenForm
      title={collection ? "编辑合集" : "新建合集"}
      locked={busy}
      onClose={() => askFirst(onClose)}
    >
      <Input
        placeholder="合集名称"
        maxLength={500}
        editable={!busy}
        value={fields.title}
        onChangeText={(text) => change({ title: text })}
      />
      <SegmentedControl
        label="合集类型"
        options={collectionTypes}
        value={fields.type}
        disabled={busy || fixedType || itemCount > 0}
        onChange={(type) => change({ type })}
      />
      {itemCount > 0 && <Text style={kit.meta}>先移除合集内容，再修改类型。</Text>}
      <CoverField choice={cover} disabled={busy} message={message} />
      <Pill
        label="更多设置（可选）"
        active={optionalOpen}
        aria-expanded={optionalOpen}
        disabled={busy}
        onPress={() => setOptionalOpen(!optionalOpen)}
      />
      {optionalOpen && (
        <View style={styles.optional}>
          <Input
            placeholder="副标题"
            editable={!busy}
            value={fields.subtitle}
            onChangeText={(subtitle) => change({ subtitle })}
          />
          <Input
            placeholder="合集简介"
            multiline
            editable={!busy}
            style={styles.description}
            value={fields.description}
            onChangeText={(description) => change({ description })}
          />
          <FormField label="语言">
            <SegmentedControl
              label="语言"
              options={materialLanguages}
              value={fields.language}
              disabled={busy}
              onChange={(language) => change({ language })}
            />
          </FormField>
          {collection && <Text style={kit.meta}>未修改标签时保留原数据；调整后仅保存当前选项。</Text>}
          <ContentTagSelector
            disabled={busy}
            value={fields.tags.filter(isContentTag)}
            onChange={(tags) => change({ tags })}
          />
        </View>
      )}
      <FailureLine
        error={error}
        text={isGone(error) ? "这个合集已在别处被删除，你的修改无法保存。" : undefined}
      />
      <PrimaryButton disabled={busy || !title} onPress={() => void submit()}>
        {running === "saving" ? "正在保存…" : "保存"}
      </PrimaryButton>
    </FullScreenForm>
  );
}

const styles = StyleSheet.create({
  optional: { gap: 16 },
  description: { minHeight: 96 },
});
