import { useUserId } from "@/server/session/use-user-id";
import { StudySession } from "./components/study-session";
import type { ReviewRoundInput } from "./review-queue";
import { useWordbookSelection } from "./wordbook-selection";

type StudyScreenProps = {
  /** The cards of the learner's wordbook. */
  wordbook?: boolean;
  /** One note that is learnt anew. */
  relearn?: ReviewRoundInput["relearn"];
};

/** The day's review unless something else is asked for. Another learner or wordbook begins another session. */
export function StudyScreen({ wordbook = false, relearn }: StudyScreenProps) {
  const userId = useUserId();
  const selection = useWordbookSelection(wordbook ? userId : undefined);
  const wordbookKey = selection.data?.wordbookKey ?? undefined;
  const input: ReviewRoundInput = relearn
    ? { mode: "relearn", relearn }
    : wordbook
      ? { mode: "wordbook", wordbookKey }
      : { mode: "daily" };
  return (
    <StudySession
      key={`${userId} ${wordbookKey}`}
      userId={userId}
      input={input}
      selection={wordbook ? selection : undefined}
    />
  );
}
