/*
 * Draws an episode's summary followed by its moments, each of which seeks to its time when
 * pressed, or a reload prompt while there are no highlights. It holds no state: the refresh flags
 * and the translation switch come in as props, and presses go back out through callbacks.
 */
import { StyleSheet, View } from "react-native";
import { formatPlaybackTime } from "@/model/playback-time";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import type { EpisodeHighlights } from "../records/episode-highlights";

/**
 * The refresh props matter only while highlights is null. Once there is a summary, neither a
 * running nor a failed refresh changes what is drawn.
 */
type EpisodeSummaryProps = {
  highlights: EpisodeHighlights | null;
  refreshing: boolean;
  refreshFailed: boolean;
  onRefresh: () => void;
  /** In seconds. */
  onSeek: (time: number) => void;
  /**
   * The caller owns this switch, so the choice can outlive this component being unmounted.
   */
  showTranslation: boolean;
  onShowTranslation: (shown: boolean) => void;
};

/** What an episode is about, and its best moments. */
export function EpisodeSummary({
  highlights,
  refreshing,
  refreshFailed,
  onRefresh,
  onSeek,
  showTranslation,
  onShowTranslation,
}: EpisodeSummaryProps) {
  // This hook stands above the early return so that it runs in both branches; React needs the same
  // hooks on every render, also when highlights arrive later.
  const kit = useMobileStyles();
  if (!highlights)
    return (
      <View style={styles.summary}>
        <Text style={kit.subtitle}>AI 摘要尚未生成，处理完成后会显示在这里。</Text>
        {refreshFailed && <Text role="alert">摘要加载失败，请重试。</Text>}
        <View style={styles.row}>
          <Pill
            label={refreshing ? "正在加载摘要…" : "重新加载摘要"}
            disabled={refreshing}
            onPress={onRefresh}
          />
        </View>
      </View>
    );
  const { summary, translatedSummary, highlights: moments } = highlights;
  // Decides whether the switch is offered at all, and one translated text is enough. With
  // translatedSummary null and a single moment that has only a translated description, the switch
  // still appears.
  const isTranslated =
    translatedSummary !== null ||
    moments.some(({ translatedTitle, translatedDescription }) => translatedTitle ?? translatedDescription);
  // Moments are keyed by time and title together, so two that start at the same second stay apart
  // as long as their titles differ.
  return (
    <View style={styles.summary}>
      <Text localize={false} accessibilityLanguage="en" selectable>
        {summary}
      </Text>
      {showTranslation && translatedSummary && (
        <Text localize={false} selectable tone="muted">
          {translatedSummary}
        </Text>
      )}
      {isTranslated && (
        <View style={styles.row}>
          <Pill
            label={showTranslation ? "隐藏译文" : "显示译文"}
            onPress={() => onShowTranslation(!showTranslation)}
          />
        </View>
      )}
      {moments.length > 0 && (
        <Text accessibilityRole="header" style={kit.sectionTitle}>
          重点片段
        </Text>
      )}
      {moments.map((moment) => (
        <PressableView
          key={`${moment.time} ${moment.title}`}
          onPress={() => onSeek(moment.time)}
          style={styles.moment}
        >
          <Text localize={false} size="sm" tone="primary" style={styles.time}>
            {formatPlaybackTime(moment.time)}
          </Text>
          <View style={kit.rowCopy}>
            <Text localize={false} accessibilityLanguage="en" style={kit.cardTitle}>
              {moment.title}
            </Text>
            <Text localize={false} accessibilityLanguage="en" style={kit.subtitle}>
              {moment.description}
            </Text>
            {showTranslation &&
              [moment.translatedTitle, moment.translatedDescription].map(
                (text) =>
                  text && (
                    <Text key={text} localize={false} style={kit.subtitle}>
                      {text}
                    </Text>
                  ),
              )}
          </View>
        </PressableView>
      ))}
    </View>
  );
}

/**
 * The minimum width and equal-width digits of the time keep the titles beside it in one column.
 */
const styles = StyleSheet.create({
  summary: { gap: 12 },
  row: { flexDirection: "row" },
  moment: { flexDirection: "row", gap: 12, paddingVertical: 6 },
  time: { minWidth: 44, fontVariant: ["tabular-nums"] },
});
