import { type RefObject, useEffect, useId, useRef, useState } from "react";
import { cueHoldsTime, subtitleCueIndexAtTime } from "@/model/cue-index";
import type { PlaybackCue, PlaybackData } from "./player/playback-data";
import { usePlayback } from "./player/playback-provider";
import { useLinkedMoment } from "./use-linked-moment";
import { useSourceClip } from "./use-source-clip";
import { useSubtitleSelectionPlayback } from "./use-subtitle-selection-playback";

/** What following asks of the list of cues. */
type CueList = {
  scrollToIndex(place: { index: number; animated: boolean; viewPosition: number }): unknown;
};

type CueFollowing = {
  /** The route's episode; following is paused for one episode at a time. */
  id: string | undefined;
  data: PlaybackData | undefined;
  currentPlayback: boolean;
  focused: boolean;
  list: RefObject<CueList | null>;
  /** The moment that the link names, or the clip between the two. */
  moment: string | undefined;
  end: string | undefined;
};

/** Which cue is active, how the list follows the player, and every way to move playback by cues. */
export function useCueFollowing({ id, data, currentPlayback, focused, list, moment, end }: CueFollowing) {
  const { player, seek, visitPlace, enterScreen, leaveScreen, holdPlace, loopCurrentCue, toggleLoop } =
    usePlayback();
  const screen = useId();
  const [override, setOverride] = useState<{ episodeId: string | null; index: number }>();
  const [pausedFor, setPausedFor] = useState<string>();
  // Time reports arrive between redraws and must see a pause at once.
  const pausedNow = useRef<string>(undefined);

  const cues = data?.subtitleCues ?? [];
  const episodeId = data?.episodeId ?? null;
  const followPaused = pausedFor !== undefined && pausedFor === id;
  /** Where cues overlap, the one that the link leads to comes first. */
  const cueUnderPlayer = () => {
    const time = player.currentTime * 1000;
    const linked = cues.findIndex(
      (cue) => cue.startMs === Math.round(Number(moment) * 1000) && cueHoldsTime(cue, time),
    );
    return linked >= 0 ? linked : Math.max(0, subtitleCueIndexAtTime(cues, time));
  };
  const activeCueIndex =
    override && override.episodeId === episodeId
      ? override.index
      : currentPlayback
        ? cueUnderPlayer()
        : (data?.activeCueIndex ?? 0);

  const pauseFor = (episode: string | undefined) => {
    pausedNow.current = episode;
    setPausedFor(episode);
  };
  const activate = (index: number) => setOverride({ episodeId, index });
  /** For the learner's work on a line. */
  const takeUp = (index: number) => {
    holdPlace();
    activate(index);
  };
  const scrollToCue = (index: number) =>
    list.current?.scrollToIndex({ index, animated: false, viewPosition: 0.32 });

  // Before the link's own place is shown: it belongs to this screen.
  useEffect(() => {
    if (focused) enterScreen(screen);
  }, [focused, enterScreen, screen]);

  const link = { episodeId: id, active: focused && Boolean(id) && currentPlayback, end };
  const cancelClip = useSourceClip({ ...link, start: moment });
  // After the clip, which stops when its screen closes.
  useEffect(() => () => leaveScreen(screen), [leaveScreen, screen]);

  const selection = useSubtitleSelectionPlayback({
    episodeId,
    focused,
    currentPlayback,
    player,
    followPaused,
    pauseFollow,
    returnToPlayback,
    freezeCue: (cueId) => {
      const index = cues.findIndex((cue) => cue.id === cueId);
      if (index >= 0) takeUp(index);
    },
  });
  const { sessionRef } = selection;

  useLinkedMoment({
    ...link,
    moment,
    visit: (seconds) => {
      manualPlaybackAction();
      visitPlace(seconds);
    },
  });

  function pauseFollow() {
    if (sessionRef.current) sessionRef.current.manualScroll = true;
    pauseFor(id);
  }

  function returnToPlayback() {
    if (cues.length === 0) return;
    const index = cueUnderPlayer();
    pauseFor(undefined);
    activate(index);
    scrollToCue(index);
  }

  function manualPlaybackAction() {
    cancelClip();
    selection.keepFromResuming();
  }

  function manualSeek(seconds: number, cue?: PlaybackCue) {
    manualPlaybackAction();
    seek(seconds, cue);
  }

  function seekCue(requested: number) {
    const index = Math.max(0, Math.min(cues.length - 1, requested));
    const cue = cues[index];
    if (!cue) return;
    pauseFor(undefined);
    if (cue.startMs !== null) manualSeek(cue.startMs / 1000, cue);
    activate(index);
    scrollToCue(index);
  }

  /** To be called as time passes. Where cues overlap, the active one keeps its own time. */
  function followPlayer() {
    const index = cueUnderPlayer();
    if (!data || sessionRef.current || index === activeCueIndex) return;
    const active = cues[activeCueIndex];
    if (active && cueHoldsTime(active, player.currentTime * 1000)) return;
    activate(index);
    if (pausedNow.current === undefined || pausedNow.current !== id) scrollToCue(index);
  }

  return {
    activeCueIndex,
    followPaused,
    holdPlace,
    takeUp,
    pauseFollow,
    returnToPlayback,
    followPlayer,
    seekCue,
    manualPlaybackAction,
    startSelection: selection.start,
    finishSelection: selection.finish,
    seekAndPlay(seconds: number) {
      manualSeek(seconds);
      returnToPlayback();
      player.play();
    },
    playCue(index: number) {
      seekCue(index);
      player.play();
    },
    loopCue(index: number) {
      const staysOrBegins = index === activeCueIndex || !loopCurrentCue;
      seekCue(index);
      // A loop that is on has moved along with the seek.
      if (staysOrBegins) toggleLoop(cues[index]);
      player.play();
    },
    toggleLoop() {
      cancelClip();
      const active = cues[activeCueIndex];
      toggleLoop(active && cueHoldsTime(active, player.currentTime * 1000) ? active : undefined);
    },
  };
}

export type CueFollowingState = ReturnType<typeof useCueFollowing>;
