/*
 * Explains in fixed text when credits are charged, what is free and how balances and expiry work.
 * Only a few parts depend on data: the daily claim amount comes from a constant, and the import
 * rates and the pause notice come from the rates query. The rates section handles its own loading
 * and failure, so the rest of the guide stays readable without them. Amounts are formatted for the
 * interface language before they are filled into the sentences.
 */
import { useRouter } from "expo-router";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { dailyClaimCredits } from "@/server/credits/credits";
import { useMobileCreditRates } from "@/server/credits/queries";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useBack } from "@/ui/use-back";
import { creditsText } from "./credit-amounts";

/** When credits are charged, what is free, and how balances work. */
export function CreditGuideScreen() {
  const router = useRouter();
  // Only the data is used here: while rates are loading or could not be read, no pause notice
  // appears, and Rates reports the failure.
  const { data: rates } = useMobileCreditRates();
  // The constant goes through the same formatter as the rates, so it is scaled to credits and
  // shown without needless decimals.
  const daily = creditsText(dailyClaimCredits, useInterfaceLanguage());
  return (
    <Page>
      <Header title="积分使用指南" onBack={useBack("/credits")} />
      {rates && rates.mode !== "credits" && <AlertText>积分服务当前暂停，相关付费操作暂不可用。</AlertText>}
      <Section
        title="什么时候会消耗积分？"
        paragraphs={["媒体导入、文档导入和 AI 操作会消耗积分。阅读、播放和查看已保存的笔记不消耗 AI 积分。"]}
      />
      <Rates />
      <Section
        title="AI 与语音费用"
        paragraphs={[
          "Zav 对话、内容问答、AI 单词解释、纠错、翻译和句子分析按实际输入与输出用量计费。输入包括问题、材料及历史对话；一次任务的多次模型调用合并计算。Token 不等于字数。",
          "Zav 按所选模型的费率倍率结算。实时 AI 语音对话按语音模型实际用量计费。完成后可在积分明细查看实际扣费。",
          "阅读已有内容、查看已保存的生成结果、普通查词、基础发音和基础翻译免费；主动发起 AI 生成会消耗积分。",
          "Zav 语音输入的识别按实际音频时长计费；回答朗读的语音合成按实际合成字符数计费，不按原文词数计算。它们与实时 AI 语音对话分别结算，实际费用及费率版本见积分明细。",
        ]}
      />
      <Section
        title="余额与失败处理"
        paragraphs={[
          "余额大于零时可以开始任务。任务结束后扣费，余额可能变为负数；余额为零或负数时暂停新任务，到账积分先抵扣欠额。",
          "导入失败不扣费。复用已有且你有权访问的完成结果免费；内部重试不重复计费，删除已完成材料不会退款。",
          "AI 系统错误或超时不收费；主动停止或断开连接时，按已记录的实际用量结算。无法确认的用量不会估算收费。",
        ]}
      />
      <Section
        title="积分有效期与明细"
        paragraphs={[
          fillCopy(
            "每天可手动领取 {credits} 积分。每笔领取后 30 天有效，可累积。优先使用最早到期的积分，再使用永久积分。会员积分到期后失效。到账积分先抵扣欠费；失败操作请查看最终收据。",
            { credits: daily },
          ),
        ]}
      />
      <Section
        title="免费建议"
        paragraphs={[
          "Zav 平台建议不消耗积分。每个账号每天最多发起 10 次生成，北京时间零点重置。已开始的尝试即使失败或取消也计入次数；缓存和静态建议不占次数。",
        ]}
      />
      <SideBySide>
        <Pill label="积分与使用明细" onPress={() => router.navigate("/credits")} />
        <Pill label="查看套餐" onPress={() => router.navigate("/credit-plans")} />
      </SideBySide>
    </Page>
  );
}

/**
 * Both rates must be known before the section is shown; if one is missing, the retry state
 * replaces it even when the request itself succeeded.
 */
function Rates() {
  const rates = useMobileCreditRates();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  if (rates.isPending) return <DataState loading title="正在读取费率" />;
  // The empty object lets the destructuring work without data. The test below is for undefined and
  // not for falsy values, so a rate of 0 is a valid rate and is shown as such.
  const { mediaMinute, documentThousandWords } = rates.data ?? {};
  if (rates.isError || mediaMinute === undefined || documentThousandWords === undefined)
    return (
      <DataState
        title="费率暂不可用"
        detail={copy("检查网络后重试。", "Check your connection and retry.")}
        onRetry={() => void rates.refetch()}
      />
    );
  return (
    <Section
      title="导入与句子分析"
      paragraphs={[
        fillCopy("媒体：每分钟 {credits} 积分。", { credits: creditsText(mediaMinute, language) }),
        fillCopy("文档：每千字 {credits} 积分。", { credits: creditsText(documentThousandWords, language) }),
        "句子分析：按实际输入和输出 token 用量计费，复用已有解析免费。",
        "以上为当前参考费率，导入以报价为准。评估完成后自动开始导入，无需确认，不支持取消。可在导入记录查看报价。",
      ]}
    />
  );
}

/**
 * The paragraph text serves as the React key, so paragraphs within one section must differ from
 * each other; two equal ones would share a key.
 */
function Section({ title, paragraphs }: { title: string; paragraphs: string[] }) {
  return (
    <TitledSurface title={title}>
      {paragraphs.map((paragraph) => (
        <Text key={paragraph} size="sm" style={styles.paragraph}>
          {paragraph}
        </Text>
      ))}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({
  paragraph: { lineHeight: 21 },
});
