import { QueryClient, QueryObserver } from "@tanstack/react-query";
import type { EpisodeProgressItem, MediaProgressItem } from "@/progress/media-progress-item";
import { MediaProgressQueue } from "@/progress/media-progress-queue";
import { MediaProgressSync } from "@/progress/media-progress-sync";
import { pendingMatchesProgressVersion } from "@/progress/progress-version";
import { playSimulations, quiet, type SeededRandom, SimulatedDevice } from "@/progress/simulated-device";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import {
  nextProgressVersion,
  progressConflictMessage,
  weighProgress,
} from "../../../local-server/rules/weigh-progress";
import { type PlaybackData, playbackDataFrom } from "../records/playback-record";
import { createFakeMediaPlayer } from "./fake-media-player";
import { openQuestion } from "./place";
import { PlaybackEngine } from "./playback-engine";

const owner = "ann";
const cues = [0, 150, 300, 450].map((start, index) => ({
  id: String(index),
  startMs: start * 1000,
  endMs: (start + 140) * 1000,
  text: "",
  translation: null,
  savedSentenceId: null,
  isSavedSentence: false,
  savedWords: [],
}));

/** A place at the server, and the device that it came from. */
type Save = Pick<EpisodeProgressItem, "positionMs" | "progressCheckpoint"> & {
  updatedAt: string;
  by: Learner;
};

const secondsOf = (save: Pick<Save, "positionMs">) => save.positionMs / 1000;

class Server {
  readonly saves: Save[] = [];

  take(by: Learner, item: EpisodeProgressItem) {
    const last = this.saves.at(-1);
    const verdict = weighProgress(last, item);
    if (verdict === "conflict")
      throw Object.assign(new Error(progressConflictMessage), { data: { code: "CONFLICT" } });
    if (verdict === "repeat" && last) return last;
    if (last && last.by !== by && !by.knows.has(last.updatedAt))
      by.complain(`${secondsOf(last)} of the other device is lost without a word`);
    const save = { ...item, by, updatedAt: nextProgressVersion(last, Date.now()) };
    this.saves.push(save);
    return save;
  }
}

/** What the learner does on one device, and expects of it. */
class Learner {
  /** The versions of the other device whose places were shown or offered here. */
  readonly knows = new Set<string>();
  private readonly device: SimulatedDevice;
  private readonly files = new Map<string, string>();
  private app!: ReturnType<Learner["startApp"]>;
  private screens = 0;
  private screen = "episode";
  /** The place at the server that the copy on this device was saved with. */
  private copy: Save | undefined;
  /** Where the app is to open, should it end now. */
  private kept = 0;
  /** A link's place is shown. */
  private visit:
    | { start: number; end: number; home: number; counts: boolean; offered: Save | undefined }
    | undefined;
  private offered: Save | undefined;
  /** The newest version that the running app has read. */
  private newest = "";
  /** Something has played here since the place was shown: it is the learner's own. */
  private counts = false;
  /** The learner has turned to this place, or works on a line. */
  private isAtWork = false;
  /** Where an episode was opened. */
  private opened = 0;
  private recorded: EpisodeProgressItem | undefined;
  private taken: MediaProgressItem | undefined;

  constructor(
    private readonly name: string,
    private readonly duration: number,
    private readonly server: Server,
    private readonly random: SeededRandom,
    private readonly violations: string[],
  ) {
    this.device = new SimulatedDevice(random);
    this.app = this.startApp();
  }

  complain(text: string) {
    this.violations.push(`${this.name}: ${text}`);
  }

  private expect(what: string, found: unknown, expected: unknown) {
    const [shown, wanted] = [found, expected].map((value) => JSON.stringify(value));
    if (shown !== wanted) this.complain(`${what}: ${shown}, not ${wanted}`);
  }

  private startApp() {
    const { device, server, files, random } = this;
    const { request } = device.startApp();
    const media = createFakeMediaPlayer();
    media.state.duration = this.duration;
    const queryClient = new QueryClient();
    let isActive = true;
    const listeners = new Set<() => void>();
    const appState = {
      isActive: () => isActive,
      subscribe: (listener: () => void) => {
        listeners.add(listener);
        return () => listeners.delete(listener);
      },
    };
    const storage = {
      read: async (key: string) => files.get(key),
      write: async (key: string, text: string) => void files.set(key, text),
    };
    const queue = new MediaProgressQueue(
      storage,
      () => random.uuid(),
      async (_owner, item, updatedAt) => {
        this.taken = item;
        if (this.copy) this.copy = { ...(item as EpisodeProgressItem), updatedAt, by: this };
      },
    );
    const sync = new MediaProgressSync({
      queue,
      queryClient,
      connection: {
        headers: async () => ({ cookie: owner }),
        sessionUserId: async () => owner,
        saveEpisode: async (item, _headers, signal) => {
          const sent = structuredClone(item);
          return request(() => server.take(this, sent), signal);
        },
        saveDocument: async () => undefined,
      },
      isAuthenticated: () => true,
      appState,
    });
    const engine = new PlaybackEngine(media.player, owner, {
      startSession: () => ({ add() {}, flush: async () => {}, stop() {} }),
      recordMediaProgress: (_owner, item, version) => {
        if (!this.counts) this.complain(`${secondsOf(item)} is saved, where the learner has not got to`);
        this.recorded = item;
        // Until the learner has answered, the other device's place stands.
        if (!this.offered) this.kept = secondsOf(item);
        sync.recordMediaProgress(owner, item, version);
      },
      isSaved: (item) => queue.isSaved(item),
      isOwnProgress: (_owner, { episode, resumeProgressUpdatedAt }) =>
        queue.isOwnEpisodeProgress(
          owner,
          "a",
          resumeProgressUpdatedAt ?? "",
          (episode.playbackProgress as Save).progressCheckpoint,
        ),
      appState,
      access: { readUrls: async () => [], isUnavailable: async () => false },
      markUnavailable() {},
    });
    engine.enterScreen(this.screen);
    const open = async (progress: () => Promise<Save | undefined>, videoUrl: string) => {
      const before = await queue.latest(owner, "episode", "a");
      const playbackProgress = await progress();
      const pending = (await queue.latest(owner, "episode", "a")) ?? before;
      const { updatedAt, progressCheckpoint } = playbackProgress ?? {};
      const isPending =
        pending?.kind === "episode" && pendingMatchesProgressVersion(pending, updatedAt, progressCheckpoint);
      const episode = { id: "a", videoUrl, playbackProgress };
      return { ...playbackDataFrom(episode, isPending ? pending : undefined), subtitleCues: cues };
    };
    const online = {
      queryKey: mobileQueryKeys.playback("a", owner),
      queryFn: () => open(() => request(() => server.saves.at(-1)), "https://media.test/a.mp4"),
      retry: false,
    };
    const offline = {
      queryKey: mobileQueryKeys.offlineDownload(owner, "episode", "a"),
      queryFn: () => open(async () => this.copy, "file:///a.mp4"),
      gcTime: 0,
    };
    const record = new QueryObserver<PlaybackData>(queryClient, online);
    let shown: PlaybackData | undefined;
    const unsubscribe = record.subscribe(({ data }) => {
      if (data && data !== shown) this.show(data);
      shown = data;
    });
    const stopSync = sync.start(owner);
    return {
      ...media,
      engine,
      refresh: () => void record.refetch(),
      changeSource: (isCopy: boolean) => record.setOptions(isCopy ? offline : online),
      setActive(active: boolean) {
        isActive = active;
        for (const listener of listeners) listener();
      },
      kill() {
        device.killApp();
        stopSync();
        unsubscribe();
        queryClient.clear();
      },
    };
  }

  private look() {
    const { player, engine } = this.app;
    const { loop, place } = engine.getState();
    const elsewhere = openQuestion(place);
    return { time: player.currentTime, playing: player.playing, elsewhere, loop };
  }

  /** A record of the episode has come. */
  private show(data: PlaybackData) {
    const { engine } = this.app;
    const isOpening = !engine.getState().selection;
    const before = this.look();
    const version = data.resumeProgressUpdatedAt ?? "";
    const save = this.server.saves.find(({ updatedAt }) => updatedAt === version);
    const isNews = save && save.by !== this && version > this.newest;
    const isUnsaved = (this.visit ? this.visit.counts : this.counts) && this.recorded !== this.taken;
    if (version > this.newest) this.newest = version;
    if (isNews) this.kept = this.opened = secondsOf(save);
    engine.selectPlayback(data);
    this.reportPlace();
    const after = this.look();
    if (isOpening) {
      if (Math.abs(after.time - this.kept) > 0.5) this.complain(`opens at ${after.time}, not ${this.kept}`);
      this.opened = after.time;
      this.knows.add(version);
    } else if (!isNews) this.expect("without news", after, before);
    else if (this.visit) {
      this.expect("news during a visit", after, before);
      if (isUnsaved) this.visit.offered = save;
      else {
        this.visit.home = secondsOf(save);
        this.visit.counts = false;
        this.visit.offered = undefined;
        this.knows.add(version);
      }
    } else if (before.playing || this.isAtWork || isUnsaved) {
      this.expect("news for who is busy", after, { ...before, elsewhere: secondsOf(save) });
      this.offered = save;
      this.knows.add(version);
    } else {
      this.expect("news for who is not", [after.time, after.elsewhere], [secondsOf(save), null]);
      this.counts = false;
      this.offered = undefined;
      this.knows.add(version);
    }
  }

  /** Players report the time also while they are paused. */
  private reportPlace() {
    const { player, reportTime } = this.app;
    if (!player.playing) reportTime(player.currentTime);
  }

  private play() {
    const { player, engine } = this.app;
    if (engine.getState().loop) engine.toggleLoop();
    const time = player.currentTime;
    const isOver = this.duration - time < 1 && Math.abs(time - this.opened) < 0.1;
    // The player itself begins anew at its very end.
    if (time >= this.duration) player.currentTime = 0;
    this.isAtWork = false;
    this.hear(player.currentTime);
    player.play();
    this.expect("playing begins at", player.currentTime, isOver || time >= this.duration ? 0 : time);
  }

  private hear(seconds: number) {
    if (this.visit && !isAround(this.visit, seconds)) {
      this.endVisit();
    }
    this.counts ||= !this.visit;
  }

  private listen(seconds: number) {
    const { player, reportTime, becomeReady } = this.app;
    if (!player.playing) this.play();
    for (let second = 0; second < seconds && player.playing; second++) {
      jest.advanceTimersByTime(1000);
      this.proceed();
      const time = Math.min(player.currentTime + 1, this.duration);
      this.hear(time);
      reportTime(time);
      if (time < this.duration) continue;
      becomeReady();
      this.expect("after the end it stands at", player.currentTime, time);
      player.pause();
    }
    this.expectOffer();
  }

  private expectOffer() {
    const { offered } = this;
    this.expect("the question is", this.look().elsewhere, offered ? secondsOf(offered) : null);
    if (offered) this.knows.add(offered.updatedAt);
  }

  private seek(seconds: number) {
    const { engine, player } = this.app;
    if (!this.visit || !isAround(this.visit, seconds)) {
      const goesThere = this.offered && seconds === secondsOf(this.offered);
      if (goesThere) this.counts = false;
      this.isAtWork = !player.playing && !goesThere;
      // A question that came up behind a link's place is still to be seen.
      if (this.visit) this.endVisit();
      else this.offered = undefined;
    }
    engine.seek(seconds);
    this.reportPlace();
    this.expect("a seek leads to", player.currentTime, seconds);
    this.expectOffer();
  }

  private expectKept(seconds = this.app.player.currentTime) {
    if (this.counts && !this.offered) this.expect("the place kept is", this.kept, seconds);
  }

  private stay() {
    const { engine } = this.app;
    this.counts = true;
    this.offered = undefined;
    engine.stayHere();
    this.expectKept();
    this.expectOffer();
  }

  private followLink(start: number) {
    const { engine, player } = this.app;
    this.enter(`link ${++this.screens}`);
    const home = player.currentTime;
    const place = { start, end: start + 5 };
    engine.visitPlace(place.start, place.end);
    this.expectKept(home);
    this.visit = { ...place, home, counts: this.counts, offered: this.offered };
    this.offered = undefined;
    this.counts = false;
    this.reportPlace();
    this.expectOffer();
  }

  private enter(screen: string) {
    this.app.engine.enterScreen(screen);
    if (screen === this.screen) return this.expectOffer();
    this.screen = screen;
    this.isAtWork = false;
    this.comeHome();
  }

  private closeLink() {
    const before = this.look();
    this.app.engine.leaveScreen(this.screen);
    if (!before.playing) return this.comeHome();
    this.expect("while the learner listens on", this.look(), before);
  }

  private endVisit() {
    this.offered = this.visit?.offered;
    this.counts = this.visit?.counts ?? false;
    this.visit = undefined;
  }

  private comeHome() {
    const { visit } = this;
    if (!visit) return;
    this.endVisit();
    this.isAtWork = false;
    const { time, playing } = this.look();
    this.expect("after a link", [time, playing], [visit.home, false]);
    this.reportPlace();
    this.expectOffer();
  }

  /** The learner puts the device away. The system may end the app meanwhile. */
  async leave(isEnded: boolean) {
    const { app } = this;
    app.setActive(false);
    this.expectKept();
    await settled();
    if (!isEnded) {
      app.setActive(true);
      return app.refresh();
    }
    app.kill();
    this.screen = "episode";
    this.visit = this.offered = this.recorded = this.taken = undefined;
    this.counts = this.isAtWork = false;
    this.app = this.startApp();
  }

  /** One of the requests and answers under way gets through, or is lost. */
  proceed() {
    this.device.proceed();
  }

  pause() {
    const { player } = this.app;
    if (!player.playing) return;
    player.pause();
    this.expectKept();
  }

  async act() {
    const { app, random } = this;
    const { player, engine } = app;
    const dice = random.next();
    if (!engine.getState().selection) app.refresh();
    else if (dice < 0.25) this.listen(random.pick([1, 5, 20, 50]));
    else if (dice < 0.45) this.pause();
    else if (dice < 0.53) {
      const back = Math.max(0, player.currentTime - 10);
      this.seek(random.pick([random.below(this.duration), back, this.duration - 0.5]));
    } else if (dice < 0.6) this.followLink(random.below(this.duration));
    else if (dice < 0.65) this.closeLink();
    else if (dice < 0.7) this.enter(random.pick([`page ${++this.screens}`, this.screen]));
    else if (dice < 0.75) {
      engine.holdPlace();
      this.isAtWork = true;
    } else if (dice < 0.8 && this.offered) {
      if (random.chance(0.5)) this.stay();
      else this.seek(secondsOf(this.offered));
    } else if (dice < 0.83 && !player.playing) engine.toggleLoop();
    else if (dice < 0.85) this.copy = this.server.saves.at(-1);
    else if (dice < 0.9) app.changeSource(random.chance(0.3));
    else await this.leave(random.chance(0.3));
  }

  async finish() {
    this.device.isCalm = true;
    for (let round = 0; round < 5; round++) {
      while (this.device.isBusy) {
        this.device.proceed();
        await settled();
      }
      jest.advanceTimersByTime(10_000);
    }
    await this.leave(true);
  }
}

/** Whoever hears a line again, or what stands around it, has not left it. */
const isAround = ({ start, end }: { start: number; end: number }, seconds: number) =>
  seconds >= start - 30 && seconds <= end + 30;

async function settled() {
  jest.advanceTimersByTime(1000);
  await quiet();
}

class PlaybackSimulation {
  readonly violations: string[] = [];
  private readonly devices: [Learner, Learner];

  constructor(private readonly random: SeededRandom) {
    // The apps of the life before.
    jest.clearAllTimers();
    const server = new Server();
    // Each player measures the end in its own way.
    this.devices = [
      new Learner("phone", 600.25, server, random, this.violations),
      new Learner("tablet", 599.75, server, random, this.violations),
    ];
  }

  async step() {
    const { random, devices } = this;
    if (random.chance(0.05)) {
      if (random.chance(0.5)) devices[0].pause();
      devices.reverse();
      await devices[0].leave(false);
    } else if (random.chance(0.2)) await devices[0].act();
    else for (const device of devices) device.proceed();
    await settled();
  }

  async finish() {
    for (const device of this.devices) await device.finish();
  }
}

beforeEach(() => jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] }));
afterEach(() => jest.useRealTimers());

test("no place is lost without a word, and nothing is asked without need", () =>
  playSimulations((random) => new PlaybackSimulation(random)));
