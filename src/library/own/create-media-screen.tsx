import { useRouter } from "expo-router";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { oneOf } from "@/i18n/fill-copy";
import { changedFields } from "@/model/changed-fields";
import { materialLanguages } from "@/model/material-languages";
import { useUserId } from "@/server/session/use-user-id";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { ChoicePills } from "@/ui/choice-pills";
import { ContentTagSelector } from "@/ui/content-tag-selectors";
import { FormField } from "@/ui/form-field";
import { Header } from "@/ui/header";
import { Input, type InputProps } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import { unsavedChanges, useLeaveGuard } from "@/ui/use-leave-guard";
import { useLeaveWhenDone } from "@/ui/use-leave-when-done";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { CoverField } from "../collections/components/cover-field";
import { useCoverChoice } from "../collections/use-cover-choice";
import { type ChosenCollection, MediaCollections } from "./components/media-collections";
import { levelOptions } from "./components/own-content-form";
import {
  emptyMediaForm,
  type ManualMediaField,
  type ManualMediaForm,
  manualMediaErrors,
  manualMediaSchema,
  useCreateManualMedia,
} from "./manual-media";

type TextField = Exclude<
  ManualMediaField,
  "cover" | "type" | "language" | "level" | "tags" | "collectionIds"
>;

const address: Partial<InputProps> = { autoCapitalize: "none", autoCorrect: false, inputMode: "url" };

const textFields: readonly { name: TextField; label: string; input?: Partial<InputProps> }[] = [
  { name: "name", label: "内容标题" },
  { name: "downloadUrl", label: "媒体地址", input: address },
  { name: "sourceUrl", label: "来源地址（可选）", input: address },
  { name: "duration", label: "时长（秒）", input: { inputMode: "numeric" } },
  { name: "subtitle", label: "副标题" },
  { name: "artist", label: "作者 / 艺术家" },
  { name: "description", label: "内容简介", input: { multiline: true } },
];

const mediaTypes = [
  { value: "video", label: oneOf("视频") },
  { value: "audio", label: "音频" },
  { value: "book", label: "有声书" },
] as const;

/** Saves media that lie at an address as an episode of the learner's own. */
export function CreateMediaScreen() {
  const userId = useUserId();
  return <CreateMediaForm key={userId} userId={userId} />;
}

function CreateMediaForm({ userId }: { userId: string | undefined }) {
  const kit = useMobileStyles();
  const router = useRouter();
  const leave = useBack("/managed-content");
  const [form, setForm] = useState<ManualMediaForm>(emptyMediaForm);
  const [collections, setCollections] = useState<readonly ChosenCollection[]>([]);
  const [errors, setErrors] = useState<Partial<Record<ManualMediaField, string>>>({});
  const [message, setMessage] = useState<string | null>(null);
  const [created, setCreated] = useState(false);
  const { running, run } = useOneAtATime<"picking" | "saving">();
  const cover = useCoverChoice({ initial: null, run, onMessage: setMessage });
  const { mutateAsync: create } = useCreateManualMedia();
  // An import that still uploads on the screen behind may keep this one open. What was created is not created again.
  const locked = running !== undefined || created;
  const changes = Object.keys(changedFields(emptyMediaForm, form)).length + collections.length;
  useLeaveGuard((changes > 0 || cover.changed) && !created, unsavedChanges);
  // The list may be the screen behind this one; a second one would lie over it.
  useLeaveWhenDone(created, () => router.dismissTo("/managed-content"));

  const change = (changed: Partial<ManualMediaForm>) => setForm((before) => ({ ...before, ...changed }));

  const submit = () => {
    const checked = manualMediaSchema.safeParse({
      ...form,
      cover: cover.address ?? "",
      collectionIds: collections.map(({ id }) => id),
    });
    setErrors(checked.error ? manualMediaErrors(checked.error) : {});
    if (!checked.success) return setMessage("请检查填写内容。");
    void run("saving", (isMounted) => {
      setMessage(null);
      return cover
        .upload()
        .then(async (uploaded) => {
          if (!isMounted()) return;
          await create({ ...checked.data, cover: checked.data.cover || null, ...uploaded });
          setCreated(true);
        })
        .catch((error: unknown) => setMessage(failureText(error, "创建失败，请重试。")));
    });
  };

  return (
    <Page maxWidth={adaptiveLayout.formWidth}>
      <Header title="手动创建媒体" onBack={leave} />
      <Text style={kit.subtitle}>填写已有媒体地址，保存为个人内容；此操作不会自动转写或翻译。</Text>
      <Surface style={styles.card}>
        {textFields.map(({ name, label, input }) => (
          <FormField key={name} label={label} error={errors[name]}>
            <Input
              {...input}
              placeholder={label}
              aria-invalid={Boolean(errors[name])}
              editable={!locked}
              value={form[name]}
              onChangeText={(text) => {
                change({ [name]: text });
                setErrors((before) => ({ ...before, [name]: undefined }));
              }}
              style={input?.multiline && styles.description}
            />
          </FormField>
        ))}
        <ChoicePills
          label="媒体类型"
          options={mediaTypes}
          value={form.type}
          disabled={locked}
          onChange={(type) => change({ type })}
        />
        <ChoicePills
          label="语言"
          options={materialLanguages}
          value={form.language}
          disabled={locked}
          onChange={(language) => change({ language })}
        />
        <ChoicePills
          label="难度"
          options={levelOptions}
          value={form.level}
          disabled={locked}
          onChange={(level) => change({ level })}
        />
        <CoverField choice={cover} disabled={locked} withAddress />
        <ContentTagSelector disabled={locked} value={form.tags} onChange={(tags) => change({ tags })} />
      </Surface>
      <MediaCollections
        // Another type has a list of its own, which begins at its first page.
        key={form.type}
        userId={userId}
        type={form.type}
        chosen={collections}
        disabled={locked}
        onChange={setCollections}
      />
      {message && <AlertText>{message}</AlertText>}
      <PrimaryButton disabled={!userId || locked} onPress={submit}>
        {running === "saving" ? "保存中..." : "创建媒体"}
      </PrimaryButton>
      <Pill label="取消" disabled={running !== undefined} onPress={leave} />
    </Page>
  );
}

const styles = StyleSheet.create({
  card: { gap: 16 },
  description: { minHeight: 96 },
});
