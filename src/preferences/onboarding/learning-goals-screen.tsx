/*
 * Lays out the settings page for learning goals: the editable profile on top, then links to the
 * grammar and CEFR pages. It holds no answers of its own and leaves them to the embedded settings
 * component.
 */
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { SettingsLink } from "@/ui/settings-link";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useBack } from "@/ui/use-back";
import { MobileLearningProfileSettings } from "./components/learning-profile-settings";

/** The answers of the learning setup, to be changed at any time, and what to read on them. */
export function LearningGoalsSettingsScreen() {
  const kit = useMobileStyles();
  // useBack is a hook called inside the markup, so no early return or condition may come before
  // it.
  return (
    <Page compact>
      <Header title="学习目标" backLabel="返回上一页" onBack={useBack("/(tabs)/mine")} />
      <Surface>
        <Text style={kit.meta}>设置学英语的目的、当前等级和学习困难。</Text>
        <MobileLearningProfileSettings />
      </Surface>
      <TitledSurface title="学习参考">
        <SettingsLink plain title="英语语法" href="/grammar" />
        <SettingsLink plain title="CEFR 等级" href="/cefr-levels" />
      </TitledSurface>
    </Page>
  );
}
