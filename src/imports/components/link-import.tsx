/*
 * Lets the learner submit a video link from one of two sources and reports what became of it. The
 * draft and the mutation belong to the caller; the form derives the link from the draft, checks
 * it, and sends it under a shared lock. A result is shown only as long as it concerns the link in
 * the field. A failure that can no longer be shown beside its link goes into an alert that names
 * the link instead.
 */
import type { UseMutationResult } from "@tanstack/react-query";
import { CreditReason } from "@/account/credit-reason";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useIsMounted } from "@/ui/use-is-mounted";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { importFailureText } from "../import-failure-text";
import { isBilibiliImportUrl, isYoutubeImportUrl, linkIn } from "../source-rules";
import type { SubmissionLock } from "../submission-lock";
import type { ImportTask } from "../tasks/import-tasks";
import { ImportPrice } from "./import-price";
import { KnownImport } from "./known-import";

/**
 * The key does double duty: it selects the texts and the check, and it names the submission in the
 * lock.
 */
const linkSources = {
  youtube: {
    title: "粘贴 YouTube 链接",
    example: "https://www.youtube.com/watch?v=…",
    accepts: isYoutubeImportUrl,
    invalid: "请输入有效的 YouTube 链接。",
  },
  bilibili: {
    title: "粘贴 Bilibili 链接",
    example: "https://www.bilibili.com/video/BV…?p=1",
    accepts: isBilibiliImportUrl,
    invalid: "请输入有效的 Bilibili BV 完整链接，分 P 必须为正整数。",
  },
};
type LinkSource = keyof typeof linkSources;

/**
 * State that must outlive the form is passed in, which is why a reply can arrive after the form
 * has gone or after the draft has changed.
 */
type LinkImportProps = {
  source: LinkSource;
  draft: string;
  onDraftChange: (draft: string) => void;
  /** With the draft that was submitted. The learner may have shared another link since. */
  onSubmitted: (draft: string) => void;
  /**
   * Its variables hold the link sent last; comparing them with the current link tells whose result
   * this is.
   */
  creation: UseMutationResult<unknown, Error, string>;
  enabled: boolean;
  lock: SubmissionLock;
  tasks: readonly ImportTask[];
  refreshTasks: () => unknown;
};

/** Imports a video by its link. */
export function LinkImport({
  source,
  draft,
  onDraftChange,
  onSubmitted,
  creation,
  enabled,
  lock,
  tasks,
  refreshTasks,
}: LinkImportProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { title, example, accepts, invalid } = linkSources[source];
  // The field keeps the raw draft, while checking, sending and comparing all use this extracted
  // link.
  const link = linkIn(draft);
  const valid = accepts(link);
  // What is said of one link must not stand beside the next one.
  const isNext = draft !== "" && link !== creation.variables;
  // If link A failed and the draft now holds B, both values are blanked, so A's error does not
  // appear under B. An empty draft does not count as a next link, so the answer remains visible
  // when the field is cleared after a submission.
  const { data, error } = isNext ? { data: undefined, error: null } : creation;
  // Receives the filtered error, so an explanation about credits also disappears with the link it
  // belonged to.
  const isExplained = useIsExplainedByCredits(error);
  const isMounted = useIsMounted();
  // submit keeps the link of the render in which it was pressed. This function must compare
  // against the link of the latest render; a comparison inside submit itself would match its own
  // value every time.
  const { isInField } = useStableFunctions({ isInField: (sent: string) => sent === link });

  const submit = () =>
    lock.run(source, async () => {
      try {
        // mutateAsync rejects on failure, unlike mutate, so the code after it runs for an accepted
        // submission and the catch handles the rest.
        await creation.mutateAsync(link);
        // Passes the draft as it was at the press, so the caller can tell it from one that arrived
        // during the wait.
        onSubmitted(draft);
      } catch (failure) {
        // With a lost reply the import may exist all the same.
        refreshTasks();
        // The line below says why, unless the next link has taken the place of this one, or the form has gone.
        if (isMounted() && isInField(link)) return;
        // Reached when the field holds another link or the form is gone, so the reason has to be
        // spoken outside the form.
        const reason = importFailureText(failure, "导入提交失败，请稍后重试。");
        // The alert takes finished strings, so its title and button are localized here; the
        // message is the link, which shows which submission failed.
        showAlert({ title: copy(reason), message: link, buttons: [{ text: copy("好") }] });
      }
    });

  // A blank draft gets no warning, though the button is still disabled because the link has to
  // pass the check. Typing is blocked while a submission runs, but the draft can still change from
  // outside, which is the case that isNext covers.
  return (
    <TitledSurface small title={title}>
      {source === "bilibili" && (
        <Text style={kit.meta}>仅支持可匿名完整访问的 BV 单 P 视频，请使用完整链接，保留分 P 参数。</Text>
      )}
      <Text style={kit.meta}>提交后先评估，积分可用时自动处理，成功按报价扣费。</Text>
      <Input
        accessibilityLabel={copy(title)}
        placeholder={example}
        autoCapitalize="none"
        autoCorrect={false}
        inputMode="url"
        editable={!creation.isPending}
        value={draft}
        onChangeText={(text) => {
          onDraftChange(text);
          // Any edit clears the previous result, even one that leaves the extracted link unchanged
          // and so would not count as a next link. The idle test avoids a needless reset with
          // every letter of a first entry.
          if (!creation.isIdle) creation.reset();
        }}
      />
      {draft.trim() !== "" && !valid && <AlertText>{invalid}</AlertText>}
      <CreditReason failure={error} isExplained={isExplained}>
        {error && <AlertText>{importFailureText(error, "导入提交失败，请稍后重试。")}</AlertText>}
      </CreditReason>
      <KnownImport kind="episode" answer={data} tasks={tasks} />
      <ImportPrice kind="media" />
      <PrimaryButton disabled={!enabled || !valid || creation.isPending} onPress={() => void submit()}>
        {creation.isPending ? "提交中..." : "开始导入"}
      </PrimaryButton>
    </TitledSurface>
  );
}
