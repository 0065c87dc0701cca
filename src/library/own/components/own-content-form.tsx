/*
 * Edits one item through the editor found in the OwnContentEditing context. The inputs show the
 * editor's draft and send each change back as a partial update, while the item supplies the values
 * that cannot be changed and decides which fields appear. Nothing is stored until the button calls
 * save with the item; the running state, the message and the missing title then come back from the
 * same editor.
 */
import { use } from "react";
import { StyleSheet, View } from "react-native";
import { cefrLevels } from "@/model/cefr-levels";
import { isContentTag } from "@/model/content-tags";
import { materialLanguages } from "@/model/material-languages";
import type { ManagedContentItem } from "@/server/data/content-records";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { ChoicePills } from "@/ui/choice-pills";
import { ContentTagSelector } from "@/ui/content-tag-selectors";
import { FormField } from "@/ui/form-field";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { CoverField } from "../../collections/components/cover-field";
import { isInProgress } from "../own-content";
import { OwnContentEditing } from "../use-own-content-editor";
import { OwnCollections } from "./own-collections";

export const levelOptions = cefrLevels.map((level) => ({ value: level, label: level }));

type OwnContentFormProps = { item: ManagedContentItem; disabled: boolean };

/** Everything about an item that the learner can change. */
export function OwnContentForm({ item, disabled }: OwnContentFormProps) {
  const kit = useMobileStyles();
  // The draft is not passed as a prop, so the form has to be rendered below a provider of this
  // context.
  const editor = use(OwnContentEditing);
  // Covers both a missing editor and an editor without a draft. The code below can then read the
  // draft's fields without further checks.
  if (!editor?.draft) return null;
  // The tag selector sees only the draft's tags that pass isContentTag. The others stay in the
  // draft until the selector reports a change, which replaces the whole list. With one known and
  // one old tag, editing the title keeps both, but picking another tag drops the old one.
  const { draft, change, cover, oldTags } = editor;
  // Besides adding the episode fields, this decides whether a level can be cleared. Pressing B1
  // again on a document at B1 sends null; on an episode it sends B1 once more.
  const episode = item.kind === "episode";
  // When the language is not in the list, the raw value is shown and localize is off, since only
  // the list's labels are copy to translate.
  const language = materialLanguages.find(({ value }) => value === item.language);
  const authorLabel = episode ? "作者 / 艺术家" : "作者";
  // A null author or description becomes an empty string, because the inputs need text to stay
  // controlled. Saving is also blocked while the item is in progress, though the fields themselves
  // follow only disabled.
  return (
    <View style={styles.form}>
      {episode && (
        <>
          <FormField label="副标题">
            <Input
              placeholder="副标题"
              editable={!disabled}
              value={draft.subtitle}
              onChangeText={(subtitle) => change({ subtitle })}
            />
          </FormField>
          <ReadOnlyField label="媒体地址" value={item.downloadUrl} />
          <ReadOnlyField label="来源地址（可选）" value={item.sourceUrl} />
          <ReadOnlyField
            label="时长（秒）"
            value={item.duration === undefined ? "" : String(item.duration)}
          />
        </>
      )}
      <FormField label="内容标题" error={editor.titleMissing ? "请填写内容标题。" : null}>
        <Input
          placeholder="内容标题"
          aria-invalid={editor.titleMissing}
          maxLength={500}
          editable={!disabled}
          value={draft.title}
          onChangeText={(title) => change({ title })}
        />
      </FormField>
      <FormField label={authorLabel}>
        <Input
          placeholder={authorLabel}
          maxLength={500}
          editable={!disabled}
          value={draft.author ?? ""}
          onChangeText={(author) => change({ author })}
        />
      </FormField>
      <FormField label="内容简介">
        <Input
          placeholder="内容简介"
          multiline
          maxLength={10_000}
          editable={!disabled}
          value={draft.description ?? ""}
          onChangeText={(description) => change({ description })}
          style={styles.description}
        />
      </FormField>
      <CoverField choice={cover} disabled={disabled} withAddress />
      <ReadOnlyField label="语言" value={language?.label ?? item.language} localize={Boolean(language)} />
      <ChoicePills
        label="难度"
        options={levelOptions}
        value={draft.level}
        disabled={disabled}
        // An episode always has a level once it was given one.
        onChange={(level) => change({ level: !episode && level === draft.level ? null : level })}
      />
      {episode && (
        <OwnCollections
          type={item.mediaType}
          chosen={draft.collectionIds}
          disabled={disabled}
          onChange={(collectionIds) => change({ collectionIds })}
        />
      )}
      {oldTags.length > 0 && (
        <View>
          <Text style={kit.meta}>旧标签</Text>
          <Text localize={false}>{oldTags.join(", ")}</Text>
          <Text style={kit.meta}>未修改标签时保留原数据；调整后仅保存当前选项。</Text>
        </View>
      )}
      <ContentTagSelector
        disabled={disabled}
        value={draft.tags.filter(isContentTag)}
        onChange={(tags) => change({ tags })}
      />
      {editor.running === "saving" && (
        <Text role="status" style={kit.meta}>
          正在保存...
        </Text>
      )}
      {editor.message && <AlertText>{editor.message}</AlertText>}
      <PrimaryButton disabled={disabled || isInProgress(item)} onPress={() => editor.save(item)}>
        {editor.running === "saving" ? "保存中..." : "保存全部信息"}
      </PrimaryButton>
    </View>
  );
}

type ReadOnlyFieldProps = { label: string; value: string; localize?: boolean };

/** Can be selected and copied, but not changed. */
function ReadOnlyField({ label, value, localize = false }: ReadOnlyFieldProps) {
  // An empty value shows as a dash, so the field does not look broken off. A duration of 0 arrives
  // as the text "0" and is shown, while an undefined one arrives empty and becomes the dash.
  const kit = useMobileStyles();
  return (
    <FormField label={label}>
      <Text selectable size="sm" tone="muted" localize={localize} style={kit.rowCopy}>
        {value || "—"}
      </Text>
    </FormField>
  );
}

const styles = StyleSheet.create({
  form: { gap: 16 },
  description: { minHeight: 96 },
});
