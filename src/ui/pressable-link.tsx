import { type Href, Link } from "expo-router";
import { Pressable, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { pressedLook } from "./pressable-view";

type Props = Omit<PressableProps, "style"> & { style?: StyleProp<ViewStyle> };

/** A whole view as a link: a real address in the browser, a press on a phone. `onPress` runs before it opens. */
export function PressableLink({ href, style, ...rest }: Props & { href: Href }) {
  return (
    <Link href={href} asChild>
      <LinkBody {...rest} style={StyleSheet.flatten(style)} />
    </Link>
  );
}

// The link merges its child's style as one plain object, so the pressed look is added beneath it.
function LinkBody({ style, ...rest }: Props) {
  return (
    <Pressable accessibilityRole="link" {...rest} style={({ pressed }) => [style, pressed && pressedLook]} />
  );
}
