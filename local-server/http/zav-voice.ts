/*
 * Serves the voice WebSocket at /api/zav/voice on an HTTP server that already exists. An upgrade
 * request is checked by path and may meet ordered trouble before its socket opens. On the open
 * socket, text messages are commands and binary messages are sound. The first valid command has to
 * be "auth" with a ticket; it leads to the session and its owner and creates the VoiceLine, which
 * then takes the later commands and sound.
 */
import type { IncomingMessage, Server } from "node:http";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import { zavVoiceCommand, zavVoiceLimits } from "../../src/assistant/records/voice";
import type { User } from "../records/accounts";
import type { LearnerContext } from "../trpc";
import { readSource } from "../zav/sources";
import { takeTicket, type VoiceSession } from "../zav/voice";
import { parseJson, type ServerState } from "./exchange";
import { VoiceLine } from "./zav-voice-line";

/** What is "understood" where no material gives the words: the ear knows loudness only. */
const questions = [
  "What does “under the weather” mean?",
  "Can you explain the word harbour?",
  "How do I order coffee politely?",
  "Give me a practice question.",
  "What should I review today?",
  "Help me find something to study next.",
  "What is the difference between a ferry and a boat?",
  "Practice an everyday English conversation with me.",
  "Which words did I save lately?",
  "Thank you, that was helpful.",
];

/** The learner "says" the lines of the conversation's material, else questions. */
async function linesFor(context: LearnerContext, { sessionId, initialReferences = [] }: VoiceSession) {
  const conversation = context.world.conversations.sessions.find(({ id }) => id === sessionId);
  // Only the first reference counts. A stored conversation with an empty list of references does
  // not fall back to the initial ones.
  const [reference] = conversation?.references ?? initialReferences;
  const source = reference && (await readSource(context, reference));
  const lines = source?.sections.flatMap(({ units }) => units.map(({ text }) => text)) ?? questions;
  // A later call goes on where this one ended.
  const said = (conversation?.messages.length ?? 0) / 2;
  return [...lines.slice(said), ...lines.slice(0, said)];
}

type Voices = { server: ServerState; userOf: (request: IncomingMessage) => Promise<User | null> };

/** Waits for the ticket and hands the line over to its dictation or call. */
function answer(socket: WebSocket, request: IncomingMessage, { server, userOf }: Voices) {
  // Stays undefined until a ticket is accepted, so it also tells whether this socket may send
  // sound.
  let line: VoiceLine | undefined;
  const refuse = (message: string) => {
    socket.send(JSON.stringify({ type: "error", message }));
    socket.close();
  };
  const connect = async (text: string) => {
    const command = zavVoiceCommand.safeParse(parseJson(text)).data;
    if (!command) return refuse("This is no command for a voice session");
    if (line) return line.obey(command);
    if (command.type !== "auth") return refuse("Send the ticket first");
    const session = takeTicket(command.ticket, server.now());
    const caller = await userOf(request);
    const user = server.world.signIn.user.find(({ id }) => id === session?.ownerId);
    // Phones send the ticket alone; a browser's cookie must be of the same learner.
    if (!session || !user || (caller && caller.id !== user.id))
      return refuse("There is no such voice session");
    const context = { ...server, user, origin: `http://${request.headers.host}` };
    // The lines are read before the constructor runs, so `line` is still undefined during that
    // wait. Sound that arrives earlier is refused and closes the socket.
    line = new VoiceLine(socket, context, session, command, await linesFor(context, session));
    session.hangUp = () => socket.close();
  };
  // The time runs from the opening of the socket, not from the ticket. The timer alone does not
  // keep the process alive.
  const limit = setTimeout(() => void line?.finish(), zavVoiceLimits.connectionMs).unref();
  socket.on("close", () => {
    clearTimeout(limit);
    line?.close();
    server.changed();
  });
  socket.on("error", () => socket.terminate());
  socket.on("message", (data, isBinary) => {
    const bytes = data as Buffer;
    // A failure while connecting, such as material that cannot be read, reaches the client as an
    // error message instead of becoming an unhandled rejection.
    if (!isBinary) connect(bytes.toString()).catch((error: unknown) => refuse(String(error)));
    else if (line && bytes.length % 2 === 0) line.hear(bytes);
    else refuse("Unexpected sound");
  });
}

/** Opens the voice socket beside the plain addresses. */
export function openVoiceLines(http: Server, voices: Voices) {
  const lines = new WebSocketServer({ noServer: true, maxPayload: 64_000 });
  const upgrade = async (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    if (new URL(request.url ?? "/", "http://localhost").pathname !== "/api/zav/voice")
      return void socket.end("HTTP/1.1 404 Not Found\r\n\r\n");
    const trouble = voices.server.trouble.next("zav.voice");
    // A held request goes on to open as usual once it is released.
    if (trouble?.kind === "hold") await trouble.released;
    if (trouble?.kind === "fail") return void socket.end(`HTTP/1.1 ${trouble.status ?? 500} Trouble\r\n\r\n`);
    if (trouble?.kind === "drop" || trouble?.kind === "lose") return void socket.destroy();
    lines.handleUpgrade(request, socket, head, (line) => {
      answer(line, request, voices);
      // Here the line opens normally and breaks two seconds later, without a closing handshake.
      if (trouble?.kind === "cut") setTimeout(() => line.terminate(), 2000).unref();
    });
  };
  http.on("upgrade", (request, socket, head) => {
    // Listens before `upgrade` starts, because that may wait for a long time and a socket error
    // without a listener would be thrown.
    socket.on("error", () => socket.destroy());
    upgrade(request, socket, head).catch(() => socket.destroy());
  });
  return {
    close: () => {
      for (const line of lines.clients) line.terminate();
    },
  };
}
