import type { FlashListRef } from "@shopify/flash-list";
import { useIsFocused, useLocalSearchParams } from "expo-router";
import LocateFixed from "lucide-react-native/icons/locate-fixed";
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ZavSheetHandle } from "@/assistant/contracts";
import { MobileSentenceTranslationPreview } from "@/dictionary/sentence-translation-preview";
import { WordLookup, type WordLookupHandle } from "@/dictionary/word-lookup";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { OfflineDownload } from "@/library/offline/offline-download";
import { useFavoriteToggle } from "@/library/use-favorite-toggle";
import { showAlert } from "@/platform/alerts";
import { mobileZavEnabled } from "@/platform/build-flags";
import { shareText } from "@/platform/share-text";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { failureText } from "@/server/transport/failure-text";
import { Button, ButtonText } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { useSidePane } from "@/ui/side-pane";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { unseen } from "@/ui/unseen";
import { useBack } from "@/ui/use-back";
import { AnalysisSheet } from "./components/analysis-sheet";
import { EpisodeAssistant } from "./components/episode-assistant";
import { type ContentSheetTab, PlaybackContentSheet } from "./components/playback-content-sheet";
import { PlaybackController } from "./components/playback-controller";
import { PlaybackHeader } from "./components/playback-header";
import { PlaybackMoreSheet } from "./components/playback-more-sheet";
import { PlaybackNotices } from "./components/playback-notices";
import type { CueActions } from "./components/subtitle-card";
import { SubtitleFeed } from "./components/subtitle-feed";
import { VideoHero } from "./components/video-hero";
import { type PlaybackCue, type PlaybackData, useMobilePlaybackQuery } from "./player/playback-data";
import { usePlayback } from "./player/playback-provider";
import { hasFailed, type SentenceStatus, sentenceStatusTexts } from "./sentence-status";
import { type CueFollowingState, useCueFollowing } from "./use-cue-following";
import { useSentenceActions } from "./use-sentence-actions";
import { useSubtitleLook } from "./use-subtitle-look";

type PlaybackParameters = { id?: string; offline?: string; t?: string; end?: string };
type PlaybackQuery = ReturnType<typeof useMobilePlaybackQuery>;

/** Watching and listening with interactive subtitles. */
export function PlaybackScreen() {
  const { id, offline, t, end } = useLocalSearchParams<PlaybackParameters>();
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const query = useMobilePlaybackQuery(id, nativeSubtitleLanguage, offline === "1");
  const { playback, selectPlayback, releasePlayback } = usePlayback();
  const focused = useIsFocused();
  const back = useBack("/(tabs)/library");
  const { data, unavailable } = query;
  const currentPlayback = data !== undefined && playback?.episodeId === data.episodeId;
  const list = useRef<FlashListRef<PlaybackCue>>(null);
  // These outlast the player's page, which gives way while another episode is visited: a link's moment is not taken
  // again, and what the learner has chosen still holds.
  const following = useCueFollowing({ id, data, currentPlayback, focused, list, moment: t, end });
  const focusMode = useState(false);
  const summaryTranslation = useState(false);
  const [area, setArea] = useState({ width: 0, height: 0 });
  const wide = area.width >= adaptiveLayout.playbackBreakpoint;
  const paneWidth = area.width - adaptiveLayout.paneGap;
  const lookup = useRef<WordLookupHandle>(null);
  const assistant = useRef<ZavSheetHandle>(null);
  const [question, setQuestion] = useState({ episodeId: "", text: "" });
  const pane = useSidePane(wide, {
    lookup: () => lookup.current?.close(),
    assistant: () => assistant.current?.dismiss(),
  });

  useEffect(() => {
    if (id && unavailable) releasePlayback(id);
    else if (id && focused && data) selectPlayback(data);
  }, [id, focused, data, unavailable, releasePlayback, selectPlayback]);

  function ask(text: string) {
    setQuestion({ episodeId: data?.episodeId ?? "", text });
    assistant.current?.present();
  }
  const isThere = data !== undefined && playback !== null && currentPlayback;
  return (
    <>
      {isThere ? (
        <WordLookup
          ref={lookup}
          contextFirst
          source={{ episodeId: data.episodeId, episodeName: data.title }}
          sourceLanguage={targetLanguage}
          translationLanguage={nativeSubtitleLanguage}
          onOpenChange={(open) => {
            pane.reportsTo("lookup")(open);
            if (open) following.holdPlace();
            else following.finishSelection();
          }}
        >
          <Player
            {...{ query, data, playback, focused, following, focusMode, summaryTranslation, list, area }}
            offline={offline === "1"}
            assistantOpen={pane.guest === "assistant"}
            onArea={setArea}
            onAsk={ask}
            onBack={back}
          />
        </WordLookup>
      ) : (
        <MissingPlayer {...{ id, query }} offline={offline === "1"} onBack={back} />
      )}
      {/* It outlasts the player's page, too: who comes back from another episode finds the conversation again. */}
      {mobileZavEnabled && data && (
        <EpisodeAssistant
          ref={assistant}
          data={data}
          activeCueIndex={following.activeCueIndex}
          inline={wide}
          inlineWidth={paneWidth * 0.6}
          initialQuestion={question.episodeId === data.episodeId ? question.text : ""}
          onOpenChange={pane.reportsTo("assistant")}
        />
      )}
    </>
  );
}

type MissingPlayerProps = { id?: string; query: PlaybackQuery; offline: boolean; onBack: () => void };

/** Until there is something to play. */
function MissingPlayer({ id, query, offline, onBack }: MissingPlayerProps) {
  const loading = Boolean(id) && (query.isPending || query.isFetching || query.data !== undefined);
  return (
    <PageFrame>
      <PlaybackHeader onBack={onBack} />
      {loading ? (
        <DataState loading skeleton="player" title="正在加载播放内容" detail="正在读取媒体地址和字幕。" />
      ) : (
        <DataState
          title={id ? "播放内容加载失败" : "缺少播放内容 ID"}
          detail={
            offline && query.error
              ? failureText(query.error)
              : "请返回资料库重新打开，或检查 API 服务和登录状态。"
          }
          onRetry={id ? () => void query.refetch() : undefined}
        />
      )}
    </PageFrame>
  );
}

type Area = { width: number; height: number };
type Switch = [boolean, (on: boolean) => void];

type PlayerProps = {
  query: PlaybackQuery;
  /** A saved copy plays. */
  offline: boolean;
  data: PlaybackData;
  /** As the player took it. Its addresses stay the same while fresh records bring new ones. */
  playback: PlaybackData;
  focused: boolean;
  following: CueFollowingState;
  focusMode: Switch;
  summaryTranslation: Switch;
  list: RefObject<FlashListRef<PlaybackCue> | null>;
  /** What panes share, as measured. */
  area: Area;
  onArea: (area: Area) => void;
  assistantOpen: boolean;
  /** Opens the assistant; the question waits in its composer. */
  onAsk: (question: string) => void;
  onBack: () => void;
};

function Player(props: PlayerProps) {
  const { query, offline, data, playback, focused, following, list, area, onAsk, onBack, ...kept } = props;
  const { loopCurrentCue } = usePlayback();
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const [analysisOpen, setAnalysisOpen] = useState(false);
  const [moreOpen, setMoreOpen] = useState(false);
  const [contentTab, setContentTab] = useState<ContentSheetTab>();
  const [summaryTranslated, setSummaryTranslated] = kept.summaryTranslation;
  const favorite = useFavoriteToggle();
  const { episodeId, isFavorited } = data;
  const marked = { ...data, isFavorited: favorite.isFavorited({ id: episodeId ?? "", isFavorited }) };
  const copy = useZavCopy();

  const sentences = useSentenceActions({
    data,
    sourceLanguage: targetLanguage,
    translationLanguage: nativeSubtitleLanguage,
    activate: following.takeUp,
  });
  const display = useSubtitleLook(data, kept.focusMode);

  // Translations make every line above taller.
  const isTranslated = display.look.showTranslation && data.translationLanguage !== null;
  const keepInSight = useEffectEvent(() => {
    if (!following.followPaused) following.returnToPlayback();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the lines move when this changes
  useEffect(() => keepInSight(), [isTranslated]);

  const cueActions: Omit<CueActions, "select" | "cancelSelection"> = {
    playCue: following.playCue,
    loopCue: following.loopCue,
    translate: sentences.translate,
    toggleSaved: sentences.toggleSaved,
    ask(index) {
      const chosen = sentences.choose(index);
      if (chosen) onAsk(copy(fillCopy("请解析这句话：{sentence}", { sentence: chosen.cue.text })));
    },
  };

  const shareSubtitles = () =>
    void shareText(data.title, data.subtitleCues.map(({ text }) => text).join("\n")).catch(() =>
      showAlert({ title: copy("无法分享字幕。"), buttons: [{ text: copy("好") }] }),
    );

  const hasCues = data.subtitleCues.length > 0;
  const wide = area.width >= adaptiveLayout.playbackBreakpoint;
  const paneWidth = area.width - adaptiveLayout.paneGap;
  const controller = <PlaybackController cues={data.subtitleCues} following={following} />;
  const hero = focused && (wide || data.contentKind === "video") && (
    <VideoHero
      key={playback.mediaUrl}
      playback={playback}
      maxHeight={Math.max(80, wide ? area.height - 170 : window.height * 0.3)}
    />
  );
  return (
    <PageFrame>
      <PlaybackHeader
        playback={marked}
        onBack={onBack}
        onFavorite={() => {
          const { episodeId: id, mediaKind: kind, isFavorited } = data;
          if (id) favorite.toggle({ id, kind, isFavorited });
        }}
        onMore={() => setMoreOpen(true)}
      />
      <View
        onLayout={({ nativeEvent: { layout } }) =>
          kept.onArea({ width: layout.width, height: layout.height })
        }
        style={[styles.fill, wide && styles.panes]}
      >
        <View style={wide ? [styles.mediaPane, { width: paneWidth * 0.4 }] : styles.picture}>
          {hero}
          {wide && data.contentKind !== "video" && (
            <Text localize={data.untitled} numberOfLines={2} style={styles.podcastTitle}>
              {data.title}
            </Text>
          )}
          {wide && controller}
        </View>
        <View style={[styles.fill, wide && kept.assistantOpen && unseen]}>
          <PlaybackNotices query={query} data={data} display={display.notices} />
          {query.sourceLoading && !hasCues ? (
            <LoadingSkeleton layout="reader" label="正在加载原文字幕…" />
          ) : (
            // What failed to load is not missing, and the notice above says so.
            (hasCues || !query.sourceFailed) && (
              <SubtitleFeed
                key={data.episodeId ?? "missing"}
                ref={list}
                cues={data.subtitleCues}
                activeCueIndex={following.activeCueIndex}
                loopCurrentCue={loopCurrentCue}
                look={display.look}
                actions={cueActions}
                onLoad={following.returnToPlayback}
                onScrollStart={following.pauseFollow}
                onSelectionStart={following.startSelection}
                onSelectionCancel={following.finishSelection}
              />
            )
          )}
          {following.followPaused && hasCues && <ReturnButton onPress={following.returnToPlayback} />}
        </View>
      </View>
      <SaveStatus status={sentences.status} />
      {!wide && <View style={{ paddingBottom: Math.max(8, insets.bottom) }}>{controller}</View>}
      {sentences.previewOpen && sentences.chosen && (
        <MobileSentenceTranslationPreview
          text={sentences.chosen.text}
          targetLanguage={nativeSubtitleLanguage}
          cachedTranslation={sentences.chosen.translation}
          onClose={sentences.closePreview}
          onShowAnalysis={() => {
            sentences.closePreview();
            // The sheet must not open while the dialog still holds the screen.
            requestAnimationFrame(() => setAnalysisOpen(true));
          }}
        />
      )}
      {analysisOpen && (
        <AnalysisSheet
          actions={sentences}
          targetLanguage={nativeSubtitleLanguage}
          onClose={() => setAnalysisOpen(false)}
        />
      )}
      {moreOpen && (
        <PlaybackMoreSheet
          playback={marked}
          display={display}
          untranslated={
            data.translationLanguage === null && !query.isPlaceholderData && !data.translationLoadFailed
          }
          favorite={favorite}
          download={
            !offline && (
              <OfflineDownload
                material={{ kind: "episode", playback: data }}
                disabled={query.sourceLoading || query.isPlaceholderData || (query.sourceFailed && !hasCues)}
              />
            )
          }
          onOpen={setContentTab}
          onAsk={mobileZavEnabled ? () => onAsk("") : undefined}
          onShare={shareSubtitles}
          onClose={() => setMoreOpen(false)}
        />
      )}
      {contentTab && (
        <PlaybackContentSheet
          tab={contentTab}
          playback={data}
          refreshing={query.isFetching}
          refreshFailed={query.isRefetchError}
          onRefresh={() => void query.refetch()}
          onTranslate={sentences.translate}
          onSeek={following.seekAndPlay}
          showTranslation={summaryTranslated}
          onShowTranslation={setSummaryTranslated}
          onClose={() => setContentTab(undefined)}
        />
      )}
    </PageFrame>
  );
}

function ReturnButton({ onPress }: { onPress: () => void }) {
  const { colors } = useThemeColors();
  return (
    <Button variant="outline" size="sm" onPress={onPress} style={styles.return}>
      <LocateFixed size={16} color={colors.primary} aria-hidden />
      <ButtonText variant="outline">回到播放位置</ButtonText>
    </Button>
  );
}

function SaveStatus({ status }: { status: SentenceStatus }) {
  const kit = useMobileStyles();
  const { danger } = useThemeColors();
  if (status === "idle") return null;
  return (
    <Text accessibilityRole="alert" style={[kit.meta, styles.status, hasFailed(status) && { color: danger }]}>
      {sentenceStatusTexts[status]}
    </Text>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  panes: { flexDirection: "row", gap: adaptiveLayout.paneGap, paddingHorizontal: 14 },
  mediaPane: { justifyContent: "center", gap: 16 },
  picture: { paddingHorizontal: 8 },
  podcastTitle: { fontSize: 18, lineHeight: 26, fontWeight: "700", textAlign: "center" },
  return: { position: "absolute", right: 16, bottom: 12, gap: 6, borderRadius: 999 },
  status: { textAlign: "center", paddingHorizontal: 22, paddingVertical: 6 },
});
