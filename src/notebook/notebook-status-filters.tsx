/*
 * Shows the learning statuses as chips that filter the notebook, each with its count once the
 * counts have arrived. The host owns the selection: a press hands it a new array and changes
 * nothing here. If the counts fail, the chips still work and a line offers another try.
 */
import { useQuery } from "@tanstack/react-query";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { type LearningStatus, learningStatuses, learningStatusLabels } from "@/model/learning-status";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { FailureLine } from "@/ui/failure-line";
import { Pill } from "@/ui/pill";
import { type NoteType, statusCountsQuery } from "./queries";

type NotebookStatusFiltersProps = {
  type: NoteType;
  /** What the list is searched for; it narrows the counts of sentences alone. */
  search: string;
  selected: readonly LearningStatus[];
  onChange: (selected: LearningStatus[]) => void;
};

/** One chip a learning status with the number of notes that have it; they stand in the host's row of chips. */
export function NotebookStatusFilters({ type, search, selected, onChange }: NotebookStatusFiltersProps) {
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const userId = useUserId();
  // For words the text stays empty, so typing a search doesn't ask for their counts again.
  // Trimming keeps outer blanks from making a new query.
  const text = type === "sentence" ? search.trim() : "";
  const counts = useQuery(statusCountsQuery(type, text, userId));
  useStudyRefresh(counts.refetch, userId !== undefined);

  const label = (status: LearningStatus) => {
    // A status that the reply leaves out has no notes and counts as 0. Before any reply, the label
    // is the bare name, not a false zero.
    const total = counts.data?.find(({ learningStatus }) => learningStatus === status)?.total ?? 0;
    return counts.data
      ? `${copy(learningStatusLabels[status])} (${numberText(total, language)})`
      : copy(learningStatusLabels[status]);
  };
  // Keeps the order of choosing: pressing "learning" with ["new"] gives ["new", "learning"], and
  // pressing "new" then leaves ["learning"].
  const toggle = (status: LearningStatus) =>
    onChange(
      selected.includes(status) ? selected.filter((other) => other !== status) : [...selected, status],
    );
  return (
    <>
      {learningStatuses.map((status) => (
        <Pill
          key={status}
          label={label(status)}
          localize={false}
          active={selected.includes(status)}
          onPress={() => toggle(status)}
        />
      ))}
      <FailureLine
        error={counts.error}
        text="笔记数量更新失败，请重试。"
        retry="重试统计"
        disabled={counts.isFetching}
        onRetry={() => void counts.refetch()}
      />
    </>
  );
}
