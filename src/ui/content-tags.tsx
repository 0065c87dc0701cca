/*
 * Turns an item's raw tag strings into small pills. The strings are trimmed, reduced to the known
 * ones and normalized; each tag left gets its label and the border and fill of the current theme.
 * The pills come back in a wrapping row or bare, and their shape is exported for use elsewhere.
 */
import { StyleSheet, View } from "react-native";
import { contentInterestLabels, isContentTag, normalizeContentTags } from "@/model/content-tags";
import { Text } from "./text";
import { useThemeColors } from "./theme";

type ContentTagsProps = {
  tags?: readonly string[];
  /** Hands the pills back bare, to flow on in the caller's wrapping row. */
  inline?: boolean;
};

/** The known tags of an item; others are left out. */
export function ContentTags({ tags = [], inline = false }: ContentTagsProps) {
  const { colors, dark } = useThemeColors();
  // Trimming comes first, so a known tag with stray spaces around it still passes the filter.
  const known = normalizeContentTags(tags.map((tag) => tag.trim()).filter(isContentTag));
  if (known.length === 0) return null;
  const look = dark ? tagColors.dark : tagColors.light;
  const pills = known.map((tag) => (
    <View key={tag} style={[contentPill.pill, look]}>
      <Text numberOfLines={1} style={[contentPill.text, { color: colors.foreground }]}>
        {contentInterestLabels[tag]}
      </Text>
    </View>
  ));
  // Bare pills bring no gap between them: spacing and wrapping are then up to the caller's row.
  return inline ? pills : <View style={styles.list}>{pills}</View>;
}

const tagColors = {
  light: { borderColor: "rgba(98,175,160,0.55)", backgroundColor: "rgba(98,175,160,0.1)" },
  dark: { borderColor: "rgba(35,148,129,0.55)", backgroundColor: "rgba(35,148,129,0.1)" },
};

/** The small square-cornered pill of levels and tags. */
export const contentPill = StyleSheet.create({
  pill: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    alignSelf: "flex-start",
    borderWidth: 1,
    borderRadius: 6,
    maxWidth: "100%",
    paddingHorizontal: 6,
    paddingVertical: 1,
  },
  text: { fontSize: 11, lineHeight: 14, fontWeight: "500", flexShrink: 1 },
});

const styles = StyleSheet.create({ list: { flexDirection: "row", flexWrap: "wrap", gap: 4 } });
