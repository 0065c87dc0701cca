import { writeFileSync } from "node:fs";
import path from "node:path";
import { openCanvas, withBrowser } from "./browser";
import { islandScenes } from "./island-scenes";
import { drawing } from "./shapes";
import type { Cue } from "./speech";
import { workFolder } from "./tools";

export const framesPerSecond = 12;
const size = { width: 960, height: 540 };
const fade = 0.8;
const sideBySide = 6;

type Shot = { scene: string; start: number; end: number };

/** A scene lasts while its sentences are spoken; it changes in the middle of the silence between. */
function cutShots(cues: Cue[], duration: number) {
  const shots: Shot[] = [];
  cues.forEach((cue, index) => {
    const shot = shots.at(-1);
    if (cue.mark === undefined || cue.mark === shot?.scene) return;
    const start = shot ? ((cues[index - 1]?.end ?? 0) + cue.start) / 2 : 0;
    if (shot) shot.end = start;
    shots.push({ scene: cue.mark, start, end: duration });
  });
  return shots;
}

function drawMoment(shots: Shot[], time: number) {
  return shots
    .filter((shot) => time >= shot.start - fade / 2 && time < shot.end + fade / 2)
    .map((shot, index) => {
      const scene = islandScenes[shot.scene];
      if (!scene) throw new Error(`No scene is called "${shot.scene}"`);
      // The first scene needs no fade in; a later one rises over the one that it follows.
      const opacity = index === 0 ? 1 : (time - shot.start + fade / 2) / fade;
      const picture = scene(time - shot.start + fade / 2, shot.end - shot.start + fade);
      return `<g opacity="${opacity.toFixed(3)}">${picture}</g>`;
    })
    .join("");
}

/** Draws every picture of the film and gives the pattern of their file names. */
export async function drawFilm(cues: Cue[], duration: number) {
  const shots = cutShots(cues, duration);
  const count = Math.ceil(duration * framesPerSecond);
  await withBrowser(async (browser) => {
    let next = 0;
    const work = async () => {
      const draw = await openCanvas(browser, size);
      for (let frame = next++; frame < count; frame = next++) {
        const moment = drawMoment(shots, frame / framesPerSecond);
        const picture = await draw(drawing(size.width, size.height, moment, "0 0 640 360"), { type: "png" });
        writeFileSync(path.join(workFolder, `frame-${String(frame).padStart(5, "0")}.png`), picture);
      }
    };
    await Promise.all(Array.from({ length: sideBySide }, work));
  });
  return path.join(workFolder, "frame-%05d.png");
}
