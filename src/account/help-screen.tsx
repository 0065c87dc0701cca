/*
 * Shows links to the learning guides inside the app and, below them, a card that opens the help
 * page of the web app in the in-app browser. The links are plain routes; the card alone has state,
 * namely whether the last attempt to open the page failed.
 */
import ExternalLink from "lucide-react-native/icons/external-link";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { webAppOrigin } from "@/server/transport/endpoints";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";
import { SettingsGroup, SettingsRow } from "./components/settings-group";

/** Learning guides, and the help pages of the web app. */
export function HelpScreen() {
  // `useBack` is a hook although it is called within the markup, so it must run on each render and
  // may not move behind a condition.
  return (
    <Page compact>
      <Header title="帮助中心" onBack={useBack("/(tabs)/mine")} />
      <SettingsGroup title="学习指南">
        <SettingsRow href="/cefr-levels" title="CEFR 等级" detail="了解各等级的能力和学习范围" />
        <SettingsRow href="/review-guide" title="复习指南" detail="了解 FSRS、计划和评分" />
        <SettingsRow href="/wordbook-settings" title="词书设置" detail="选择词书并管理每日新词" />
      </SettingsGroup>
      <WebHelp />
    </Page>
  );
}

/**
 * A component of its own, so a failed attempt redraws this card and not the list of guides.
 */
function WebHelp() {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const language = useInterfaceLanguage();
  const [failed, setFailed] = useState(false);
  const open = () => {
    // Clears the message of an earlier attempt, so one that appears afterwards belongs to this
    // press.
    setFailed(false);
    // The web page is told the interface language: "en-US" opens /help?locale=en-US. The catch
    // turns a browser that would not open into the message below the button.
    openInAppBrowser(`${webAppOrigin}/help?locale=${language}`).catch(() => setFailed(true));
  };
  return (
    <Surface>
      <View style={styles.heading}>
        <ExternalLink size={18} color={colors.mutedForeground} aria-hidden />
        <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
          网页版帮助
        </Text>
      </View>
      <Text style={kit.meta}>查看完整学习指南、Zav 记忆和浏览器扩展。</Text>
      <PrimaryButton onPress={open}>打开网页版帮助</PrimaryButton>
      {failed && <AlertText>无法打开网页，请重试。</AlertText>}
    </Surface>
  );
}

const styles = StyleSheet.create({ heading: { flexDirection: "row", alignItems: "center", gap: 8 } });
