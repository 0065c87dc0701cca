/*
 * Query hooks for the statistics and the learning calendar. Both take the local day from
 * `useLocalDate` and put it in the key beside the device's time zone; the replies are mapped
 * before they are cached. A new day thus leads to a new key and a new load.
 */
import { queryOptions, useQuery } from "@tanstack/react-query";
import { localDateText } from "@/model/local-date";
import { deviceTimeZone, type StatisticsRange, statisticsInput } from "@/model/statistics-input";
import { mobileQueryKeys, mobileStaleTime } from "../cache/query-keys";
import { useLocalDate } from "../cache/use-local-date";
import { trpcClient } from "../transport/procedure-client";
import { mapLearningCalendar, mapMobileStatistics } from "./study-records";

// The keys hold the day, so that yesterday's figures never pass for today's.
const statisticsQuery = (range: StatisticsRange, today: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.statistics(range, deviceTimeZone() ?? "UTC", today),
    queryFn: async () =>
      mapMobileStatistics(await trpcClient.statistics.dashboard.query(statisticsInput(range))),
    staleTime: mobileStaleTime,
  });

function calendarQuery(month: string, today: string) {
  // The same zone goes into the key and the request, so a cached month belongs to the zone it was
  // asked for.
  const input = { month, timeZone: deviceTimeZone() ?? "Asia/Shanghai" };
  return queryOptions({
    queryKey: mobileQueryKeys.calendar(month, input.timeZone, today),
    queryFn: async () => mapLearningCalendar(await trpcClient.statistics.learningCalendar.query(input)),
    staleTime: mobileStaleTime,
  });
}

export const useMobileStatisticsQuery = (range: StatisticsRange) =>
  useQuery(statisticsQuery(range, localDateText(useLocalDate())));

/** The month is written like "2026-03"; without one it is the current month. */
export function useMobileCalendarQuery(month?: string) {
  // The first seven characters of a day such as "2026-03-12" are its month, "2026-03". The whole
  // day stays in the key, for an earlier month too.
  const today = localDateText(useLocalDate());
  return useQuery(calendarQuery(month ?? today.slice(0, 7), today));
}
