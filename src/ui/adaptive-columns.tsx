/*
 * Measures its own width on layout and sets the panes in a row from the reader breakpoint on, in a
 * column below it.
 */
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { adaptiveLayout } from "./layout";

type AdaptiveColumnsProps = { primary: ReactNode; secondary: ReactNode };

/** Two panes side by side where there is room, else one above the other. */
export function AdaptiveColumns({ primary, secondary }: AdaptiveColumnsProps) {
  // Zero until the first layout event, so the panes start stacked.
  const [width, setWidth] = useState(0);
  const wide = width >= adaptiveLayout.readerBreakpoint;
  // The gap comes off before halving: 1000 wide with a gap of 20 would give 490 each.
  const pane = [styles.pane, wide && { width: (width - adaptiveLayout.paneGap) / 2 }];
  return (
    <View
      testID="adaptive-columns"
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
      style={wide ? styles.row : styles.column}
    >
      <View style={pane}>{primary}</View>
      <View style={pane}>{secondary}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: adaptiveLayout.paneGap },
  column: { flexDirection: "column", gap: 16 },
  pane: { minWidth: 0, gap: 16 },
});
