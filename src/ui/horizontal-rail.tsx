import type { ReactNode } from "react";
import { ScrollView, useWindowDimensions, View } from "react-native";
import { useMobileStyles } from "./kit-styles";

type HorizontalRailProps<Item> = {
  data: readonly Item[];
  keyExtractor: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
  /** Leaves out what only a swipe would show. */
  inViewOnly?: boolean;
};

/** The usual card and the gap after it. */
const step = 252;

/** The first ten items side by side; what lies beyond belongs on a screen of its own. */
export function HorizontalRail<Item>({
  data,
  keyExtractor,
  renderItem,
  inViewOnly = false,
}: HorizontalRailProps<Item>) {
  const styles = useMobileStyles();
  const { width } = useWindowDimensions();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.rail}
      snapToInterval={step}
      snapToAlignment="start"
      decelerationRate={0.94}
    >
      {data.slice(0, inViewOnly ? Math.ceil(width / step) : 10).map((item) => (
        <View key={keyExtractor(item)}>{renderItem(item)}</View>
      ))}
    </ScrollView>
  );
}
