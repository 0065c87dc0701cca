/*
 * Draws a bordered checkbox row whose whole area, sentence included, toggles it. The state lives
 * with the caller, which gets the wanted value through `onChange` and passes it back as `checked`.
 */
import Check from "lucide-react-native/icons/check";
import { StyleSheet, View } from "react-native";
import { Checkbox } from "@/ui/checkbox";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type TickRowProps = {
  /** In the interface language. */
  label: string;
  /**
   * Must follow `onChange`, or the row keeps its old look.
   */
  checked: boolean;
  disabled: boolean;
  onChange: (checked: boolean) => void;
};

/** A sentence that the learner agrees to. */
export function TickRow({ label, checked, disabled, onChange }: TickRowProps) {
  const { colors } = useThemeColors();
  // The tick is hidden from screen readers because the checkbox itself carries the checked state.
  return (
    <Checkbox
      value={label}
      isChecked={checked}
      isDisabled={disabled}
      onChange={onChange}
      style={[styles.row, { borderColor: checked ? colors.foreground : colors.border }]}
    >
      <View
        style={[
          styles.box,
          { borderColor: colors.foreground, backgroundColor: checked ? colors.foreground : undefined },
        ]}
      >
        {checked && <Check size={14} strokeWidth={3} color={colors.background} aria-hidden />}
      </View>
      <Text localize={false} size="sm" style={styles.label}>
        {label}
      </Text>
    </Checkbox>
  );
}

/**
 * The 20 wide box has 18 inside its borders, which leaves the 14 wide tick 2 on either side.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 44,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  box: {
    width: 20,
    height: 20,
    borderWidth: 1,
    borderRadius: 5,
    alignItems: "center",
    justifyContent: "center",
  },
  label: { flex: 1 },
});
