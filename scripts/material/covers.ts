import {
  at,
  bus,
  circle,
  cloud,
  drawing,
  faded,
  glow,
  gull,
  palette,
  path,
  rect,
  repeat,
  ridge,
  sheet,
  stroke,
  turned,
  waves,
} from "./shapes";
import { hangingUmbrella, umbrellaGreen } from "./vignettes";

// Lists crop covers to a square, so everything that tells them apart stands in the middle.

const islandBus = () =>
  sheet("sky", ["#4d5f8f", "#e58b63", "#ffd08a"], 0, 0, 640, 250) +
  glow("sun", 320, 176, 210, "#fff0b8", 0.85) +
  circle(320, 168, 62, "#fff0c4") +
  at(60, 110, faded(0.75, cloud("#b96f76")), 1.6) +
  at(470, 96, faded(0.7, cloud("#c67c74")), 1.7) +
  waves("#e0975a", 226, 0, 110, 1.4) +
  waves("#c97d55", 248, 2, 100, 2) +
  ridge("#3f3a4f", (x) => 300 + 16 * Math.cos((x - 320) / 130 + Math.PI)) +
  at(318, 288, bus({ lit: true, riders: 3 }), 2.5) +
  at(190, 92, gull(0.3), 1.4) +
  at(222, 108, gull(0.9));

const steam = (x: number, y: number) => stroke(`M${x} ${y}q14 -16 0 -32t0 -32`, "#ffffff", 7);

const carrot = turned(
  24,
  path("M0 -9Q46 -8 62 0Q46 8 0 9Q-8 0 0 -9Z", palette.orange) +
    stroke("M14 -7V-1M28 7V2M40 -4V0", palette.deepOrange, 2) +
    stroke("M-4 0L-22 -9M-4 0L-25 0M-4 0L-22 9", palette.deepMoss, 4.5),
);

const soup = () =>
  sheet("wall", ["#f7d9bd", "#ffe9d4"], 0, 0, 640, 270) +
  rect(44, 40, 116, 128, palette.white, 6) +
  rect(52, 48, 100, 112, palette.navy, 3) +
  repeat(9, (i) => circle(58 + ((i * 37) % 90), 92 + ((i * 23) % 62), 1.4, "#fff")) +
  circle(122, 78, 11, "#f7efd2") +
  rect(100, 48, 4, 112, palette.white) +
  rect(52, 102, 100, 4, palette.white) +
  rect(484, 92, 120, 8, "#b98a5e", 3) +
  rect(496, 58, 22, 34, palette.teal, 4) +
  rect(526, 50, 18, 42, palette.brick, 4) +
  rect(552, 64, 26, 28, palette.moss, 4) +
  glow("lamp", 320, 120, 190, "#fff6df", 0.9) +
  rect(0, 268, 640, 92, "#b98a5e") +
  rect(0, 268, 640, 7, "#cfa274") +
  faded(0.9, steam(286, 112) + steam(322, 100) + steam(358, 112)) +
  `<ellipse cx="320" cy="290" rx="126" ry="10" fill="#7b5835" opacity=".5"/>` +
  rect(200, 168, 34, 20, palette.deepOrange, 10) +
  rect(406, 168, 34, 20, palette.deepOrange, 10) +
  path("M220 146H420V258Q420 288 390 288H250Q220 288 220 258Z", palette.orange) +
  path("M220 146H246V288Q220 284 220 258Z", "#ff8d55") +
  rect(212, 136, 216, 18, palette.deepOrange, 8) +
  `<ellipse cx="320" cy="139" rx="98" ry="7" fill="#ffd08a"/>` +
  at(468, 276, carrot) +
  at(
    160,
    288,
    circle(0, -18, 21, "#e7c07c") +
      path("M-5 -37Q0 -54 5 -37Z", "#c79a55") +
      stroke("M-11 -30Q-17 -16 -9 -1M11 -30Q17 -16 9 -1", "#c79a55", 1.8),
  ) +
  `<ellipse cx="112" cy="292" rx="25" ry="17" fill="#a97c50"/>` +
  circle(104, 288, 1.6, "#7b5835") +
  circle(118, 296, 1.6, "#7b5835");

const suitcase = (sticker: string) =>
  stroke("M-24 -160V-196Q-24 -204 -16 -204H16Q24 -204 24 -196V-160", "#b9c3c7", 6) +
  rect(-62, -162, 124, 150, palette.ink, 16) +
  repeat(4, (i) => rect(-42 + i * 26, -150, 4, 126, "#32343f", 2)) +
  circle(-42, -7, 9, "#4a4c58") +
  circle(42, -7, 9, "#4a4c58") +
  sticker;

const bowTie =
  path("M0 0L-34 -20Q-40 0 -34 20ZM0 0L34 -20Q40 0 34 20Z", palette.orange) +
  rect(-8, -9, 16, 18, palette.deepOrange, 4);

const tooth =
  path("M-17 -24Q0 -31 17 -24Q21 -2 8 30Q3 40 -2 31Q-19 4 -17 -24Z", palette.cream) +
  stroke("M-6 -18Q-8 2 0 20", palette.sand, 3);

const wrongSuitcase = () =>
  sheet("hall", ["#2f7f86", "#6fb0b0"], 0, 0, 640, 280) +
  repeat(5, (i) => rect(20 + i * 128, 34, 104, 130, "#8fc7c4", 6)) +
  at(
    388,
    96,
    turned(
      -14,
      path(
        "M-44 4L30 -4Q46 -4 46 2Q46 7 30 8L-40 10ZM-40 6L-52 -14H-42L-24 4ZM-4 4L-24 34H-12L18 5Z",
        palette.white,
      ),
    ),
  ) +
  rect(0, 262, 640, 98, "#24444c") +
  rect(0, 262, 640, 12, "#3b5f67") +
  repeat(12, (i) => path(`M${i * 60 - 20} 290h34l-14 42h-34Z`, "#2d5059")) +
  at(232, 268, turned(-3, suitcase(at(0, -86, bowTie)))) +
  at(408, 268, turned(3, suitcase(at(0, -88, tooth))));

const sign = (y: number, width: number, left: boolean, fill: string) =>
  at(
    320,
    y,
    `<g transform="scale(${left ? -1 : 1} 1)">${path(`M-26 -15H${width}L${width + 18} 0L${width} 15H-26Z`, fill)}${rect(0, -3, width - 22, 5, palette.cream, 2.5)}</g>`,
  );

const parrot =
  path("M-10 20Q-24 64 -34 78Q-10 70 6 26Z", palette.deepTeal) +
  path("M-22 -22Q-20 -58 8 -58Q34 -56 32 -28Q34 22 2 34Q-24 24 -22 -22Z", palette.orange) +
  path("M-20 -14Q-30 18 -8 38Q14 20 6 -10Q-6 -24 -20 -14Z", palette.teal) +
  path("M-14 0Q-20 20 -7 32Q4 18 0 0Z", palette.gold) +
  path("M28 -46Q50 -44 44 -24Q38 -30 28 -28Z", palette.ink) +
  circle(15, -40, 7.5, palette.white) +
  circle(17, -40, 3.6, palette.ink);

const note = `<ellipse cx="0" cy="0" rx="8" ry="6" fill="${palette.ink}" transform="rotate(-20)"/>${stroke("M7 -2V-30Q16 -26 17 -16", palette.ink, 3.2)}`;

const gettingLost = () =>
  rect(0, 0, 640, 360, "#e9dcc3") +
  repeat(40, (i) => {
    const column = i % 8;
    const row = Math.floor(i / 8);
    return turned(
      -8,
      rect(-10 + column * 88, -6 + row * 88, 74, 74, row % 2 === column % 2 ? "#f4ead6" : "#efe2ca", 7),
    );
  }) +
  stroke("M-20 250Q120 210 210 290T460 300T680 210", "#8fc3c4", 40) +
  `<path d="M40 60Q150 20 160 120T90 230Q80 320 230 330" fill="none" stroke="${palette.orange}" stroke-width="6" stroke-linecap="round" stroke-dasharray="1 15"/>` +
  `<path d="M410 340Q560 330 540 240T600 60" fill="none" stroke="${palette.orange}" stroke-width="6" stroke-linecap="round" stroke-dasharray="1 15"/>` +
  rect(313, 118, 14, 250, "#6b4b34", 4) +
  sign(160, 92, false, palette.deepTeal) +
  sign(202, 104, true, palette.brick) +
  sign(244, 76, false, palette.deepMoss) +
  at(316, 88, parrot, 1.12) +
  at(392, 62, note, 1.1) +
  at(428, 40, note, 0.85);

const hand = (degrees: number, length: number, width: number, fill: string) =>
  turned(degrees, rect(-width / 2, -length, width, length + 14, fill, width / 2));

const ownNoon = () =>
  rect(0, 0, 640, 360, "#f3c79f") +
  path("M320 0H640V360H320Z", "#7fb0bd") +
  circle(150, 108, 36, "#fff0c4") +
  circle(492, 66, 36, "#fff0c4") +
  at(40, 214, faded(0.6, cloud("#fff"))) +
  at(540, 190, faded(0.8, cloud("#fff"))) +
  rect(0, 316, 640, 44, "#54505a") +
  rect(0, 316, 640, 5, "#8d8791") +
  path("M198 340V170A122 122 0 0 1 442 170V340Z", palette.brick) +
  rect(186, 318, 268, 42, "#8f3f2d") +
  circle(320, 170, 108, palette.ink) +
  circle(320, 170, 98, palette.white) +
  repeat(60, (i) =>
    at(
      320,
      170,
      turned(i * 6, rect(i % 5 ? -0.8 : -2.5, -92, i % 5 ? 1.6 : 5, i % 5 ? 6 : 15, palette.ink, 1)),
    ),
  ) +
  at(
    320,
    170,
    hand(354, 54, 13, palette.ink) + hand(0, 78, 6, palette.ink) + hand(-62, 78, 6, palette.orange),
  ) +
  circle(320, 170, 9, palette.ink) +
  circle(320, 170, 3.5, palette.orange);

const phone = () =>
  sheet("room", ["#d8e6df", "#f3efe2"], 0, 0, 640, 280) +
  circle(320, 150, 148, "#fffdf8") +
  rect(0, 278, 640, 82, "#7a9a8c") +
  rect(0, 278, 640, 6, "#94b1a4") +
  `<ellipse cx="320" cy="302" rx="136" ry="9" fill="#4d6a5e" opacity=".5"/>` +
  path("M250 152H390L438 276Q444 300 418 300H222Q196 300 202 276Z", palette.orange) +
  path("M250 152H390L394 164H246Z", palette.deepOrange) +
  circle(320, 228, 50, palette.cream) +
  repeat(10, (i) => {
    const angle = ((i * 30 - 60) * Math.PI) / 180;
    return circle(320 + Math.cos(angle) * 35, 228 + Math.sin(angle) * 35, 7, palette.deepOrange);
  }) +
  circle(320, 228, 17, palette.deepOrange) +
  rect(262, 128, 16, 30, palette.deepOrange, 4) +
  rect(362, 128, 16, 30, palette.deepOrange, 4) +
  turned(
    0,
    at(
      320,
      112,
      turned(
        -7,
        path(
          "M-122 24V-6Q-118 -34 -84 -34H84Q118 -34 122 -6V24Q122 32 112 32H76Q66 32 66 22V2H-66V22Q-66 32 -76 32H-112Q-122 32 -122 24Z",
          palette.ink,
        ),
      ),
    ),
  ) +
  stroke(
    "M176 66Q160 50 164 28M152 92Q126 72 128 36M464 66Q480 50 476 28M488 92Q514 72 512 36",
    palette.orange,
    6,
  );

const covers: Record<string, () => string> = {
  "island-bus": islandBus,
  "soup-next-door": soup,
  "wrong-suitcase": wrongSuitcase,
  "getting-lost": gettingLost,
  "own-noon": ownNoon,
  "afraid-of-the-phone": phone,
};

export const coverSize = { width: 960, height: 540 };
export const drawCover = (slug: string) => {
  const content = covers[slug]?.();
  if (!content) throw new Error(`No cover is drawn for "${slug}"`);
  return drawing(coverSize.width, coverSize.height, content, "0 0 640 360");
};

export const bookCoverSize = { width: 800, height: 1200 };

/** Rows of black umbrellas, and a single green one in the middle. */
export function drawBookCover(title: string[], author: string) {
  const words = (text: string, y: number, size: number, extra = "") =>
    `<text x="400" y="${y}" font-family="Noto Serif Display, Noto Serif, serif" font-size="${size}" text-anchor="middle" fill="${palette.ink}" ${extra}>${text}</text>`;
  const rows = repeat(35, (i) => {
    const column = i % 7;
    const row = Math.floor(i / 7);
    const chosen = column === 3 && row === 2;
    return at(63 + column * 110, 376 + row * 146, hangingUmbrella(chosen ? umbrellaGreen : "#2b2d3a"), 1.18);
  });
  return drawing(
    bookCoverSize.width,
    bookCoverSize.height,
    rect(0, 0, 800, 1200, "#efe4cf") +
      rows +
      title.map((line, index) => words(line, 150 + index * 104, 104, 'font-weight="600"')).join("") +
      rect(370, 300, 60, 5, palette.orange, 2) +
      words(author, 1160, 30, 'letter-spacing="3"'),
  );
}
