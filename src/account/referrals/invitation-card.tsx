import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { copyText } from "@/platform/clipboard";
import { shareText } from "@/platform/share-text";
import { referralRewardCredits } from "@/server/session/referral-code";
import { webAppOrigin } from "@/server/transport/endpoints";
import { PrimaryButton } from "@/ui/button";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useCreateReferralLink } from "./queries";

type InvitationCardProps = { userId: string; enabled: boolean; code: string | undefined };

export function InvitationCard({ userId, enabled, code }: InvitationCardProps) {
  const copy = useZavCopy();
  const create = useCreateReferralLink(userId);
  const [notice, setNotice] = useState("");
  // The new code is known before the listing has been read again.
  const known = code ?? create.data;
  const link = enabled && known ? `${webAppOrigin}/login?ref=${encodeURIComponent(known)}` : undefined;

  async function copyLink(address: string) {
    const copied = await copyText(address).then(
      () => true,
      () => false,
    );
    setNotice(copied ? copy("链接已复制", "Link copied") : copy("无法复制链接", "Could not copy link"));
  }
  async function shareLink(address: string) {
    setNotice("");
    await shareText(undefined, address).catch(() => setNotice(copy("无法分享链接", "Could not share link")));
  }
  return (
    <TitledSurface
      emphasis
      title={copy("好友完成验证后，双方获得积分", "Earn credits when a friend completes verification")}
      localize={false}
    >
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
          <View style={styles.actions}>
            <Pill
              label={copy("复制链接", "Copy link")}
              localize={false}
              onPress={() => void copyLink(link)}
            />
            <Pill
              label={copy("分享链接", "Share link")}
              localize={false}
              onPress={() => void shareLink(link)}
            />
          </View>
        </>
      ) : enabled ? (
        <PrimaryButton disabled={create.isPending} onPress={() => create.mutate()}>
          {create.isPending ? copy("正在生成…", "Creating…") : copy("生成邀请链接", "Create invitation link")}
        </PrimaryButton>
      ) : (
        <Text localize={false} size="sm" tone="muted">
          {copy("当前无法创建邀请链接。", "Invitation links are unavailable.")}
        </Text>
      )}
      {create.isError && (
        <Text role="alert" localize={false} size="sm" tone="danger">
          {copy("无法生成链接，请重试。", "Could not create the link. Try again.")}
        </Text>
      )}
      {notice !== "" && (
        <Text role="status" localize={false} size="sm" tone="muted">
          {notice}
        </Text>
      )}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({
  link: { fontWeight: "600" },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
