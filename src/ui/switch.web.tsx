/*
 * Draws a switch from a pressable track and a thumb. It keeps no state: a press reports the
 * opposite of `value`, and the thumb moves only once the owner passes the new one back.
 */
import { Pressable, StyleSheet, type SwitchProps, View } from "react-native";
import { spaceKey } from "./group-keys";
import { useThemeColors } from "./theme";

type Props = Pick<SwitchProps, "value" | "onValueChange" | "disabled" | "style" | "testID"> & {
  accessibilityLabel: string;
};

/** The library's own switch for browsers has a look from another system and takes its colours only in part. */
export function Switch({ value = false, onValueChange, disabled, style, ...rest }: Props) {
  const { colors } = useThemeColors();
  // `disabled` and `onPress` follow the spread props, so nothing in `rest` can replace them.
  return (
    <Pressable
      role="switch"
      aria-checked={value}
      {...spaceKey}
      {...rest}
      disabled={disabled ?? false}
      onPress={() => void onValueChange?.(!value)}
      style={[
        styles.track,
        { backgroundColor: value ? colors.primary : colors.border },
        disabled && styles.disabled,
        style,
      ]}
    >
      <View style={[styles.thumb, { backgroundColor: colors.background }, value && styles.on]} />
    </Pressable>
  );
}

/**
 * The track leaves 48 - 2 × 3 = 42 inside its padding; less the thumb's 22, that is the 20 it
 * travels.
 */
const styles = StyleSheet.create({
  track: { width: 48, height: 28, borderRadius: 14, padding: 3 },
  thumb: { width: 22, height: 22, borderRadius: 11, boxShadow: "0 1px 3px rgba(15, 23, 42, 0.2)" },
  on: { marginLeft: 20 },
  disabled: { opacity: 0.5 },
});
