import type { CSSProperties, MouseEvent, PointerEvent, SyntheticEvent } from "react";
import { StyleSheet } from "react-native";
import type { TextPartProps } from "./text-part";

export const selectsBesideLongPress = true;

const longPressMs = 500;

/** The press that is under way; there is one at a time, and a page has too many words for a state of each. */
const press = { timer: undefined as ReturnType<typeof setTimeout> | undefined, wasLong: false };
const endPress = () => clearTimeout(press.timer);

/** A plain element: the browser's text widget knows no long press, and costs too much for every word of a page. */
export function TextPart({
  text,
  style,
  onPress,
  onLongPress,
  selectable = false,
  role = "button",
}: TextPartProps) {
  const css = StyleSheet.flatten(style) as CSSProperties | undefined;
  if (!onPress) return <span style={css}>{text}</span>;

  const pressInMiddle = ({ currentTarget }: SyntheticEvent<Element>) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    onPress({ x: left + width / 2, y: top + height / 2 });
  };
  const hold = () => {
    endPress();
    // The browser may tell of a long touch as well, by asking for its menu.
    if (press.wasLong) return;
    press.wasLong = true;
    onLongPress?.();
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it has a role; a button element cannot break over lines.
    <span
      role={role}
      tabIndex={0}
      style={{
        ...css,
        cursor: "pointer",
        userSelect: selectable ? "text" : "none",
        WebkitTouchCallout: "none",
      }}
      onPointerDown={({ button }: PointerEvent) => {
        press.wasLong = false;
        if (onLongPress && button === 0) press.timer = setTimeout(hold, longPressMs);
      }}
      onPointerUp={endPress}
      onPointerLeave={endPress}
      onPointerCancel={endPress}
      onClick={(event: MouseEvent) => {
        event.stopPropagation();
        // Letting go after a long press is a click too.
        if (!press.wasLong) onPress({ x: event.clientX, y: event.clientY });
        press.wasLong = false;
      }}
      onKeyDown={(event) => {
        if (event.key !== "Enter" && event.key !== " ") return;
        event.preventDefault();
        event.stopPropagation();
        pressInMiddle(event);
      }}
      // The right button and the keyboard's menu key stand for a long press.
      onContextMenu={(event) => {
        if (!onLongPress) return;
        event.preventDefault();
        hold();
      }}
    >
      {text}
    </span>
  );
}
