/*
 * Mounts the sheet that `sheet` names and connects it to the query, the playback data and the
 * sentence actions. Opening, switching and closing all go through `show`, so one sheet replaces
 * another by a change of that single value. The translation preview stands apart: it follows
 * `sentences.previewOpen`, and passes over to the analysis sheet on request.
 */
import { MobileSentenceTranslationPreview } from "@/dictionary/sentence-translation-preview";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { OfflineDownload } from "@/library/offline/offline-download";
import type { Favorite } from "@/library/use-favorite-toggle";
import { showAlert } from "@/platform/alerts";
import { shareText } from "@/platform/share-text";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import type { PlaybackData, useMobilePlaybackQuery } from "../player/playback-data";
import type { SentenceActionsState } from "../use-sentence-actions";
import type { SubtitleDisplay } from "../use-subtitle-look";
import { AnalysisSheet } from "./analysis-sheet";
import { type ContentSheetTab, PlaybackContentSheet } from "./playback-content-sheet";
import { PlaybackMoreSheet } from "./playback-more-sheet";

/**
 * "more" and "analysis" have components of their own; whatever remains is a tab of the content
 * sheet, and the last condition below relies on that narrowing.
 */
export type PlaybackSheet = "more" | "analysis" | ContentSheetTab;

type PlaybackSheetsProps = {
  /** The one that is open. */
  sheet: PlaybackSheet | undefined;
  /**
   * Undefined closes the open sheet.
   */
  show: (sheet: PlaybackSheet | undefined) => void;
  query: ReturnType<typeof useMobilePlaybackQuery>;
  data: PlaybackData;
  /** A saved copy plays. */
  isCopy: boolean;
  favorite: Favorite | undefined;
  display: SubtitleDisplay;
  sentences: SentenceActionsState;
  /**
   * Value and setter, held by the caller because the content sheet is unmounted on closing and
   * would lose the choice.
   */
  summaryTranslation: [boolean, (on: boolean) => void];
  /** In seconds. */
  onSeek: (time: number) => void;
  /** Absent in a build without the assistant. */
  onAsk?: () => void;
};

/** The sheets of the player, one at a time, and what a single line means. */
export function PlaybackSheets(props: PlaybackSheetsProps) {
  const { sheet, show, query, data, isCopy, favorite, display, sentences, onSeek, onAsk } = props;
  const [summaryTranslated, setSummaryTranslated] = props.summaryTranslation;
  const { nativeSubtitleLanguage } = useLearningPreferences();
  const copy = useZavCopy();
  const close = () => show(undefined);
  // The preview needs this line's text as well as its open flag, so without a chosen line it is
  // not mounted.
  const { chosen } = sentences;
  // True only if loading failed and left no lines at all. With 40 cues still at hand after a
  // failure it is false, and the download is not held back on this account.
  const lacksSource = query.sourceFailed && data.subtitleCues.length === 0;

  // Shares the original text only, one cue per line, under the episode's title. `void` is there
  // because the press handler does not wait for the promise; a rejection ends in an alert.
  const shareSubtitles = () =>
    void shareText(data.title, data.subtitleCues.map(({ text }) => text).join("\n")).catch(() =>
      showAlert({ title: copy("无法分享字幕。"), buttons: [{ text: copy("好") }] }),
    );

  return (
    <>
      {sentences.previewOpen && chosen && (
        <MobileSentenceTranslationPreview
          text={chosen.text}
          targetLanguage={nativeSubtitleLanguage}
          cachedTranslation={chosen.translation}
          onClose={sentences.closePreview}
          onShowAnalysis={() => {
            // The preview has its own flag, which `show` does not touch; without this it would
            // stay open along with the analysis sheet.
            sentences.closePreview();
            show("analysis");
          }}
        />
      )}
      {sheet === "analysis" && (
        <AnalysisSheet actions={sentences} targetLanguage={nativeSubtitleLanguage} onClose={close} />
      )}
      {sheet === "more" && (
        <PlaybackMoreSheet
          display={display}
          favorite={favorite}
          onAsk={onAsk}
          playback={data}
          untranslated={
            data.translationLanguage === null && !query.isPlaceholderData && !data.translationLoadFailed
          }
          download={
            !isCopy && (
              <OfflineDownload
                material={{ kind: "episode", playback: data }}
                disabled={query.sourceLoading || query.isPlaceholderData || lacksSource}
              />
            )
          }
          onOpen={show}
          onShare={shareSubtitles}
          onClose={close}
        />
      )}
      {sheet && sheet !== "more" && sheet !== "analysis" && (
        <PlaybackContentSheet
          tab={sheet}
          playback={data}
          refreshing={query.isFetching}
          refreshFailed={query.isRefetchError}
          onRefresh={() => void query.refetch()}
          onTranslate={sentences.translate}
          onSeek={onSeek}
          showTranslation={summaryTranslated}
          onShowTranslation={setSummaryTranslated}
          onClose={close}
        />
      )}
    </>
  );
}
