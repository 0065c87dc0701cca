import { StyleSheet, View } from "react-native";
import { FormField } from "./form-field";
import { Pill } from "./pill";

type ChoicePillsProps<Value extends string> = {
  /** Chinese copy above the choices. */
  label?: string;
  options: readonly { value: Value; label: string }[];
  value: Value | null;
  disabled?: boolean;
  onChange: (value: Value) => void;
};

/** A choice of one among options that take more than one line. */
export function ChoicePills<Value extends string>({
  label,
  options,
  value,
  disabled,
  onChange,
}: ChoicePillsProps<Value>) {
  const pills = (
    <View style={styles.pills}>
      {options.map((option) => (
        <Pill
          key={option.value}
          label={option.label}
          active={option.value === value}
          disabled={disabled}
          onPress={() => onChange(option.value)}
        />
      ))}
    </View>
  );
  return label ? <FormField label={label}>{pills}</FormField> : pills;
}

const styles = StyleSheet.create({ pills: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
