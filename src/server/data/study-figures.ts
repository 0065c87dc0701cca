import { useQuery } from "@tanstack/react-query";
import { localDateText } from "@/model/local-date";
import { deviceTimeZone, type StatisticsRange, statisticsInput } from "@/model/statistics-input";
import { mobileStaleTime } from "../cache/query-keys";
import { useLocalDate } from "../cache/use-local-date";
import { trpcClient } from "../transport/procedure-client";
import { mapLearningCalendar, mapMobileStatistics } from "./study-records";

/** The key holds the day, so that yesterday's figures never pass for today's. */
export function useMobileStatisticsQuery(range: StatisticsRange) {
  const today = localDateText(useLocalDate());
  return useQuery({
    queryKey: ["mobile", "statistics", range, deviceTimeZone() ?? "UTC", today],
    queryFn: async () =>
      mapMobileStatistics(await trpcClient.statistics.dashboard.query(statisticsInput(range))),
    staleTime: mobileStaleTime,
  });
}

/** The month is written like "2026-03"; without one it is the current month. */
export function useMobileCalendarQuery(month?: string) {
  const today = localDateText(useLocalDate());
  const input = { month: month ?? today.slice(0, 7), timeZone: deviceTimeZone() ?? "Asia/Shanghai" };
  return useQuery({
    queryKey: ["mobile", "calendar", input.month, input.timeZone, today],
    queryFn: async () => mapLearningCalendar(await trpcClient.statistics.learningCalendar.query(input)),
    staleTime: mobileStaleTime,
  });
}
