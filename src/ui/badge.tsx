/*
 * Draws a small rounded pill around its children, coloured by variant through class names that the
 * theme hook turns into styles.
 */
import { View, type ViewProps } from "react-native";
import { classNames } from "./class-names";
import { useStylesForClassName } from "./theme";

const badgeVariants = {
  default: "border-transparent bg-primary",
  secondary: "border-transparent bg-secondary",
  outline: "border-border bg-transparent",
};

type BadgeProps = ViewProps & { className?: string; variant?: keyof typeof badgeVariants };

export function Badge({ className, variant = "default", style, ...rest }: BadgeProps) {
  const stylesFor = useStylesForClassName();
  const look = stylesFor(
    classNames("self-start rounded-full border px-2.5 py-1", badgeVariants[variant], className),
  );
  // The caller's style comes last and so wins over the classes.
  return <View {...rest} style={[look, style]} />;
}
