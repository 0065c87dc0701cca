import { useQueryClient } from "@tanstack/react-query";
import { createContext, type ReactNode, use, useEffect, useLayoutEffect, useState } from "react";
import { asRecord } from "@/model/record-fields";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { createMediaPlayer } from "@/platform/media-player";
import type { MediaPlayer } from "@/platform/media-player-contract";
import { useStore } from "@/platform/use-store";
import {
  isOwnEpisodeProgress,
  isProgressSaved,
  recordMediaProgress,
  useMediaProgressSync,
} from "@/progress/progress-queue-instance";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { readEpisodeUrls } from "@/server/storage/episode-urls";
import { learningActivityManager } from "@/study/activity/learning-activity-instance";
import type { PlaybackData } from "../records/playback-record";
import { openQuestion } from "./place";
import { PlaybackEngine, type PlaybackState } from "./playback-engine";
import { isPlaybackEpisodeUnavailable, markPlaybackUnavailable } from "./queries";

export type PlaybackContext = {
  /** The selected episode, if it was selected under the current account. */
  playback: PlaybackData | null;
  player: MediaPlayer;
  playbackRate: number;
  loopCurrentCue: boolean;
  /** Where another device has got to, in seconds, while the learner is asked where to go on. */
  elsewhere: number | null;
} & Pick<PlaybackState, "mediaFailed"> &
  Pick<
    PlaybackEngine,
    | "selectPlayback"
    | "releasePlayback"
    | "changePlaybackRate"
    | "toggleLoop"
    | "seek"
    | "holdPlace"
    | "visitPlace"
    | "enterScreen"
    | "leaveScreen"
    | "retryMedia"
    | "stayHere"
  >;

const Context = createContext<PlaybackContext | null>(null);

export function usePlayback() {
  const context = use(Context);
  if (!context) throw new Error("usePlayback requires PlaybackProvider");
  return context;
}

/** Owns the app's one player, which goes on while screens come and go. */
export function PlaybackProvider({ children }: { children: ReactNode }) {
  const ownerId = useContentOwnerId();
  const queryClient = useQueryClient();
  const [engine] = useState(
    () =>
      new PlaybackEngine(createMediaPlayer(), ownerId, {
        startSession: (owner) => learningActivityManager.startSession(owner),
        recordMediaProgress,
        isSaved: isProgressSaved,
        isOwnProgress: (owner, { episodeId, episode, resumeProgressUpdatedAt: version }) => {
          const { progressCheckpoint } = asRecord(episode.playbackProgress);
          return Boolean(
            episodeId && version && isOwnEpisodeProgress(owner, episodeId, version, progressCheckpoint),
          );
        },
        appState: { isActive: isAppActive, subscribe: subscribeAppActive },
        access: {
          readUrls: (id, signal) => readEpisodeUrls(id, ["video", "audio", "download"], signal),
          isUnavailable: isPlaybackEpisodeUnavailable,
        },
        markUnavailable: (episodeId, owner) => void markPlaybackUnavailable(queryClient, episodeId, owner),
      }),
  );
  useMediaProgressSync(ownerId);
  // What was read or heard without a network marks its day also if no other text or episode is opened.
  // On the way out player and reader send their own.
  useEffect(() => {
    if (!ownerId) return;
    const send = () => void learningActivityManager.flushAll(ownerId).catch(() => {});
    send();
    return subscribeAppActive((active) => active && send());
  }, [ownerId]);
  // Before the screens' own effects, which may select an episode for the new owner.
  useLayoutEffect(() => engine.setOwner(ownerId), [engine, ownerId]);
  useEffect(() => () => engine.dispose(), [engine]);

  const { selection, playbackRate, loop, mediaFailed, place } = useStore(engine);
  const { player, selectPlayback, releasePlayback, changePlaybackRate, toggleLoop, seek } = engine;
  const { holdPlace, visitPlace, enterScreen, leaveScreen, retryMedia, stayHere } = engine;
  const context: PlaybackContext = {
    playback: selection && selection.ownerId === ownerId ? selection.data : null,
    player,
    playbackRate,
    loopCurrentCue: loop !== null,
    mediaFailed,
    elsewhere: openQuestion(place),
    selectPlayback,
    releasePlayback,
    changePlaybackRate,
    toggleLoop,
    seek,
    holdPlace,
    visitPlace,
    enterScreen,
    leaveScreen,
    retryMedia,
    stayHere,
  };
  return <Context value={context}>{children}</Context>;
}
