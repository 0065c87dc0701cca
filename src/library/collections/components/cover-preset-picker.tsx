/*
 * Hides the preset covers behind a pill and shows them as a radio grid once it is pressed. Only
 * the open state lives here. The chosen cover belongs to the caller: it comes in as `value`, and a
 * pick goes out through `onChange` as a full address.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Radio, RadioGroup } from "@/ui/radio";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { coverAddress, presetCovers } from "../preset-covers";
import { CollectionCover } from "./collection-cover";

type CoverPresetPickerProps = {
  value?: string | null;
  disabled?: boolean;
  onChange: (address: string) => void;
};

/** Unfolds the covers that come with the app. */
export function CoverPresetPicker({ value, disabled = false, onChange }: CoverPresetPickerProps) {
  // Starts closed, so the 30 pictures are not mounted before the learner asks for them.
  const [open, setOpen] = useState(false);
  const copy = useZavCopy();
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const label = copy("预设封面");
  // A stored path such as `/collection-covers/brimvex-v2-003.jpg` gets the web app's origin in
  // front and so equals the address of preset 3. Without this step older records would show no
  // mark. Null matches no preset.
  const chosen = coverAddress(value ?? "");
  return (
    <View style={styles.picker}>
      <Pill
        label="预设封面"
        active={open}
        aria-expanded={open}
        disabled={disabled}
        onPress={() => setOpen(!open)}
      />
      {open && (
        <RadioGroup
          accessibilityLabel={label}
          value={chosen}
          isDisabled={disabled}
          onChange={onChange}
          style={styles.grid}
        >
          {presetCovers.map(({ number, address }) => (
            <Radio
              key={number}
              value={address}
              accessibilityLabel={`${label} ${number}`}
              style={[
                styles.preset,
                { borderColor: address === chosen ? colors.primary : "transparent" },
                disabled && styles.disabled,
              ]}
            >
              <CollectionCover uri={address} />
              <Text localize={false} style={kit.meta}>
                {number}
              </Text>
            </Radio>
          ))}
        </RadioGroup>
      )}
    </View>
  );
}

/**
 * Each preset has the two point border, transparent unless chosen, so that marking one does not
 * move its neighbours.
 */
const styles = StyleSheet.create({
  picker: { gap: 12 },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  preset: { alignItems: "center", gap: 2, padding: 2, borderWidth: 2, borderRadius: 12 },
  disabled: { opacity: 0.5 },
});
