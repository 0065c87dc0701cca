import { Children, type ReactNode, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { spacing } from "./kit-styles";
import { adaptiveLayout } from "./layout";

const { gridGap } = adaptiveLayout;

type CardColumnsProps = {
  /** Narrower than this no card gets. */
  minWidth?: number;
  /** Between one card and the next below it. */
  gap?: number;
  children: ReactNode;
};

/** Cards or rows of a short list, side by side where there is room. */
export function CardColumns({ minWidth = 340, gap = gridGap, children }: CardColumnsProps) {
  const window = useWindowDimensions();
  // A guess until it is measured, so that the cards need not be drawn twice. A gap is part of each column's width.
  const [width, setWidth] = useState(window.width - 2 * spacing.gutter + gridGap);
  const columns = Math.max(1, Math.min(3, Math.floor(width / (minWidth + gridGap))));
  // Shares hold whatever the width turns out to be. Rounded down, or the last card would not fit.
  const share = `${Math.floor(10_000 / columns) / 100}%` as const;
  return (
    <View
      onLayout={({ nativeEvent }) => {
        // A covered screen measures nothing.
        if (nativeEvent.layout.width > 0) setWidth(nativeEvent.layout.width);
      }}
      style={[styles.columns, { rowGap: gap }]}
    >
      {Children.map(
        children,
        (child) => child && <View style={[styles.column, { width: share }]}>{child}</View>,
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: "row", flexWrap: "wrap", marginHorizontal: -gridGap / 2 },
  column: { paddingHorizontal: gridGap / 2 },
});
