/*
 * Draws a vertical gradient behind the sign-in screens, from a strong accent at the top to the
 * background colour, so its lower edge has no visible seam. It takes no touches and is hidden from
 * screen readers.
 */
import { View } from "react-native";
import Svg, { Defs, LinearGradient, Rect, Stop } from "react-native-svg";
import { useThemeColors } from "@/ui/theme";
import { useScreenStyles } from "./login-styles";

/** A warm light that falls in from above. */
export function Glow() {
  const styles = useScreenStyles();
  const { accents, colors } = useThemeColors();
  return (
    <View style={styles.glow} pointerEvents="none" aria-hidden>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id="glow" x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor={accents.accentSurfaceStrong} />
            <Stop offset="1" stopColor={colors.background} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill="url(#glow)" />
      </Svg>
    </View>
  );
}
