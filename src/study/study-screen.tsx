import { StudySession } from "./components/study-session";
import type { ReviewRoundInput } from "./review-queue";
import { useStudyUserId } from "./study-plan";

/** The day's review, or one note that is learnt anew. */
export function StudyScreen({ relearn }: Pick<ReviewRoundInput, "relearn">) {
  const userId = useStudyUserId();
  const input: ReviewRoundInput = relearn ? { mode: "relearn", relearn } : { mode: "daily" };
  return <StudySession key={userId} userId={userId} input={input} />;
}
