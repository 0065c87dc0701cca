import type { WordbookKey } from "@/notebook/wordbooks";
import { StudySession } from "./components/study-session";
import { useStudyUserId } from "./study-plan";
import { useWordbookSelection } from "./wordbook-selection";

/** The cards of the learner's wordbook. Another choice of wordbook begins another session. */
export function LearnCardScreen() {
  const userId = useStudyUserId();
  const selection = useWordbookSelection(userId);
  const wordbookKey: WordbookKey | undefined = selection.data?.wordbookKey ?? undefined;
  return (
    <StudySession
      key={`${userId} ${wordbookKey}`}
      userId={userId}
      input={{ mode: "wordbook", wordbookKey }}
      selection={selection}
    />
  );
}
