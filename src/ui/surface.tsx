import { View, type ViewProps } from "react-native";
import { useMobileStyles } from "./kit-styles";

/** The card container of every screen; `emphasis` tints it. */
export function Surface({ emphasis = false, style, ...rest }: ViewProps & { emphasis?: boolean }) {
  const styles = useMobileStyles();
  return <View {...rest} style={[styles.surface, emphasis && styles.surfaceEmphasis, style]} />;
}
