import type { LucideProps } from "lucide-react-native";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import type { ComponentType, RefAttributes } from "react";
import { Pressable, type PressableProps, StyleSheet, type View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { spacing, useMobileStyles } from "./kit-styles";
import { disabledLook, pressedLook, styleIn } from "./pressable-view";
import { useThemeColors } from "./theme";

type Look = { size: number; icon: number; ring?: boolean; muted?: boolean };

const variants = {
  /** In a ring: beside a title or a field. */
  header: { size: 38, icon: 18, ring: true },
  /** In a smaller ring: what can be done with a row or a card. */
  card: { size: 34, icon: 17, ring: true, muted: true },
  /** Bare: closes or clears what it stands in. */
  plain: { size: 44, icon: 18 },
  /** Bare and small: in a line of text. */
  inline: { size: 32, icon: 18, muted: true },
  /** Bare and large: the player's bars. */
  player: { size: 42, icon: 22 },
  /** Filled: the one main control of a bar. */
  main: { size: 50, icon: 24 },
} satisfies Record<string, Look>;

/** An icon of the library, or one that is drawn like those. */
type LineIcon = ComponentType<{ size?: number; color?: string } & Pick<LucideProps, "strokeWidth" | "fill">>;

export type IconButtonProps = Omit<PressableProps, "children"> &
  RefAttributes<View> & {
    Icon: LineIcon;
    color?: string;
    /** Chinese copy; read aloud in the interface language. */
    label: string;
    variant?: keyof typeof variants;
    /** Only for a button that stays pressed. */
    active?: boolean;
    /** Draws the icon as a solid shape, for what is kept or saved. */
    filled?: boolean;
    iconSize?: number;
  };

/** A button without text. A `style` of the caller's replaces the look whole. */
export function IconButton({
  Icon,
  color,
  label,
  variant = "header",
  active,
  filled = false,
  iconSize,
  style,
  ...rest
}: IconButtonProps) {
  const kit = useMobileStyles();
  const { colors, accents } = useThemeColors();
  const copy = useZavCopy();
  const { size, icon, ring, muted }: Look = variants[variant];
  const main = variant === "main";
  const lit = active || filled;
  const resting = muted ? colors.mutedForeground : colors.foreground;
  const iconColor = color ?? (main ? colors.primaryForeground : lit ? colors.primary : resting);
  const look = [
    kit.iconButton,
    { width: size, height: size },
    (!ring || Icon === ArrowLeft) && styles.bare,
    ring && lit && { borderColor: accents.accentBorder, backgroundColor: accents.accentSurface },
    main && { backgroundColor: colors.primary },
    // Those in a ring are locked only for the moment of a save, and would flicker.
    rest.disabled && !ring && disabledLook,
  ];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={copy(label)}
      aria-selected={active}
      // Browsers know "selected" for tabs and options only.
      aria-pressed={active}
      // What is drawn may be smaller than a comfortable touch target.
      hitSlop={Math.max(0, (spacing.touch - size) / 2)}
      {...rest}
      style={(state) => [style === undefined ? look : styleIn(state, style), state.pressed && pressedLook]}
    >
      <Icon
        size={iconSize ?? icon}
        strokeWidth={active && !filled ? 2.5 : 2}
        color={iconColor}
        fill={filled ? iconColor : "none"}
        aria-hidden
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({ bare: { borderWidth: 0 } });
