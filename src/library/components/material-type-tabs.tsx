import { ScrollView, StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { TabsList, TabsTrigger } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type MaterialTypeTabsProps = { value: string; options: readonly { value: string; label: string }[] };

/** The triggers of the `Tabs` around it, which holds the value and the change handler. */
export function MaterialTypeTabs({ value, options }: MaterialTypeTabsProps) {
  const { colors, accents } = useThemeColors();
  const copy = useZavCopy();
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} keyboardShouldPersistTaps="handled">
      <TabsList accessibilityLabel={copy("材料类型")} style={styles.list}>
        {options.map((option) => {
          const selected = option.value === value;
          return (
            <TabsTrigger key={option.value} value={option.value} style={styles.trigger}>
              <Text
                numberOfLines={1}
                style={[
                  styles.chip,
                  { color: selected ? colors.foreground : colors.mutedForeground },
                  selected && { backgroundColor: accents.accentSurfaceStrong },
                ]}
              >
                {option.label}
              </Text>
            </TabsTrigger>
          );
        })}
      </TabsList>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  list: { flexDirection: "row", gap: 2 },
  trigger: { minWidth: 44, minHeight: 44, alignItems: "center", justifyContent: "center" },
  chip: {
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 999,
    overflow: "hidden",
    fontSize: 13,
    lineHeight: 18,
    fontWeight: "600",
  },
});
