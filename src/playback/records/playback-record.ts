import { asNumber, asRecord, asString, type LooseRecord } from "@/model/record-fields";
import type { SubtitleCue } from "@/model/subtitles";
import { progressVersion } from "@/progress/progress-version";
import type { EpisodeHighlights } from "./episode-highlights";
import { playbackContentKind, playbackMediaKind } from "./media-kind";

export type PlaybackCue = SubtitleCue & {
  translation: string | null;
  savedSentenceId: string | null;
  isSavedSentence: boolean;
  /** The learner's saved words that the text holds, in lower case. */
  savedWords: string[];
};

/** One episode as the player and its screen see it. */
export type PlaybackData = {
  /** The server's record; everything else is derived from it. */
  episode: LooseRecord;
  episodeId: string | null;
  title: string;
  /** The title then is the app's own word. */
  untitled: boolean;
  creator: string | null;
  coverUrl: string | null;
  description: string | null;
  language: string | null;
  level: string | null;
  contentKind: "video" | "podcast";
  mediaKind: "video" | "audio";
  mediaUrl: string | null;
  resumePositionMs: number;
  progressPercent: number;
  /** The version of the server's own progress, also when a position that still waits to be sent is shown. */
  resumeProgressUpdatedAt: string | null;
  activeCueIndex: number;
  subtitleCues: PlaybackCue[];
  translationLanguage: string | null;
  translationLoadFailed: boolean;
  highlights: EpisodeHighlights | null;
  canFavorite: boolean;
  isFavorited: boolean;
};

type Position = { positionMs?: unknown; progressPercent?: unknown };

/** Without subtitles, which load by themselves. `pending` is a position that counts instead of the server's. */
export function playbackDataFrom(episode: LooseRecord, pending?: Position): PlaybackData {
  const text = (field: string) => asString(episode[field]) ?? null;
  const serverProgress = asRecord(episode.playbackProgress);
  const progress = pending ?? serverProgress;
  const videoUrl = text("videoUrl");
  const title = text("title") ?? text("name");
  return {
    episode,
    episodeId: text("id"),
    title: title ?? "播放内容",
    untitled: title === null,
    creator: text("artist") ?? text("author"),
    coverUrl: text("cover") ?? text("coverUrl"),
    description: text("description"),
    language: text("language"),
    level: text("level"),
    contentKind: playbackContentKind(asString(episode.type), videoUrl !== null),
    mediaKind: playbackMediaKind(videoUrl !== null),
    mediaUrl: videoUrl ?? text("audioUrl") ?? text("downloadUrl"),
    resumePositionMs: asNumber(progress.positionMs) ?? 0,
    progressPercent: asNumber(progress.progressPercent) ?? 0,
    resumeProgressUpdatedAt: progressVersion(serverProgress.updatedAt),
    activeCueIndex: 0,
    subtitleCues: [],
    translationLanguage: null,
    translationLoadFailed: false,
    highlights: null,
    canFavorite: episode.canFavorite !== false,
    isFavorited: episode.isFavorited === true,
  };
}
