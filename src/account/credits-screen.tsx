/*
 * Puts the credits page together: links, membership, daily claim and wallet. The rates query is
 * started here and goes through `CreditQuery`, whose child function gets the loaded card for the
 * wallet. The wallet reports back through `onUsage`, which scrolls the whole page.
 */
import { useRouter } from "expo-router";
import { useRef } from "react";
import type { ScrollView } from "react-native";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileCreditRates } from "@/server/credits/queries";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { useBack } from "@/ui/use-back";
import { CreditQuery } from "./components/credit-query";
import { Wallet } from "./components/credit-wallet";
import { MobileDailyCreditClaim } from "./components/daily-claim";
import { MobileMembershipStatus } from "./components/membership-status";

/** What the learner has left, what came and went, and the daily credits. */
export function CreditsScreen() {
  const router = useRouter();
  // Any mode other than "credits" reaches the wallet as paused, also one that the app doesn't
  // know.
  const rates = useMobileCreditRates();
  // Just the rates are handed over; the membership and daily claim parts get no props from here.
  useStudyRefresh(rates.refetch);
  // Null until the page is mounted, hence the `?.` in `showUsage`.
  const page = useRef<ScrollView>(null);
  // A charge's details stand at the end, out of sight of the entry that opens them.
  const showUsage = () => page.current?.scrollToEnd();
  return (
    <Page ref={page}>
      <Header title="积分" onBack={useBack("/(tabs)/mine")} backLabel="返回上一页" />
      <SideBySide>
        <Pill label="套餐与积分" onPress={() => router.navigate("/credit-plans")} />
        <Pill label="积分使用指南" onPress={() => router.navigate("/credit-guide")} />
      </SideBySide>
      <MobileMembershipStatus />
      <MobileDailyCreditClaim />
      <CreditQuery query={rates} loading="正在加载积分" failed="积分信息加载失败">
        {(card) => <Wallet paused={card.mode !== "credits"} rates={card} onUsage={showUsage} />}
      </CreditQuery>
    </Page>
  );
}
