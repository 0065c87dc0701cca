import { createHash } from "node:crypto";
import { existsSync } from "node:fs";
import { mkdir, rename, writeFile } from "node:fs/promises";
import path from "node:path";
import type { Exchange } from "./exchange";
import { sendFile } from "./send-file";

const folder = path.join(__dirname, "..", "..", ".local", "pronunciation");
const voices = { uk: "en-gb", us: "en-us" } as const;
type Accent = keyof typeof voices;

/** Words and short sentences in Latin letters. */
export const isSpeakable = (text: string) =>
  text.length <= 300 && /\p{Script=Latin}/u.test(text) && /^[\p{Script=Latin}\p{N}\p{P}\s]+$/u.test(text);

async function speak(text: string, accent: Accent, file: string) {
  const { default: openSpeechProgram } = await import("espeak-ng");
  const program = await openSpeechProgram({
    arguments: ["-v", voices[accent], "-s", "150", "-w", "spoken.wav", "-f", "text"],
    preRun: [(module) => module.FS.writeFile("text", text)],
  });
  await mkdir(folder, { recursive: true });
  const unfinished = `${file}.${process.pid}.tmp`;
  await writeFile(unfinished, program.FS.readFile("spoken.wav"));
  await rename(unfinished, file);
}

const running = new Map<string, Promise<void>>();

/** Each text is spoken once, however many ask for it. */
async function recording(text: string, accent: Accent) {
  const name = createHash("sha256").update(`${accent} ${text.toLowerCase()}`).digest("hex").slice(0, 32);
  const file = path.join(folder, `${name}.wav`);
  if (existsSync(file)) return file;
  const work = running.get(file) ?? speak(text, accent, file).finally(() => running.delete(file));
  running.set(file, work);
  await work;
  return file;
}

/** `/pronunciation/uk/ferry.wav` */
export async function pronunciation({ request, response, url }: Exchange) {
  const [, accent = "", name = ""] = /^\/pronunciation\/(uk|us)\/([^/]+)\.wav$/.exec(url.pathname) ?? [];
  const text = decodeURIComponent(name);
  if (!Object.hasOwn(voices, accent) || !isSpeakable(text)) return void response.writeHead(404).end();
  const file = await recording(text, accent as Accent);
  await sendFile(request, response, file, { "cache-control": "public, max-age=31536000, immutable" });
}
