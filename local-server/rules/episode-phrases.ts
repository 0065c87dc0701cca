/*
 * Turns an episode's English subtitles into one flat list of phrase occurrences, cue by cue; a
 * phrase met in two cues is listed twice.
 */
import { cuesOf } from "../dictionary/parallel-texts";
import { phrasesIn } from "../dictionary/phrases";
import type { LearnerContext } from "../trpc";
import { findEpisode, requireFound } from "./material-replies";

/** The phrases worth learning in an episode's subtitles; nothing for an episode without English ones. */
export function phrasesOfEpisode(context: LearnerContext, episodeId: string) {
  const { subtitles } = requireFound(findEpisode(context, episodeId));
  if (!subtitles.english) return null;
  // Cue times are milliseconds and leave as seconds: 1500 becomes 1.5. A missing end takes the
  // start, a missing start 0.
  return cuesOf(subtitles.english).flatMap(({ id, text: sentence, startMs, endMs }) =>
    phrasesIn(sentence).map(({ start, end, text, phrase }) => ({
      occurrence: {
        id: `${episodeId}:${id}:${start}`,
        sentence,
        subtitleStartTime: (startMs ?? 0) / 1000,
        subtitleEndTime: (endMs ?? startMs ?? 0) / 1000,
        start,
        end,
        text,
      },
      phrase,
    })),
  );
}
