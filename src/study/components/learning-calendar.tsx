/*
 * Draws the current week as a row of days under a heading with the streak. The query is asked
 * without a month, and its two lists of dates are merged into one set in which each day looks
 * itself up by its local date text. A failed update does not take the week away: it stays, with a
 * pill for another try above it. Each day then picks its colours and its mark from two facts,
 * whether it is today and whether it was learned.
 */
import Check from "lucide-react-native/icons/check";
import Flame from "lucide-react-native/icons/flame";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { localDateText } from "@/model/local-date";
import { useLocalDate } from "@/server/cache/use-local-date";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileCalendarQuery } from "@/server/data/study-figures";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { weekdayNames, weekOf } from "../calendar-days";

/** The current week: which days were learning days, and for how many in a row. */
export function LearningCalendar() {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const today = useLocalDate();
  // Names and dates are paired by position further down, so weekdayNames and weekOf must begin
  // with the same weekday. If they drift apart, every date stands under a wrong name.
  const names = weekdayNames(useInterfaceLanguage());
  const { data, isPending, isError, isFetching, refetch } = useMobileCalendarQuery();
  useStudyRefresh(refetch);
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render. It covers just the first load; a failure without data goes on to the week
  // below.
  if (isPending) return <LoadingSkeleton label="正在同步学习日历" layout="calendar" />;

  // A week may begin in the month before, which the month's own list leaves out.
  const learned = new Set([...(data?.learnedDates ?? []), ...(data?.recentLearnedDates ?? [])]);
  // Without data the set is empty, so the whole week is drawn as not learned and the heading says
  // that the calendar is unavailable. With older data the streak stays while the pill reports the
  // failure. The pill is disabled during a fetch, so that taps do not ask again while one is
  // running.
  return (
    <View style={styles.calendar}>
      <View style={styles.heading}>
        <Flame size={16} color={colors.primary} aria-hidden />
        <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
          {data ? fillCopy("已连续学习 {days} 天", { days: data.currentStreak }) : "学习日历暂时不可用"}
        </Text>
      </View>
      {isError && (
        <Pill label="学习日历更新失败，重试" disabled={isFetching} onPress={() => void refetch()} />
      )}
      <View style={styles.week}>
        {weekOf(today).map((date, index) => (
          <Day
            key={localDateText(date)}
            date={date}
            name={names[index] ?? ""}
            isToday={localDateText(date) === localDateText(today)}
            learned={learned.has(localDateText(date))}
          />
        ))}
      </View>
    </View>
  );
}

type DayProps = { date: Date; name: string; isToday: boolean; learned: boolean };

/**
 * One day as a single item for screen readers. The check mark and the colours carry no text, so
 * the label states the date and whether it was learned, also for today, where no check mark is
 * drawn.
 */
function Day({ date, name, isToday, learned }: DayProps) {
  const kit = useMobileStyles();
  const { colors, accents } = useThemeColors();
  const copy = useZavCopy();
  // Today wins over learned. A learned today therefore keeps its number on the primary colour,
  // since the check mark has that same colour and would vanish on it. A learned earlier day gets
  // the accent ground with the check mark, and the remaining days a plain ground with their
  // number.
  const ground = isToday ? colors.primary : learned ? accents.accentSurfaceStrong : colors.secondary;
  return (
    <View
      accessible
      role="img"
      aria-label={`${localDateText(date)} ${copy(learned ? "已学习" : "未学习")}`}
      style={styles.day}
    >
      <Text localize={false} style={kit.meta}>
        {name}
      </Text>
      <View style={[styles.circle, { backgroundColor: ground }]}>
        {learned && !isToday ? (
          <Check size={16} strokeWidth={3} color={colors.primary} aria-hidden />
        ) : (
          <Text
            localize={false}
            maxFontSizeMultiplier={1.2}
            style={[styles.number, { color: isToday ? colors.primaryForeground : colors.mutedForeground }]}
          >
            {date.getDate()}
          </Text>
        )}
      </View>
    </View>
  );
}

/**
 * A radius of 16 is just over half of 31, which makes the square a full circle.
 */
const styles = StyleSheet.create({
  calendar: { gap: 12 },
  heading: { flexDirection: "row", alignItems: "center", gap: 6 },
  week: { flexDirection: "row", justifyContent: "space-between" },
  day: { alignItems: "center", gap: 6 },
  circle: { width: 31, height: 31, borderRadius: 16, alignItems: "center", justifyContent: "center" },
  number: { fontSize: 13, lineHeight: 18, fontWeight: "600" },
});
