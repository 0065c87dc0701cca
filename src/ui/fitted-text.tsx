import { Text, type TextProps } from "./text";

/** One line that shrinks, down to 70% of its size, before it is cut. */
export function FittedText(props: TextProps) {
  return <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7} {...props} />;
}
