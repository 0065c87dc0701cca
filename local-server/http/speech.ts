import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import path from "node:path";
import { fileSize, fileWithin } from "./send-file";

const folder = path.join(__dirname, "..", "..", ".local", "speech");
const running = new Map<string, Promise<void>>();

function speak(voice: string, text: string, file: string) {
  const work = spawn(process.execPath, [path.join(__dirname, "speak.mjs"), voice, file, text], {
    stdio: ["ignore", "ignore", "inherit"],
  });
  // Only a request that waits for it keeps the server running.
  work.unref();
  return new Promise<void>((resolve, reject) => {
    work.once("error", reject).once("exit", (code) => {
      if (code === 0) resolve();
      else reject(new Error(`The speech program ended with ${code}`));
    });
  });
}

/** Where a text is kept once it has been spoken. A voice is one of the speech program, such as "en-gb+f2". */
export const speechName = (voice: string, text: string) =>
  `speech/${createHash("sha256").update(`${voice} ${text}`).digest("hex").slice(0, 32)}.wav`;

/** The file of that name; a name of anything else has none. */
export const speechFile = (name: string) =>
  name.startsWith("speech/") ? fileWithin(folder, name.slice("speech/".length)) : undefined;

/** The recording of a text. Each is spoken once, however many ask for it. */
export async function recording(voice: string, text: string) {
  const file = path.join(folder, path.basename(speechName(voice, text)));
  if ((await fileSize(file)) !== undefined) return file;
  const work = running.get(file) ?? speak(voice, text, file).finally(() => running.delete(file));
  running.set(file, work);
  await work;
  return file;
}
