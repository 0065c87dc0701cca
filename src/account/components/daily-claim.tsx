/*
 * Shows a card through which the signed-in account claims its daily credits. The state read from
 * the server gives the amount, whether a claim is open and when the next reset comes. Whether that
 * answer still holds depends on the current moment, and from both follow the label, the look of
 * the button and what a press does.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { dailyClaimCredits, microcreditsPerCredit } from "@/server/credits/credits";
import { useMobileClaimDailyCredits, useMobileDailyCreditClaim } from "@/server/credits/queries";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useMoment } from "../use-moment";

/** Another account gets a card of its own: a claim that runs or failed belongs to who made it. */
export function MobileDailyCreditClaim() {
  const userId = useUserId();
  return userId ? <DailyClaim key={userId} /> : null;
}

function DailyClaim() {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const state = useMobileDailyCreditClaim();
  const claim = useMobileClaimDailyCredits();
  const { canClaim, nextResetAt, amount = dailyClaimCredits } = state.data ?? {};
  const resetAt = nextResetAt ? Date.parse(nextResetAt) : undefined;
  useStudyRefresh(state.refetch, true, resetAt);
  const now = useMoment(state.dataUpdatedAt, nextResetAt);
  // The answer holds until the reset that came after it. A phone's clock that is ahead would put the reset before it.
  const outdated = resetAt !== undefined && resetAt > state.dataUpdatedAt && resetAt <= now;
  // "Cannot claim" counts only up to its reset. Read at 20:00 with a reset at 00:00, it disables
  // the button until now reaches midnight; then the button opens again even before a new answer is
  // in. Without data canClaim is undefined, which does not count as claimed.
  const claimed = canClaim === false && !outdated;
  // A failed refetch keeps the earlier data, so a claim known to be made still shows as made. In
  // other cases a press reads the state again instead of claiming.
  const unread = state.isError && !claimed;
  const credits = amount / microcreditsPerCredit;

  let label = "立即领取";
  if (claim.isPending) label = "正在领取…";
  else if (claimed) label = "今日已领取";
  else if (unread) label = "重试";
  const quiet = claimed && !claim.isPending;

  return (
    <Surface>
      <Text localize={false} style={kit.cardTitle}>
        {copy(fillCopy("每日领取 {credits} 积分", { credits }), "Claim {credits} credits daily")}
      </Text>
      <Text style={kit.meta}>领取后 30 天有效，可累积。</Text>
      {(unread || (claim.isError && !claimed)) && <AlertText>暂时无法领取，请重试。</AlertText>}
      {state.isPending ? (
        <LoadingSkeleton layout="compact" label="正在读取领取状态" />
      ) : (
        <Button
          variant={quiet ? "secondary" : "default"}
          disabled={claim.isPending || claimed}
          onPress={() => (unread ? void state.refetch() : claim.mutate())}
        >
          <ButtonText variant={quiet ? "secondary" : "default"}>{label}</ButtonText>
        </Button>
      )}
    </Surface>
  );
}
