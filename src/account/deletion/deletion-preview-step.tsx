/*
 * Shows what a deletion costs the learner and decides whether they may go on. Balance, periods and
 * blockers come from the preview; the waiver's tick lives in the shared deletion state and is set
 * through `change`. Going on sends nothing: it sets `verifying`, on which the section puts the
 * verify step in this one's place.
 */
import { useRouter } from "expo-router";
import { useTranslation } from "react-i18next";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { mobileZavEnabled } from "@/platform/build-flags";
import { creditMembershipOffers } from "@/server/credits/credits";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { Text } from "@/ui/text";
import { creditsText, planName } from "../credit-amounts";
import type { DeletionPreview } from "./deletion-records";
import { TickRow } from "./tick-row";
import type { AccountDeletionState } from "./use-account-deletion";

type DeletionPreviewStepProps = { deletion: AccountDeletionState; preview: DeletionPreview };

/** What is lost, and what has to be settled first. */
export function DeletionPreviewStep({ deletion, preview }: DeletionPreviewStepProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const language = useInterfaceLanguage();
  // `change` is given just the fields that alter, such as `{ verifying: true }`.
  const { choices, change, busy } = deletion;
  // A blocker's value is also the key of its text under `accountDeletion.errors`, so a new one
  // needs an entry there. ACTIVE_TASKS alone brings buttons to the screens where the work can be
  // looked at. Periods are keyed by plan and end, as one plan may occur more than once.
  const { balance, periods, requiresWaiver, blockers } = preview;
  // No maximum of decimals is given, so the amount is exact: 1_234_567_891 microcredits read
  // 1,234.567891 in English.
  const credits = creditsText(balance, language);
  // A single blocker keeps the way shut, whatever is ticked. The tick counts only where a waiver
  // is required: with no blockers and nothing ticked, `requiresWaiver` false lets the learner go
  // on and true does not. While `busy`, nobody goes on, as the preview may be about to change.
  const mayGoOn = !busy && blockers.length === 0 && (!requiresWaiver || choices.waiveEntitlements);
  return (
    <>
      <Text localize={false} size="sm">
        {t("accountDeletion.balance", { balance: credits })}
      </Text>
      {periods.map(({ plan, endsAt }) => (
        <Text key={`${plan} ${endsAt}`} localize={false} size="sm">
          {t("accountDeletion.period", {
            // A newer plan than the app knows must not be taken for a smaller one here.
            plan: creditMembershipOffers.some((known) => known === plan) ? planName(plan) : plan,
            date: momentText(endsAt, language, "date"),
          })}
        </Text>
      ))}
      {requiresWaiver && (
        <TickRow
          label={t("accountDeletion.waive")}
          checked={choices.waiveEntitlements}
          disabled={busy}
          onChange={(waiveEntitlements) => change({ waiveEntitlements })}
        />
      )}
      {blockers.map((blocker) => (
        <AlertText key={blocker} localize={false}>
          {t(`accountDeletion.errors.${blocker}`)}
        </AlertText>
      ))}
      {blockers.includes("ACTIVE_TASKS") && (
        <>
          <Button variant="outline" onPress={() => router.navigate("/import")}>
            <ButtonText variant="outline">{t("accountDeletion.viewTasks")}</ButtonText>
          </Button>
          {mobileZavEnabled && (
            <Button variant="outline" onPress={() => router.navigate("/zav")}>
              <ButtonText variant="outline">{t("accountDeletion.viewChats")}</ButtonText>
            </Button>
          )}
        </>
      )}
      <PrimaryButton disabled={!mayGoOn} onPress={() => change({ verifying: true })}>
        {t("accountDeletion.next")}
      </PrimaryButton>
      {blockers.length > 0 && (
        <Button variant="outline" disabled={busy} onPress={() => void deletion.retry()}>
          <ButtonText variant="outline">{t("accountDeletion.retry")}</ButtonText>
        </Button>
      )}
    </>
  );
}
