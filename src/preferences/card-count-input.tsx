/*
 * Shows a number field above a row of preset pills, both reporting through the same `onChange`;
 * the caller holds the text and has to check it, since nothing is parsed or limited here.
 */
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Input } from "@/ui/input";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";

export type CardCountInputProps = {
  /** Chinese copy, read aloud. */
  label: string;
  /**
   * Must not repeat, since each one's text is its React key.
   */
  presets: readonly number[];
  /**
   * Kept as text, so an empty field can stand. A pill is active only on an exact match: "20"
   * lights the preset 20, "020" does not.
   */
  value: string;
  disabled: boolean;
  onChange: (value: string) => void;
};

/** A number of cards a day, typed or taken from the usual ones. */
export function CardCountInput({ label, presets, value, disabled, onChange }: CardCountInputProps) {
  const copy = useZavCopy();
  return (
    <>
      <Input
        accessibilityLabel={copy(label)}
        keyboardType="number-pad"
        editable={!disabled}
        value={value}
        onChangeText={onChange}
      />
      <SideBySide>
        {presets.map(String).map((preset) => (
          <Pill
            key={preset}
            label={preset}
            localize={false}
            active={value === preset}
            disabled={disabled}
            onPress={() => onChange(preset)}
          />
        ))}
      </SideBySide>
    </>
  );
}
