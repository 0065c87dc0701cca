import { readFileSync } from "node:fs";
import path from "node:path";
import { escapeHtml } from "../../src/model/escape-html";
import type { Line } from "./parallel-text";
import { run, workFolder } from "./tools";

export const sampleRate = 24_000;

/** The voices are bare of treble and of unequal loudness; the filters bring them into one room. */
const voices = {
  clara: {
    speak: (text: string, file: string, pace: number) =>
      run("pico2wave", ["-l", "en-GB", "-w", file, `<speed level="${pace}">${escapeHtml(text)}</speed>`]),
    filter: "highpass=f=70,equalizer=f=250:t=q:w=1:g=-2,treble=g=5:f=3200",
  },
  alan: {
    speak: (text: string, file: string, pace: number) =>
      run("RHVoice-test", ["-p", "alan", "-r", String(pace), "-o", file], Buffer.from(text)),
    filter: "highpass=f=70,equalizer=f=300:t=q:w=1:g=-2,treble=g=4:f=3000",
  },
};
export type Voice = keyof typeof voices;

export type Cue = Line & { start: number; end: number };

function speakLine(text: string, voice: Voice, pace: number): Float32Array {
  const spoken = path.join(workFolder, "line.wav");
  const even = path.join(workFolder, "line.raw");
  // The programs read typographic quotes and dashes aloud or stumble over them.
  const plain = text.replace(/[“”"]/g, "").replaceAll("’", "'");
  voices[voice].speak(plain, spoken, pace);
  run("ffmpeg", [
    ...["-v", "error", "-y", "-i", spoken, "-af", voices[voice].filter],
    ...["-ar", String(sampleRate), "-ac", "1", "-f", "f32le", even],
  ]);
  const bytes = readFileSync(even);
  return trimSilence(new Float32Array(bytes.buffer, bytes.byteOffset, bytes.byteLength / 4));
}

function trimSilence(samples: Float32Array) {
  const loud = (sample: number) => Math.abs(sample) > 0.006;
  const margin = sampleRate * 0.03;
  const first = samples.findIndex(loud);
  const last = samples.length - 1 - [...samples].reverse().findIndex(loud);
  return samples.slice(Math.max(0, first - margin), last + margin);
}

/** Brings speech to one loudness, measured where somebody speaks, and rounds off the few peaks above it. */
function level(samples: Float32Array) {
  const spoken = samples.filter((sample) => Math.abs(sample) > 0.01);
  const loudness = Math.sqrt(spoken.reduce((sum, sample) => sum + sample * sample, 0) / spoken.length);
  return samples.map((sample) => 0.95 * Math.tanh((sample * 0.16) / loudness / 0.95));
}

export type Reading = {
  voiceOf: (line: Line) => Voice;
  /** Speed in per cent. */
  pace: number;
  /** Seconds of silence after a sentence and after a paragraph. */
  pause: number;
  paragraphPause: number;
};

/** Speaks a text sentence by sentence, so that the time of each is known to the sample. */
export function readAloud(paragraphs: Line[][], { voiceOf, pace, pause, paragraphPause }: Reading) {
  const parts: Float32Array[] = [];
  const cues: Cue[] = [];
  let position = 0;
  const add = (samples: Float32Array) => {
    parts.push(samples);
    position += samples.length;
  };
  const silence = (seconds: number) => add(new Float32Array(Math.round(seconds * sampleRate)));

  silence(0.6);
  for (const paragraph of paragraphs) {
    for (const line of paragraph) {
      const start = position / sampleRate;
      add(level(speakLine(line.text, voiceOf(line), pace)));
      cues.push({ ...line, start, end: position / sampleRate });
      silence(line === paragraph.at(-1) ? paragraphPause : pause);
    }
  }
  silence(0.8);

  const samples = new Float32Array(position);
  let offset = 0;
  for (const part of parts) {
    samples.set(part, offset);
    offset += part.length;
  }
  return { samples, cues, duration: position / sampleRate };
}

const clock = (seconds: number) =>
  new Date(Math.round(seconds * 1000)).toISOString().slice(11, 23).replace(".", ",");

export const toSrt = (cues: Cue[], text: (cue: Cue) => string) =>
  cues
    .map((cue, index) => `${index + 1}\n${clock(cue.start)} --> ${clock(cue.end)}\n${text(cue)}\n`)
    .join("\n");
