/*
 * Offers content tags as pills in two selectors that share one private layout. Neither keeps a
 * selection: a press computes a new list from the value prop and hands it to onChange, and the
 * pills change once the caller passes that list back. The selectors differ in the tags they offer,
 * the note below and the rule for closing a pill.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import {
  type ContentTag,
  contentInterestLabels,
  contentInterestTags,
  contentTags,
  isContentTagAssignmentOptionDisabled,
  normalizeContentInterestTags,
  normalizeContentTags,
  toggleContentInterestTag,
  toggleContentTagAssignment,
} from "@/model/content-tags";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { SideBySide } from "./side-by-side";

type TagChoice = {
  disabled?: boolean;
  /** In any order. */
  value: readonly ContentTag[];
  /** Receives the whole new list in the taxonomy's order. */
  onChange: (tags: ContentTag[]) => void;
};

type ContentTagSelectorProps = TagChoice & {
  /** "assignment" tags one item and stops at the limit; "unrestricted" filters by any number of tags. */
  mode?: "assignment" | "unrestricted";
  /** Stands at the end of the header row. */
  headerAction?: ReactNode;
  /**
   * Drops the label alone; a headerAction still gets its row.
   */
  hideLabel?: boolean;
};

export function ContentTagSelector({
  mode = "assignment",
  disabled = false,
  headerAction,
  hideLabel = false,
  value,
  onChange,
}: ContentTagSelectorProps) {
  const limited = mode === "assignment";
  // Picked by the same flag as the note and the disabled rule below, so that the limit shown, the
  // pills closed and the list produced agree.
  const toggle = limited ? toggleContentTagAssignment : toggleContentInterestTag;
  // At the limit just the tags not yet chosen are closed. With five tags chosen, a sixth cannot be
  // pressed, but any of the five can be taken off to make room.
  return (
    <TagGroup
      label={hideLabel ? undefined : "标签"}
      headerAction={headerAction}
      note={limited ? "最多选择 5 个标签" : undefined}
      options={contentTags}
      chosen={normalizeContentTags(value)}
      isDisabled={(tag) => disabled || (limited && isContentTagAssignmentOptionDisabled(value, tag))}
      onToggle={(tag) => onChange(toggle(value, tag))}
    />
  );
}

/** The learner's interests. The caller saves each new list at once. */
export function ContentInterestTagSelector({ disabled = false, value, onChange }: TagChoice) {
  // Normalized before counting, as a repeated tag must not raise the number in the note: ["ai",
  // "ai", "food"] counts as 2.
  const chosen = normalizeContentInterestTags(value);
  return (
    <TagGroup
      label="内容标签"
      note={fillCopy("已选择 {count} 个标签，点击后自动保存", { count: chosen.length })}
      options={contentInterestTags}
      chosen={chosen}
      isDisabled={() => disabled}
      onToggle={(tag) => onChange(toggleContentInterestTag(value, tag))}
    />
  );
}

type TagGroupProps = {
  label?: string;
  headerAction?: ReactNode;
  note?: string;
  options: readonly ContentTag[];
  /**
   * The callers normalize this list; here it only decides which pills are active.
   */
  chosen: readonly ContentTag[];
  isDisabled: (tag: ContentTag) => boolean;
  onToggle: (tag: ContentTag) => void;
};

/**
 * Knows nothing of limits or modes: both come in as isDisabled, asked once per tag on each render.
 */
function TagGroup({ label, headerAction, note, options, chosen, isDisabled, onToggle }: TagGroupProps) {
  const kit = useMobileStyles();
  return (
    <View style={styles.column}>
      {(label || headerAction) && (
        <View style={styles.header}>
          {label && <Text style={kit.meta}>{label}</Text>}
          {headerAction && <View style={styles.action}>{headerAction}</View>}
        </View>
      )}
      <SideBySide>
        {options.map((tag) => (
          <Pill
            key={tag}
            label={contentInterestLabels[tag]}
            active={chosen.includes(tag)}
            disabled={isDisabled(tag)}
            onPress={() => onToggle(tag)}
          />
        ))}
      </SideBySide>
      {note && <Text style={kit.meta}>{note}</Text>}
    </View>
  );
}

/**
 * The automatic margin pushes the action to the end of the header, with or without a label before
 * it.
 */
const styles = StyleSheet.create({
  column: { gap: 12 },
  header: { flexDirection: "row", alignItems: "center", gap: 12 },
  action: { marginLeft: "auto" },
});
