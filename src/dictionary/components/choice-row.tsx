/*
 * Draws a heading with a row of chips, one for each option, and marks the chip whose value equals
 * the current one. It keeps no state: a press only reports the value, and the caller must pass it
 * back for the mark to move.
 */
import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";

/**
 * An undefined value is a choice like the others, such as "no filter". Values also serve as keys,
 * undefined as "", so they must differ within one row.
 */
type ChoiceRowProps<Value> = {
  title: string;
  options: readonly { value: Value; label: string; localize?: boolean }[];
  value: Value;
  disabled?: boolean;
  onChange: (value: Value) => void;
};

/** One choice among a few, as chips below their heading. */
export function ChoiceRow<Value extends string | undefined>({
  title,
  options,
  value,
  disabled,
  onChange,
}: ChoiceRowProps<Value>) {
  const kit = useMobileStyles();
  return (
    <View style={styles.choice}>
      <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
        {title}
      </Text>
      <SideBySide>
        {options.map((option) => (
          <Pill
            key={option.value ?? ""}
            label={option.label}
            localize={option.localize}
            active={option.value === value}
            disabled={disabled}
            onPress={() => onChange(option.value)}
          />
        ))}
      </SideBySide>
    </View>
  );
}

const styles = StyleSheet.create({
  choice: { gap: 8 },
});
