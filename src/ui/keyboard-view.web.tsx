import { View, type ViewProps } from "react-native";

/** A browser makes room for the keyboard by itself. */
export function MobileKeyboardView({ style, ...rest }: ViewProps) {
  return <View {...rest} style={[style, { paddingBottom: 0 }]} />;
}
