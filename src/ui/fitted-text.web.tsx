import { useState } from "react";
import { type LayoutChangeEvent, StyleSheet } from "react-native";
import { Text, type TextProps } from "./text";

/** Browsers do not shrink text by themselves. Give it a key that changes with the words: only sizes are watched. */
export function FittedText({ style, ...rest }: TextProps) {
  const [scale, setScale] = useState(1);
  const { fontSize = 16 } = StyleSheet.flatten(style) ?? {};
  const fit = ({ nativeEvent }: LayoutChangeEvent) => {
    const { target } = nativeEvent as unknown as { target: HTMLElement };
    // The range holds the words at their full length, even where the element cuts them.
    const range = document.createRange();
    range.selectNodeContents(target);
    const words = range.getBoundingClientRect().width;
    const room = target.getBoundingClientRect().width;
    // An element as wide as its words is content as it is: fitting it again would shrink it for ever.
    const tooLong = words > room + 0.1;
    const canGrow = scale < 1 && words < room - 2;
    if (tooLong || canGrow) setScale(Math.min(1, Math.max(0.7, (scale * (room - 1)) / words)));
  };
  return (
    <Text
      numberOfLines={1}
      {...rest}
      onLayout={fit}
      style={[style, { alignSelf: "stretch", textAlign: "center", fontSize: fontSize * scale }]}
    />
  );
}
