/*
 * Wraps the assistant's sheet and tells it which episode is open, where the player stands and
 * which line is showing. Both are handed over as functions, so the time is read from the player
 * when the sheet asks and not when this was last drawn.
 */
import type { Ref } from "react";
import { zavExcerptLength } from "@/assistant/records/positions";
import { MobileZavSheet, type MobileZavSheetProps, type ZavSheetHandle } from "@/assistant/zav-sheet";
import { cutText } from "@/model/cut-text";
import { deviceTimeZone } from "@/model/statistics-input";
import type { PlaybackData } from "../player/playback-data";
import { usePlayback } from "../player/playback-provider";

type EpisodeAssistantProps = Omit<MobileZavSheetProps, "getContext" | "getPosition"> & {
  ref: Ref<ZavSheetHandle>;
  data: PlaybackData;
  activeCueIndex: number;
};

/** Talks about the episode, and about the line that plays. */
export function EpisodeAssistant({ data, activeCueIndex, ...sheet }: EpisodeAssistantProps) {
  const { player } = usePlayback();
  const { episodeId, title, language, level } = data;
  // Undefined where the index points at no line; the context then has a null cue, and the position
  // no excerpt.
  const cue = data.subtitleCues[activeCueIndex];

  function getContext() {
    if (!episodeId) return null;
    // A line needs both times to count. They change from milliseconds to seconds: 1500 becomes
    // 1.5.
    const currentCue =
      cue && cue.startMs !== null && cue.endMs !== null
        ? { startTime: cue.startMs / 1000, endTime: cue.endMs / 1000, text: cue.text }
        : null;
    const { currentTime } = player;
    return {
      episodeContext: {
        episodeId,
        title,
        currentTime,
        currentCue,
        language: language ?? undefined,
        level: level ?? undefined,
        originalSubtitleText: "",
      },
    };
  }
  const getPosition = () => ({
    currentTime: player.currentTime,
    excerpt: cue && cutText(cue.text, zavExcerptLength),
    timeZone: deviceTimeZone(),
  });
  return <MobileZavSheet {...sheet} getContext={getContext} getPosition={getPosition} />;
}
