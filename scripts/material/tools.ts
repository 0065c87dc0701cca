/*
 * Runs outside programs and writes finished files below one output folder. Programs are started
 * directly, without a shell, so arguments need no quoting, and a failing program throws and stops
 * the caller. The check for installed programs belongs before the first run.
 */
import { execFileSync } from "node:child_process";
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";

export const materialFolder = path.resolve(__dirname, "../../local-server/material");
/**
 * Importing this module already creates the folder; its random ending keeps two simultaneous runs
 * apart.
 */
export const workFolder = mkdtempSync(path.join(tmpdir(), "brimvex-material-"));

/** Runs a program and gives what it printed; `input` becomes its standard input. */
export const run = (program: string, args: string[], input?: Uint8Array) =>
  execFileSync(program, args, { input, maxBuffer: 1 << 30, stdio: ["pipe", "pipe", "inherit"] });

export function writeMaterial(file: string, content: string | Uint8Array) {
  const target = path.join(materialFolder, file);
  mkdirSync(path.dirname(target), { recursive: true });
  writeFileSync(target, content);
}

export const json = (value: unknown) => `${JSON.stringify(value, null, 2)}\n`;

const programs = {
  ffmpeg: "ffmpeg",
  pico2wave: "libttspico-utils (Debian's section non-free)",
  "RHVoice-test": "rhvoice and rhvoice-english (Debian's section non-free)",
};

export function checkPrograms() {
  const missing = Object.entries(programs).filter(([program]) => {
    try {
      // `which` exits with an error for an unknown program, and `execFileSync` turns that into an
      // exception.
      execFileSync("which", [program], { stdio: "ignore" });
      return false;
    } catch {
      return true;
    }
  });
  if (missing.length > 0)
    throw new Error(
      `Install these Debian packages first:\n${missing.map(([, name]) => `  ${name}`).join("\n")}`,
    );
}
