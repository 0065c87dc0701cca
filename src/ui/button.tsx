/*
 * Builds the app's buttons from two halves that the caller nests: a pressable frame and a
 * localized label. Each looks up its colours by variant in its own table, and nothing passes the
 * variant from frame to label, so the caller gives it to both. The main call to action puts the
 * halves together itself and lays fixed colours over the variant's through the style prop.
 */
import type { RefAttributes } from "react";
import { Pressable, type PressableProps, StyleSheet, Text, type TextProps, type View } from "react-native";
import { localizeMobileNode } from "@/i18n/localizer";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { classNames } from "./class-names";
import { styleIn } from "./pressable-view";
import { useStylesForClassName, useThemeColors } from "./theme";

const sizes = { default: "", sm: "px-3", lg: "px-5" };

const buttonVariants = {
  default: "bg-primary",
  secondary: "bg-secondary",
  outline: "border border-border bg-background",
  ghost: "bg-transparent",
};

/**
 * Typed by the keys of buttonVariants, so a variant added there without a text colour here does
 * not compile.
 */
const buttonTextVariants: Record<keyof typeof buttonVariants, string> = {
  default: "text-primary-foreground",
  secondary: "text-secondary-foreground",
  outline: "text-foreground",
  ghost: "text-foreground",
};

export type ButtonProps = PressableProps &
  RefAttributes<View> & {
    className?: string;
    size?: keyof typeof sizes;
    variant?: keyof typeof buttonVariants;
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
  // disabled is taken out of the props because it is needed twice: for the fading here and for the
  // Pressable below.
  const look = stylesFor(
    classNames(
      "min-h-11 flex-row items-center justify-center rounded-xl px-4",
      sizes[size],
      buttonVariants[variant],
      disabled && "opacity-50",
      className,
    ),
  );
  // Later styles win: with size "lg" the minHeight of 48 replaces the one from min-h-11, and the
  // caller's style, resolved for the press state, overrides both. A caller may also replace the
  // role, since rest follows it, but not the disabled state.
  return (
    <Pressable
      accessibilityRole="button"
      {...rest}
      disabled={disabled}
      style={(state) => [
        styles.button,
        look,
        size === "lg" && styles.large,
        state.pressed && styles.pressed,
        styleIn(state, style),
      ]}
    />
  );
}

type ButtonTextProps = TextProps & { className?: string; variant?: keyof typeof buttonVariants };

export function ButtonText({ children, className, style, variant = "default", ...rest }: ButtonTextProps) {
  const language = useInterfaceLanguage();
  const stylesFor = useStylesForClassName();
  return (
    <Text
      {...rest}
      style={[
        styles.text,
        stylesFor(classNames("text-sm font-semibold", buttonTextVariants[variant], className)),
        style,
      ]}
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
  // Both the dark flag and the border colour come from the theme; in light mode outline is false,
  // which a style list skips.
  const { colors, dark } = useThemeColors();
  // The button is as dark as a dark page: only an outline sets it off.
  const outline = dark && { borderWidth: 1, borderColor: colors.input };
  return (
    <Button {...rest} style={(state) => [styles.primary, outline, styleIn(state, style)]}>
      <ButtonText style={styles.primaryText}>{children}</ButtonText>
    </Button>
  );
}

const styles = StyleSheet.create({
  // Large letters and long labels make it higher.
  button: { paddingVertical: 10 },
  large: { minHeight: 48 },
  pressed: { opacity: 0.8 },
  text: { flexShrink: 1, textAlign: "center" },
  primary: {
    backgroundColor: "#22212b",
    borderRadius: 9,
  },
  primaryText: { color: "#ffffff" },
});
