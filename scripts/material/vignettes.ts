/*
 * Draws the still pictures for the chapters of a book as SVG text, each paired with a description
 * in words. A scene function joins shapes into one string, back to front, since later parts cover
 * earlier ones; `frame` then puts the background behind it and wraps it as a complete drawing. The
 * scenes use a stage of 640 by 320, and several stand on a table or ground whose top is at 286.
 * Scattered positions and a fixed wave time make repeated drawings identical.
 */
import {
  at,
  circle,
  drawing,
  house,
  palette,
  path,
  rect,
  repeat,
  ridge,
  scatter,
  stroke,
  turned,
  waves,
} from "./shapes";

export const umbrellaGreen = "#2e8b57";

/** A folded umbrella that hangs from its handle; its top is at 0, and it is about 118 high. */
export const hangingUmbrella = (fill: string) =>
  stroke("M-9 10Q-9 0 0 0Q9 0 9 10V26", "#a97c50", 5) +
  path("M3 24H15L24 84Q9 96 9 104Q9 96 -6 84Z", fill) +
  path("M9 24H15L24 84Q15 88 9 100Z", "rgba(255,255,255,.14)") +
  rect(-1, 54, 20, 5, "rgba(255,255,255,.3)", 2) +
  rect(7.6, 98, 2.8, 16, palette.ink, 1.4);

/**
 * The middle of the canopy's lower edge is at 0, 0. The shaft comes first so that the canopy hides
 * its upper part, and the handle starts at 78, inside the shaft's end at 80, to leave no gap.
 */
const openUmbrella = (fill: string) =>
  rect(-2.5, -70, 5, 150, "#a97c50", 2) +
  stroke("M0 78Q0 96 -13 96Q-25 96 -25 84", "#a97c50", 6) +
  path(
    "M-120 0Q-112 -92 0 -96Q112 -92 120 0Q100 -16 80 0Q60 -16 40 0Q20 -16 0 0Q-20 -16 -40 0Q-60 -16 -80 0Q-100 -16 -120 0Z",
    fill,
  ) +
  stroke("M-40 -2Q-32 -70 0 -95Q32 -70 40 -2", "rgba(255,255,255,.35)", 2.5) +
  rect(-2, -108, 4, 14, palette.ink, 2);

/**
 * The handles hang at 38, the middle of the rail from 34 to 42, and stand 54 apart from 50 to 590.
 * `i % 4` stays within the four colours, so the empty fallback is not reached.
 */
const umbrellas = () =>
  rect(0, 34, 640, 8, "#a97c50") +
  repeat(11, (i) =>
    at(50 + i * 54, 38, hangingUmbrella(["#2b2d3a", "#3d4a66", "#2b2d3a", "#5a4a5e"][i % 4] ?? ""), 1.3),
  ) +
  at(
    536,
    268,
    circle(0, -42, 25, "#8a6a4c") +
      path("M-24 -26Q-30 16 0 18Q30 16 24 -26Z", "#9b7a58") +
      path("M-24 -54L-16 -72L-6 -62ZM24 -54L16 -72L6 -62Z", "#8a6a4c") +
      circle(-10, -44, 10, palette.cream) +
      circle(10, -44, 10, palette.cream) +
      circle(-9, -43, 4.5, palette.ink) +
      circle(9, -43, 4.5, palette.ink) +
      path("M-4 -36H4L0 -27Z", palette.gold),
  ) +
  rect(0, 286, 640, 34, "#b98a5e");

/**
 * Three salts give each star an independent x, y and size from one index. Moon and house are drawn
 * afterwards and cover the stars behind them. The robot's feet end at 284 + 2 = 286, level with
 * the floor.
 */
const birdhouse = () =>
  repeat(26, (i) => circle(scatter(i) * 640, scatter(i, 2) * 230, 1 + scatter(i, 3) * 1.5, palette.gold)) +
  circle(510, 84, 40, "#f4dfb4") +
  circle(498, 74, 8, "#e6cb96") +
  circle(524, 98, 5, "#e6cb96") +
  rect(0, 286, 640, 34, "#b98a5e") +
  rect(240, 120, 160, 166, "#c98f5a", 4) +
  path("M220 126L320 46L420 126Z", palette.brick) +
  rect(268, 150, 104, 136, "#5a3d2b", 6) +
  at(
    320,
    284,
    rect(-20, -46, 40, 40, "#cfd6da", 5) +
      rect(-15, -80, 30, 28, "#e4e9eb", 5) +
      rect(-3, -54, 6, 10, "#9aa5ab") +
      circle(-7, -67, 4, palette.orange) +
      circle(7, -67, 4, palette.orange) +
      rect(-15, -8, 10, 10, "#9aa5ab", 2) +
      rect(5, -8, 10, 10, "#9aa5ab", 2) +
      stroke("M-20 -38L-32 -24M20 -38L32 -54", "#9aa5ab", 6) +
      stroke("M0 -80V-90", "#9aa5ab", 3) +
      circle(0, -92, 4, palette.orange),
  ) +
  path("M372 150L412 164V292L372 286Z", "#b57c49");

/**
 * A plain string can be placed twice because it contains no ids. The sole is at 27, so at a scale
 * of 1.4 and y = 222 it meets the shadow at about 260.
 */
const shoe =
  path(
    "M-62 -52Q-70 -20 -60 -6L-56 26H-47L-43 -4Q-24 2 -6 20Q2 27 14 27H66Q76 26 72 15Q64 2 36 0Q12 -6 -2 -20Q-12 -10 -26 -16Q-48 -26 -62 -52Z",
    "#b4bec8",
  ) +
  path("M-62 -52Q-48 -26 -26 -16Q-12 -10 -2 -20Q-10 -28 -22 -32Q-44 -38 -62 -52Z", "#8995a1") +
  path("M6 22H72Q70 27 64 27H14Q8 27 6 22Z", "#7f8b97") +
  stroke("M-34 -20Q-14 -40 2 -22", "#d9dfe4", 4);

/**
 * The ribbon's ends are tied to the backs of the shoes: -62 * 1.4 + 226 is about 139, close to its
 * start at 140. Moving a shoe means moving the ribbon and its bow as well.
 */
const shoes = () =>
  `<ellipse cx="330" cy="260" rx="222" ry="13" fill="#e6d3b4"/>` +
  at(226, 222, shoe, 1.4) +
  at(430, 222, shoe, 1.4) +
  stroke("M140 152Q170 76 246 96T346 150", "#3d6a9c", 7) +
  at(
    246,
    96,
    path("M0 0Q-44 -44 -56 -12Q-56 14 0 0ZM0 0Q44 -44 56 -12Q56 14 0 0Z", "#4a7cb2") +
      stroke("M0 0L-22 50M0 0L24 48", "#3d6a9c", 7) +
      circle(0, -1, 9, "#2f5784"),
  );

/**
 * The nearer hill is drawn over the farther one. The steps go 14 across and 18 down each time to
 * follow the two rails, so both have to change together. The signal arm turns about the mast, and
 * the negative angle raises its free end.
 */
const signalBox = () =>
  ridge("#cfd8b4", (x) => 214 - 20 * Math.sin(x / 110)) +
  ridge("#a9bd8c", (x) => 258 - 6 * Math.sin(x / 80)) +
  rect(0, 290, 640, 5, "#6d6a70") +
  repeat(17, (i) => rect(8 + i * 40, 296, 24, 6, "#8a6a4c")) +
  rect(252, 168, 150, 118, "#8f5b3f") +
  repeat(6, (i) => rect(252 + i * 25, 168, 2, 118, "#7a4b33")) +
  rect(238, 96, 178, 76, palette.white) +
  repeat(5, (i) => rect(246 + i * 33.5, 104, 29, 46, "#9cc5cc", 2)) +
  path("M222 98L252 56H402L432 98Z", "#4a5560") +
  stroke("M402 176L486 286M418 176L502 286", "#8a6a4c", 5) +
  repeat(6, (i) => rect(414 + i * 14, 188 + i * 18, 20, 4, "#8a6a4c")) +
  at(
    470,
    226,
    rect(-20, -22, 36, 18, palette.white, 8) +
      rect(-17, -8, 4, 16, palette.white) +
      rect(8, -8, 4, 16, palette.white) +
      path("M12 -22L22 -40L36 -34L32 -24L20 -16Z", palette.white) +
      stroke("M24 -38Q20 -50 12 -50", "#8a7a66", 3.5) +
      circle(28, -33, 1.8, palette.ink) +
      stroke("M30 -24V-16", "#d8cfc0", 3),
  ) +
  stroke("M140 290V130", "#59636f", 7) +
  at(140, 142, turned(-24, rect(-4, -8, 64, 16, palette.brick, 2) + rect(44, -8, 7, 16, palette.white)));

const envelope =
  rect(-64, -42, 128, 84, "#cdb78f", 4) +
  rect(-62, -40, 124, 80, "#fffaf0", 3) +
  stroke("M-60 -38L0 8L60 -38", "#cdb78f", 3) +
  rect(38, 16, 16, 18, palette.orange);

/**
 * The water is a whole stage wide, even at a scale of .6, and would run across the table without
 * the clip to the label. Its line lies at 90 + 236 * .6, about 232, and the lighthouse, with its
 * foot at 238, is drawn in front.
 */
const tin = () =>
  rect(0, 270, 640, 50, "#b98a5e") +
  at(180, 226, turned(-14, envelope)) +
  at(210, 238, turned(8, envelope)) +
  rect(270, 128, 200, 144, palette.deepTeal, 12) +
  rect(262, 116, 216, 34, palette.teal, 8) +
  `<clipPath id="label"><rect x="296" y="162" width="148" height="94" rx="8"/></clipPath><g clip-path="url(#label)">${
    rect(296, 162, 148, 94, "#f6d9b0") +
    `<g transform="translate(180 90) scale(.6)">${waves("#5ba3b2", 236, 1)}</g>` +
    at(
      370,
      238,
      path("M-9 0L-6 -50H6L9 0Z", palette.white) +
        path("M-8 -16L-7 -30H7L8 -16Z", palette.brick) +
        rect(-5, -60, 10, 10, palette.gold) +
        path("M-8 -60L0 -69L8 -60Z", palette.brick),
    )
  }</g>` +
  stroke("M151 222L268 238M216 198L204 278", "#5d9a62", 4);

const greenUmbrella = () =>
  repeat(46, (i) => {
    const x = scatter(i) * 640;
    const y = scatter(i, 2) * 270;
    // Leaves the space under the umbrella dry: a drop at 300, 100 is dropped, one at 300, 40 stays
    // because it is above the canopy. The limit of 150 is a little more than half the canopy's
    // width, 120 * 1.15 = 138.
    return Math.abs(x - 320) < 150 && y > 60
      ? ""
      : stroke(`M${x.toFixed(0)} ${y.toFixed(0)}l-4 16`, "#a9bfc8", 2.2);
  }) +
  at(40, 288, house("#dcd2bf", "#a89a88", "#f6e3b4", 90, 74)) +
  at(520, 288, house("#dcd2bf", "#a89a88", "#f6e3b4", 80, 92)) +
  rect(0, 286, 640, 34, "#c9bda6") +
  at(320, 176, openUmbrella(umbrellaGreen), 1.15);

/**
 * Has the same proportions as the 640 by 320 stage, enlarged 1.25 times, so nothing is cropped.
 * Another ratio would cut off the edges of the pictures.
 */
export const vignetteSize = { width: 800, height: 400 };
const frame = (content: string) =>
  drawing(vignetteSize.width, vignetteSize.height, rect(0, 0, 640, 320, "#f8f1e3") + content, "0 0 640 320");

/** One picture for each chapter of the book, with the words that stand in for it. */
export const chapterPictures = [
  { draw: () => frame(umbrellas()), alt: "Umbrellas hang in a row above a stuffed owl." },
  { draw: () => frame(birdhouse()), alt: "A small robot stands in a wooden birdhouse, under the moon." },
  { draw: () => frame(shoes()), alt: "Two silver dancing shoes, tied together with a blue ribbon." },
  {
    draw: () => frame(signalBox()),
    alt: "A wooden signal box beside the railway, with a goat on the stairs.",
  },
  { draw: () => frame(tin()), alt: "A biscuit tin with a lighthouse on it, and two letters." },
  { draw: () => frame(greenUmbrella()), alt: "An open green umbrella in the rain." },
];
