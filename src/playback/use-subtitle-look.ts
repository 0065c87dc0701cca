import { subtitleLanguageCode } from "@/model/subtitle-languages";
import type { TranscriptFormat } from "@/preferences/text-display-settings";
import { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import type { SubtitleLook } from "./components/subtitle-card";
import type { PlaybackData } from "./player/playback-data";
import { useSubtitleFonts } from "./subtitle-fonts";
import { useSubtitleLearning } from "./use-subtitle-learning";

type SubtitleSettings =
  { showTranslatedSubtitles: boolean } | { transcriptFormat: Partial<TranscriptFormat> };

/** The learner's choice of how subtitles look, with the marks of what they know, and the ways to change it. */
export function useSubtitleLook(
  { episodeId, language, translationLanguage }: PlaybackData,
  [focusMode, setFocusMode]: [boolean, (on: boolean) => void],
  isCopy: boolean,
) {
  const { settings, known: stored, keep, patch, userId } = useMobileZavSettings();
  const learning = useSubtitleLearning(episodeId ?? undefined);
  const fonts = useSubtitleFonts(stored.transcriptFormat.font);
  /** On a plane the device alone decides, until the account's settings can be read again. */
  const isAlone = isCopy && !settings.isSuccess;
  const disabled = !(settings.isSuccess || isAlone) || patch.isPending;

  /** Nothing shows before the server has it, so one change has to end before the next. */
  function save(change: SubtitleSettings) {
    if (isAlone) {
      const transcriptFormat = {
        ...stored.transcriptFormat,
        ...("transcriptFormat" in change && change.transcriptFormat),
      };
      keep({ ...stored, ...change, transcriptFormat });
    } else if (userId && !disabled) patch.mutate({ userId, patch: change });
  }

  const look: SubtitleLook = {
    showTranslation: stored.showTranslatedSubtitles,
    focusMode,
    format: stored.transcriptFormat,
    fontFamily: fonts.family,
    learningIndex: learning.index,
    highlights: learning.settings,
    language: subtitleLanguageCode(language),
    translationLanguage: translationLanguage ?? undefined,
  };
  const notices = [
    { text: "字幕设置保存失败，请重试。", shown: patch.isError, urgent: true },
    {
      text: "部分学习标记加载失败",
      shown: learning.errors.length > 0,
      retry: { label: "重试标记", run: () => void learning.refresh() },
    },
  ];
  return { look, learning, fonts, disabled, save, saveFailed: patch.isError, setFocusMode, notices };
}

export type SubtitleDisplay = ReturnType<typeof useSubtitleLook>;
