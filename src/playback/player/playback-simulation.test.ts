/*
 * Plays random lives of one learner with two devices that share an in-memory server, and gathers
 * the broken expectations as texts in one list. Each `DeviceInHand` drives the engine that
 * `startPlayback` returns and keeps a small model beside it: the learner's place, a link's visit,
 * an open question. After an action it compares the engine's state with that model. The server
 * adds the check across devices: a save may replace the other device's place only if that place
 * was shown or offered first. A life runs in steps and ends with `finish`, which lets outstanding
 * requests through.
 */
import type { EpisodeProgressItem, MediaProgressItem } from "@/progress/media-progress-item";
import { playSimulations, quiet, type SeededRandom, SimulatedDevice } from "@/progress/simulated-device";
import {
  nextProgressVersion,
  progressConflictMessage,
  weighProgress,
} from "../../../local-server/rules/weigh-progress";
import type { PlaybackData } from "../records/playback-record";
import { isAround, openQuestion } from "./place";
import { type Progress, startPlayback } from "./simulated-playback";

/** A place at the server, and the device that it came from. */
type Save = Progress & { by: DeviceInHand };

/**
 * Progress is stored in milliseconds while the player counts in seconds: 2500 becomes 2.5.
 */
const secondsOf = ({ positionMs }: { positionMs: number }) => positionMs / 1000;

class Server {
  readonly saves: Save[] = [];

  /**
   * A conflict is thrown before the check for a lost place, since nothing is overwritten then. A
   * repeat returns the stored save itself and adds none, so the version stays as it was.
   */
  save(by: DeviceInHand, item: EpisodeProgressItem) {
    const last = this.saves.at(-1);
    const verdict = weighProgress(last, item);
    if (verdict === "conflict")
      throw Object.assign(new Error(progressConflictMessage), { data: { code: "CONFLICT" } });
    if (verdict === "repeat" && last) return last;
    // `last` is compared by identity. It is in `told` once this device has opened at it, moved to
    // it or visibly asked about it.
    if (last && last.by !== by && !by.told.has(last))
      by.complain(`${secondsOf(last)} of the other device is lost without a word`);
    const save = { ...item, by, updatedAt: nextProgressVersion(last, Date.now()) };
    this.saves.push(save);
    return save;
  }
}

/** What a learner does on one device, and what they expect of it. */
class DeviceInHand {
  /** The places of the other device that were shown or offered here. */
  readonly told = new Set<Save>();
  /**
   * Device and files outlive the app: `putAway` may kill the app, and the next one starts on the
   * same stored data.
   */
  private readonly device: SimulatedDevice;
  private readonly files: { stored: Map<string, string>; copy?: Progress } = { stored: new Map() };
  private app;
  private screen = "page 0";
  private screens = 0;

  /** The learner's place: whether something has played there, and another one that they are asked about. */
  private isReached = false;
  private offered: Save | undefined;
  /** The learner has turned to this place, or works on a line. */
  private isAtWork = false;
  /** A link shows its own place. */
  private visit: { start: number; end: number; home: number } | undefined;

  /** Where the app opens, should it end now. */
  private kept = 0;
  /** Where the episode was opened, or another device has got to. */
  private openedAt = 0;
  /** The newest version that this device has read. */
  private newest = "";
  /**
   * Compared by identity with `lastSaved`: as long as the two differ, the newest recorded place
   * has not been confirmed by the server.
   */
  private lastRecorded: MediaProgressItem | undefined;
  private lastSaved: MediaProgressItem | undefined;

  constructor(
    private readonly name: string,
    private readonly duration: number,
    private readonly server: Server,
    private readonly random: SeededRandom,
    private readonly violations: string[],
  ) {
    this.device = new SimulatedDevice(random);
    // Comes after the device is set, because `startApp` hands it on.
    this.app = this.startApp();
  }

  private startApp() {
    const { device, files, random, duration, server } = this;
    const app = startPlayback({
      device,
      files,
      random,
      duration,
      server: { read: () => server.saves.at(-1), save: (item) => server.save(this, item) },
      // `takeRecord` passes the data to the engine itself, so that it can look at the state both
      // before and after.
      onRecord: (data) => this.takeRecord(data),
      onRecorded: (item) => {
        if (!this.isReached || this.visit)
          this.complain(`${secondsOf(item)} is saved, but was only looked at`);
        this.lastRecorded = item;
        // Until the learner has answered, the other device's place stands.
        if (!this.offered) this.kept = secondsOf(item);
      },
      onSaved: (item) => {
        this.lastSaved = item;
      },
    });
    app.engine.enterScreen(this.screen);
    return app;
  }

  complain(text: string) {
    this.violations.push(`${this.name}: ${text}`);
  }

  /**
   * Compares as JSON, so the order of keys counts. Expected objects are therefore spread from an
   * earlier `look`, which keeps its order when single values are replaced.
   */
  private expect(what: string, found: unknown, expected: unknown) {
    const [is, should] = [found, expected].map((value) => JSON.stringify(value));
    if (is !== should) this.complain(`${what} ${is}, not ${should}`);
  }

  private look() {
    const { player, engine } = this.app;
    const { loop, place } = engine.getState();
    return { time: player.currentTime, playing: player.playing, asked: openQuestion(place), loop };
  }

  /**
   * During a visit the question must stay hidden, even if one is waiting. The save counts as told
   * only when the question is due on the screen.
   */
  private expectQuestion() {
    const offered = this.visit ? undefined : this.offered;
    this.expect("the question is about", this.look().asked, offered ? secondsOf(offered) : null);
    if (offered) this.told.add(offered);
  }

  /**
   * Checks nothing when the place was merely looked at, belongs to a link or is in question, for
   * then `kept` need not follow the player.
   */
  private expectKept(seconds = this.app.player.currentTime) {
    if (this.isReached && !this.visit && !this.offered) this.expect("kept is", this.kept, seconds);
  }

  /** Players report the time also while they are paused. */
  private reportPlace() {
    const { player, reportTime } = this.app;
    if (!player.playing) reportTime(player.currentTime);
  }

  /**
   * Foretells the engine's choice from the state before `selectPlayback`: open at the kept place,
   * ask a busy learner, or move silently. The call changes that state, so the questions of who is
   * busy and what is unsaved are settled first.
   */
  private takeRecord(data: PlaybackData) {
    const { engine } = this.app;
    const isOpening = engine.getState().selection === null;
    const before = this.look();
    const version = data.resumeProgressUpdatedAt ?? "";
    const save = this.server.saves.find(({ updatedAt }) => updatedAt === version);
    // News is a save by the other device with a later version than this one has read. An old copy
    // on the device fails the second test and must change nothing.
    const news = save?.by !== this && version > this.newest ? save : undefined;
    if (version > this.newest) this.newest = version;
    if (news) this.kept = this.openedAt = secondsOf(news);

    const isBusy = !this.visit && (before.playing || this.isAtWork);
    const isUnsaved = this.isReached && this.lastRecorded !== this.lastSaved;
    engine.selectPlayback(data);
    this.reportPlace();
    const { time, loop } = this.look();
    if (isOpening) {
      // The two media lengths, 600.25 and 599.75, differ by half a second, so a place at the end
      // of one may lie that far past the other. Exactly 0.5 still passes.
      if (Math.abs(time - this.kept) > 0.5) this.complain(`opens at ${time}, not ${this.kept}`);
      this.openedAt = time;
    } else if (news && (isBusy || isUnsaved)) {
      this.offered = news;
      // The question is left out on both sides here, since `expectQuestion` checks it next.
      this.expect("a busy learner is at", { ...this.look(), asked: null }, { ...before, asked: null });
      return this.expectQuestion();
    } else if (news) {
      this.isReached = this.isAtWork = false;
      this.offered = undefined;
      // While a link is shown the player stays there; the news moves only the place to which the
      // learner will return.
      if (this.visit) this.visit.home = secondsOf(news);
      const place = this.visit ? before.time : secondsOf(news);
      this.expect("a device that only stands there shows", this.look(), {
        ...before,
        time: place,
        asked: null,
        loop,
      });
    } else this.expect("without news it shows", this.look(), before);
    // The busy case has returned before this, because a question hidden behind a link's place has
    // not been told yet.
    if (save && (isOpening || news)) this.told.add(save);
  }

  /** What plays is the learner's place, unless it is still what a link shows. */
  private reach(seconds: number) {
    if (this.visit && isAround(this.visit, seconds)) return;
    this.visit = undefined;
    this.isReached = true;
  }

  private play() {
    const { player, engine } = this.app;
    // A loop would draw the player back, while `listen` counts on time going forward.
    if (engine.getState().loop) engine.toggleLoop();
    const time = player.currentTime;
    // With 599.75 seconds of media opened at 599.5, a quarter of a second is left and playing
    // starts at 0. Had the learner opened at 100 and then sought 599.5, it would start there.
    const isFinished = this.duration - time < 1 && Math.abs(time - this.openedAt) < 0.1;
    const isAtEnd = time >= this.duration;
    // There the player itself begins anew.
    if (isAtEnd) player.currentTime = 0;
    this.isAtWork = false;
    // The model moves before the player does: a place recorded during `play` must already find
    // `isReached` set.
    this.reach(player.currentTime);
    player.play();
    this.expect("playing begins at", player.currentTime, isFinished || isAtEnd ? 0 : time);
  }

  private listen(seconds: number) {
    const { player, reportTime, becomeReady } = this.app;
    if (!player.playing) this.play();
    for (let second = 0; second < seconds && player.playing; second++) {
      jest.advanceTimersByTime(1000);
      this.proceed();
      // The last step is cut short: from 599.5 the tablet goes to 599.75, not 600.5.
      const time = Math.min(player.currentTime + 1, this.duration);
      this.reach(time);
      reportTime(time);
      if (time < this.duration) continue;
      // Android tells the new status first.
      becomeReady();
      // Becoming ready at the end must not send the player back to the start; that is for the next
      // time playing begins.
      this.expect("after the end it stands at", player.currentTime, time);
      this.pause();
    }
    this.expectQuestion();
  }

  pause() {
    if (!this.app.player.playing) return;
    this.app.player.pause();
    this.expectKept();
  }

  private seek(seconds: number) {
    const { engine, player } = this.app;
    const { visit, offered } = this;
    if (!visit || !isAround(visit, seconds)) {
      // Seeking to exactly the offered second accepts the other device's place. It then counts as
      // not yet reached here, so nothing may be saved until something plays.
      const goesThere = !visit && offered !== undefined && seconds === secondsOf(offered);
      if (goesThere) this.isReached = false;
      this.isAtWork = !player.playing && !goesThere;
      // A question that came up behind a link's place is still to be seen.
      if (!visit) this.offered = undefined;
      this.visit = undefined;
    }
    engine.seek(seconds);
    this.reportPlace();
    this.expect("a seek leads to", player.currentTime, seconds);
    this.expectQuestion();
  }

  private stay() {
    // Both fields are set before `stayHere`, which saves the place: `onRecorded` would otherwise
    // complain, or leave `kept` unchanged because of the open question.
    this.isReached = true;
    this.offered = undefined;
    this.app.engine.stayHere();
    this.expectKept();
    this.expectQuestion();
  }

  private followLink(start: number) {
    const { engine, player } = this.app;
    this.enter(`page ${++this.screens}`);
    // Read after `enter`, which ends an earlier visit, so that home is the learner's own place and
    // not another link's.
    const home = player.currentTime;
    engine.visitPlace(start, start + 5);
    // Has to run before `visit` is set, as it checks nothing during a visit. The place left behind
    // must have been recorded by now.
    this.expectKept(home);
    this.visit = { start, end: start + 5, home };
    this.reportPlace();
    this.expectQuestion();
  }

  private enter(screen: string) {
    this.app.engine.enterScreen(screen);
    if (screen === this.screen) return;
    this.screen = screen;
    this.isAtWork = false;
    this.comeHome();
  }

  private closeScreen() {
    const before = this.look();
    this.app.engine.leaveScreen(this.screen);
    if (before.playing) this.expect("who listens on hears", this.look(), before);
    else this.comeHome();
  }

  private comeHome() {
    const { visit } = this;
    if (!visit) return;
    this.visit = undefined;
    this.isAtWork = false;
    const { time, playing } = this.look();
    this.expect("after a link it stands at", [time, playing], [visit.home, false]);
    this.reportPlace();
    this.expectQuestion();
  }

  /** The learner puts the device away and takes it up again. The system may have ended the app meanwhile. */
  async putAway(isEnded: boolean) {
    this.app.setActive(false);
    this.expectKept();
    await settled();
    if (isEnded) {
      this.app.kill();
      this.visit = this.offered = this.lastRecorded = undefined;
      // `kept` and `newest` are not reset: the new app has to open where the old one left off.
      this.isReached = this.isAtWork = false;
      this.app = this.startApp();
    } else {
      this.app.setActive(true);
      this.app.refresh();
    }
  }

  /** One of the requests and answers under way gets through, or is lost. */
  proceed() {
    this.device.proceed();
  }

  async act() {
    const { app, random, offered } = this;
    const { player, engine } = app;
    // One throw is compared with rising limits, so the differences are the odds: pausing has 0.45
    // - 0.25 = 0.2. A throw of 0.76 while playing skips the loop and falls through to the next
    // branch.
    const dice = random.next();
    if (!engine.getState().selection) app.refresh();
    else if (offered && !this.visit && random.chance(0.3)) {
      if (random.chance(0.5)) this.stay();
      else this.seek(secondsOf(offered));
    } else if (dice < 0.25) this.listen(random.pick([1, 5, 20, 50]));
    else if (dice < 0.45) this.pause();
    else if (dice < 0.53) {
      const back = Math.max(0, player.currentTime - 10);
      // Half a second before the end lies within the last second, where playing may begin anew.
      this.seek(random.pick([random.below(this.duration), back, this.duration - 0.5]));
    } else if (dice < 0.6) this.followLink(random.below(this.duration));
    else if (dice < 0.65) this.closeScreen();
    else if (dice < 0.7) this.enter(random.pick([`page ${++this.screens}`, this.screen]));
    else if (dice < 0.75) {
      engine.holdPlace();
      this.isAtWork = true;
    } else if (dice < 0.78 && !player.playing) engine.toggleLoop();
    else if (dice < 0.8) this.files.copy = this.server.saves.at(-1);
    else if (dice < 0.85) app.changeSource(random.chance(0.3));
    else await this.putAway(random.chance(0.3));
  }

  /** In calm weather all that waits arrives, and the app opens where it is to. */
  async finish() {
    this.device.isCalm = true;
    // The middle round ends the app, so the place is checked once more after a fresh start.
    for (const isEnded of [false, true, false]) {
      await this.putAway(isEnded);
      while (this.device.isBusy) {
        this.proceed();
        await settled();
      }
    }
  }
}

async function settled() {
  // Timers run first, then the promises that they set off get their turn.
  jest.advanceTimersByTime(1000);
  await quiet();
}

class PlaybackSimulation {
  readonly violations: string[] = [];
  /**
   * The first is the device in hand; reversing the pair hands the learner the other one.
   */
  private readonly devices: [DeviceInHand, DeviceInHand];

  constructor(private readonly random: SeededRandom) {
    // Those of the life before.
    jest.clearAllTimers();
    const server = new Server();
    // Each device measures the end of the media in its own way.
    this.devices = [
      new DeviceInHand("phone", 600.25, server, random, this.violations),
      new DeviceInHand("tablet", 599.75, server, random, this.violations),
    ];
  }

  /** Some moments of a life that is long enough for the rare ones. */
  async step() {
    for (let moment = 0; moment < 5; moment++) await this.pass();
  }

  private async pass() {
    const { random, devices } = this;
    if (random.chance(0.05)) {
      // Otherwise the device laid aside may go on playing while the other one is used.
      if (random.chance(0.5)) devices[0].pause();
      devices.reverse();
      await devices[0].putAway(false);
    } else if (random.chance(0.2)) await devices[0].act();
    else for (const device of devices) device.proceed();
    await settled();
  }

  async finish() {
    for (const device of this.devices) await device.finish();
  }
}

// These three stay real, so that waiting for promises does not hang on the faked clock.
beforeEach(() => jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] }));
afterEach(() => jest.useRealTimers());

test("no place is lost without a word, and nothing is asked without need, whatever happens on two devices", () =>
  playSimulations((random) => new PlaybackSimulation(random)));
