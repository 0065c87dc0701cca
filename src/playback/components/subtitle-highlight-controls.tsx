/*
 * Shows one switch for each learning mark and saves a change at once through the `patch` mutation.
 * The switches read straight from the stored settings, so a failed save leaves no local state to
 * undo; its message appears below them.
 */
import { StyleSheet, View } from "react-native";
import { failureText } from "@/server/transport/failure-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { SettingsSwitch } from "@/ui/settings-row";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { SubtitleHighlights } from "../subtitle-learning-index";
import type { SubtitleLearning } from "../use-subtitle-learning";

/**
 * The order here is the order on the screen. Each key serves both to read the setting and to name
 * the field in the patch.
 */
const marks: { key: keyof SubtitleHighlights; label: string }[] = [
  { key: "learningWord", label: "学习中的单词" },
  { key: "learningPhrase", label: "学习中的短语" },
  { key: "wordbookCandidate", label: "当前词书候选" },
  { key: "phraseCandidate", label: "识别短语候选" },
  { key: "savedSentence", label: "已保存句子" },
];

/** Which of the learning marks the subtitles show. */
export function SubtitleHighlightControls({ learning }: { learning: SubtitleLearning }) {
  // All the switches share one mutation, so all are disabled while any save is pending, and also
  // until the settings are ready.
  const { settings, settingsReady, patch } = learning;
  const { danger } = useThemeColors();
  const kit = useMobileStyles();
  return (
    <View>
      <Text accessibilityRole="header" style={kit.sectionTitle}>
        字幕学习标记
      </Text>
      {marks.map(({ key, label }) => (
        <SettingsSwitch
          key={key}
          plain
          title={label}
          value={settings[key]}
          disabled={!settingsReady || patch.isPending}
          onValueChange={(shown) => patch.mutate({ [key]: shown })}
        />
      ))}
      {patch.error && (
        <Text role="alert" style={[styles.error, { color: danger }]}>
          {failureText(patch.error, "保存失败，请重试。")}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  error: { fontSize: 13, lineHeight: 19 },
});
