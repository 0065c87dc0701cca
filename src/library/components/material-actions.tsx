import type { LucideIcon } from "lucide-react-native";
import { StyleSheet, View } from "react-native";
import { MaterialSheet } from "@/ui/material-sheet";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type MaterialAction = {
  Icon: LucideIcon;
  /** Chinese copy, different for each action of a sheet. */
  label: string;
  onPress: () => void;
  destructive?: boolean;
};

type MaterialActionsProps = {
  title: string;
  /** False for the title of an item. */
  localize?: boolean;
  actions: readonly MaterialAction[];
  onClose: () => void;
};

/** What can be done with an item or a list. The action begins once the sheet is gone. */
export function MaterialActions({ title, localize, actions, onClose }: MaterialActionsProps) {
  const { colors, danger } = useThemeColors();
  return (
    <MaterialSheet title={title} localize={localize} onClose={onClose}>
      {(dismiss) => (
        <View style={styles.actions}>
          {actions.map(({ Icon, label, destructive, onPress }) => {
            const color = destructive ? danger : colors.foreground;
            return (
              <PressableView
                key={label}
                onPress={() => dismiss(onPress)}
                style={[styles.action, { backgroundColor: colors.secondary }]}
              >
                <Icon size={20} color={color} aria-hidden />
                <Text style={[styles.label, { color }]}>{label}</Text>
              </PressableView>
            );
          })}
        </View>
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({
  actions: { gap: 8, paddingHorizontal: 20, paddingTop: 4 },
  action: {
    minHeight: 50,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  label: { flexShrink: 1, fontSize: 15, fontWeight: "600" },
});
