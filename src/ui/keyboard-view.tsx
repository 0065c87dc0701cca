import type { ViewProps } from "react-native";
import { useReanimatedKeyboardAnimation } from "react-native-keyboard-controller";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { useBarBelow } from "./page-edges";

/** Keeps its content above the on-screen keyboard while that opens, moves and closes. */
export function MobileKeyboardView({ style, ...rest }: ViewProps) {
  const { height } = useReanimatedKeyboardAnimation();
  const barBelow = useBarBelow();
  // The height counts upwards from the lower edge of the screen, so it is negative.
  const aboveKeyboard = useAnimatedStyle(() => ({ paddingBottom: Math.max(0, -height.value - barBelow) }));
  return <Animated.View {...rest} style={[style, aboveKeyboard]} />;
}
