import type { ReactNode, RefAttributes } from "react";
import { Pressable, type PressableProps, View } from "react-native";
import { useMobileStyles } from "./kit-styles";
import { pressedLook } from "./pressable-view";
import { Text } from "./text";

type PillProps = Omit<PressableProps, "children" | "style"> &
  RefAttributes<View> & {
    label: string;
    /** False when the label is a learner's own, such as a wordbook's name. */
    localize?: boolean;
    icon?: ReactNode;
    active?: boolean;
    /** On a tinted ground, against which the edge alone does not show in the dark. */
    raised?: boolean;
    /** How many lines a button takes before its label is cut. */
    lines?: number;
  };

/** A chip is lower than a comfortable touch target. */
export const pillSlop = { top: 7, bottom: 7 };

/**
 * A chip: a button when it has `onPress`, else a mere label. A label must not be pressable, or it would take the touch
 * from the row around it.
 */
export function Pill({
  label,
  localize,
  icon,
  active = false,
  raised = false,
  lines = 2,
  disabled = false,
  onPress,
  ...rest
}: PillProps) {
  const styles = useMobileStyles();
  const look = [
    styles.pill,
    icon != null && { gap: 6 },
    raised && styles.pillRaised,
    active && styles.pillActive,
    disabled && styles.pillDisabled,
  ];
  const content = (
    <>
      {icon}
      <Text
        numberOfLines={onPress ? lines : 1}
        localize={localize}
        style={[styles.pillText, active && styles.pillTextActive]}
      >
        {label}
      </Text>
    </>
  );
  if (!onPress)
    return (
      <View {...rest} aria-selected={active} aria-disabled={disabled || undefined} style={look}>
        {content}
      </View>
    );
  return (
    <Pressable
      role="button"
      aria-selected={active}
      // Browsers know "selected" for tabs and options only.
      aria-pressed={active || undefined}
      hitSlop={pillSlop}
      {...rest}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [look, pressed && pressedLook]}
    >
      {content}
    </Pressable>
  );
}
