/*
 * Lists the membership offers and the top-up rate, and lets the learner ask for a trial by mail.
 * An offer's card hands its plan name up through `onRequest`; the screen has it confirmed in an
 * alert, then opens a mail draft built by `trialRequest`. If the draft doesn't open, the name goes
 * into `unsent` and back down to the cards, where the one that bears it shows the support mailbox.
 * Prices and credits come from the imported `creditOffers`, so they stand there while the rates
 * query, needed just for the recharge contact, is still loading.
 */
import { useRouter } from "expo-router";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { supportMailbox } from "@/platform/build-settings";
import { openAddress } from "@/platform/open-address";
import { type CreditMembership, creditMembershipOffers, creditOffers } from "@/server/credits/credits";
import { useMobileCreditRates } from "@/server/credits/queries";
import { AlertText } from "@/ui/alert-text";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useBack } from "@/ui/use-back";
import { offerPrice, trialRequest } from "./trial-request";

/**
 * 24 × 3,600 × 1,000 milliseconds. It turns an offer's `periodMs` into days: 2_592_000_000 reads
 * as 30.
 */
const dayMs = 86_400_000;

/** The plans and their prices. Nothing is sold in the app; a trial can be asked for by mail. */
export function CreditPlansScreen() {
  const router = useRouter();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const rates = useMobileCreditRates();
  /** The plan whose mail draft did not open. */
  const [unsent, setUnsent] = useState<string>();

  // The old failure is cleared first, so that its message doesn't stay while a new try runs. A
  // rejected `openAddress` sets it again. One name is kept, so a failure on one card replaces that
  // of another.
  const openDraft = (plan: string) => {
    setUnsent(undefined);
    openAddress(trialRequest(supportMailbox, plan, copy)).catch(() => setUnsent(plan));
  };
  // Asks before the learner is taken to another app. Cancelling opens nothing and leaves `unsent`
  // as it was.
  const askForTrial = (plan: string) =>
    showAlert({
      title: copy("申请试用"),
      message: copy("将打开邮件草稿，申请 Brimvex 试用。"),
      buttons: [
        { text: copy("取消"), style: "cancel" },
        { text: copy("打开邮件"), onPress: () => openDraft(plan) },
      ],
    });

  const { topup } = creditOffers;
  return (
    <Page>
      <Header title="套餐与积分" onBack={useBack("/credits")} />
      <Text size="sm" style={styles.text}>
        按实际使用消耗积分。暂不支持购买或续费，可邮件申请试用。
      </Text>
      {rates.isPending && <LoadingSkeleton layout="compact" label="正在加载充值信息" />}
      {rates.isSuccess && rates.data.rechargeContact && (
        <Text localize={false} selectable size="sm" style={styles.text}>
          {rates.data.rechargeContact}
        </Text>
      )}
      <Pill label="查看我的积分" onPress={() => router.navigate("/credits")} />
      {creditMembershipOffers.map((offer) => (
        <Offer key={offer} offer={offer} unsent={unsent} onRequest={askForTrial} />
      ))}
      <Text size="sm" style={styles.text}>
        {fillCopy("永久积分：每 {credits} 积分 {price}，永久有效，无需会员也可以使用。", {
          credits: topup.credits,
          price: offerPrice(topup.price, language),
        })}
      </Text>
      <Pill label="积分使用指南" onPress={() => router.navigate("/credit-guide")} />
    </Page>
  );
}

type OfferProps = {
  offer: CreditMembership;
  /**
   * Holds the display name that `onRequest` was given, not the offer's key. The card compares it
   * with its own `name`, so names must differ between offers for the message to stand on one card.
   */
  unsent: string | undefined;
  onRequest: (plan: string) => void;
};

function Offer({ offer, unsent, onRequest }: OfferProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // `periodMs / dayMs` is not rounded further down: a period that is no whole number of days would
  // show a fraction.
  const { name, credits, price, periodMs } = creditOffers[offer];
  const amount = `${numberText(credits, language)} ${copy("积分", "credits")}`;
  return (
    <TitledSurface title={name} localize={false}>
      <Text localize={false} style={kit.cardTitle}>{`${offerPrice(price, language)} · ${amount}`}</Text>
      <Text style={kit.meta}>
        {fillCopy("每 {days} 天，会员积分在该周期结束时到期，不结转。", { days: periodMs / dayMs })}
      </Text>
      <Pill label="邮件申请" aria-label={`${name}: ${copy("邮件申请")}`} onPress={() => onRequest(name)} />
      {unsent === name && (
        <AlertText>{fillCopy("无法打开邮件应用。请联系 {supportMailbox}。", { supportMailbox })}</AlertText>
      )}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({ text: { lineHeight: 21 } });
