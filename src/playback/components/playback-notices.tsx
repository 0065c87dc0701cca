/*
 * Turns the state of the player, the query and the subtitle display into rows of text with up to
 * two buttons. The candidates are built anew on each render, joined in a fixed order and filtered
 * by `shown`, so several can stand at once and none is remembered. A row goes away when the state
 * behind it changes, which its buttons bring about through the player or the query.
 */
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { damagedCopyText } from "@/library/offline/offline-records";
import { formatPlaybackTime } from "@/model/playback-time";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { PlaybackData, useMobilePlaybackQuery } from "../player/playback-data";
import { isOnDevice } from "../player/playback-engine";
import { usePlayback } from "../player/playback-provider";

type PlaybackNotice = {
  /**
   * Also the React key of the row, so two notices shown together must not have the same text.
   */
  text: string;
  /**
   * A notice that does not apply stays in its list with false here and is filtered out before
   * drawing.
   */
  shown: boolean;
  /** Read out at once; the others wait their turn. */
  urgent?: boolean;
  /**
   * Drawn as the first button; `run` is called on the press.
   */
  retry?: { label: string; run: () => void };
  other?: { label: string; run: () => void };
};

/** About the sound and the picture themselves. */
function usePlayerNotices(query: PlaybackQuery, data: PlaybackData): PlaybackNotice[] {
  // `elsewhere` is a position in seconds or null. Zero is a real position, which is why the notice
  // tests against null and not for truth. The text is built even when hidden, so null is formatted
  // as 0 there and then filtered out.
  const { mediaFailed, retryMedia, elsewhere, seek, stayHere } = usePlayback();
  return [
    {
      text: data.mediaUrl && isOnDevice(data.mediaUrl) ? damagedCopyText : "媒体加载失败，暂时无法播放。",
      shown: mediaFailed,
      urgent: true,
      retry: { label: "重试播放", run: retryMedia },
    },
    {
      text: "媒体尚未就绪",
      shown: data.mediaUrl === null,
      retry: { label: "重试", run: () => void query.refetch() },
    },
    {
      text: fillCopy("你在另一台设备上播放到了 {time}。", { time: formatPlaybackTime(elsewhere ?? 0) }),
      shown: elsewhere !== null,
      urgent: true,
      retry: { label: "跳到那里", run: () => seek(elsewhere ?? 0) },
      other: { label: "留在这里", run: stayHere },
    },
  ];
}

type PlaybackQuery = ReturnType<typeof useMobilePlaybackQuery>;

/**
 * Calls no hook, unlike the player's list. The first notice waits until `sourceLoading` is over,
 * so it stands only where placeholder data are shown in place of the new language.
 */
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
  /** About how the subtitles are drawn. */
  display: readonly PlaybackNotice[];
};

/** What is missing around the subtitles. Playback goes on in every case. */
export function PlaybackNotices({ query, data, display }: PlaybackNoticesProps) {
  const kit = useMobileStyles();
  // The order here is the order on screen: player, subtitles, then display. With nothing to show
  // the result is an empty array, which draws nothing.
  return [...usePlayerNotices(query, data), ...subtitleNotices(query, data), ...display]
    .filter(({ shown }) => shown)
    .map(({ text, urgent, retry, other }) => (
      <View key={text} style={styles.notice}>
        <Text
          accessibilityRole={urgent ? "alert" : undefined}
          accessibilityLiveRegion={urgent ? undefined : "polite"}
          style={[kit.meta, styles.text]}
        >
          {text}
        </Text>
        <View style={styles.choices}>
          {retry && <Pill label={retry.label} onPress={retry.run} />}
          {other && <Pill label={other.label} onPress={other.run} />}
        </View>
      </View>
    ));
}

/**
 * The text shrinks to no less than 120; where the buttons do not fit beside that, they wrap below
 * it.
 */
const styles = StyleSheet.create({
  notice: {
    flexDirection: "row",
    // Large letters leave no room for text and buttons side by side.
    flexWrap: "wrap",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 22,
    paddingVertical: 4,
  },
  text: { flex: 1, minWidth: 120 },
  choices: { flexDirection: "row", gap: 10 },
});
