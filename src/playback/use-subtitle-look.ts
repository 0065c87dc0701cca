import { subtitleLanguageCode } from "@/model/subtitle-languages";
import { defaultSyncedClientSettings } from "@/preferences/client-settings-record";
import { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import type { SubtitleLook } from "./components/subtitle-card";
import type { PlaybackData } from "./player/playback-data";
import { useSubtitleLearning } from "./use-subtitle-learning";

/** The learner's choice of how subtitles look, with the marks of what they know. */
export function useSubtitleLook({ episodeId, language, translationLanguage }: PlaybackData) {
  const stored = useMobileZavSettings().settings.data?.settings ?? defaultSyncedClientSettings;
  const learning = useSubtitleLearning(episodeId ?? undefined);
  const look: SubtitleLook = {
    showTranslation: stored.showTranslatedSubtitles,
    format: stored.transcriptFormat,
    learningIndex: learning.index,
    highlights: learning.settings,
    language: subtitleLanguageCode(language),
    translationLanguage: translationLanguage ?? undefined,
  };
  const learningNotice = {
    text: "部分学习标记加载失败",
    shown: learning.errors.length > 0,
    retry: { label: "重试标记", run: () => void learning.refresh() },
  };
  return { look, learningNotice };
}
