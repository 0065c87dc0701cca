/*
 * Draws a cover as SVG text, with a name as the seed. Palette, scene and the details of the scene
 * take their numbers in turn from one seeded sequence, so the order of the calls and of the lists
 * below is part of the result: changing either gives existing names other pictures. Books get a
 * binding with title and author, while other motifs are the bare scene.
 */
import { escapeHtml } from "../../src/model/escape-html";
import { pick, seededNumbers } from "../records/seeded-numbers";
import {
  arches,
  landscape,
  type Palette,
  peaks,
  type Random,
  rings,
  type Size,
  sea,
  skyline,
  tiles,
  voice,
  wood,
} from "./cover-scenes";

const palettes: Palette[] = [
  ["#f6e7cb", "#f2b880", "#c98686", "#4b3f72", "#ffc857"],
  ["#e3f0ee", "#9ad1c9", "#3d8b85", "#14454f", "#ff8a5b"],
  ["#fde8e4", "#f4a29a", "#c8553d", "#3a2e39", "#f7c59f"],
  ["#e8ecf7", "#a9b8e8", "#5b6cc0", "#232a56", "#ffd166"],
  ["#eef3dd", "#c1d37f", "#6a8d3a", "#26402b", "#f9a03f"],
  ["#f3e9f2", "#d3a4cf", "#8f5a99", "#3b2147", "#7bdff2"],
  ["#e6eef2", "#8fb8cc", "#3f7592", "#16323f", "#f2c14e"],
  ["#fbf0d9", "#eac271", "#b5802b", "#4a2c17", "#5fa8a0"],
  ["#e9e7e2", "#b8b0a2", "#746a5d", "#2c2a2a", "#e4572e"],
  ["#dff3f7", "#8ad6e2", "#2a95a8", "#0b3c49", "#f06c9b"],
];

/**
 * Breaks at spaces only. With a length of 17, words of 8 and 8 letters share a line, filling 17
 * with the space; a longer word stands alone, uncut. An empty text gives one empty line.
 */
function lines(text: string, length: number) {
  const result: string[] = [];
  for (const word of text.split(" ")) {
    const last = result.at(-1);
    if (last !== undefined && last.length + word.length < length)
      result[result.length - 1] = `${last} ${word}`;
    else result.push(word);
  }
  return result;
}

type Lettering = { title: string; author: string };

/** A pictured binding with a label in its middle, which stays whole where lists cut the cover to their own shape. */
function binding(size: Size, palette: Palette, random: Random, { title, author }: Lettering) {
  const { width, height } = size;
  const [paper, , , dark, accent] = palette;
  const picture = pick([landscape, peaks, wood, rings, tiles], random())(size, palette, random);
  const text = lines(title, 17);
  // Grows by 34 for each line of the title, the same step as `dy` below. Two lines on a book give
  // a height of 140 and a top of 230, with baselines at 274 and 308 and the author at 348.
  const label = { width: width * 0.78, height: 72 + text.length * 34 };
  const [left, top] = [(width - label.width) / 2, (height - label.height) / 2];
  const lettering = text.map(
    (line, index) => `<tspan x="${width / 2}" dy="${index === 0 ? 0 : 34}">${escapeHtml(line)}</tspan>`,
  );
  return `${picture}<rect width="14" height="100%" fill="${dark}" opacity="0.35"/>
<rect x="${left}" y="${top}" width="${label.width}" height="${label.height}" rx="4" fill="${paper}"/>
<rect x="${left + 7}" y="${top + 7}" width="${label.width - 14}" height="${label.height - 14}" rx="2" fill="none" stroke="${accent}" stroke-width="2"/>
<g fill="${dark}" text-anchor="middle" font-family="Georgia, 'Noto Serif', serif">
<text y="${top + 44}" font-size="29" font-weight="bold">${lettering.join("")}</text>
<text x="${width / 2}" y="${top + label.height - 22}" font-size="18">${escapeHtml(author)}</text></g>`;
}

const sizes: Record<string, Size> = {
  video: { width: 640, height: 360 },
  book: { width: 400, height: 600 },
};
/**
 * Rings fill two of the three places for audio, which makes them likelier than the voice.
 */
const scenes: Record<string, (typeof tiles)[]> = {
  video: [landscape, skyline, peaks, sea, wood],
  audio: [rings, rings, voice],
};
const square = { width: 480, height: 480 };

/** Every name gets a picture of its own, and always the same one. */
export function drawCover(name: string, motif: string, lettering: Lettering = { title: "", author: "" }) {
  const random = seededNumbers(name);
  const palette = pick(palettes, random());
  const size = sizes[motif] ?? square;
  // A book does not use this scene, but the number drawn for it still moves the sequence on for
  // its binding.
  const draw = pick(scenes[motif] ?? [tiles, tiles, arches], random());
  const picture = motif === "book" ? binding(size, palette, random, lettering) : draw(size, palette, random);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size.width}" height="${size.height}" viewBox="0 0 ${size.width} ${size.height}">${picture}</svg>`;
}
