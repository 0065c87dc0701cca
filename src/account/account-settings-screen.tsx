import { useRouter } from "expo-router";
import LogOut from "lucide-react-native/icons/log-out";
import { useState } from "react";
import { Pressable, StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { clearSession } from "@/server/session/session";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";

/** The account menu. */
export function AccountSettingsScreen() {
  const router = useRouter();
  const kit = useMobileStyles();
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
    setLeaving(true);
    // A server that cannot be reached must not keep anyone signed in on this device.
    await clearSession().catch(() => {});
    router.replace("/login");
  };
  return (
    <Page compact>
      <Header title="账号" onBack={useBack("/(tabs)/mine")} backLabel="返回我的" />
      <Pressable accessibilityRole="button" onPress={showHelp} style={[kit.surface, styles.row]}>
        <Text style={styles.help}>帮助与反馈</Text>
      </Pressable>
      <Pressable
        accessibilityRole="button"
        aria-busy={leaving}
        disabled={leaving}
        onPress={signOut}
        style={[kit.surface, styles.row, leaving && styles.leaving]}
      >
        <LogOut size={18} color={danger} aria-hidden />
        <Text style={[styles.signOut, { color: danger }]}>退出登录</Text>
      </Pressable>
    </Page>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 52 },
  help: { fontSize: 15, fontWeight: "600" },
  leaving: { opacity: 0.5 },
  signOut: { fontWeight: "700" },
});
