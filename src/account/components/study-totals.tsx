/*
 * Shows three lifetime totals, hours listened, words read and days learned, in a row that opens
 * the statistics. Two separate queries supply them, so one figure can appear before the others.
 * Each total then remembers the last text it was given, so that a query without data does not wipe
 * it out.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileCalendarQuery, useMobileStatisticsQuery } from "@/server/data/study-figures";
import { FittedText } from "@/ui/fitted-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** What the learner has done since the first day; leads to the statistics. */
export function StudyTotals() {
  const { colors } = useThemeColors();
  const language = useInterfaceLanguage();
  const statistics = useMobileStatisticsQuery("all");
  const calendar = useMobileCalendarQuery();
  useStudyRefresh(() => {
    void statistics.refetch();
    void calendar.refetch();
  });
  // Undefined until the statistics are read, which passes undefined on to both totals. Listening
  // time comes in seconds: 5400 of them make 1.5 hours.
  const summary = statistics.data?.summary;
  // Compared with undefined further down, because 0 days is a real figure and must not turn into
  // the dash.
  const days = calendar.data?.totalLearnedDays;
  return (
    <PressableLink
      href="/statistics"
      accessibilityRole="button"
      style={[styles.totals, { borderColor: colors.border }]}
    >
      <Total
        label="累计听力 / 小时"
        value={summary && numberText(summary.listeningSeconds / 3600, language, 1)}
      />
      <Total label="累计阅读 / 词" value={summary && numberText(summary.readingWords, language)} />
      <Total label="学习天数" value={days === undefined ? undefined : numberText(days, language)} />
    </PressableLink>
  );
}

function Total({ label, value: current }: { label: string; value?: string }) {
  const kit = useMobileStyles();
  const [latest, setLatest] = useState(current);
  // Setting state while rendering makes React render this component again at once, before its
  // children. The comparison ends that after one round, and an undefined value leaves the last
  // text in place.
  if (current && current !== latest) setLatest(current);
  // Each day is read anew. Without a network it begins with the totals of the day before.
  const value = latest ?? "—";
  // The key mounts the text anew for each value, so nothing it worked out for the old figure
  // carries over to the new one.
  return (
    <View style={styles.total}>
      <FittedText key={value} localize={false} style={styles.value}>
        {value}
      </FittedText>
      <Text style={[kit.meta, styles.label]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  totals: {
    flexDirection: "row",
    gap: 8,
    paddingVertical: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  total: { flex: 1, minWidth: 0, alignItems: "center", gap: 2 },
  value: { fontSize: 26, lineHeight: 32, fontWeight: "600" },
  label: { textAlign: "center" },
});
