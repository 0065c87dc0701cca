import type { RefAttributes } from "react";
import {
  Pressable,
  type PressableProps,
  type PressableStateCallbackType,
  type StyleProp,
  type View,
  type ViewStyle,
} from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";

/** How whatever can be pressed answers to a touch. Only filled buttons, which show it more, fade less. */
export const pressedLook: ViewStyle = { opacity: 0.7 };
export const disabledLook: ViewStyle = { opacity: 0.45 };

type PressableViewProps = Omit<PressableProps, "style"> &
  RefAttributes<View> & {
    /** Chinese copy, only read aloud. Needed where the texts inside don't say what a press does. */
    label?: string;
    style?: StyleProp<ViewStyle>;
  };

/** A row, a card or a line of text as one button. */
export function PressableView({ label, style, disabled, accessible, ...rest }: PressableViewProps) {
  const copy = useZavCopy();
  // A mere shortcut for a finger, around controls that answer to everyone.
  const hidden = accessible === false;
  return (
    <Pressable
      accessible={accessible}
      role={hidden ? undefined : "button"}
      tabIndex={hidden ? -1 : undefined}
      aria-label={label && copy(label)}
      {...rest}
      disabled={disabled}
      style={({ pressed }) => [style, pressed && pressedLook, disabled && disabledLook]}
    />
  );
}

export function styleIn(
  state: PressableStateCallbackType,
  style: PressableProps["style"],
): StyleProp<ViewStyle> {
  return typeof style === "function" ? style(state) : style;
}
