/*
 * Draws the progress slider and the transport buttons from a local copy of the player's position,
 * duration and play state. Player events refresh that copy, and each time report also lets the cue
 * following catch up with the player. While the learner drags the slider, reports leave the
 * position alone until the drag is committed as a seek. Moving by line and looping go through the
 * following state, which the caller passes in.
 */
import { useIsFocused } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Pause from "lucide-react-native/icons/pause";
import Play from "lucide-react-native/icons/play";
import Repeat1 from "lucide-react-native/icons/repeat-1";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { subtitleCueIndexAtTime } from "@/model/cue-index";
import { clampPlaybackPosition, formatPlaybackTime, playbackSliderRange } from "@/model/playback-time";
import type { SubtitleCue } from "@/model/subtitles";
import { GlassDock } from "@/ui/glass-dock";
import { IconButton } from "@/ui/icon-button";
import { Slider } from "@/ui/slider";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { WaitingRing } from "@/ui/waiting-ring";
import { PlaybackSpeedControl } from "../playback-speed-control";
import { usePlayback } from "../player/playback-provider";
import type { CueFollowingState } from "../use-cue-following";
import { useMediaLoading } from "../use-media-loading";
import { usePlayerEvent } from "../use-player-event";

/** Pressed without a look while something plays. */
const buttonSlop = 8;

type PlaybackControllerProps = { cues: readonly SubtitleCue[]; following: CueFollowingState };

/** The dock with position and transport. It keeps the time to itself: a report every quarter second redraws it alone. */
export function PlaybackController({ cues, following }: PlaybackControllerProps) {
  const { player, seek, playbackRate, changePlaybackRate, loopCurrentCue } = usePlayback();
  const focused = useIsFocused();
  // The player may already be under way when the dock mounts, so the state starts from its present
  // values; the fallback also turns NaN into 0.
  const [position, setPosition] = useState(() => player.currentTime || 0);
  const [duration, setDuration] = useState(() => player.duration || 0);
  const [playing, setPlaying] = useState(() => player.playing);
  // A ref, because the time handler must see the change at once and nothing drawn depends on it.
  const sliding = useRef(false);
  const { activeCueIndex, manualPlaybackAction, seekCue, toggleLoop } = following;
  const { colors } = useThemeColors();

  // Cue times are in milliseconds, so 12.5 seconds is looked up as 12500. This runs for player
  // reports and for committed seeks alike.
  const followTime = (seconds: number) => {
    const index = subtitleCueIndexAtTime(cues, seconds * 1000);
    // At the very beginning the first line is the next to come. A transcript without times cannot be followed.
    if (index >= 0 || cues[0]?.startMs != null) following.followPlayer();
  };
  usePlayerEvent(player, "playingChange", () => setPlaying(player.playing));
  // A new source whose length is not known yet sets the duration to 0, which disables the slider.
  usePlayerEvent(player, "sourceLoad", () => setDuration(player.duration || 0));
  const followPlayer = () => {
    // During a drag the thumb belongs to the finger; a report would pull it back to the player's
    // time. Duration and following are still updated.
    if (!sliding.current) setPosition(player.currentTime);
    // A missing length is ignored here, so a report without one does not wipe out the duration
    // already known.
    if (player.duration) setDuration(player.duration);
    followTime(player.currentTime);
  };
  // Under another screen nobody sees the time pass.
  usePlayerEvent(player, "timeUpdate", () => focused && followPlayer());
  // As an effect event it sees the latest cues and following, while the effect below depends on
  // focus alone and does not rerun with each render.
  const catchUp = useEffectEvent(followPlayer);
  // Reports are skipped while another screen is on top, so the position is read once on return;
  // otherwise it would stay old until the next report.
  useEffect(() => {
    if (focused) catchUp();
  }, [focused]);

  // Clearing the ref lets reports move the thumb again. The target is set and followed directly
  // instead of being read back from the player, whose current time may not have reached it yet.
  function commitSeek(value: number) {
    const target = clampPlaybackPosition(value, duration);
    manualPlaybackAction();
    sliding.current = false;
    setPosition(target);
    seek(target);
    followTime(target);
  }

  // Asks the player itself rather than the playing state, which changes only after the event has
  // arrived.
  function togglePlaying() {
    manualPlaybackAction();
    if (player.playing) player.pause();
    else player.play();
  }

  // The hook must stand first: after "playing &&" it would be skipped while paused, and React does
  // not allow a hook to be called conditionally.
  const waiting = useMediaLoading() && playing;
  const range = playbackSliderRange(position, duration);
  return (
    <GlassDock style={styles.dock}>
      <View style={styles.progress}>
        <Time seconds={position} />
        <Slider
          label="播放进度"
          minimum={0}
          maximum={range.maximum}
          step={0.1}
          value={range.value}
          valueText={formatPlaybackTime(position)}
          disabled={!duration}
          onSlidingStart={() => {
            sliding.current = true;
          }}
          onValueChange={setPosition}
          onSlidingComplete={commitSeek}
        />
        <Time seconds={duration || undefined} />
      </View>
      <View style={styles.transport}>
        <IconButton
          variant="player"
          Icon={Repeat1}
          iconSize={25}
          hitSlop={buttonSlop}
          label="循环本句"
          active={loopCurrentCue}
          onPress={toggleLoop}
        />
        <IconButton
          variant="player"
          Icon={ChevronLeft}
          iconSize={25}
          hitSlop={buttonSlop}
          label="上一句"
          onPress={() => seekCue(activeCueIndex - 1)}
        />
        <View>
          <IconButton
            variant="main"
            Icon={playing ? Pause : Play}
            filled
            label={playing ? "暂停" : "播放"}
            aria-busy={waiting}
            onPress={togglePlaying}
          />
          {waiting && <WaitingRing size={66} color={colors.primary} style={styles.waiting} />}
        </View>
        <IconButton
          variant="player"
          Icon={ChevronRight}
          iconSize={25}
          hitSlop={buttonSlop}
          label="下一句"
          onPress={() => seekCue(activeCueIndex + 1)}
        />
        <PlaybackSpeedControl rate={playbackRate} onChange={changePlaybackRate} />
      </View>
    </GlassDock>
  );
}

/**
 * Undefined means the length is unknown and gives dashes, while 0 is a real position. That is why
 * the dock turns a duration of 0 into undefined but passes the position as it is.
 */
function Time({ seconds }: { seconds: number | undefined }) {
  const { colors } = useThemeColors();
  return (
    <Text localize={false} style={[styles.time, { color: colors.mutedForeground }]}>
      {seconds === undefined ? "–:––" : formatPlaybackTime(seconds)}
    </Text>
  );
}

/**
 * The waiting ring reaches 8 beyond the main button on each side and ignores touches, so the
 * button under it can still be pressed. Equal-width digits keep the times from shifting as they
 * count.
 */
const styles = StyleSheet.create({
  dock: { paddingHorizontal: 14, paddingTop: 8, paddingBottom: 10, gap: 2 },
  progress: { flexDirection: "row", alignItems: "center", gap: 8 },
  time: { minWidth: 36, fontSize: 12, lineHeight: 16, textAlign: "center", fontVariant: ["tabular-nums"] },
  waiting: { position: "absolute", inset: -8, pointerEvents: "none" },
  transport: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
