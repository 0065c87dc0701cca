// Speaks a text into a WAV file: `node speak.mjs VOICE FILE TEXT`. The program takes half a second of nothing but work,
// so it runs beside the server.
import { mkdir, rename, writeFile } from "node:fs/promises";
import path from "node:path";
import openSpeechProgram from "espeak-ng";

const [voice, file, text] = process.argv.slice(2);
const program = await openSpeechProgram({
  arguments: ["-v", voice, "-s", "150", "-w", "spoken.wav", "-f", "text"],
  preRun: [(module) => module.FS.writeFile("text", text)],
});
await mkdir(path.dirname(file), { recursive: true });
const unfinished = `${file}.${process.pid}.tmp`;
await writeFile(unfinished, program.FS.readFile("spoken.wav"));
await rename(unfinished, file);
