import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";

type CardCountFieldProps = {
  label: string;
  presets: readonly number[];
  value: string;
  disabled: boolean;
  onChange: (value: string) => void;
};

/** A number of cards a day, typed or taken from the usual ones. */
export function CardCountField({ label, presets, value, disabled, onChange }: CardCountFieldProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <View style={styles.field}>
      <Text style={kit.cardTitle}>{label}</Text>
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
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 10 },
});
