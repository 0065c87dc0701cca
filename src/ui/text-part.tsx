import { type StyleProp, Text, type TextStyle } from "react-native";

export type TextPartProps = {
  text: string;
  style?: StyleProp<TextStyle>;
  /** Told where in the window the part was pressed, unless a screen reader did it. */
  onPress?: (point: { x?: number; y?: number }) => void;
  onLongPress?: () => void;
  /** For browsers. */
  role?: "button" | "link";
  /** The browser lets the learner select across the part, as over the text around it. */
  selectable?: boolean;
};

/** Whether a text that answers to a long press can also be selected. A phone would do both at once, one over the other. */
export const selectsBesideLongPress: boolean = false;

/** A stretch of the text block around it, drawn as that one is and never localized. */
export function TextPart({ text, style, onPress, onLongPress }: TextPartProps) {
  if (!onPress) return <Text style={style}>{text}</Text>;
  return (
    <Text
      // The only role that Android's screen reader can reach within a text.
      accessibilityRole="link"
      accessibilityLabel={text}
      suppressHighlighting
      style={style}
      onPress={({ nativeEvent }) => onPress({ x: nativeEvent.pageX, y: nativeEvent.pageY })}
      onLongPress={onLongPress}
    >
      {text}
    </Text>
  );
}
