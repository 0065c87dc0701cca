import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSettled } from "./use-settled";

/** Lies for a moment over what has just come up, and takes the second half of a double press, which was not meant for it. */
export const Shield = () =>
  // Phones would leave out a view that shows nothing.
  !useSettled() && <View collapsable={false} style={styles.shield} />;

/** The same over a list when one of its rows has gone, and the next comes up under the finger. `count` is that of the rows. */
export function ShieldOfRows({ count }: { count: number }) {
  const [shown, setShown] = useState({ count, gone: 0 });
  if (count !== shown.count) setShown({ count, gone: shown.gone + (count < shown.count ? 1 : 0) });
  return shown.gone > 0 && <Shield key={shown.gone} />;
}

const styles = StyleSheet.create({
  // Browsers hand down from an overlay that it takes no touches.
  shield: { ...StyleSheet.absoluteFill, pointerEvents: "auto" },
});
