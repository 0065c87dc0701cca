import { pick, seededNumbers } from "../records/seeded-numbers";

/** From the background to the strongest accent. */
type Palette = [paper: string, light: string, middle: string, dark: string, accent: string];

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

type Random = () => number;
type Size = { width: number; height: number };

const round = (number: number) => Math.round(number * 10) / 10;

/** Hills one behind the other under a low sun. */
function landscape({ width, height }: Size, [paper, light, middle, dark, accent]: Palette, random: Random) {
  const sun = `<circle cx="${round(width * (0.2 + random() * 0.6))}" cy="${round(height * (0.25 + random() * 0.25))}" r="${round(height * (0.1 + random() * 0.1))}" fill="${accent}"/>`;
  const hills = [light, middle, dark].map((colour, layer) => {
    const base = height * (0.5 + layer * 0.17);
    const rise = height * 0.16;
    const peaks = Array.from({ length: 5 }, () => round(base - rise * (random() * 1.6 - 0.4)));
    const step = width / 4;
    const curve = peaks
      .slice(1)
      .map((peak, index) => {
        const [from, to] = [index * step, (index + 1) * step];
        return `C${round(from + step / 2)} ${peaks[index]} ${round(to - step / 2)} ${peak} ${round(to)} ${peak}`;
      })
      .join("");
    return `<path d="M0 ${peaks[0]}${curve}V${height}H0Z" fill="${colour}"/>`;
  });
  return `<rect width="100%" height="100%" fill="${paper}"/>${sun}${hills.join("")}`;
}

/** Two rows of houses in front of an evening sky. */
function skyline({ width, height }: Size, [paper, light, middle, dark, accent]: Palette, random: Random) {
  const row = (colour: string, highest: number, lowest: number) => {
    const houses: string[] = [];
    for (let x = 0; x < width; ) {
      const [broad, tall] = [
        width * (0.05 + random() * 0.09),
        height * (lowest + random() * (highest - lowest)),
      ];
      houses.push(
        `<rect x="${round(x)}" y="${round(height - tall)}" width="${round(broad + 1)}" height="${round(tall)}" fill="${colour}"/>`,
      );
      x += broad;
    }
    return houses.join("");
  };
  const moon = `<circle cx="${round(width * (0.2 + random() * 0.6))}" cy="${round(height * 0.28)}" r="${round(height * 0.11)}" fill="${accent}"/>`;
  return `<rect width="100%" height="100%" fill="${pick([paper, light], random())}"/>${moon}${row(middle, 0.68, 0.4)}${row(dark, 0.42, 0.16)}`;
}

/** Rings of sound, cut by a horizon. */
function rings({ width, height }: Size, [paper, light, middle, dark, accent]: Palette, random: Random) {
  const [x, y] = [width * (0.3 + random() * 0.4), height * (0.45 + random() * 0.3)];
  const colours = [light, paper, middle, paper, dark, accent];
  const circles = colours.map(
    (colour, ring) =>
      `<circle cx="${round(x)}" cy="${round(y)}" r="${round(width * (0.56 - ring * 0.095))}" fill="${colour}"/>`,
  );
  const floor = round(y + height * 0.12);
  return `<rect width="100%" height="100%" fill="${paper}"/>${circles.join("")}<rect y="${floor}" width="100%" height="${height - floor}" fill="${dark}"/>`;
}

/** Quarter circles laid like tiles. */
function tiles({ width, height }: Size, [paper, light, middle, dark, accent]: Palette, random: Random) {
  const side = width / 4;
  const shapes: string[] = [];
  for (let y = 0; y < height; y += side)
    for (let x = 0; x < width; x += side) {
      const ground = pick([paper, paper, light, middle], random());
      const shape = pick([dark, accent, light, middle], random());
      const turn = Math.floor(random() * 4) * 90;
      shapes.push(
        `<g transform="translate(${x} ${y})"><rect width="${side + 0.5}" height="${side + 0.5}" fill="${ground}"/><path transform="rotate(${turn} ${side / 2} ${side / 2})" d="M0 0H${side}A${side} ${side} 0 0 1 0 ${side}Z" fill="${shape}"/></g>`,
      );
    }
  return shapes.join("");
}

const escapeXml = (text: string) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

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

/** A cloth binding with a picture above the title. */
function binding(size: Size, palette: Palette, random: Random, { title, author }: Lettering) {
  const { width, height } = size;
  const [paper, , , dark] = palette;
  const picture = pick([landscape, skyline, rings, tiles], random())(
    { width, height: height * 0.52 },
    palette,
    random,
  );
  const lettering = lines(title, 15).map(
    (line, index) => `<tspan x="${width / 2}" dy="${index === 0 ? 0 : 44}">${escapeXml(line)}</tspan>`,
  );
  return `<svg width="${width}" height="${height * 0.52}">${picture}</svg>
<rect y="${height * 0.52 - 1}" width="100%" height="100%" fill="${dark}"/>
<g fill="${paper}" text-anchor="middle" font-family="Georgia, 'Noto Serif', serif">
<text y="${height * 0.63}" font-size="38" font-weight="bold">${lettering.join("")}</text>
<text x="${width / 2}" y="${height * 0.94}" font-size="22">${escapeXml(author)}</text></g>`;
}

const sizes: Record<string, Size> = {
  video: { width: 640, height: 360 },
  book: { width: 400, height: 600 },
};
const square = { width: 480, height: 480 };

/** Every name gets a picture of its own, and always the same one. */
export function drawCover(name: string, motif: string, lettering: Lettering = { title: "", author: "" }) {
  const random = seededNumbers(name);
  const palette = pick(palettes, random());
  const size = sizes[motif] ?? square;
  const scene = pick([landscape, landscape, skyline], random());
  const draw = motif === "video" ? scene : motif === "audio" ? rings : tiles;
  const picture = motif === "book" ? binding(size, palette, random, lettering) : draw(size, palette, random);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size.width}" height="${size.height}" viewBox="0 0 ${size.width} ${size.height}">${picture}</svg>`;
}
