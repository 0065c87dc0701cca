/** The parts that our pictures are put together from. All sizes are in units of a 640 by 360 stage. */
export const palette = {
  paper: "#f6f4ee",
  ink: "#191a23",
  orange: "#ff722d",
  deepOrange: "#d9541a",
  peach: "#ffe6d5",
  cream: "#fff3eb",
  sand: "#ecd9bd",
  teal: "#2f7f86",
  deepTeal: "#1d545f",
  moss: "#7d9b6a",
  deepMoss: "#54744f",
  navy: "#1c2748",
  brick: "#b5523b",
  gold: "#f6b84a",
  white: "#fffdf8",
};

/**
 * Two decimals keep the markup short: 12.3456 becomes 1234.56, then 1235, then 12.35.
 */
const round = (value: number) => Math.round(value * 100) / 100;
/**
 * Moves first and scales second, so the scale works about the content's own 0, 0 and leaves x and
 * y alone: with y = 38 and a scale of 1.3, a point at 100 lands at 38 + 130 = 168.
 */
export const at = (x: number, y: number, content: string, scale = 1) =>
  `<g transform="translate(${round(x)} ${round(y)}) scale(${scale})">${content}</g>`;
/**
 * Turns about 0, 0, clockwise for positive degrees. Content has to be drawn around its pivot, with
 * `at` outside this call to put the result in place.
 */
export const turned = (degrees: number, content: string) =>
  `<g transform="rotate(${round(degrees)})">${content}</g>`;
export const faded = (opacity: number, content: string) => `<g opacity="${round(opacity)}">${content}</g>`;
export const repeat = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join("");

/** The same scattered-looking number between 0 and 1 for the same index, so that pictures never change by themselves. */
export const scatter = (index: number, salt = 1) => {
  // The large factor brings digits from far behind the point to the front, so neighbouring indexes
  // give unlike fractions. Another `salt` gives another series for the same index, for example one
  // for x and one for y.
  const value = Math.sin(index * 127.1 + salt * 311.7) * 43758.5453;
  // Subtracting the floor keeps negative values in range too: -2.3 gives -2.3 + 3 = 0.7, where `%
  // 1` would give -0.3.
  return value - Math.floor(value);
};

export const rect = (x: number, y: number, width: number, height: number, fill: string, radius = 0) =>
  `<rect x="${round(x)}" y="${round(y)}" width="${round(width)}" height="${round(height)}" rx="${radius}" fill="${fill}"/>`;
export const circle = (x: number, y: number, radius: number, fill: string) =>
  `<circle cx="${round(x)}" cy="${round(y)}" r="${round(radius)}" fill="${fill}"/>`;
export const path = (d: string, fill: string) => `<path d="${d}" fill="${fill}"/>`;
export const stroke = (d: string, color: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** Draws the moment `time` (seconds) of a scene that lasts `length` seconds. */
export type Scene = (time: number, length: number) => string;

/** A sheet of colour that runs from the top colour to the bottom one. */
export const sheet = (id: string, colors: string[], x = 0, y = 0, width = 640, height = 360) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${colors
    .map((color, index) => `<stop offset="${index / (colors.length - 1)}" stop-color="${color}"/>`)
    .join("")}</linearGradient>${rect(x, y, width, height, `url(#${id})`)}`;

/**
 * The gradient spans the circle's box, so the colour fades to nothing just at the edge. The `id`
 * must be unique in the finished picture, because `url(#id)` is looked up in the whole document.
 */
export const glow = (id: string, x: number, y: number, radius: number, color: string, strength = 0.7) =>
  `<radialGradient id="${id}"><stop offset="0" stop-color="${color}" stop-opacity="${strength}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>${circle(x, y, radius, `url(#${id})`)}`;

/** Land or water that fills the stage below a gently curved line. */
export function ridge(fill: string, height: (x: number) => number) {
  // Runs from -10 to 33 * 20 - 10 = 650, past both sides of the stage, so that the ends of the
  // curve stay out of sight.
  const points = Array.from({ length: 34 }, (_, index) => index * 20 - 10);
  return path(`M-10 370${points.map((x) => `L${x} ${round(height(x))}`).join("")}L660 370Z`, fill);
}

/**
 * 6.28 is about one full turn in radians, so a wave repeats after `length` units. Growing `time`
 * moves the waves to the left, one whole wave in 6.28 seconds.
 */
export const waves = (fill: string, y: number, time: number, length = 70, rise = 2.2) =>
  ridge(fill, (x) => y + Math.sin(x / (length / 6.28) + time) * rise);

export const cloud = (fill: string) =>
  path("M0 0a13 13 0 0 1 4-25a20 20 0 0 1 37-6a15 15 0 0 1 23 10a11 11 0 0 1 4 21Z", fill);

export const gull = (time: number) => {
  // The wing tips go 3 up and 3 down while the body stays at 0, 0; one beat takes 6.28 / 5, about
  // 1.26 seconds.
  const lift = Math.sin(time * 5) * 3;
  return stroke(`M-9 ${round(-lift)}Q-4 -5 0 0Q4 -5 9 ${round(-lift)}`, palette.ink, 1.6);
};

/**
 * Stands on y = 0 with its left wall at x = 0. Windows and door are shares of the size and grow
 * with it; the roof keeps its height of 17 and its overhang of 4.
 */
export const house = (wall: string, roof: string, light: string, width = 34, height = 28) =>
  rect(0, -height, width, height, wall) +
  path(`M-4 ${-height}L${width / 2} ${-height - 17}L${width + 4} ${-height}Z`, roof) +
  rect(width * 0.16, -height * 0.74, width * 0.22, height * 0.3, light, 1) +
  rect(width * 0.62, -height * 0.74, width * 0.22, height * 0.3, light, 1) +
  rect(width * 0.4, -height * 0.44, width * 0.2, height * 0.44, roof, 1);

export const person = (coat: string) =>
  rect(-3.4, -6, 2.8, 6, palette.ink, 1) +
  rect(0.6, -6, 2.8, 6, palette.ink, 1) +
  path("M-5.5 -5L-4 -17Q0 -20 4 -17L5.5 -5Z", coat) +
  circle(0, -21.5, 4.2, "#e9b58f") +
  path("M-4.4 -22A4.4 4.4 0 0 1 4.4 -22Z", "#4a2f27");

export const sheep = (time: number) => {
  const step = Math.sin(time * 6) * 1.2;
  return (
    rect(-7 + step, -6, 2, 6, palette.ink) +
    rect(4 - step, -6, 2, 6, palette.ink) +
    [-7, -2, 3, 7].map((x, index) => circle(x, index % 2 ? -12 : -10, 5.5, palette.white)).join("") +
    circle(12, -12, 3.6, palette.ink)
  );
};

export const loaf = (x: number, y: number) =>
  at(
    x,
    y,
    path("M-11 0Q-14 -10 -4 -11H5Q14 -10 11 0Z", "#d2924c") +
      stroke("M-5 -9L-3 -4M1 -9L3 -4", "#f3cf97", 1.6),
  );

type BusLook = { driven?: number; lit?: boolean; riders?: number; parked?: boolean };

/** The island's bus, standing on y = 0 with its middle at x = 0 and its front to the right. */
export function bus({ driven = 0, lit = false, riders = 0, parked = false }: BusLook = {}) {
  const pane = lit ? "#ffe3a3" : "#cfe6e6";
  // Distance divided by the radius gives radians, and 57.3 turns them into degrees: 47.75 units
  // driven make one full turn, so the wheels roll without sliding.
  const wheel = (x: number) =>
    at(
      x,
      -7,
      circle(0, 0, 7.6, palette.ink) +
        circle(0, 0, 3.4, palette.sand) +
        turned((driven / 7.6) * 57.3, rect(-0.6, -3.4, 1.2, 6.8, palette.ink)),
    );
  // Later parts cover earlier ones. Riders sit at the centres of the four side panes, the first at
  // -39 + 6.5 = -32.5 and the next 16 further on, so `riders` belongs between 0 and 4.
  return (
    `<ellipse cx="0" cy="0.5" rx="49" ry="3" fill="${palette.ink}" opacity=".22"/>` +
    rect(-46, -44, 92, 37, palette.orange, 8) +
    rect(-46, -20, 92, 4, palette.cream) +
    path("M-40 -44Q-39 -49 -33 -49H33Q39 -49 40 -44Z", palette.cream) +
    repeat(4, (index) => rect(-39 + index * 16, -39, 13, 14, pane, 2)) +
    repeat(riders, (index) => circle(-32.5 + index * 16, -28, 3.6, "#5b3a2e")) +
    path("M27 -39H38Q42 -39 43 -34L44.500 -25H27Z", pane) +
    (parked
      ? ""
      : circle(33, -29, 3.4, "#5b3a2e") + path("M28.500 -25Q33 -29 37.500 -25Z", palette.deepTeal)) +
    rect(42, -15, 4.5, 4.5, lit ? "#fff2c4" : palette.cream, 1.5) +
    wheel(-27) +
    wheel(27)
  );
}

export const beam = (id: string, length: number, height: number) =>
  `<linearGradient id="${id}"><stop offset="0" stop-color="#fff0bd" stop-opacity=".75"/><stop offset="1" stop-color="#fff0bd" stop-opacity="0"/></linearGradient>` +
  path(`M0 -2L${length} ${-height}V${height}L0 2Z`, `url(#${id})`);

/**
 * `view` chooses the part of the stage that is shown. Where its proportions differ from the size,
 * `slice` fills the size and crops what sticks out.
 */
export const drawing = (width: number, height: number, content: string, view = `0 0 ${width} ${height}`) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${view}" preserveAspectRatio="xMidYMid slice">${content}</svg>`;
