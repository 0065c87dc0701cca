import { Image } from "expo-image";
import Palette from "lucide-react-native/icons/palette";
import UserRound from "lucide-react-native/icons/user-round";
import { StyleSheet, View } from "react-native";
import { type MobileMineData, useMobileMineQuery } from "@/server/data/account";
import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { DataState } from "@/ui/data-state";
import { Header, SectionHeader } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { SettingsLink } from "@/ui/settings-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";

/** The account tab. */
export function MineScreen() {
  const { colors } = useThemeColors();
  const account = useMobileMineQuery();
  return (
    <Page compact>
      <Header title="我的" />
      {account.data && !account.isError ? (
        <>
          <Profile account={account.data} />
          <SectionHeader title="设置" />
          <SettingsLink
            href="/settings-appearance"
            title="显示与语言"
            detail="主题与界面语言"
            icon={<Palette size={21} color={colors.mutedForeground} aria-hidden />}
          />
          <SettingsLink
            href="/settings-account"
            title="账号"
            detail="使用帮助与退出登录"
            icon={<UserRound size={21} color={colors.mutedForeground} aria-hidden />}
          />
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

function Profile({ account }: { account: MobileMineData }) {
  const kit = useMobileStyles();
  const { accents } = useThemeColors();
  const level = useMobileLearningPreferencesQuery().data?.currentCefrLevel;
  const meta = [level, account.loginLabel].filter(Boolean).join(" · ");
  return (
    <View style={kit.rowMain}>
      <View style={[styles.avatar, { backgroundColor: accents.accentSurface }]}>
        {account.image ? (
          <Image source={account.image} style={StyleSheet.absoluteFill} contentFit="cover" />
        ) : (
          <ZavIcon size={40} />
        )}
      </View>
      <View style={kit.rowCopy}>
        {/* A name of the learner's own stays as it is; only the default one is copy. */}
        <Text localize={account.unnamed} numberOfLines={1} style={kit.sectionTitle}>
          {account.name}
        </Text>
        <Text localize={false} style={kit.meta}>
          {meta}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  avatar: {
    width: 56,
    height: 56,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
});
