import { useRef } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { SliderProps } from "./slider";
import { useThemeColors } from "./theme";

/** The browser's own slider, which the keyboard moves too. */
export function Slider({
  label,
  minimum,
  maximum,
  step,
  value,
  valueText,
  onSlidingStart,
  onValueChange,
  onSlidingComplete,
}: SliderProps) {
  const { colors, dark } = useThemeColors();
  const copy = useZavCopy();
  const sliding = useRef(false);
  const start = () => {
    if (sliding.current) return;
    sliding.current = true;
    onSlidingStart?.();
  };
  const complete = (input: HTMLInputElement) => {
    if (!sliding.current) return;
    sliding.current = false;
    onSlidingComplete(input.valueAsNumber);
  };
  return (
    <input
      type="range"
      aria-label={copy(label)}
      aria-valuetext={valueText}
      min={minimum}
      max={maximum}
      step={step}
      value={value}
      onChange={({ currentTarget }) => {
        start();
        onValueChange(currentTarget.valueAsNumber);
      }}
      onPointerUp={({ currentTarget }) => complete(currentTarget)}
      onKeyUp={({ currentTarget }) => complete(currentTarget)}
      onBlur={({ currentTarget }) => complete(currentTarget)}
      style={{
        flex: 1,
        minWidth: 0,
        height: 32,
        margin: 0,
        accentColor: colors.primary,
        colorScheme: dark ? "dark" : "light",
      }}
    />
  );
}
