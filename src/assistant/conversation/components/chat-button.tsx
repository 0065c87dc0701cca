import type { RefAttributes } from "react";
// biome-ignore lint/style/noRestrictedImports: the small controls of a conversation fade in their own way
import { Pressable, type PressableProps, type View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { styleIn } from "@/ui/pressable-view";
import { useThemeColors } from "@/ui/theme";

export type ChatButtonProps = PressableProps &
  RefAttributes<View> & {
    /** Chinese copy, read aloud. */
    label: string;
    selected?: boolean;
  };

/** What the small buttons of a conversation have in common. */
export function ChatButton({ label, selected = false, disabled, style, ...rest }: ChatButtonProps) {
  const { accents } = useThemeColors();
  const copy = useZavCopy();
  return (
    <Pressable
      role="button"
      aria-label={copy(label)}
      aria-selected={selected}
      // Browsers know "selected" for tabs and options only.
      aria-pressed={selected || undefined}
      hitSlop={6}
      {...rest}
      disabled={disabled}
      style={(state) => [
        { alignItems: "center", justifyContent: "center" },
        selected && { backgroundColor: accents.accentSurface },
        { opacity: disabled ? 0.4 : state.pressed ? 0.65 : 1 },
        styleIn(state, style),
      ]}
    />
  );
}
