/*
 * Lists links to the learning goals, the study preferences, the wordbook settings and the
 * dictionary; it loads and stores nothing itself, and its back button is given the "mine" tab as
 * its route.
 */
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { SettingsLink } from "@/ui/settings-link";
import { useBack } from "@/ui/use-back";

export function LearningSettingsScreen() {
  return (
    <Page>
      <Header title="学习设置" backLabel="返回我的" onBack={useBack("/(tabs)/mine")} />
      <SettingsLink href="/settings-learning-goals" title="学习目标" detail="学习目的、当前等级和学习困难" />
      <SettingsLink href="/preferences" title="学习偏好" detail="学习语言、每日新词、兴趣与提醒" />
      <SettingsLink href="/wordbook-settings" title="词书设置" detail="选择词书并查看学习进度" />
      <SettingsLink href="/dictionary" title="英语词典" detail="查词并选择释义语言" />
    </Page>
  );
}
