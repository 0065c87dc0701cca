/*
 * Shows a labelled row that opens and closes its children on a press, with a chevron for the
 * state. Each row keeps its own state, so several may be open together.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** A row that opens what belongs to the card but would crowd it. */
export function Disclosure({ label, children }: { label: string; children: ReactNode }) {
  const { colors } = useThemeColors();
  // Starts closed and lasts as long as the component stays mounted, even if label or children
  // change.
  const [open, setOpen] = useState(false);
  const Chevron = open ? ChevronDown : ChevronRight;
  // Closed children are not mounted: they do no work before the first opening, and they lose their
  // own state on closing.
  return (
    <View style={[styles.section, { borderColor: colors.border }]}>
      <PressableView label={label} aria-expanded={open} onPress={() => setOpen(!open)} style={styles.row}>
        <Chevron size={18} color={colors.mutedForeground} aria-hidden />
        <Text style={styles.label}>{label}</Text>
      </PressableView>
      {open && <View style={styles.content}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { borderTopWidth: StyleSheet.hairlineWidth },
  row: { flexDirection: "row", alignItems: "center", gap: 10, minHeight: 52 },
  label: { fontSize: 16, lineHeight: 24, fontWeight: "600" },
  content: { paddingBottom: 16 },
});
