import Bookmark from "lucide-react-native/icons/bookmark";
import { Pressable, StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useThemeColors } from "@/ui/theme";

type FavoriteButtonProps = { isFavorited: boolean; disabled: boolean; onPress: () => void };

export function FavoriteButton({ isFavorited, disabled, onPress }: FavoriteButtonProps) {
  const { colors, accents } = useThemeColors();
  const copy = useZavCopy();
  const look = isFavorited
    ? { borderColor: accents.accentBorder, backgroundColor: accents.accentSurface }
    : { borderColor: colors.border };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={copy(isFavorited ? "取消收藏" : "收藏")}
      hitSlop={5}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, look, pressed && styles.pressed]}
    >
      <Bookmark
        size={17}
        color={isFavorited ? colors.primary : colors.mutedForeground}
        fill={isFavorited ? colors.primary : "none"}
        aria-hidden
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 34,
    height: 34,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 17,
  },
  pressed: { opacity: 0.6 },
});
