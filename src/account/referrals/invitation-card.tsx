/*
 * Shows the learner's invitation link with ways to copy and share it, or a button that creates
 * one. The code comes from the caller or, right after its creation, from the mutation's own
 * answer. Results of copying and sharing appear in one notice, while a failed creation has its own
 * alert.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { copyText } from "@/platform/clipboard";
import { shareText } from "@/platform/share-text";
import { referralRewardCredits } from "@/server/session/referral-code";
import { webAppOrigin } from "@/server/transport/endpoints";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useCreateReferralLink } from "./queries";

type InvitationCardProps = { userId: string; enabled: boolean; code: string | undefined };

export function InvitationCard({ userId, enabled, code }: InvitationCardProps) {
  const create = useCreateReferralLink(userId);
  const [notice, setNotice] = useState<string>();
  // The new code is known before the listing has been read again.
  const known = code ?? create.data;
  // Without enabled there is no link, even when a code is known, and the card says that none can
  // be created. The code is encoded so that it stays a single parameter: "a&b" would become
  // ref=a%26b.
  const link = enabled && known ? `${webAppOrigin}/login?ref=${encodeURIComponent(known)}` : undefined;

  async function copyLink(address: string) {
    // Both outcomes are turned into a boolean, so a refused clipboard ends in a notice and not in
    // an unhandled rejection.
    const copied = await copyText(address).then(
      () => true,
      () => false,
    );
    setNotice(copied ? "链接已复制" : "无法复制链接");
  }
  async function shareLink(address: string) {
    // Clears the notice of an earlier copy, which would otherwise stand there as if it spoke of
    // the sharing. Only a failure sets a new one.
    setNotice(undefined);
    await shareText(undefined, address).catch(() => setNotice("无法分享链接"));
  }
  // The order of the cases matters: a known link comes first, then the button to create one if
  // that is enabled. The button is disabled while a creation runs, so a second press can't start
  // another.
  return (
    <TitledSurface emphasis title="好友完成验证后，双方获得积分">
      <Text size="sm">
        {fillCopy("你和好友各获得 {credits} 永久积分。邀请记录显示好友昵称、注册时间和奖励。", {
          credits: referralRewardCredits,
        })}
      </Text>
      {link ? (
        <>
          <Text localize={false} selectable size="sm" style={styles.link}>
            {link}
          </Text>
          <SideBySide>
            <Pill label="复制链接" onPress={() => void copyLink(link)} />
            <Pill label="分享链接" onPress={() => void shareLink(link)} />
          </SideBySide>
        </>
      ) : enabled ? (
        <PrimaryButton disabled={create.isPending} onPress={() => create.mutate()}>
          {create.isPending ? "正在生成…" : "生成邀请链接"}
        </PrimaryButton>
      ) : (
        <Text size="sm" tone="muted">
          当前无法创建邀请链接。
        </Text>
      )}
      {create.isError && <AlertText>无法生成链接，请重试。</AlertText>}
      {notice && (
        <Text role="status" size="sm" tone="muted">
          {notice}
        </Text>
      )}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({
  link: { fontWeight: "600" },
});
