/*
 * Lays an invisible range input over a drawn track and thumb. The input takes pointer and keys,
 * while the drawing follows `value`, so the owner must pass each reported value back for the thumb
 * to move. A ref marks whether a slide is under way, which gives the owner one start and one
 * completion around any number of changes.
 */
import { type CSSProperties, useRef, useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { SliderProps } from "./slider";
import { useThemeColors } from "./theme";

const thumbSize = 20;

/** The browser's own slider, which the keyboard moves too, under a look that it cannot have by itself. */
export function Slider({
  label,
  minimum,
  maximum,
  step,
  value,
  valueText,
  disabled,
  onSlidingStart,
  onValueChange,
  onSlidingComplete,
}: SliderProps) {
  const { colors, accents } = useThemeColors();
  const copy = useZavCopy();
  // A ref, since the handlers need the new state at once and nothing drawn depends on it.
  const sliding = useRef(false);
  const [showsFocus, setShowsFocus] = useState(false);
  const start = () => {
    if (sliding.current) return;
    sliding.current = true;
    onSlidingStart?.();
  };
  // Pointer, key and blur may all report an end; only the first after a start counts, and a key
  // that changed nothing is ignored.
  const complete = (input: HTMLInputElement) => {
    if (!sliding.current) return;
    sliding.current = false;
    onSlidingComplete(input.valueAsNumber);
  };
  const part = (value - minimum) / (maximum - minimum);
  // Shifts the middle so that the thumb never sticks out past the ends. With a range of 0 to 100
  // and a value of 25 this is 25% + 5px: on a track of 200px the middle lies at 55px. At 0 it is
  // 10px, at 100 it is 190px.
  const thumbMiddle = `calc(${part * 100}% + ${(0.5 - part) * thumbSize}px)`;
  return (
    <div style={styles.slider}>
      <div
        style={{
          ...styles.track,
          background: `linear-gradient(to right, ${colors.primary} ${thumbMiddle}, ${colors.border} ${thumbMiddle})`,
        }}
      />
      <div
        style={{
          ...styles.thumb,
          left: thumbMiddle,
          backgroundColor: colors.primary,
          boxShadow: showsFocus ? `0 0 0 6px ${accents.accentBorder}` : undefined,
        }}
      />
      <input
        type="range"
        aria-label={copy(label)}
        aria-valuetext={valueText}
        min={minimum}
        max={maximum}
        step={step}
        value={value}
        disabled={disabled}
        onChange={({ currentTarget }) => {
          // Comes before the value, so that the owner hears of the start first; during a slide it
          // does nothing.
          start();
          onValueChange(currentTarget.valueAsNumber);
        }}
        onPointerUp={({ currentTarget }) => complete(currentTarget)}
        onKeyUp={({ currentTarget }) => complete(currentTarget)}
        onFocus={({ currentTarget }) => setShowsFocus(currentTarget.matches(":focus-visible"))}
        onBlur={({ currentTarget }) => {
          // Leaving the field also ends a slide whose release was not seen here.
          setShowsFocus(false);
          complete(currentTarget);
        }}
        style={styles.input}
      />
    </div>
  );
}

/**
 * Track and thumb share a middle at 16 of the 32 pixels: 14 + 2 and 6 + 10. The input comes last
 * in the markup and so lies on top.
 */
const styles = {
  slider: { position: "relative", flex: 1, minWidth: 0, height: 32 },
  track: { position: "absolute", left: 0, right: 0, top: 14, height: 4, borderRadius: 2 },
  thumb: {
    position: "absolute",
    top: 6,
    width: thumbSize,
    height: thumbSize,
    marginLeft: -thumbSize / 2,
    borderRadius: thumbSize / 2,
  },
  input: {
    position: "absolute",
    inset: 0,
    width: "100%",
    height: "100%",
    margin: 0,
    opacity: 0,
    cursor: "pointer",
  },
} satisfies Record<string, CSSProperties>;
