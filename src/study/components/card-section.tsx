import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** The type sizes of a study card's back. */
export const cardText = StyleSheet.create({
  title: { fontSize: 16, lineHeight: 24, fontWeight: "600" },
  meaning: { fontSize: 20, lineHeight: 30, fontWeight: "600" },
});

/** A part of the card's back, divided from what stands above. */
export function CardSection({ title, children }: { title: string; children: ReactNode }) {
  const { colors } = useThemeColors();
  return (
    <View style={[styles.section, { borderColor: colors.border }]}>
      <Text accessibilityRole="header" aria-level={2} style={cardText.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { borderTopWidth: StyleSheet.hairlineWidth, gap: 8, paddingTop: 16 },
});
