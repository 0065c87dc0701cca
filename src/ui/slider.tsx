import NativeSlider from "@react-native-community/slider";
import { type AccessibilityActionEvent, StyleSheet, View } from "react-native";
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

/**
 * The library makes a list of all steps with every drawing: a long film would have too many. Without steps Android would
 * have 128 places in all.
 */
const mostSteps = 1000;
const actions = [{ name: "increment" }, { name: "decrement" }];

/**
 * A screen reader moves the value in steps of its own and never lets go, as a finger does. The system's slider would tell
 * nobody, so the frame around it answers in its place.
 */
export function Slider({ label, minimum, maximum, step, valueText, ...rest }: SliderProps) {
  const { value, disabled = false, onSlidingStart, onValueChange, onSlidingComplete } = rest;
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const range = maximum - minimum;
  const adjust = ({ nativeEvent: { actionName } }: AccessibilityActionEvent) => {
    const change = Math.max(step, range / 20);
    const wanted = value + (actionName === "increment" ? change : -change);
    const next = Math.min(maximum, Math.max(minimum, wanted));
    onSlidingStart?.();
    onValueChange(next);
    onSlidingComplete(next);
  };
  return (
    <View
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={copy(label)}
      accessibilityValue={{ text: valueText ?? String(value) }}
      accessibilityState={{ disabled }}
      accessibilityActions={disabled ? undefined : actions}
      onAccessibilityAction={adjust}
      style={styles.frame}
    >
      <View importantForAccessibility="no-hide-descendants" accessibilityElementsHidden>
        <NativeSlider
          {...rest}
          step={Math.max(step, range / mostSteps)}
          minimumValue={minimum}
          maximumValue={maximum}
          minimumTrackTintColor={colors.primary}
          maximumTrackTintColor={colors.border}
          thumbTintColor={colors.primary}
          style={styles.slider}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1 }, slider: { minHeight: 32 } });
