/*
 * Lists one page of a user's invitations under a line with the totals, and offers a pager when
 * there is more than one page. The component holds no state: rows, totals and page number come
 * from the parent, and a page change goes back to it through `onPage`.
 */
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { momentText, numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { type ReferralRow, referralPageSize } from "./queries";

type InvitationHistoryProps = {
  list: ReferralRow[];
  total: number;
  earnedCredits: number;
  page: number;
  busy: boolean;
  onPage: (page: number) => void;
};

/**
 * A deleted account hides its nickname even if one is still sent. An empty nickname gets the same
 * placeholder as a missing one, and a missing reward reads as +0.
 */
export function InvitationHistory({
  list,
  total,
  earnedCredits,
  page,
  busy,
  onPage,
}: InvitationHistoryProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // 21 invitations at 10 a page give 2.1, rounded up to 3 pages. With none the quotient is 0 and
  // is raised to 1, which keeps the pager hidden.
  const pages = Math.max(1, Math.ceil(total / referralPageSize));
  return (
    <TitledSurface title="邀请记录">
      <Text size="sm" tone="muted">
        {fillCopy("{friends} 位好友 · 已获 {credits} 积分", { friends: total, credits: earnedCredits })}
      </Text>
      {list.length === 0 && <Text size="sm">暂无已完成验证的邀请</Text>}
      {list.map(({ rowKey, nickname, deleted, registeredAt, rewardCredits }) => (
        <View key={rowKey} style={styles.row}>
          <Text localize={false} style={kit.cardTitle}>
            {deleted ? copy("账号已注销") : nickname || copy("未设置昵称")}
          </Text>
          <Text localize={false} style={kit.meta}>
            {`${momentText(registeredAt, language)} · +${numberText(rewardCredits ?? 0, language)}`}
          </Text>
        </View>
      ))}
      {pages > 1 && <Pager still page={page} last={pages} disabled={busy} onChange={onPage} />}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({
  row: { gap: 2 },
});
