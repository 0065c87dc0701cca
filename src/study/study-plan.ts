import { type QueryKey, type UseQueryOptions, useQuery } from "@tanstack/react-query";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { fsrsStatisticsQuery, studyPlanQuery, studySetupQuery } from "./queries";
import { studyResetAt } from "./study-clock";

export const useStudySetup = () => useQuery(studySetupQuery(useUserId()));

type DatedReply = { resetAt: string; serverNow: string };

/** Figures that follow the learner's day: read anew with each view of the screen and when the day ends. */
function useStudyQuery<Reply, Key extends QueryKey>(
  query: UseQueryOptions<Reply, Error, Reply, Key>,
  datesOf: (reply: Reply) => DatedReply,
) {
  const userId = useUserId();
  const setup = useStudySetup();
  const { data, dataUpdatedAt, error, isPending, refetch } = useQuery({
    ...query,
    enabled: setup.isSuccess,
    // The refresh below asks, once the setup has been read.
    refetchOnMount: false,
  });
  const refetchSetup = setup.refetch;
  const refresh = async () => {
    const { isSuccess } = await refetchSetup();
    if (isSuccess) await refetch();
  };
  const dates = data && datesOf(data);
  const transitionAt = setup.data?.timeZoneTransition?.effectiveAt;
  const resetAt = dates && studyResetAt(dates.resetAt, transitionAt, dates.serverNow, dataUpdatedAt);
  useStudyRefresh(refresh, userId !== undefined, resetAt);
  return {
    data,
    dataUpdatedAt,
    error: setup.error ?? error,
    isPending: setup.isPending || isPending,
    refetch: refresh,
  };
}

/** What there is to study today. */
export const useStudyPlan = () => useStudyQuery(studyPlanQuery(useUserId()), (plan) => plan);

/** What the scheduler reports for the next days. */
export const useMobileFsrsStatistics = (days: 7 | 30) =>
  useStudyQuery(fsrsStatisticsQuery(useUserId(), days), ({ resetAt, asOf }) => ({
    resetAt,
    serverNow: asOf,
  }));
