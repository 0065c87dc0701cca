import type { LearningSource } from "@/model/learning-sources";
import type { SubtitleCue } from "@/model/subtitles";

const seconds = (milliseconds: number | null) => (milliseconds === null ? undefined : milliseconds / 1000);

/** Where in its episode a line stands, for notes that are made from it. */
export const cuePlace = ({ startMs, endMs }: SubtitleCue): LearningSource => ({
  episodeStartTime: seconds(startMs),
  episodeEndTime: seconds(endMs),
});
