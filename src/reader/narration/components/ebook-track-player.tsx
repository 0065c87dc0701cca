/*
 * Shows the paragraph held by the narrator's store and passes the learner's actions back to it as
 * seek, toggle and retry. The position comes from the store, except during a drag, when a local
 * value covers it. Without a paragraph nothing is drawn.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { formatPlaybackTime } from "@/model/playback-time";
import { useStore } from "@/platform/use-store";
import { PrimaryButton } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Slider } from "@/ui/slider";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { Narrator } from "../narrator";

/** The paragraph that is read aloud: its place, and the button that stops and goes on. */
export function EbookTrackPlayer({ narrator }: { narrator: Narrator }) {
  // Subscribes to the narrator, so its changes in position and state redraw this panel.
  const { telling, isReady, isPlaying, hasFailed, isWaiting, seconds } = useStore(narrator);
  /** Where the learner's finger is, until it lets go. */
  const [sliding, setSliding] = useState<number>();
  const kit = useMobileStyles();
  if (!telling) return null;
  const { track } = telling;
  const { duration } = track;
  // The finger goes before the playback position, and a drag to 0 counts because only undefined
  // falls through. The cap keeps the slider within its maximum: at 12.6 seconds of a paragraph
  // listed with 12.4, it shows 12.4.
  const shown = Math.min(sliding ?? seconds, duration);
  return (
    <Surface>
      <Text size="sm" tone="muted">
        {fillCopy("第 {chapter} 章 · 第 {part} 段", { chapter: track.spineIndex + 1, part: track.index + 1 })}
      </Text>
      <View style={styles.slider}>
        <Slider
          label="听书进度"
          minimum={0}
          maximum={duration}
          step={0.1}
          value={shown}
          valueText={formatPlaybackTime(shown)}
          disabled={!isReady}
          onValueChange={setSliding}
          onSlidingComplete={(value) => {
            // Hands the display back to the store. If the value stayed, it would hide the playback
            // position from then on.
            setSliding(undefined);
            narrator.seek(value);
          }}
        />
      </View>
      <Text localize={false} size="xs" tone="muted" style={styles.time}>
        {`${formatPlaybackTime(shown)} / ${formatPlaybackTime(duration)}`}
      </Text>
      {isWaiting && (
        <Text accessibilityLiveRegion="polite" style={kit.meta}>
          下一段正在生成，完成后会自动继续。
        </Text>
      )}
      {hasFailed ? (
        <DataState title="播放失败" onRetry={() => void narrator.retry()} />
      ) : (
        <PrimaryButton disabled={!isReady} onPress={narrator.toggle}>
          {isPlaying ? "暂停" : "播放"}
        </PrimaryButton>
      )}
    </Surface>
  );
}

const styles = StyleSheet.create({
  slider: { flexDirection: "row" },
  time: { fontVariant: ["tabular-nums"] },
});
