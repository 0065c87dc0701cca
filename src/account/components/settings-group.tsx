/*
 * Lays out a titled card of settings and the linked rows that go inside it. The two share one
 * style sheet and depend on each other: each row draws a line below itself, and the card hides the
 * last of these lines under its edge.
 */
import type { Href } from "expo-router";
import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { PressableLink } from "@/ui/pressable-link";
import { SettingsRowContent, type SettingsRowProps } from "@/ui/settings-row";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** Rows that belong together, in one card below their title. */
export function SettingsGroup({ title, children }: PropsWithChildren<{ title: string }>) {
  const kit = useMobileStyles();
  return (
    <View style={styles.group}>
      <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
        {title}
      </Text>
      <Surface style={styles.card}>
        <View style={styles.rows}>{children}</View>
      </Surface>
    </View>
  );
}

/**
 * Callers cannot set "plain". They can pass a chevron, but it has no effect, since the row sets
 * its own after the spread.
 */
type RowProps = Omit<SettingsRowProps, "plain"> & { href: Href };

export function SettingsRow({ href, ...content }: RowProps) {
  const { colors } = useThemeColors();
  return (
    <PressableLink
      href={href}
      accessibilityRole="button"
      style={[styles.row, { borderColor: colors.border }]}
    >
      <SettingsRowContent {...content} chevron />
    </PressableLink>
  );
}

/**
 * Hiding the last line needs three things together: no vertical padding in the card, clipped
 * overflow, and a negative margin exactly as wide as the line of a row.
 */
const styles = StyleSheet.create({
  group: { gap: 10, paddingTop: 4 },
  card: { paddingVertical: 0, overflow: "hidden" },
  // The line below the last row falls on the card's own border.
  rows: { marginBottom: -StyleSheet.hairlineWidth },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 70,
    paddingVertical: 14,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
});
