import type { LucideIcon } from "lucide-react-native";
import { Pressable, type PressableProps } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useThemeColors } from "@/ui/theme";

type PlayerButtonProps = Omit<PressableProps, "children" | "style"> & {
  Icon: LucideIcon;
  /** Chinese copy; read aloud in the interface language. */
  label: string;
  /** Only for a button that stays pressed. */
  active?: boolean;
  filled?: boolean;
  iconSize?: number;
  /** For buttons on a picture. */
  color?: string;
};

/** A bare icon of the player's bars. */
export function PlayerButton({
  Icon,
  label,
  active,
  filled = false,
  iconSize = 22,
  color,
  ...rest
}: PlayerButtonProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const iconColor = color ?? (active || filled ? colors.primary : colors.foreground);
  return (
    <Pressable
      role="button"
      aria-label={copy(label)}
      aria-pressed={active}
      hitSlop={8}
      {...rest}
      style={({ pressed }) => ({
        width: 42,
        height: 42,
        alignItems: "center",
        justifyContent: "center",
        opacity: rest.disabled ? 0.4 : pressed ? 0.55 : 1,
      })}
    >
      <Icon
        size={iconSize}
        strokeWidth={2}
        color={iconColor}
        fill={filled ? iconColor : "none"}
        aria-hidden
      />
    </Pressable>
  );
}
