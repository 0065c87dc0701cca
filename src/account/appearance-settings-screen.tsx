/*
 * Shows two cards, one for the theme and one for the interface language. Both choices live in
 * hooks outside the screen: the hook's value goes into the control, and a change goes straight to
 * the hook's setter, so there is no local state and no save step. While one setting loads, a
 * skeleton stands in its card alone, and the other can be used already.
 */
import { useI18n } from "@/i18n/i18n-provider";
import { AppLanguageOptions } from "@/ui/app-language-options";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { SegmentedControl } from "@/ui/segmented-control";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { themePreferenceLabel, useAppTheme } from "@/ui/theme";
import { useBack } from "@/ui/use-back";

/**
 * Built once, when the module loads, since a label depends on its value alone. `as const` keeps
 * the three values as literal types; without it they would widen to `string`.
 */
const themes = (["system", "light", "dark"] as const).map((value) => ({
  value,
  label: themePreferenceLabel(value),
}));

/** Theme and interface language. */
export function AppearanceSettingsScreen() {
  const kit = useMobileStyles();
  const theme = useAppTheme();
  const i18n = useI18n();
  return (
    <Page compact>
      <Header title="显示与语言" onBack={useBack("/(tabs)/mine")} backLabel="返回我的" />
      <Surface>
        <Text style={kit.cardTitle}>显示</Text>
        <Text style={kit.meta}>主题</Text>
        {theme.isLoading ? (
          <LoadingSkeleton layout="compact" label="正在读取主题设置" />
        ) : (
          <SegmentedControl
            label="主题"
            options={themes}
            value={theme.preference}
            onChange={theme.setPreference}
          />
        )}
      </Surface>
      <Surface>
        <Text style={kit.cardTitle}>界面语言</Text>
        {i18n.isLoading ? (
          <LoadingSkeleton layout="list" label="正在读取界面语言" />
        ) : (
          <AppLanguageOptions language={i18n.language} onChange={i18n.setLanguage} />
        )}
      </Surface>
    </Page>
  );
}
