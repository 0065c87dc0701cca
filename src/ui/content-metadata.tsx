/*
 * Draws what is known about an item in two ways. One takes a ready metadata line, cuts it at the
 * level and shows the level as a pill between the two halves, with the tags after them. The other
 * starts from the item itself, puts a type icon before the cleaned parts, and uses the first with
 * an empty line just for the pills.
 */
import { StyleSheet, View } from "react-native";
import { oneOf } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileContentItem } from "@/model/content-item";
import { contentTypeLabel } from "@/model/content-item";
import { contentIcon } from "./content-icons";
import { contentMetadataParts, joinMetadata, splitAtLevel } from "./content-labels";
import { ContentTags, contentPill } from "./content-tags";
import { useMobileStyles } from "./kit-styles";
import { Text } from "./text";
import { useThemeColors } from "./theme";

type ContentMetadataProps = { meta: string; level?: string; tags?: readonly string[] };

/** A metadata line with its level and tags as pills. */
export function ContentMetadata({ meta, level, tags }: ContentMetadataProps) {
  const { dark } = useThemeColors();
  const styles = useMobileStyles();
  const copy = useZavCopy();
  // For "视频 · B1 · 12 min" and level B1, before is ["视频"] and after is ["12 min"]. If the line
  // lacks the level, all parts go before the pill, which is still drawn.
  const { before, after } = splitAtLevel(meta, level);
  // Gives false for no parts, so that no empty Text takes up a column gap.
  const line = (parts: string[]) =>
    parts.length > 0 && (
      <Text numberOfLines={1} localize={false} style={styles.meta}>
        {joinMetadata(parts, copy)}
      </Text>
    );
  // The colour belongs to the Text inside; the border and background that remain go to the View
  // around it.
  const { color, ...levelPill } = dark ? levelColors.dark : levelColors.light;
  return (
    <View style={metadataStyles.line}>
      {line(before)}
      {level && (
        <View style={[contentPill.pill, levelPill]}>
          <Text localize={false} style={[contentPill.text, { color }]}>
            {level}
          </Text>
        </View>
      )}
      {line(after)}
      <ContentTags tags={tags} inline />
    </View>
  );
}

type Described = Pick<MobileContentItem, "kind" | "category" | "meta" | "subtitle" | "level" | "tags">;

/** What a card or row says about its item: type icon, metadata line, level and tags. */
export function ContentItemMetadata({ item }: { item: Described }) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const Icon = contentIcon(item);
  // The level and a leading type word are left out here: the pill below shows the one, and the
  // icon with its aria-label says the other.
  const parts = contentMetadataParts(item);
  return (
    <>
      <View style={metadataStyles.typeRow}>
        <View
          accessible
          role="img"
          aria-label={copy(oneOf(contentTypeLabel(item)))}
          style={metadataStyles.icon}
        >
          <Icon size={14} color={colors.mutedForeground} aria-hidden />
        </View>
        {parts.length > 0 && (
          <Text numberOfLines={1} localize={false} style={[styles.meta, metadataStyles.shrink]}>
            {joinMetadata(parts, copy)}
          </Text>
        )}
      </View>
      {(item.level || item.tags.length > 0) && (
        <ContentMetadata meta="" level={item.level} tags={item.tags} />
      )}
    </>
  );
}

/**
 * Each set is split where it is used, so color must stay beside the two View properties in both.
 */
const levelColors = {
  light: { borderColor: "#d4c4ef", backgroundColor: "#f3edfc", color: "#6d28a1" },
  dark: { borderColor: "#6d529d", backgroundColor: "#30263f", color: "#d4baff" },
};

const metadataStyles = StyleSheet.create({
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 6, rowGap: 4 },
  typeRow: { flexDirection: "row", alignItems: "center", gap: 6 },
  icon: { flexShrink: 0 },
  shrink: { flexShrink: 1 },
});
