/*
 * Turns a wallet record into one card with four parts: membership, daily, permanent and available
 * credits. The membership part is written out, as it has larger figures and no line above it; the
 * other three share `Balance` and pass their notes as children. Nothing is fetched or kept here.
 * Strings put together from copy, amounts and times are translated piece by piece first and then
 * marked `localize={false}`.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileCreditWallet } from "@/server/credits/credits-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { balanceText, planName } from "../credit-amounts";

/** What is left of each kind of credits, how long it lasts, and what the coming periods bring. */
export function CreditBalance({ wallet }: { wallet: MobileCreditWallet }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { membershipPeriod: period, dailyExpiresAt } = wallet;
  // Without a membership period there is no plan to name: the heading then says that there is no
  // membership, and the expiry line is left out. The amount is shown either way.
  const plan = period ? planName(period.plan) : copy("暂无会员");
  return (
    <Surface>
      <View style={styles.part}>
        <Text localize={false} style={kit.cardTitle}>{`${copy("会员可用积分")} · ${plan}`}</Text>
        <Text localize={false} style={[kit.title, styles.figures]}>
          {balanceText(wallet.membership, language)}
        </Text>
        {period && (
          <Text localize={false} style={kit.meta}>
            {copy("到期：") + momentText(period.endsAt, language)}
          </Text>
        )}
        <Text style={kit.meta}>Starter / Pro 每期积分有效期为 30 天，到期失效，不结转、不累加。</Text>
      </View>
      <Balance title="每日领取积分" amount={wallet.daily}>
        {dailyExpiresAt && (
          <Text localize={false} style={kit.meta}>
            {`${copy("最近到期")} · ${momentText(dailyExpiresAt, language)}`}
          </Text>
        )}
        <Text style={kit.meta}>每日领取积分自领取起 30 天有效，可累积。</Text>
      </Balance>
      <Balance title="永久可用积分" amount={wallet.permanent}>
        <Text style={kit.meta}>单独购买和管理员赠送的积分永久有效，优先使用最早到期的积分。</Text>
      </Balance>
      <Balance title="可用余额" amount={wallet.available}>
        <Text style={kit.meta}>任务结束后按实际用量扣费，余额不足时暂停新任务。</Text>
        {wallet.upcomingPeriods.map(({ id, plan: next, allowance, startsAt, endsAt }) => {
          // `copy` gets the sentence that `fillCopy` returns, not the bare template. The empty
          // strings stand in where `momentText` has no text for a time.
          const brings = copy(
            fillCopy("{credits} 积分，将于 {begins} 发放，{ends} 到期。", {
              credits: balanceText(allowance, language),
              begins: momentText(startsAt, language) ?? "",
              ends: momentText(endsAt, language) ?? "",
            }),
          );
          // Keyed by `id`, because two coming periods may well have the same plan and allowance.
          return <Text key={id} localize={false} style={kit.meta}>{`${planName(next)} · ${brings}`}</Text>;
        })}
      </Balance>
    </Surface>
  );
}

type BalanceProps = { title: string; amount: number; children: ReactNode };

/**
 * One titled amount with its notes. It draws a line above itself, so it belongs below another part
 * and not first in the card. `title` is expected as untranslated copy: it is translated here,
 * before it is joined with the amount.
 */
function Balance({ title, amount, children }: BalanceProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { colors } = useThemeColors();
  return (
    <View style={[styles.part, styles.further, { borderColor: colors.border }]}>
      <Text localize={false} style={[kit.cardTitle, styles.figures]}>
        {`${copy(title)} · ${balanceText(amount, language)}`}
      </Text>
      {children}
    </View>
  );
}

/**
 * Tabular figures give every digit the same width, so an amount doesn't shift when its digits
 * change.
 */
const styles = StyleSheet.create({
  part: { gap: 4 },
  further: { borderTopWidth: StyleSheet.hairlineWidth, paddingTop: 12 },
  figures: { fontVariant: ["tabular-nums"] },
});
