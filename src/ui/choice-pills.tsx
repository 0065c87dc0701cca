/*
 * Lays out options as pills of which the one equal to value is active, under a labelled form field
 * if there is a label.
 */
import { FormField } from "./form-field";
import { Pill } from "./pill";
import { SideBySide } from "./side-by-side";

type ChoicePillsProps<Value extends string> = {
  /** Chinese copy above the choices. */
  label?: string;
  options: readonly { value: Value; label: string }[];
  /**
   * With null no pill is active, as before a first choice.
   */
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
    <SideBySide>
      {options.map((option) => (
        <Pill
          key={option.value}
          label={option.label}
          active={option.value === value}
          disabled={disabled}
          onPress={() => onChange(option.value)}
        />
      ))}
    </SideBySide>
  );
  // An empty label counts as none, so no field is put around the pills.
  return label ? <FormField label={label}>{pills}</FormField> : pills;
}
