import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { useMobileStyles } from "./kit-styles";

type HorizontalRailProps<Item> = {
  data: readonly Item[];
  keyExtractor: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
};

/** The first ten items side by side; what lies beyond belongs on a screen of its own. */
export function HorizontalRail<Item>({ data, keyExtractor, renderItem }: HorizontalRailProps<Item>) {
  const styles = useMobileStyles();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.rail}
      // The usual card and the gap after it.
      snapToInterval={252}
      snapToAlignment="start"
      decelerationRate={0.94}
    >
      {data.slice(0, 10).map((item) => (
        <View key={keyExtractor(item)}>{renderItem(item)}</View>
      ))}
    </ScrollView>
  );
}
