/*
 * Shows one month as a grid of days with steps to the months before and after. The month belongs
 * to the parent: the buttons only report a new one through the callback, and the month that comes
 * back selects the query. Once the dates are loaded they become a set, and the grid marks each day
 * whose date text is in it. Unlike a single week, the grid gives way to a message when the query
 * reports an error.
 */
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useLocalDate } from "@/server/cache/use-local-date";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileCalendarQuery } from "@/server/data/study-figures";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { monthCells, monthKey, monthsLater, weekdayNames } from "../calendar-days";

/** The learning days of one month after another. */
export function MonthCalendar({ month, onChange }: { month: Date; onChange: (month: Date) => void }) {
  const kit = useMobileStyles();
  const today = useLocalDate();
  // The month key is the argument of the query, so a step to another month asks for that month's
  // dates.
  const { data, isPending, isError, refetch } = useMobileCalendarQuery(monthKey(month));
  useStudyRefresh(refetch);
  // The step forward is closed from the current month on, while the step back has no limit. The
  // keys are compared as strings, which matches the order of time only while a key starts with the
  // year and pads the month: "2024-09" sorts before "2024-10", but "2024-9" would not.
  return (
    <Surface style={styles.card}>
      <View style={styles.heading}>
        <View style={styles.step}>
          <Pill label="上个月" onPress={() => onChange(monthsLater(month, -1))} />
        </View>
        <Text
          localize={false}
          accessibilityRole="header"
          aria-level={2}
          style={[kit.cardTitle, styles.month]}
        >
          {monthKey(month)}
        </Text>
        <View style={styles.step}>
          <Pill
            label="下个月"
            disabled={monthKey(month) >= monthKey(today)}
            onPress={() => onChange(monthsLater(month, 1))}
          />
        </View>
      </View>
      {isPending ? (
        <DataState loading skeleton="calendar" title="正在加载月历" detail="正在同步学习日期。" />
      ) : isError ? (
        <DataState title="月历加载失败" detail="检查网络后重试。" onRetry={() => void refetch()} />
      ) : (
        <MonthGrid month={month} learned={new Set(data.learnedDates)} />
      )}
    </Surface>
  );
}

/**
 * The set must hold dates in exactly the text form that monthCells returns, because the lookup is
 * a plain string match.
 */
function MonthGrid({ month, learned }: { month: Date; learned: ReadonlySet<string> }) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // The position is kept as the React key, since cells without a date have nothing else to tell
  // them apart.
  const cells = monthCells(month).map((date, place) => ({ date, place }));
  // The interface language is read by a hook inside the markup. That works because nothing returns
  // before it; an early return or a condition around it would change the order of hooks.
  return (
    <View style={styles.grid}>
      {weekdayNames(useInterfaceLanguage()).map((name) => (
        <View key={name} style={styles.cell}>
          <Text localize={false} style={kit.meta}>
            {name}
          </Text>
        </View>
      ))}
      {cells.map(({ date, place }) => {
        // A cell without a date still takes its seventh of the line. Without it the days that
        // follow would slide under the wrong weekday.
        if (!date) return <View key={place} style={styles.cell} />;
        const isLearned = learned.has(date);
        // The day number is cut from the date text: "2024-05-07" leaves "07" from position 8 on,
        // and Number turns it into 7. The full date stays in the label for screen readers.
        return (
          <View
            key={place}
            accessible
            role="img"
            aria-label={`${date} ${copy(isLearned ? "已学习" : "未学习")}`}
            style={styles.cell}
          >
            <View style={[styles.day, isLearned && { backgroundColor: colors.secondary }]}>
              <Text
                localize={false}
                size="sm"
                maxFontSizeMultiplier={1.3}
                style={isLearned ? [styles.learned, { color: colors.primary }] : kit.subtitle}
              >
                {Number(date.slice(8))}
              </Text>
            </View>
          </View>
        );
      })}
    </View>
  );
}

/**
 * Seven cells of 14.28% make 99.96%, so a week fills its line without running over, and the grid
 * needs no columns of its own to break after each seventh cell.
 */
const styles = StyleSheet.create({
  card: { flexGrow: 1 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 8 },
  // Long words of a month in large letters take a second line.
  step: { flexShrink: 1 },
  month: { flexShrink: 0 },
  grid: { flexDirection: "row", flexWrap: "wrap", rowGap: 4 },
  // A hair less than a seventh: phones round it, and the last day of a week must not fall into the next line.
  cell: { width: "14.28%", alignItems: "center" },
  day: { width: 36, height: 36, borderRadius: 18, alignItems: "center", justifyContent: "center" },
  learned: { fontWeight: "700" },
});
