/*
 * Draws the account tab from one query for the signed-in account. Once that has been read, the
 * profile, the credits, the study totals and the wordbook stand above a list of links to the
 * settings screens; until then there is a skeleton, and after a failure an error with a retry. The
 * links are fixed, apart from one that depends on a build flag.
 */
import type { LucideIcon } from "lucide-react-native";
import CircleHelp from "lucide-react-native/icons/circle-question-mark";
import Layers from "lucide-react-native/icons/layers";
import Palette from "lucide-react-native/icons/palette";
import Plug from "lucide-react-native/icons/plug";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import Target from "lucide-react-native/icons/target";
import UserRound from "lucide-react-native/icons/user-round";
import UserRoundPlus from "lucide-react-native/icons/user-round-plus";
import { StyleSheet, View } from "react-native";
import { mobileZavEnabled } from "@/platform/build-flags";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";
import { CreditsBadge } from "./components/credits-badge";
import { CurrentWordbook } from "./components/current-wordbook";
import { ProfileSummary } from "./components/profile-summary";
import { SettingsGroup, SettingsRow } from "./components/settings-group";
import { StudyTotals } from "./components/study-totals";
import { useMobileMineQuery } from "./profile/queries";

/** The account tab. */
export function MineScreen() {
  // This is the same cached query that the profile screens read. Saving a profile invalidates it,
  // so a new name or avatar arrives here without any call from this tab.
  const account = useMobileMineQuery();
  // It may have failed behind another screen, where many changes have it read again.
  useStudyRefresh(() => account.isError && account.refetch());
  // The branches follow the status of the query, not its data: a failed reading replaces the whole
  // content, even when an earlier one had succeeded. A retry after a failed first reading has no
  // data to keep, so the query is pending again and the skeleton returns.
  return (
    <Page compact>
      <Header title="我的" />
      {account.isSuccess ? (
        <>
          <View style={styles.profile}>
            <ProfileSummary account={account.data} />
            <CreditsBadge />
          </View>
          <StudyTotals />
          <CurrentWordbook />
          <Menus />
        </>
      ) : account.isPending ? (
        <DataState loading skeleton="card" title="正在加载账号" />
      ) : (
        <DataState
          title="账号数据加载失败"
          detail="请检查 API 服务和登录状态。"
          onRetry={() => void account.refetch()}
        />
      )}
    </Page>
  );
}

/**
 * Mounted only in the success branch above, so no link can be pressed before the account has been
 * read. The Zav row is left out entirely while mobileZavEnabled is false; the group around it
 * stays, since its other rows don't depend on the flag.
 */
function Menus() {
  const { colors } = useThemeColors();
  // Takes the component and not an element, so that size and colour are decided in one place. The
  // icons are hidden from screen readers because the row's title already says what they show.
  // ZavIcon is drawn apart and gets the size only.
  const icon = (Icon: LucideIcon) => <Icon size={21} color={colors.mutedForeground} aria-hidden />;
  return (
    <>
      <SettingsGroup title="我的内容">
        <SettingsRow
          href="/settings-content"
          title="内容管理"
          detail="合集、收藏、导入与学习历史"
          icon={icon(Layers)}
        />
      </SettingsGroup>
      <SettingsGroup title="邀请与帮助">
        <SettingsRow
          href="/referrals"
          title="邀请好友"
          detail="分享邀请链接并查看积分奖励"
          icon={icon(UserRoundPlus)}
        />
        <SettingsRow href="/help" title="帮助中心" detail="学习指南与网页版帮助" icon={icon(CircleHelp)} />
      </SettingsGroup>
      <SettingsGroup title="设置">
        {mobileZavEnabled && (
          <SettingsRow
            href="/settings-zav"
            title="Zav 设置"
            detail="人设、学习资料和工具开关"
            icon={<ZavIcon size={21} />}
          />
        )}
        <SettingsRow
          href="/settings-integrations"
          title="外部服务"
          detail="授权连接和默认保存位置"
          icon={icon(Plug)}
        />
        <SettingsRow
          href="/settings-learning-goals"
          title="学习目标"
          detail="学习目的、当前等级和学习困难"
          icon={icon(Target)}
        />
        <SettingsRow
          href="/preferences"
          title="学习偏好"
          detail="学习节奏、内容兴趣、词书与提醒"
          icon={icon(SlidersHorizontal)}
        />
        <SettingsRow
          href="/settings-appearance"
          title="显示与语言"
          detail="主题与界面语言"
          icon={icon(Palette)}
        />
        <SettingsRow
          href="/settings-account"
          title="账号与积分"
          detail="个人资料、登录方式与积分记录"
          icon={icon(UserRound)}
        />
      </SettingsGroup>
    </>
  );
}

const styles = StyleSheet.create({ profile: { flexDirection: "row", alignItems: "center", gap: 12 } });
