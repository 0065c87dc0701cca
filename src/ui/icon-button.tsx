import type { LucideIcon } from "lucide-react-native";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import type { RefAttributes } from "react";
import { Pressable, type PressableProps, type View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "./kit-styles";
import { useThemeColors } from "./theme";

export type IconButtonProps = Omit<PressableProps, "children"> &
  RefAttributes<View> & {
    Icon: LucideIcon;
    color?: string;
    /** Chinese copy; read aloud in the interface language. */
    label: string;
  };

/** A round button without text. A `style` of the caller's replaces the look whole. */
export function IconButton({ Icon, color, label, ...rest }: IconButtonProps) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={copy(label)}
      // The drawn circle is smaller than a comfortable touch target.
      hitSlop={3}
      style={({ pressed }) => [
        styles.iconButton,
        Icon === ArrowLeft && { borderWidth: 0 },
        pressed && { opacity: 0.6 },
      ]}
      {...rest}
    >
      <Icon size={18} color={color ?? colors.foreground} aria-hidden />
    </Pressable>
  );
}
