/** @jest-environment-options { "localServer": true } */
import { WebSocket } from "ws";
import { type ZavVoiceCommand, type ZavVoiceEvent, zavVoiceEvent } from "../../src/assistant/records/voice";
import { signedIn } from "../test-learner";

/** A tenth of a second, as the microphone gives it. */
const frame = (isLoud: boolean) => Buffer.from(new Int16Array(1600).fill(isLoud ? 9000 : 3).buffer);

/**
 * Opens a voice line and gathers all that comes back. Of sound, only the number of bytes is kept.
 */
function openLine(ticket: string) {
  // Replaces the first match only, so http becomes ws and https becomes wss.
  const socket = new WebSocket(`${localServer.baseURL.replace("http", "ws")}/api/zav/voice`);
  const events: (ZavVoiceEvent | { type: "sound"; bytes: number })[] = [];
  // The socket throws when something is sent before it is open, so the tests wait for “ready”
  // before they speak.
  const say = (command: ZavVoiceCommand) => socket.send(JSON.stringify(command));
  socket.on("open", () => say({ type: "auth", ticket, acknowledgeInput: true }));
  const closed = new Promise((resolve) => socket.on("close", resolve));
  socket.on("message", (data: Buffer, isBinary) =>
    events.push(
      isBinary ? { type: "sound", bytes: data.length } : zavVoiceEvent.parse(JSON.parse(String(data))),
    ),
  );
  // Looks through all events since the start, so one that has already come is returned at once,
  // and it is the first of its type. It has no time limit; the test's own ends it.
  const until = async (type: (typeof events)[number]["type"]) => {
    while (!events.some((event) => event.type === type))
      await new Promise((resolve) => setTimeout(resolve, 20));
    return events.find((event) => event.type === type);
  };
  // Sends everything without waiting, loud frames first. The server's ear counts the time of the
  // sound, not of the clock.
  const speak = (loud: number, quiet: number) => {
    for (let index = 0; index < loud + quiet; index++) socket.send(frame(index < loud));
  };
  // Leaves out acknowledgements and folds repeats in a row into one, so the number of sound pieces
  // does not matter.
  const kinds = () =>
    events
      .flatMap(({ type }) => (type === "input-ack" ? [] : type))
      .filter((type, index, all) => type !== all[index - 1]);
  return { say, speak, until, kinds, events, closed };
}

test("a dictation gives back each turn once, and its ticket opens one line", async () => {
  const { api } = await signedIn();
  const { id, ticket } = await api.zav.createVoiceSession.mutate({ mode: "dictation" });
  const line = openLine(ticket);
  await line.until("ready");
  // Eight quiet frames are 800 milliseconds, more than the 700 that end a turn.
  line.speak(20, 8);
  // No pause follows this turn, so it is “finish” that has to bring its transcript.
  line.speak(5, 0);
  line.say({ type: "finish" });
  await line.closed;
  const finals = line.events.flatMap((event) =>
    event.type === "transcript" && event.final ? event.text : [],
  );
  expect(finals).toEqual(["What does “under the weather” mean?", "Can you explain the word harbour?"]);
  // The count runs over the whole line: 20 + 8 + 5 frames of 1600 samples, two bytes each.
  expect(line.events).toContainEqual({ type: "input-ack", bytes: 33 * 3200 });
  expect(line.kinds().at(-1)).toBe("ended");

  const again = openLine(ticket);
  expect(await again.until("error")).toMatchObject({ message: "There is no such voice session" });
  const stranger = await signedIn("second@example.com");
  // A stranger hears the same as for a session that does not exist.
  await expect(stranger.api.zav.closeVoiceSession.mutate({ id })).rejects.toThrow("no such voice session");
  await api.zav.closeVoiceSession.mutate({ id });
});

test("a call answers aloud until it is interrupted, and keeps what was said", async () => {
  const { api } = await signedIn();
  const line = openLine((await api.zav.createVoiceSession.mutate({ mode: "conversation" })).ticket);
  await line.until("ready");
  line.speak(10, 8);
  // Waits for sound, so that the interruption falls into the reading.
  await line.until("sound");
  line.say({ type: "interrupt" });
  expect(await line.until("turn-end")).toMatchObject({ status: "cancelled" });
  expect(line.kinds()).toEqual([
    "ready",
    "speech-started",
    "transcript",
    "session",
    "message",
    "audio-start",
    "sound",
    "audio-end",
    "message",
    "turn-end",
  ]);
  const session = line.events.find((event) => event.type === "session");
  const stored = await api.chatSessions.get.query({
    id: session?.type === "session" ? session.sessionId : "",
  });
  // The answer is stored even though its reading was cut off.
  expect(stored?.messages.map(({ role }) => role)).toEqual(["user", "assistant"]);
  // Just over thirty seconds of silence.
  line.speak(0, 301);
  await line.until("paused");
});

test("a reply is read aloud as sound, and paid for once for each request", async () => {
  const { api, headers } = await signedIn();
  const read = (id: string, body: object) =>
    fetch(`${localServer.baseURL}/api/zav/messages/${id}/speech`, {
      method: "POST",
      headers,
      body: JSON.stringify(body),
    });
  const request = { requestId: "0b9f1f52-9d0b-4a55-8f0c-3f1d2c4b5a69" };
  const sound = await (await read("msg_pinned2", request)).arrayBuffer();
  // Two to six seconds for seven words.
  expect(sound.byteLength / 48_000).toBeGreaterThan(2);
  expect(sound.byteLength / 48_000).toBeLessThan(6);
  // Taken after the first reading, so its price is already gone; the same request again must
  // change nothing.
  const { available } = await api.billing.wallet.query();
  await (await read("msg_pinned2", request)).body?.cancel();
  expect((await api.billing.wallet.query()).available).toBe(available);
  expect((await read("msg_nowhere", request)).status).toBe(404);
  expect((await read("msg_pinned2", { requestId: "1" })).status).toBe(400);
});
