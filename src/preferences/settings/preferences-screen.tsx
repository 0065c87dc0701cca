/*
 * Stacks the sections for languages, study plan, interests and reminder on one page, with a link
 * to the wordbook settings at the end. Each section reads and saves its own data, so one can fail
 * while the others stay usable. The page itself only refreshes the data of two sections that do
 * not register a refresh of their own.
 */
import { StyleSheet, View } from "react-native";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileWordbookSettingsQuery } from "@/server/data/wordbooks";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import { useLearningPreferences } from "../learning-preferences-context";
import { InterestsSection } from "./components/interests-section";
import { LanguageSection } from "./components/language-section";
import { ReminderSection } from "./components/reminder-section";
import { StudyPreferences } from "./components/study-preferences";

/** Everything that shapes the daily study. */
export function PreferencesScreen() {
  const { refresh } = useLearningPreferences();
  const { refetch } = useMobileWordbookSettingsQuery();
  // Covers the languages from the context and the wordbook settings, which hold the interest tags.
  // The study plan registers its own refresh, and the reminder is read from the device when its
  // section mounts.
  useStudyRefresh(() => {
    refresh();
    void refetch();
  });
  return (
    <Page>
      <Header title="学习偏好" backLabel="返回上一页" onBack={useBack("/(tabs)/mine")} />
      <LanguageSection />
      <StudyPreferences />
      <InterestsSection />
      <ReminderSection />
      <WordbookLink />
    </Page>
  );
}

/**
 * The whole surface is the link; the pill inside has no press handler and only shows that one can
 * enter.
 */
function WordbookLink() {
  const kit = useMobileStyles();
  return (
    <PressableLink
      href="/wordbook-settings"
      accessibilityRole="button"
      style={[kit.surface, kit.surfaceEmphasis, styles.link]}
    >
      <View style={styles.text}>
        <Text style={kit.cardTitle}>词书设置</Text>
        <Text style={kit.meta}>选择词书与查看掌握进度</Text>
      </View>
      <Pill active label="进入" />
    </PressableLink>
  );
}

const styles = StyleSheet.create({
  link: { flexDirection: "row", alignItems: "center" },
  text: { flex: 1, gap: 4 },
});
