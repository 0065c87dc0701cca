// Not run by the app: for tests, the player with the queue, the cache and a line that delays and loses answers.

import { QueryClient, QueryObserver } from "@tanstack/react-query";
import { createListeners } from "@/platform/listeners";
import type { EpisodeProgressItem, MediaProgressItem } from "@/progress/media-progress-item";
import { MediaProgressQueue } from "@/progress/media-progress-queue";
import { MediaProgressSync } from "@/progress/media-progress-sync";
import { pendingMatchesProgressVersion } from "@/progress/progress-version";
import type { SeededRandom, SimulatedDevice } from "@/progress/simulated-device";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { type PlaybackData, playbackDataFrom } from "../records/playback-record";
import { createFakeMediaPlayer } from "./fake-media-player";
import { PlaybackEngine } from "./playback-engine";

export type Progress = Pick<EpisodeProgressItem, "positionMs" | "progressCheckpoint"> & { updatedAt: string };

const owner = "ann";
const episodeId = "epi_1";

/**
 * Four cues of 140 seconds start 150 seconds apart, which leaves gaps of 10 seconds, such as 140
 * to 150 and 290 to 300.
 */
const subtitleCues = [0, 150, 300, 450].map((start) => ({
  id: String(start),
  startMs: start * 1000,
  endMs: (start + 140) * 1000,
  text: "",
  translation: null,
  savedSentenceId: null,
  isSavedSentence: false,
  savedWords: [],
}));

type SimulatedPlayback = {
  device: SimulatedDevice;
  random: SeededRandom;
  /** Of the media, in seconds. */
  duration: number;
  /** What outlasts the app: the stored queue, and the server's progress as the copy on this device has it. */
  files: { stored: Map<string, string>; copy?: Progress };
  /**
   * Both functions answer at once; the delays and losses come from the request wrapper around
   * them.
   */
  server: { read: () => Progress | undefined; save: (item: EpisodeProgressItem) => Progress };
  /** A record of the episode is there for the player to take. */
  onRecord: (data: PlaybackData) => void;
  onRecorded: (item: EpisodeProgressItem) => void;
  /** The server has the position, and the device knows it. */
  onSaved: (item: MediaProgressItem) => void;
};

/** One run of the app, with the episode's screen open. */
export function startPlayback(options: SimulatedPlayback) {
  const { device, random, files, server } = options;
  const { request } = device.startApp();
  const media = createFakeMediaPlayer();
  media.state.duration = options.duration;
  const queryClient = new QueryClient();
  const { subscribe, notify } = createListeners();
  let isActive = true;
  const appState = { isActive: () => isActive, subscribe };

  // Gives the map in options.files the asynchronous face of a real store. Since the map belongs to
  // the caller, the next run finds what this one wrote.
  const storage = {
    read: async (key: string) => files.stored.get(key),
    write: async (key: string, text: string) => void files.stored.set(key, text),
  };
  const queue = new MediaProgressQueue(storage, () => random.uuid());
  queue.onSaved(async (_owner, item, updatedAt) => {
    // Refreshes an existing copy but never creates one, and does so before the caller's onSaved
    // runs, which can therefore read the new progress.
    if (files.copy && item.kind === "episode") files.copy = { ...item, updatedAt };
    options.onSaved(item);
  });
  const sync = new MediaProgressSync({
    queue,
    queryClient,
    connection: {
      headers: async () => ({ cookie: owner }),
      sessionUserId: async () => owner,
      saveEpisode: (item, _headers, signal) => {
        // Cloned at the moment of sending: server.save may run later, after the queue has changed
        // its item, and must still see what was sent.
        const sent = structuredClone(item);
        return request(() => server.save(sent), signal);
      },
      saveDocument: async () => undefined,
    },
    isAuthenticated: () => true,
    appState,
  });
  const engine = new PlaybackEngine(media.player, owner, {
    startSession: () => ({ add() {}, flush: async () => {}, stop() {} }),
    recordMediaProgress(_owner, item, version) {
      // The caller hears of the position before the queue does, so its own account is up to date
      // when sending begins.
      options.onRecorded(item);
      sync.recordMediaProgress(owner, item, version);
    },
    isSaved: (item) => queue.isSaved(item),
    // The version and checkpoint of the record are put to the queue, which knows which saves came
    // from this device.
    isOwnProgress: (_owner, { episode, resumeProgressUpdatedAt: version }) => {
      const { progressCheckpoint } = episode.playbackProgress as Progress;
      return queue.isOwnEpisodeProgress(owner, episodeId, version ?? "", progressCheckpoint);
    },
    appState,
    access: { readUrls: async () => [], isUnavailable: async () => false },
    markUnavailable() {},
  });

  // Follows the steps of loadPlaybackData: the queue is read before and after the progress, so a
  // position that is sent in between is not lost from view. The online and the downloaded record
  // differ just in the address and in how the progress is read.
  const open = async (videoUrl: string, read: () => Promise<Progress | undefined>) => {
    const before = await queue.latest(owner, "episode", episodeId);
    const progress = await read();
    const pending = (await queue.latest(owner, "episode", episodeId)) ?? before;
    const continuesHere =
      pending?.kind === "episode" &&
      pendingMatchesProgressVersion(pending, progress?.updatedAt, progress?.progressCheckpoint);
    const episode = { id: episodeId, videoUrl, playbackProgress: progress };
    return { ...playbackDataFrom(episode, continuesHere ? pending : undefined), subtitleCues };
  };
  const online = {
    queryKey: mobileQueryKeys.playback(episodeId, owner),
    queryFn: () => open("https://media.test/a.mp4", () => request(server.read)),
    retry: false,
  };
  const onDevice = {
    queryKey: mobileQueryKeys.offlineDownload(owner, "episode", episodeId),
    // Reads the copy without the request wrapper, so this source is neither delayed nor lost.
    queryFn: () => open("file:///a.mp4", async () => files.copy),
    gcTime: 0,
  };
  const record = new QueryObserver<PlaybackData>(queryClient, online);
  let shown: PlaybackData | undefined;
  const closeScreen = record.subscribe(({ data }) => {
    // The observer also reports changes of fetch state, which carry the same data object and are
    // skipped here. While a new source is loading, data is undefined and resets shown, so going
    // back to a cached record hands it over again.
    if (data && data !== shown) options.onRecord(data);
    shown = data;
  });
  const stopSync = sync.start(owner);

  return {
    ...media,
    engine,
    refresh: () => void record.refetch(),
    // The two sources have different query keys, so this moves the observer to another cache entry
    // and leaves the online one in place.
    changeSource: (isCopy: boolean) => record.setOptions(isCopy ? onDevice : online),
    setActive(active: boolean) {
      // Set before notifying, because listeners ask isActive for the new state.
      isActive = active;
      notify();
    },
    // Ends the run without a word to the engine, so it gets no call to save a last position. What
    // carries over to the next run is in options.files and on the caller's server.
    kill() {
      device.killApp();
      stopSync();
      closeScreen();
      queryClient.clear();
    },
  };
}
