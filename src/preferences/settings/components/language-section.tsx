/*
 * Shows and changes the language being learned and the language of translations and explanations.
 * Values, loading and saving state and the setters come from the learning preferences context, so
 * nothing is held here. Both controls are locked during a save and after a failed load.
 */
import { useZavCopy } from "@/i18n/use-zav-copy";
import { learningLanguageLabels, learningLanguages } from "@/model/learning-languages";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { targetLanguages } from "../../client-settings-choices";
import { useLearningPreferences } from "../../learning-preferences-context";

/**
 * The last key wins, so the entry here replaces whatever label the shared table has for simplified
 * Chinese.
 */
const labels = { ...learningLanguageLabels, "zh-Hans": "中文" };
const targetOptions = targetLanguages.map((value) => ({ value, label: labels[value] }));
/**
 * Simplified Chinese is put first and filtered out of the rest, so it appears once wherever the
 * shared list has it, or even if it lacks it.
 */
const translationOptions = [
  "zh-Hans" as const,
  ...learningLanguages.filter((language) => language !== "zh-Hans"),
].map((value) => ({ value, label: labels[value] }));

/** The languages of the account; each choice is saved at once. */
export function LanguageSection() {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const preferences = useLearningPreferences();
  const { translationFollowsUi, isSaving, loadError } = preferences;
  // After a failed load the values shown may not be those of the account, so they cannot be
  // changed until a retry succeeds.
  const disabled = isSaving || loadError;
  // An error wins over loading: during a retry the failure line stays instead of giving way to the
  // skeleton.
  if (preferences.isLoading && !loadError)
    return (
      <TitledSurface title="学习语言">
        <DataState loading skeleton="form" title="正在同步语言偏好" />
      </TitledSurface>
    );
  // While translations follow the interface language, the lower control gets null as its value, so
  // that no language looks chosen by hand. The pill for following appears only where the
  // preferences support it. Texts that went through copy, and language names, are passed with
  // localize set to false, since they are final already.
  return (
    <TitledSurface title="学习语言">
      <FailureLine error={loadError} text="语言偏好加载失败，请重试。" onRetry={preferences.refresh} />
      {preferences.saveError && <AlertText>语言偏好保存失败，请重新选择。</AlertText>}
      {isSaving && <Text style={kit.meta}>正在保存语言偏好...</Text>}
      <Text style={kit.meta}>学习语言</Text>
      <SegmentedControl
        label="学习语言"
        options={targetOptions}
        value={preferences.targetLanguage}
        localize={false}
        disabled={disabled}
        onChange={preferences.setTargetLanguage}
      />
      <Text localize={false} style={kit.meta}>
        {copy("翻译与讲解语言", "Translation and explanation language")}
      </Text>
      {preferences.supportsTranslationFollowing && (
        <Pill
          label={copy("跟随账号界面语言", "Follow account interface language")}
          localize={false}
          active={translationFollowsUi}
          disabled={disabled}
          onPress={() => preferences.setTranslationFollowsUi(!translationFollowsUi)}
        />
      )}
      {translationFollowsUi && (
        <Text localize={false} style={kit.meta}>
          {copy(
            "跟随此账号在 Web 上选择的界面语言。选择下方语言可改为手动设置。",
            "Uses this account's Web interface language. Choose a language below to set translations manually.",
          )}
        </Text>
      )}
      <SegmentedControl
        label="翻译与讲解语言"
        options={translationOptions}
        value={translationFollowsUi ? null : preferences.nativeSubtitleLanguage}
        localize={false}
        disabled={disabled}
        onChange={preferences.setNativeSubtitleLanguage}
      />
    </TitledSurface>
  );
}
