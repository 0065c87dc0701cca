import type { ReactNode, RefAttributes } from "react";
import { Pressable, type PressableProps, type View } from "react-native";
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
  };

/** A chip: a button when it has `onPress`, which takes a second line before it is cut, else a mere label. */
export function Pill({
  label,
  localize,
  icon,
  active = false,
  disabled = false,
  onPress,
  ...rest
}: PillProps) {
  const styles = useMobileStyles();
  return (
    <Pressable
      role={onPress ? "button" : undefined}
      aria-selected={active}
      // Browsers know "selected" for tabs and options only.
      aria-pressed={(onPress && active) || undefined}
      // The chip is lower than a comfortable touch target.
      hitSlop={{ top: 7, bottom: 7 }}
      tabIndex={onPress ? undefined : -1}
      {...rest}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.pill,
        icon != null && { gap: 6 },
        active && styles.pillActive,
        pressed && onPress && pressedLook,
        disabled && styles.pillDisabled,
      ]}
    >
      {icon}
      <Text
        numberOfLines={onPress ? 2 : 1}
        localize={localize}
        style={[styles.pillText, active && styles.pillTextActive]}
      >
        {label}
      </Text>
    </Pressable>
  );
}
