import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import type { ContentTag } from "@/model/content-tags";
import { ContentTagSelector } from "@/ui/content-tag-selectors";
import { Pill } from "@/ui/pill";

/** Names the tag filter with the number of tags that are applied. */
export const tagFilterLabel = (count: number) =>
  count > 0 ? fillCopy("筛选标签 · {count}", { count }) : "筛选标签";

type MaterialTagFilterProps = { tags: readonly ContentTag[]; onChange: (tags: ContentTag[]) => void };

/** Unfolds the tags in place; every tap counts at once. */
export function MaterialTagFilter({ tags, onChange }: MaterialTagFilterProps) {
  const [open, setOpen] = useState(false);
  return (
    <View style={styles.filter}>
      <Pill
        label={open ? "收起标签" : tagFilterLabel(tags.length)}
        active={open || tags.length > 0}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
      />
      {open && <ContentTagSelector mode="unrestricted" value={tags} onChange={onChange} />}
    </View>
  );
}

const styles = StyleSheet.create({ filter: { gap: 12 } });
