/*
 * Lists links to the user's collections, favorites, imports and study history on one compact page;
 * it loads no data itself, and the back button is given the "mine" tab as its target.
 */
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { SettingsLink } from "@/ui/settings-link";
import { useBack } from "@/ui/use-back";

/** Everything that the learner has collected, imported and studied. */
export function ContentSettingsScreen() {
  return (
    <Page compact>
      <Header title="内容管理" onBack={useBack("/(tabs)/mine")} backLabel="返回我的" />
      <SettingsLink href="/collections" title="内容合集" detail="整理和管理保存的合集" />
      <SettingsLink href="/favorites" title="我的收藏" detail="收藏的内容与单词" />
      <SettingsLink href="/managed-content" title="我的导入" detail="查看和管理导入内容" />
      <SettingsLink href="/history" title="学习历史" detail="继续最近的学习" />
    </Page>
  );
}
