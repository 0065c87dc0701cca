import type { RefAttributes } from "react";
import {
  Pressable,
  type PressableProps,
  type PressableStateCallbackType,
  type StyleProp,
  StyleSheet,
  Text,
  type TextProps,
  type View,
  type ViewStyle,
} from "react-native";
import { localizeMobileNode } from "@/i18n/localizer";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { classNames } from "./class-names";
import { useStylesForClassName, useThemeColors } from "./theme";

const sizes = { default: "h-11", sm: "h-9 px-3", lg: "h-12 px-5" };

const variants = {
  default: { button: "bg-primary", text: "text-primary-foreground" },
  secondary: { button: "bg-secondary", text: "text-secondary-foreground" },
  outline: { button: "border border-border bg-background", text: "text-foreground" },
  ghost: { button: "bg-transparent", text: "text-foreground" },
};

export type ButtonProps = PressableProps &
  RefAttributes<View> & {
    className?: string;
    size?: keyof typeof sizes;
    variant?: keyof typeof variants;
  };

/** Holds what the caller puts inside: a `ButtonText` of the same variant, icons or both. */
export function Button({
  className,
  size = "default",
  variant = "default",
  disabled,
  style,
  ...rest
}: ButtonProps) {
  const stylesFor = useStylesForClassName();
  const look = stylesFor(
    classNames(
      "min-h-11 flex-row items-center justify-center rounded-xl px-4",
      sizes[size],
      variants[variant].button,
      disabled && "opacity-50",
      className,
    ),
  );
  return (
    <Pressable
      accessibilityRole="button"
      {...rest}
      disabled={disabled}
      style={(state) => [look, state.pressed && styles.pressed, styleIn(state, style)]}
    />
  );
}

type ButtonTextProps = TextProps & { className?: string; variant?: keyof typeof variants };

export function ButtonText({ children, className, style, variant = "default", ...rest }: ButtonTextProps) {
  const language = useInterfaceLanguage();
  const stylesFor = useStylesForClassName();
  return (
    <Text
      {...rest}
      style={[stylesFor(classNames("text-sm font-semibold", variants[variant].text, className)), style]}
    >
      {localizeMobileNode(children, language)}
    </Text>
  );
}

/** The main call to action. Its children are the label, which may wrap. */
export function PrimaryButton({
  children,
  style,
  ...rest
}: Omit<ButtonProps, "children"> & Pick<TextProps, "children">) {
  const { colors, dark } = useThemeColors();
  // The button is as dark as a dark page: only an outline sets it off.
  const outline = dark && { borderWidth: 1, borderColor: colors.input };
  return (
    <Button {...rest} style={(state) => [styles.primary, outline, styleIn(state, style)]}>
      <ButtonText style={styles.primaryText}>{children}</ButtonText>
    </Button>
  );
}

function styleIn(state: PressableStateCallbackType, style: PressableProps["style"]): StyleProp<ViewStyle> {
  return typeof style === "function" ? style(state) : style;
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.8 },
  primary: {
    backgroundColor: "#22212b",
    borderRadius: 9,
    height: "auto",
    minHeight: 44,
    paddingVertical: 10,
  },
  primaryText: { color: "#ffffff", flexShrink: 1, textAlign: "center" },
});
