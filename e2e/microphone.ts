import { mkdirSync, writeFileSync } from "node:fs";
import path from "node:path";

const sampleRate = 16_000;

/** Seconds of silence and of speech in turn. After the end the browser would go on with the last tone for a while. */
const parts = [0.5, 1, 1.5, 1, 30];

/** What each page hears that opens the microphone. The local server knows loudness only, so a hum is speech. */
export function writeMicrophoneFile() {
  const samples = parts.flatMap((seconds, index) =>
    Array.from({ length: seconds * sampleRate }, (_, at) => (index % 2 ? 9000 * Math.sin(at / 12) : 0)),
  );
  const sound = Buffer.from(new Int16Array(samples).buffer);
  const header = Buffer.alloc(44);
  header.write("RIFF");
  header.writeUInt32LE(36 + sound.length, 4);
  header.write("WAVEfmt ", 8);
  // One channel of whole numbers with 16 bits.
  for (const [at, value] of [
    [16, 16],
    [24, sampleRate],
    [28, sampleRate * 2],
    [40, sound.length],
  ] as const)
    header.writeUInt32LE(value, at);
  for (const [at, value] of [
    [20, 1],
    [22, 1],
    [32, 2],
    [34, 16],
  ] as const)
    header.writeUInt16LE(value, at);
  header.write("data", 36);
  const file = path.join(__dirname, "output", "microphone.wav");
  mkdirSync(path.dirname(file), { recursive: true });
  writeFileSync(file, Buffer.concat([header, sound]));
  return file;
}
