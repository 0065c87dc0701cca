/*
 * Puts together the screen of a playing episode and holds the state that its parts share: the open
 * sheet and the selected range of words. Position and following come from `following`, looks from
 * `useSubtitleLook` and line actions from `useSentenceActions`; their results go down to the feed,
 * the notices, the controller and the sheets. Effects keep these in step: they close the sheet
 * when the screen loses focus, scroll back after a change of layout and drop a selection once
 * playback reaches another line. In a wide window the picture and controller stand beside the
 * lines, otherwise the picture is above them and the controller below.
 */
import type { FlashListRef } from "@shopify/flash-list";
import LocateFixed from "lucide-react-native/icons/locate-fixed";
import { type RefObject, useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useFavorite } from "@/library/use-favorite-toggle";
import { mobileZavEnabled } from "@/platform/build-flags";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { Button, ButtonText } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { unseen } from "@/ui/unseen";
import type { PlaybackCue, PlaybackData, useMobilePlaybackQuery } from "../player/playback-data";
import { usePlayback } from "../player/playback-provider";
import { hasFailed, type SentenceStatus, sentenceStatusTexts } from "../sentence-status";
import type { SubtitleRangeSelection } from "../subtitle-range";
import type { CueFollowingState } from "../use-cue-following";
import { useSentenceActions } from "../use-sentence-actions";
import { useSubtitleLook } from "../use-subtitle-look";
import { PlaybackController } from "./playback-controller";
import { PlaybackHeader } from "./playback-header";
import { PlaybackNotices } from "./playback-notices";
import { type PlaybackSheet, PlaybackSheets } from "./playback-sheets";
import type { CueActions } from "./subtitle-card";
import { SubtitleFeed } from "./subtitle-feed";
import { VideoHero } from "./video-hero";

type Area = { width: number; height: number };
/**
 * A value and its setter, in the order that `useState` returns them.
 */
type Switch = [boolean, (on: boolean) => void];

type PlayerPageProps = {
  query: ReturnType<typeof useMobilePlaybackQuery>;
  /** A saved copy plays. */
  isCopy: boolean;
  /**
   * The current records; titles, lines and notices are drawn from these, the picture from
   * `playback`.
   */
  data: PlaybackData;
  /** As the player took it. Its addresses stay the same while fresh records bring new ones. */
  playback: PlaybackData;
  /**
   * While false the picture is not mounted and an open sheet is closed.
   */
  focused: boolean;
  following: CueFollowingState;
  focusMode: Switch;
  summaryTranslation: Switch;
  list: RefObject<FlashListRef<PlaybackCue> | null>;
  /** What the picture and the lines share; in a wide window they stand side by side. */
  panes: Area & { wide: boolean };
  /**
   * Reports the measured size of the space below the header, on each layout.
   */
  onArea: (area: Area) => void;
  assistantOpen: boolean;
  /** Opens the assistant; the question waits in its composer. */
  onAsk: (question: string) => void;
  onBack: () => void;
};

/** An episode that plays: its picture, its lines, and all that a learner does with them. */
export function PlayerPage(props: PlayerPageProps) {
  // `kept` gathers the remaining props: both switches, `onArea` and `assistantOpen`.
  const { query, isCopy, data, playback, focused, following, list, panes, onAsk, onBack, ...kept } = props;
  const { loopCurrentCue } = usePlayback();
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const [sheet, setSheet] = useState<PlaybackSheet>();
  useEffect(() => {
    // It would cover the screen that it has led to.
    if (!focused) setSheet(undefined);
  }, [focused]);
  const { episodeId, mediaKind } = data;
  // The hook has to run on every render, so an episode without an id passes undefined instead of
  // skipping the call.
  const favorite = useFavorite(episodeId ? { ...data, id: episodeId, kind: mediaKind } : undefined);
  const copy = useZavCopy();

  // The actions on a line get `takeUp` as `activate`, which ties them to the same active line that
  // the feed and the controller use.
  const sentences = useSentenceActions({
    data,
    sourceLanguage: targetLanguage,
    translationLanguage: nativeSubtitleLanguage,
    activate: following.takeUp,
  });
  const display = useSubtitleLook(data, kept.focusMode, isCopy);

  // Taller or narrower lines above would push the learner's place out of sight.
  const { showTranslation, fontFamily, format } = display.look;
  // With the switch on but no translation language this stays false, so flipping the switch then
  // moves no lines and starts no scroll.
  const isTranslated = showTranslation && data.translationLanguage !== null;
  // An effect event reads the latest `following` without making it a dependency, so pausing or
  // resuming does not set off the effect below. That effect runs on mount and when one of its
  // listed values changes.
  const keepInSight = useEffectEvent(() => {
    // Paused following means the learner has scrolled away, and a change of layout should not pull
    // them back.
    if (!following.followPaused) following.returnToPlayback();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the lines move when this changes
  useEffect(() => keepInSight(), [isTranslated, fontFamily, format.fontSize, format.lineHeight, panes.width]);

  // One selection for the whole feed; `cueId` tells which line it belongs to.
  const [selection, setSelection] = useState<SubtitleRangeSelection>();
  // Clears the range and ends the selection in `following`; doing only one would leave the two out
  // of step.
  const cancelSelection = () => {
    setSelection(undefined);
    following.finishSelection();
  };
  // Out of sight, a selection would keep all lines from answering to a tap.
  const activeCueId = data.subtitleCues[following.activeCueIndex]?.id;
  // With a selection in line A, nothing happens while A is active. When B becomes active the
  // selection is dropped and B is taken up. An index without a cue gives an undefined id, which
  // also counts as having left A.
  const leaveSelection = useEffectEvent(() => {
    if (!selection || selection.cueId === activeCueId) return;
    // Must come before `takeUp`, since ending the selection moves the active line and would undo
    // it.
    cancelSelection();
    // That led back to the player's line, but it is this one that the learner works on.
    following.takeUp(following.activeCueIndex);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the learner has gone on to another line
  useEffect(() => leaveSelection(), [activeCueId]);

  // `select` is left out because the page's setter goes to the feed separately, as `onSelect`.
  const cueActions: Omit<CueActions, "select"> = {
    cancelSelection,
    playCue: following.playCue,
    loopCue: following.loopCue,
    translate: sentences.translate,
    toggleSaved: sentences.toggleSaved,
    // Does nothing if `choose` finds no line; otherwise the filled-in sentence becomes the
    // question handed to the assistant.
    ask(index) {
      const chosen = sentences.choose(index);
      if (chosen) onAsk(copy(fillCopy("请解析这句话：{sentence}", { sentence: chosen.cue.text })));
    },
  };

  const hasCues = data.subtitleCues.length > 0;
  const { wide } = panes;
  // Made once and placed in one of two spots: in the media pane when wide, at the bottom of the
  // page when not.
  const controller = <PlaybackController cues={data.subtitleCues} following={following} />;
  // A wide window shows this for audio too, a narrow one only for video. The key mounts a new
  // picture when the address changes, so it is taken from `playback`, whose address fresh records
  // leave alone. For the height, a narrow window of 800 gives 240 and a wide pane of 600 gives
  // 430; a pane of 200 would give 30 and is raised to 80.
  const hero = focused && (wide || data.contentKind === "video") && (
    <VideoHero
      key={playback.mediaUrl}
      playback={playback}
      maxHeight={Math.max(80, wide ? panes.height - 170 : window.height * 0.3)}
    />
  );
  // The skeleton stands only while the source loads and there are no lines yet; lines already at
  // hand stay visible during a reload. The feed is keyed by episode, so another episode starts
  // with a fresh one. When wide, the media pane takes 40 percent, 400 of 1000, and an open
  // assistant applies `unseen` to the lines but leaves them mounted.
  return (
    <PageFrame>
      <PlaybackHeader playback={data} favorite={favorite} onBack={onBack} onMore={() => setSheet("more")} />
      <View
        onLayout={({ nativeEvent: { layout } }) =>
          kept.onArea({ width: layout.width, height: layout.height })
        }
        style={[styles.fill, wide && styles.panes]}
      >
        <View style={wide ? [styles.mediaPane, { width: panes.width * 0.4 }] : styles.picture}>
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
                selection={selection}
                onSelect={setSelection}
                onSelectionStart={following.startSelection}
                onLoad={following.returnToPlayback}
                onScrollStart={following.pauseFollow}
              />
            )
          )}
          {following.followPaused && hasCues && (
            <ReturnButton
              onPress={() => {
                // The selection ends first, so it is no longer in force when the lines go back to
                // the playback position.
                cancelSelection();
                following.returnToPlayback();
              }}
            />
          )}
        </View>
      </View>
      <SaveStatus status={sentences.status} />
      {!wide && <View style={{ paddingBottom: Math.max(8, insets.bottom) }}>{controller}</View>}
      <PlaybackSheets
        sheet={sheet}
        query={query}
        data={data}
        isCopy={isCopy}
        favorite={favorite}
        display={display}
        sentences={sentences}
        show={setSheet}
        summaryTranslation={kept.summaryTranslation}
        onSeek={following.seekAndPlay}
        onAsk={mobileZavEnabled ? () => onAsk("") : undefined}
      />
    </PageFrame>
  );
}

/**
 * Lies over the lower right corner of the lines by absolute position, so its coming and going does
 * not shift them.
 */
function ReturnButton({ onPress }: { onPress: () => void }) {
  const { colors } = useThemeColors();
  return (
    <Button variant="outline" size="sm" onPress={onPress} style={styles.return}>
      <LocateFixed size={16} color={colors.primary} aria-hidden />
      <ButtonText variant="outline">回到播放位置</ButtonText>
    </Button>
  );
}

/**
 * Tells how the last action on a sentence stands, in the danger colour if it failed.
 */
function SaveStatus({ status }: { status: SentenceStatus }) {
  const kit = useMobileStyles();
  const { danger } = useThemeColors();
  // Stays below the hook calls, which must run in every state; idle draws nothing and so takes no
  // space.
  if (status === "idle") return null;
  return (
    <Text accessibilityRole="alert" style={[kit.meta, styles.status, hasFailed(status) && { color: danger }]}>
      {sentenceStatusTexts[status]}
    </Text>
  );
}

/**
 * `fill` lets the lines take the height that the header, status and controller leave over.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  panes: { flexDirection: "row", gap: adaptiveLayout.paneGap, paddingHorizontal: 14 },
  mediaPane: { justifyContent: "center", gap: 16 },
  picture: { paddingHorizontal: 8 },
  podcastTitle: { fontSize: 18, lineHeight: 26, fontWeight: "700", textAlign: "center" },
  return: { position: "absolute", right: 16, bottom: 12, gap: 6, borderRadius: 999 },
  status: { textAlign: "center", paddingHorizontal: 22, paddingVertical: 6 },
});
