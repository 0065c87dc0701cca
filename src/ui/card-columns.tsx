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
  // A guess until it is measured, so that the cards need not be drawn twice.
  const [width, setWidth] = useState(window.width - 2 * spacing.gutter);
  const columns = Math.max(1, Math.min(3, Math.floor((width + gridGap) / (minWidth + gridGap))));
  const cardWidth = (width - (columns - 1) * gridGap) / columns;
  return (
    <View
      onLayout={({ nativeEvent }) => {
        // A covered screen measures nothing.
        if (nativeEvent.layout.width > 0) setWidth(nativeEvent.layout.width);
      }}
      style={[styles.columns, { rowGap: gap }]}
    >
      {Children.map(children, (child) => child && <View style={{ width: cardWidth }}>{child}</View>)}
    </View>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: "row", flexWrap: "wrap", columnGap: gridGap },
});
