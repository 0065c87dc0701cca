import { useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { deviceTimeZone } from "@/model/statistics-input";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { authClient } from "@/server/session/auth-client";
import { trpcClient } from "@/server/transport/procedure-client";
import { fsrsStatisticsSchema } from "./fsrs-statistics";
import { reviewServer } from "./review-server";
import { studyResetAt } from "./study-clock";

export const useStudyUserId = () => authClient.useSession().data?.user.id;

/** What study views read of the learning preferences. */
const studySetupSchema = z.looseObject({
  reviewTimeZoneInitialized: z.boolean(),
  /** A change of time zone that is still to come. */
  timeZoneTransition: z.looseObject({ effectiveAt: z.string() }).nullish().catch(null),
});

/** Days begin and end by the learner's time zone, so the server has to know it before it counts anything. */
async function loadStudySetup(signal: AbortSignal) {
  const { wordbooks, review } = trpcClient;
  const setup = studySetupSchema.parse(await wordbooks.learningPreferences.query(undefined, { signal }));
  if (setup.reviewTimeZoneInitialized) return setup;
  const timeZone = deviceTimeZone() ?? "Asia/Shanghai";
  return studySetupSchema.parse(await review.initializeTimeZone.mutate({ timeZone }));
}

export function useStudySetup() {
  const userId = useStudyUserId();
  return useQuery({
    queryKey: ["mobile", "fsrs-setup", userId],
    queryFn: ({ signal }) => loadStudySetup(signal),
    enabled: userId !== undefined,
    staleTime: Number.POSITIVE_INFINITY,
  });
}

type DatedReply = { resetAt: string; serverNow: string };

type StudyQuery<Reply> = {
  queryKey: readonly unknown[];
  load: (signal: AbortSignal) => Promise<Reply>;
  datesOf: (reply: Reply) => DatedReply;
};

/** Figures that follow the learner's day: read anew with each view of the screen and when the day ends. */
function useStudyQuery<Reply>({ queryKey, load, datesOf }: StudyQuery<Reply>) {
  const userId = useStudyUserId();
  const setup = useStudySetup();
  const { data, dataUpdatedAt, error, isPending, refetch } = useQuery({
    queryKey,
    queryFn: ({ signal }) => load(signal),
    enabled: setup.isSuccess,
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

const { queue } = reviewServer(trpcClient);

/** What there is to study today. */
export const useStudyPlan = () =>
  useStudyQuery({
    queryKey: ["mobile", "study-plan", useStudyUserId()],
    load: (signal) => queue({}, signal),
    datesOf: (plan) => plan,
  });

/** What the scheduler reports for the next days. */
export const useMobileFsrsStatistics = (days: 7 | 30) =>
  useStudyQuery({
    queryKey: ["mobile", "fsrs-statistics", useStudyUserId(), days],
    load: async (signal) =>
      fsrsStatisticsSchema.parse(await trpcClient.statistics.fsrs.query({ days }, { signal })),
    datesOf: ({ resetAt, asOf }) => ({ resetAt, serverNow: asOf }),
  });
