import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { PlaybackData, useMobilePlaybackQuery } from "../player/playback-data";

type PlaybackNotice = {
  text: string;
  shown: boolean;
  /** Read out at once; the others wait their turn. */
  urgent?: boolean;
  retry?: { label: string; run: () => void };
};

type PlaybackQuery = ReturnType<typeof useMobilePlaybackQuery>;

const subtitleNotices = (query: PlaybackQuery, data: PlaybackData): PlaybackNotice[] => [
  { text: "正在更新字幕语言…", shown: !query.sourceLoading && query.isPlaceholderData },
  {
    text: "译文加载失败，原文与播放仍可使用。",
    shown: data.translationLoadFailed,
    urgent: true,
    retry: { label: "重试译文", run: query.retryTranslation },
  },
  {
    text: "原文字幕加载失败，仍可播放。",
    shown: query.sourceFailed,
    urgent: true,
    retry: { label: "重试原文字幕", run: query.retrySource },
  },
  {
    text: "收藏标记加载失败。",
    shown: query.notesFailed,
    urgent: true,
    retry: { label: "重试收藏标记", run: query.retryNotes },
  },
];

type PlaybackNoticesProps = {
  query: PlaybackQuery;
  data: PlaybackData;
  /** About the marks of what the learner knows. */
  learning: PlaybackNotice;
};

/** What is missing around the subtitles. Playback goes on in every case. */
export function PlaybackNotices({ query, data, learning }: PlaybackNoticesProps) {
  const kit = useMobileStyles();
  return [...subtitleNotices(query, data), learning]
    .filter(({ shown }) => shown)
    .map(({ text, urgent, retry }) => (
      <View key={text} style={styles.notice}>
        <Text
          accessibilityRole={urgent ? "alert" : undefined}
          accessibilityLiveRegion={urgent ? undefined : "polite"}
          style={[kit.meta, styles.text]}
        >
          {text}
        </Text>
        {retry && <Pill label={retry.label} onPress={retry.run} />}
      </View>
    ));
}

const styles = StyleSheet.create({
  notice: { flexDirection: "row", alignItems: "center", gap: 10, paddingHorizontal: 22, paddingVertical: 4 },
  text: { flex: 1 },
});
