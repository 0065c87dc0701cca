// Draws the app's own pictures into assets/: `npx tsx scripts/make-icons.ts`. Needs Chromium, nothing else.
import { mkdirSync, writeFileSync } from "node:fs";
import path from "node:path";
import { openCanvas, withBrowser } from "./material/browser";
import { palette } from "./material/shapes";

const assets = path.resolve(__dirname, "../assets");

// A B of two shapes, the page of a book above a speech bubble; 74 by 108, centred on 0.
const shape = (d: string, color: string) =>
  `<path d="${d}" fill="${color}" stroke="${color}" stroke-width="3" stroke-linejoin="round"/>`;
const mark = (ink: string, accent: string) =>
  shape("M-35.500 -52.500H1C18 -52.500 29.500 -44 29.500 -32S18 -11.500 1 -11.500H-35.500Z", ink) +
  shape("M-35.500 -1.500H7C24 -1.500 35.500 6 35.500 18.500S24 38.500 7 38.500H-18L-35.500 52.500Z", accent);

type Picture = {
  file: string;
  size: number;
  share: number;
  ink?: string;
  accent?: string;
  background?: string;
  opaque?: boolean;
};

const pictures: Picture[] = [
  {
    file: "icon.png",
    size: 1024,
    share: 0.56,
    background: `<rect width="100" height="100" fill="${palette.paper}"/>`,
    // The App Store refuses icons with a transparency channel.
    opaque: true,
  },
  // Launchers cut the foreground to a circle of two thirds.
  { file: "icon-foreground.png", size: 1024, share: 0.4 },
  {
    file: "favicon.png",
    size: 64,
    share: 0.7,
    background: `<rect width="100" height="100" rx="22" fill="${palette.paper}"/>`,
  },
  // Android keeps the outline alone and colours it.
  { file: "notification.png", size: 96, share: 0.8, ink: "#ffffff", accent: "#ffffff" },
  { file: "splash.png", size: 640, share: 0.8 },
  { file: "splash-dark.png", size: 640, share: 0.8, ink: "#fafafa" },
];

// The assistant's face: a speech bubble with a smile, on a grid of 24.
const zav =
  '<defs><linearGradient id="warm" x2="1" y2="1"><stop stop-color="#ff9a5c"/><stop offset="1" stop-color="#f0561a"/></linearGradient></defs>' +
  '<path fill="url(#warm)" d="M9 2H15C20 2 22 4.500 22 9V14C22 18.700 20 21 15 21H8.400L2 23.400V9C2 4.500 4 2 9 2Z"/>' +
  '<path fill="none" stroke="#ffffff" stroke-width="2" stroke-linecap="round" d="M8.500 8.500V10M15.500 8.500V10M8.500 14A4.500 4.500 0 0 0 15.500 14"/>';

async function main() {
  mkdirSync(assets, { recursive: true });
  await withBrowser(async (browser) => {
    for (const picture of pictures) {
      const { file, size, share, background = "", opaque = false } = picture;
      const { ink = palette.ink, accent = palette.orange } = picture;

      const draw = await openCanvas(browser, { width: size, height: size });
      const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">${background}<g transform="translate(50 50) scale(${share})">${mark(ink, accent)}</g></svg>`;
      writeFileSync(path.join(assets, file), await draw(svg, { type: "png", omitBackground: !opaque }));
    }
    const drawZav = await openCanvas(browser, { width: 192, height: 192 });
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24">${zav}</svg>`;
    writeFileSync(path.join(assets, "zav.png"), await drawZav(svg, { type: "png", omitBackground: true }));
  });
}

void main();
