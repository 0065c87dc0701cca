/*
 * Shows an item's picture, or its icon in a box of the same style when there is none.
 */
import type { ImageStyle } from "expo-image";
import type { LucideIcon } from "lucide-react-native";
import { type StyleProp, View } from "react-native";
import { CoverImage } from "./cover-image";
import { useMobileStyles } from "./kit-styles";
import { useThemeColors } from "./theme";

type ContentCoverProps = {
  image?: string;
  /** Drawn while the item has no picture. */
  Icon: LucideIcon;
  iconSize: number;
  style: StyleProp<ImageStyle>;
};

export function ContentCover({ image, Icon, iconSize, style }: ContentCoverProps) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  // An empty string counts as no picture too.
  if (image) return <CoverImage uri={image} style={style} />;
  // imageFallback comes second, so it wins where it and the caller's style set the same property.
  return (
    <View style={[style, styles.imageFallback]}>
      <Icon size={iconSize} color={colors.mutedForeground} aria-hidden />
    </View>
  );
}
