/*
 * Drives the speech object from press to release against a fake device, server and set of
 * services. The tests press actions, feed in server events with receive and recorded sound with
 * device.hear, then compare two things: the state shown by capture and the list of effects
 * returned by news. Each reading of news covers what happened since the one before, so the order
 * of presses, events and readings matters. Time moves only by hand, which lets the limits of
 * seconds and minutes be reached at once.
 */
import { createFakeVoice, settle } from "./fake-voice";

type Voice = ReturnType<typeof createFakeVoice>;

const ready = { type: "ready", id: "voice" } as const;
const said = (turnId: string, text: string, final = true) =>
  ({ type: "transcript", turnId, text, final }) as const;
const began = (turnId: string) => ({ type: "speech-started", turnId }) as const;
const speaks = (runId: string) => ({ type: "audio-start", runId }) as const;
const answered = (runId: string) => ({ type: "turn-end", runId, status: "completed" }) as const;
/**
 * Gives an ArrayBuffer, since that is how VoiceLine tells sound from JSON text. Frames for
 * device.hear need an even number of bytes, as VoiceInputWindow refuses odd or empty ones.
 */
const sound = (...bytes: number[]) => new Uint8Array(bytes).buffer;

/** How everything is let go of. */
const released = ["line closed", "audio closed", "session closed", "credits"];

// The real setImmediate and queueMicrotask stay in place so that promises can still be waited for
// while the timeouts stand still.
beforeEach(() => jest.useFakeTimers({ doNotFake: ["setImmediate", "queueMicrotask"] }));
afterEach(() => jest.useRealTimers());

/**
 * Brings a dictation or call to "listening". The last reading of news throws away the entries of
 * the opening, so a test sees only what it causes itself.
 */
async function begin(
  action: "startDictation" | "startCall",
  voice = createFakeVoice({ chat: createChat() }),
) {
  voice.speech.actions[action]();
  await settle();
  await voice.receive(ready);
  await voice.news();
  return voice;
}

/**
 * Holds just the members that VoiceCapture calls; the cast covers the rest. A call without a
 * voiceContext result would fail before its session is created.
 */
const createChat = () =>
  ({
    voiceContext: () => ({ context: { type: "general" } }),
    acceptVoiceSession: () => {},
    acceptVoiceMessage: async () => {},
    refresh: async () => {},
    stop: async () => {},
  }) as unknown as NonNullable<Voice["inputs"]["chat"]>;

test("a dictation is written down turn by turn, and given back when it is finished", async () => {
  const voice = createFakeVoice();
  const { actions } = voice.speech;
  actions.startDictation();
  // Checked without waiting: start reaches slot.take before its first await, so the press shows
  // immediately.
  expect(voice.capture()).toEqual({ mode: "dictation", phase: "connecting", text: "" });
  expect(await voice.news()).toEqual(["microphone on", "line opened"]);
  // The line is not open yet, so the sound is dropped.
  voice.device.hear(sound(0, 0));
  await voice.receive(ready, began("1"), said("1", "One", false), said("1", "One."), began("2"));
  voice.device.hear(sound(0, 0, 0, 0));
  // The acknowledged total may not exceed what was sent, and 4 is exactly the one frame above.
  // Turn 2 ends up empty and must not leave a blank line between the texts of turns 1 and 3.
  await voice.receive({ type: "input-ack", bytes: 4 }, said("2", ""), began("3"), said("3", "Th", false));
  expect(voice.capture()).toMatchObject({ phase: "listening", text: "One.\nTh" });

  actions.finishDictation();
  // A "ready" that arrives after the press must not bring back "listening", but the last words of
  // turn 3 still replace "Th".
  await voice.receive(ready, said("3", "Three."));
  expect(voice.capture()?.phase).toBe("finishing");
  await voice.receive({ type: "ended" });
  expect(voice.capture()).toBeUndefined();
  // The microphone is off before "finish" is said, so no sound follows that command. The draft is
  // written before the release begins.
  expect(await voice.news()).toEqual([
    "send 4",
    "microphone off",
    "say finish",
    "append One.\nThree.",
    ...released,
  ]);
});

// Each row gives a way to end the dictation and the messages expected to be reported. The first
// three go through slot.silence and report nothing; the others go through slot.fail.
test.each<[string, (voice: Voice) => unknown, string[]]>([
  ["the learner cancels", ({ speech }) => speech.actions.cancelDictation(), []],
  ["another conversation is opened", ({ speech }) => speech.leave(), []],
  ["a reply is being written", ({ speech }) => speech.makeWay(), []],
  ["the server refuses", ({ receive }) => receive({ type: "error", message: "No credits" }), ["No credits"]],
  ["the server sends sound", ({ receive }) => receive(sound(0, 0)), ["Invalid voice response"]],
  ["the microphone is taken away", ({ device }) => device.fail(new Error("Gone")), ["Gone"]],
  [
    "the line does not follow",
    ({ device }) => {
      // The first two frames fill the window exactly, as 32,000 + 32,000 = 64,000 is still
      // allowed. The third would make 96,000 unconfirmed bytes, so it throws and ends the
      // dictation.
      for (let second = 0; second < 3; second++) device.hear(new ArrayBuffer(32_000));
    },
    ["Voice connection is too slow"],
  ],
  [
    "the server never ends it",
    async ({ speech }) => {
      speech.actions.finishDictation();
      // finish sets its 20-second wait only after the microphone has stopped. Without this pause
      // the clock would move before that timer exists.
      await settle();
      jest.advanceTimersByTime(20_000);
    },
    ["Voice connection timed out"],
  ],
  [
    "half an hour has passed",
    () => jest.advanceTimersByTime(1_800_000),
    ["Voice session time limit reached"],
  ],
])("a dictation lets go of everything and writes nothing when %s", async (_, happen, reports) => {
  const voice = await begin("startDictation");
  // Even a final transcript is dropped here: only the server's "ended" event hands text to the
  // draft.
  await voice.receive(said("1", "Lost"));
  await happen(voice);
  expect(voice.capture()).toBeUndefined();
  voice.device.hear(sound(0, 0));
  // The filter removes the steps that some rows cause on their way. The 2-byte frame heard after
  // the end would appear as "send 2", which the filter lets through, so a late frame would fail
  // the test.
  const news = (await voice.news()).filter(
    (entry) => !/^(send 32000|microphone off|say finish)$/.test(entry),
  );
  expect(news).toEqual([...reports.map((message) => `report ${message}`), ...released]);
});

test("a learner who leaves while the microphone or the server is asked costs nothing", async () => {
  const voice = createFakeVoice();
  let allow = () => {};
  voice.device.open = () => new Promise<void>((resolve) => (allow = resolve));
  voice.speech.actions.startDictation();
  await settle();
  // The system's question hides the app on some phones.
  voice.speech.leaveApp();
  // leaveApp does nothing while the microphone is being opened, so the dictation is still there.
  expect(voice.capture()?.phase).toBe("connecting");
  voice.speech.actions.cancelDictation();
  allow();
  expect(await voice.news()).not.toContain("line opened");

  voice.speech.actions.startDictation();
  await settle();
  // Allowed, and left for another app.
  voice.services.isHidden = () => true;
  // Whether the app is hidden is asked once the microphone is open, so isHidden has to change
  // before this. No session exists yet, hence no "session closed" below.
  allow();
  expect(await voice.news()).toEqual(["microphone on", "audio closed", "credits"]);
  voice.services.isHidden = () => false;

  let answer = (_session: { id: string; ticket: string }) => {};
  voice.device.open = async () => {};
  voice.services.createSession = () => new Promise((resolve) => (answer = resolve));
  voice.speech.actions.startDictation();
  await settle();
  voice.speech.actions.cancelDictation();
  // The release ran before the session's id was known and could not close it. start notices that
  // it is no longer current and closes the session itself, without opening a line.
  answer({ id: "late", ticket: "" });
  expect(await voice.news()).toEqual(["microphone on", "audio closed", "session closed", "credits"]);
});

test("a call plays the reply to the latest question only, and listens again once it has been heard", async () => {
  const voice = await begin("startCall");
  let drained = () => {};
  voice.device.drain = () => new Promise<void>((resolve) => (drained = resolve));
  // Turn 1 is the current one, so the transcript of turn 0 is ignored.
  await voice.receive(began("1"), said("0", "Old"), said("1", "Hello?"));
  expect(voice.capture()).toMatchObject({ phase: "thinking", text: "Hello?" });
  // Sound is played only between "audio-start" and the "audio-end" of the same run: 1 comes too
  // early, 3 too late, and just 2 is heard.
  await voice.receive(sound(1), speaks("a"), sound(2), { type: "audio-end", runId: "a" }, sound(3));
  await voice.receive(answered("a"));
  // The turn has ended for the server, but the phase waits for drain, which is held back here
  // until drained is called.
  expect(voice.capture()?.phase).toBe("speaking");
  drained();
  await settle();
  expect(voice.capture()?.phase).toBe("listening");

  await voice.receive(began("2"), said("2", "And?"), speaks("b"), sound(4), answered("b"));
  voice.speech.actions.interruptCall();
  await voice.receive(sound(5), began("3"), said("3", "No."));
  // The end of turn 2 remembered its turn and version. The interruption and turn 3 have changed
  // both, so this late drain must not replace "thinking" with "listening".
  drained();
  await settle();
  expect(voice.capture()?.phase).toBe("thinking");
  expect(await voice.news()).toEqual([
    "play 2",
    "credits",
    "silence",
    "play 4",
    "credits",
    "silence",
    "say interrupt",
  ]);

  // Unlike in a dictation, an error event does not end a call.
  await voice.receive({ type: "error", message: "Try again" });
  expect(voice.capture()?.phase).toBe("listening");
  voice.speech.makeWay();
  expect(voice.capture()).toBeDefined();
});

test("whoever hangs up in the middle of an answer finds it in the conversation", async () => {
  const chat = createChat();
  const refresh = jest.spyOn(chat, "refresh");
  const voice = await begin("startCall", createFakeVoice({ chat }));
  const message = { id: "question", role: "user" as const, parts: [] };
  await voice.receive(began("1"), said("1", "Hello?"), { type: "message", message }, speaks("a"));
  voice.speech.actions.endCall();
  await settle();
  // No "turn-end" arrived, so this one refresh comes from the release, which looks for the reply
  // because the last message was the user's.
  expect(refresh).toHaveBeenCalledTimes(1);
});

/** A call whose line breaks in the middle of an answer. */
async function loseNetwork() {
  const offline = new Error("Network request failed");
  const chat = createChat();
  const refresh = jest.spyOn(chat, "refresh").mockRejectedValue(offline);
  const voice = await begin("startCall", createFakeVoice({ chat }));
  // This failed release is what gets reported last, and the same error is what can be withdrawn
  // once the reply has been fetched.
  voice.services.closeSession = () => Promise.reject(offline);
  await voice.receive({ type: "message", message: { id: "question", role: "user", parts: [] } });
  voice.device.fail(new Error("Gone"));
  expect((await voice.news()).at(-1)).toBe("report Network request failed");
  return { voice, refresh };
}

/**
 * Goes second by second because each five-second wait is set only after the previous refresh has
 * failed. One large jump would fire just the first of them.
 */
async function pass(seconds: number) {
  for (let second = 0; second < seconds; second++) {
    jest.advanceTimersByTime(1000);
    await settle();
  }
}

test("an answer that the network keeps away comes with the network, and what was said about that goes", async () => {
  const { voice, refresh } = await loseNetwork();
  await pass(30);
  // The repeated attempts fail quietly.
  expect(await voice.news()).toEqual([]);
  refresh.mockResolvedValue(undefined);
  await pass(30);
  expect(await voice.news()).toEqual(["withdraw Network request failed"]);
});

// After a minute the attempt made at 60,000 ms is the last. A failure that is not the network's
// ends the search at once, and so does a new capture found after a wait.
test.each<[string, (lost: Awaited<ReturnType<typeof loseNetwork>>) => unknown]>([
  ["a minute has passed", () => pass(60)],
  ["the server refuses it", ({ refresh }) => refresh.mockRejectedValue(new Error("Gone"))],
  ["the learner speaks again", ({ voice }) => voice.speech.actions.startDictation()],
])("an answer that the network keeps away is given up once %s", async (_, happen) => {
  const lost = await loseNetwork();
  await happen(lost);
  // Lets the wait already running come to its end, since its attempt may still call refresh; only
  // calls after that count.
  await pass(5);
  lost.refresh.mockClear();
  await pass(30);
  expect(lost.refresh).not.toHaveBeenCalled();
});

test("a paused call listens again on request, once", async () => {
  const voice = await begin("startCall");
  // The pause clears isReady, so neither the final transcript nor the error may move the phase.
  await voice.receive({ type: "paused" }, said("1", "Late"), { type: "error", message: "Late" });
  expect(voice.capture()?.phase).toBe("paused");
  voice.speech.actions.resumeCall();
  // The first press has already changed the phase to "connecting", so this one finds nothing
  // paused.
  voice.speech.actions.resumeCall();
  await settle();
  await voice.receive(ready);
  expect(voice.capture()?.phase).toBe("listening");
  // The old audio is closed before the microphone opens again, while the line is kept: "say
  // resume" goes out without another "line opened".
  expect(await voice.news()).toEqual([
    "microphone off",
    "report Late",
    "audio closed",
    "microphone on",
    "say resume",
  ]);
});

test("a reply is read aloud once for its price, and given up for whoever wants to speak", async () => {
  const voice = createFakeVoice();
  const { read, startDictation } = voice.speech.actions;
  const asked = jest.spyOn(voice.services, "readAloud");
  const readWhole = async (id: string) => {
    read(id);
    expect(voice.speech.getState().readId).toBe(id);
    return voice.news();
  };
  const heard = ["loudspeaker on", "play 1 2", "audio closed", "credits"];
  expect(await readWhole("first")).toEqual(heard);
  // The second reading sounds the same but comes from the recording, so the server is asked only
  // once.
  expect(await readWhole("first")).toEqual(heard);
  expect(asked).toHaveBeenCalledTimes(1);
  voice.speech.follow({
    ...voice.inputs,
    preferences: { data: { speech: "longanyun_v3", call: "longanqian" }, error: null },
  });
  // The recording belongs to a message and a voice together; with another speech voice the same
  // message is requested again.
  await readWhole("first");
  expect(asked).toHaveBeenCalledTimes(2);

  // The server falls silent in the middle.
  asked.mockResolvedValueOnce(new ReadableStream({ start: (sender) => sender.enqueue(new Uint8Array([3])) }));
  await readWhole("second");
  startDictation();
  expect(await voice.news()).toEqual(["audio closed", "credits", "microphone on", "line opened"]);
  // The third argument of readAloud is its abort signal. Taking the slot for the dictation must
  // cancel the request that never finishes.
  expect(asked.mock.lastCall?.[2].aborted).toBe(true);
  expect(voice.speech.getState()).toMatchObject({ readId: undefined, recorded: undefined });
  // While a capture is on, read returns without touching it.
  read("first");
  expect(voice.capture()?.phase).toBe("connecting");
});

test("a recording that is too long is heard, but not kept", async () => {
  const voice = createFakeVoice();
  const half = new Uint8Array(8_000_000);
  const pieces = (...all: Uint8Array[]) =>
    new ReadableStream<Uint8Array>({
      start(sender) {
        for (const piece of all) sender.enqueue(piece);
        sender.close();
      },
    });
  const kept = async (...all: Uint8Array[]) => {
    voice.services.readAloud = async () => pieces(...all);
    voice.speech.actions.read("long");
    await settle();
    await settle();
    return voice.speech.getState().recorded !== undefined;
  };
  // 8,000,000 + 8,000,000 + 1 bytes is one too many; the next line shows that exactly 16,000,000
  // are still kept.
  expect(await kept(half, half, new Uint8Array(1))).toBe(false);
  expect(await kept(half, half)).toBe(true);
});

// Missing preferences and a server without acknowledgements are reported, while a disabled or busy
// conversation is passed over silently. All four stop before the slot is taken, so no capture
// appears.
test.each([
  [{ preferences: { data: undefined, error: null } }, "report Voice preferences are still loading"],
  [
    { capabilities: { ...createFakeVoice().inputs.capabilities, inputAcknowledgements: undefined } },
    /needs an update/,
  ],
  [{ enabled: false }, undefined],
  [{ busy: true }, undefined],
])("nothing begins with %j", async (change, report) => {
  const voice = createFakeVoice(change as Partial<Voice["inputs"]>);
  voice.speech.actions.startDictation();
  expect(await voice.news()).toEqual(report ? [expect.stringMatching(report)] : []);
  expect(voice.capture()).toBeUndefined();
});
