/*
 * Shows a line with the history summary and the date of the last visit, and a progress bar below
 * it. Each part appears only if the item has it, so an item without history draws nothing.
 */
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import type { MobileContentItem } from "@/model/content-item";
import { formatHistoryDate } from "./history-date";
import { useMobileStyles } from "./kit-styles";
import { ProgressBar } from "./progress-bar";
import { Text } from "./text";

type Visited = Pick<MobileContentItem, "historyAt" | "historySummary" | "progress">;

/** How far the learner got with an item, and when that was. */
export function ContentHistory({ item }: { item: Visited }) {
  const kit = useMobileStyles();
  // The date is worded for the interface language here, which is why its Text below has
  // localize={false}.
  const date = formatHistoryDate(item.historyAt, useInterfaceLanguage());
  return (
    <>
      {(item.historySummary || date) && (
        <View style={styles.line}>
          {item.historySummary && (
            <Text numberOfLines={1} style={kit.meta}>
              {item.historySummary}
            </Text>
          )}
          {date && (
            <Text numberOfLines={1} localize={false} style={[kit.meta, styles.date]}>
              {date}
            </Text>
          )}
        </View>
      )}
      {item.progress ? <ProgressBar value={item.progress} /> : null}
    </>
  );
}

/**
 * The automatic left margin keeps the date at the right end even when no summary stands before it.
 */
const styles = StyleSheet.create({
  // Large letters take a second line.
  line: { flexDirection: "row", flexWrap: "wrap", justifyContent: "space-between", columnGap: 8 },
  date: { marginLeft: "auto", textAlign: "right" },
});
