/*
 * Shows the plan of the account and the date up to which its benefits last. The membership that
 * was read is checked against the current moment, and one that is not in force is handed on as
 * null, which the inner component renders as the free plan.
 */
import { StyleSheet } from "react-native";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { FailureLine } from "@/ui/failure-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { planName } from "../credit-amounts";
import { isInForce, type Membership } from "../membership";
import { useMembershipQuery } from "../queries";
import { useMoment } from "../use-moment";

/** Which plan is in force, and until when. */
export function MobileMembershipStatus() {
  const kit = useMobileStyles();
  const { data, isError, isFetching, refetch, dataUpdatedAt } = useMembershipQuery();
  useStudyRefresh(refetch, useUserId() !== undefined);
  const now = useMoment(dataUpdatedAt, data?.startsAt, data?.endsAt);
  // Data is tested before the error, so a failed refetch leaves the last known plan on screen and
  // only a read without any data offers the retry. A null answer is still an answer: it differs
  // from undefined and leads to the free plan, not to the skeleton.
  return (
    <Surface style={styles.card}>
      <Text style={kit.cardTitle}>当前会员</Text>
      {data !== undefined ? (
        <Plan membership={isInForce(data, now) ? data : null} />
      ) : isError ? (
        <FailureLine error text="会员状态暂不可用。" disabled={isFetching} onRetry={() => void refetch()} />
      ) : (
        <LoadingSkeleton layout="compact" label="正在读取会员状态…" />
      )}
    </Surface>
  );
}

function Plan({ membership }: { membership: Membership }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // The end of access goes first where there is one: access until 10 June with a period until 1
  // June shows 10 June. A null or undefined value falls through to endsAt.
  const end = membership?.accessEndsAt ?? membership?.endsAt;
  const date = momentText(end, language);
  return (
    <>
      <Text localize={!membership} style={kit.sectionTitle}>
        {membership ? planName(membership.plan) : "免费版"}
      </Text>
      {date && (
        <Text localize={false} style={kit.meta}>
          {copy("会员权益有效至：") + date}
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({ card: { gap: 6 } });
