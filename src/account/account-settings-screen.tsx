/*
 * Draws a menu of links to the profile and credit screens, with a help alert and a sign-out button
 * below them. Signing out runs in one direction: the button turns busy, the session is cleared,
 * and the login route takes this screen's place. No step sets the busy state back.
 */
import { useRouter } from "expo-router";
import LogOut from "lucide-react-native/icons/log-out";
import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { clearSession } from "@/server/session/session";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { SettingsLink } from "@/ui/settings-link";
import { SettingsButton } from "@/ui/settings-row";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";

/** The account menu. */
export function AccountSettingsScreen() {
  const router = useRouter();
  const copy = useZavCopy();
  const { danger } = useThemeColors();
  const showHelp = () =>
    showAlert({
      title: copy("帮助与反馈"),
      message: copy("点击正文中的单词即可查词；用星标保存句子，在学习页复习。内容库右上角可导入自己的内容。"),
      buttons: [{ text: copy("知道了") }],
    });
  const [leaving, setLeaving] = useState(false);
  const signOut = async () => {
    // Set before the first await, so that the button shows as busy while the session is still
    // being cleared.
    setLeaving(true);
    // A server that cannot be reached must not keep anyone signed in on this device.
    await clearSession().catch(() => {});
    // Reached after a failed clearing as well. `replace` takes over this screen's entry in the
    // history, so going back does not return to the account menu.
    router.replace("/login");
  };
  return (
    <Page compact>
      <Header title="账号与积分" onBack={useBack("/(tabs)/mine")} backLabel="返回我的" />
      <SettingsLink href="/profile" title="个人资料与登录方式" detail="头像、昵称、密码与账号管理" />
      <SettingsLink href="/credits" title="积分与使用记录" detail="查看余额、有效期和消费记录" />
      <SettingsButton title="帮助与反馈" onPress={showHelp} />
      <SettingsButton
        title="退出登录"
        icon={<LogOut size={18} color={danger} aria-hidden />}
        destructive
        busy={leaving}
        onPress={signOut}
      />
    </Page>
  );
}
