import NativeSlider from "@react-native-community/slider";
import { StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useThemeColors } from "./theme";

export type SliderProps = {
  /** Chinese copy; read aloud in the interface language. */
  label: string;
  minimum: number;
  maximum: number;
  step: number;
  value: number;
  disabled?: boolean;
  /** The value as it is said, such as a time. */
  valueText?: string;
  onSlidingStart?: () => void;
  /** While the learner slides. */
  onValueChange: (value: number) => void;
  /** When the learner lets go. */
  onSlidingComplete: (value: number) => void;
};

export function Slider({ label, minimum, maximum, valueText, ...rest }: SliderProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  return (
    <NativeSlider
      {...rest}
      accessibilityLabel={copy(label)}
      accessibilityValue={{ text: valueText }}
      minimumValue={minimum}
      maximumValue={maximum}
      minimumTrackTintColor={colors.primary}
      maximumTrackTintColor={colors.border}
      thumbTintColor={colors.primary}
      style={styles.slider}
    />
  );
}

const styles = StyleSheet.create({ slider: { flex: 1, minHeight: 32 } });
