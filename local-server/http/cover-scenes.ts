/*
 * Paints scenes as strings of SVG elements, without the root element, for a given size and
 * palette. Later elements cover earlier ones, so the order of joining is the depth of the picture.
 * What varies comes from the random function handed in; the order in which a scene calls it must
 * stay the same for a seed to give the same picture. Positions are mostly shares of width and
 * height, so a scene fits different formats.
 */
import { pick } from "../records/seeded-numbers";

/** From the background to the strongest accent. */
export type Palette = [paper: string, light: string, middle: string, dark: string, accent: string];

/**
 * The scenes count on values from 0 up to but not including 1; a quarter turn, for example, is the
 * whole part of four times such a value.
 */
export type Random = () => number;
export type Size = { width: number; height: number };

/**
 * One decimal is enough for drawing and keeps the markup short: 12.345 becomes 12.3.
 */
const round = (number: number) => Math.round(number * 10) / 10;

/** Hills one behind the other under a low sun. */
export function landscape(
  { width, height }: Size,
  [paper, light, middle, dark, accent]: Palette,
  random: Random,
) {
  const sun = `<circle cx="${round(width * (0.2 + random() * 0.6))}" cy="${round(height * (0.25 + random() * 0.25))}" r="${round(height * (0.1 + random() * 0.1))}" fill="${accent}"/>`;
  const hills = [light, middle, dark].map((colour, layer) => {
    // The layers start at 0.5, 0.67 and 0.84 of the height, so each nearer hill leaves the one
    // behind it in view.
    const base = height * (0.5 + layer * 0.17);
    const rise = height * 0.16;
    // The factor runs from -0.4 to 1.2. At a height of 360 the farthest hills, with their base at
    // 180, lie between about 203 and 111.
    const peaks = Array.from({ length: 5 }, () => round(base - rise * (random() * 1.6 - 0.4)));
    const step = width / 4;
    const curve = peaks
      .slice(1)
      .map((peak, index) => {
        // The list was cut by one, so `peaks[index]` is the point before `peak`. Both control
        // points lie halfway between the two, each at the height of its own end; the curve is
        // therefore level at every point and the pieces join without a kink.
        const [from, to] = [index * step, (index + 1) * step];
        return `C${round(from + step / 2)} ${peaks[index]} ${round(to - step / 2)} ${peak} ${round(to)} ${peak}`;
      })
      .join("");
    return `<path d="M0 ${peaks[0]}${curve}V${height}H0Z" fill="${colour}"/>`;
  });
  return `<rect width="100%" height="100%" fill="${paper}"/>${sun}${hills.join("")}`;
}

/** Two rows of houses in front of an evening sky, with a light here and there. */
export function skyline(
  { width, height }: Size,
  [paper, haze, middle, dark, accent]: Palette,
  random: Random,
) {
  const light = (x: number, y: number) =>
    `<rect x="${round(x)}" y="${round(y)}" width="${width * 0.012}" height="${width * 0.018}" fill="${accent}"/>`;
  const row = (colour: string, highest: number, lowest: number, lights = 0) => {
    const houses: string[] = [];
    // The step is the width of the house just drawn, at least a twentieth of the picture, so the
    // loop ends. The last house may reach past the edge, where it is cut off.
    for (let x = 0; x < width; ) {
      const [broad, tall] = [
        width * (0.05 + random() * 0.09),
        height * (lowest + random() * (highest - lowest)),
      ];
      // One unit wider than the step, so that no sky shows between neighbours.
      houses.push(
        `<rect x="${round(x)}" y="${round(height - tall)}" width="${round(broad + 1)}" height="${round(tall)}" fill="${colour}"/>`,
      );
      // The number is drawn even in a row without lights, where it can never be below 0. A light
      // sits between half and four fifths of the way up its house.
      if (random() < lights) houses.push(light(x + broad * 0.35, height - tall * (0.5 + random() * 0.3)));
      x += broad;
    }
    return houses.join("");
  };
  const moon = `<circle cx="${round(width * (0.2 + random() * 0.6))}" cy="${round(height * 0.28)}" r="${round(height * 0.11)}" fill="${accent}"/>`;
  return `<rect width="100%" height="100%" fill="${pick([paper, haze], random())}"/>${moon}${row(middle, 0.68, 0.4)}${row(dark, 0.42, 0.16, 0.7)}`;
}

/** Rings of sound, cut by a horizon. */
export function rings(
  { width, height }: Size,
  [paper, light, middle, dark, accent]: Palette,
  random: Random,
) {
  const [x, y] = [width * (0.3 + random() * 0.4), height * (0.45 + random() * 0.3)];
  const colours = [light, paper, middle, paper, dark, accent];
  // Full discs from large to small, with radii from 0.56 down to 0.085 of the width; each leaves
  // only a ring of the one before it visible.
  const circles = colours.map(
    (colour, ring) =>
      `<circle cx="${round(x)}" cy="${round(y)}" r="${round(width * (0.56 - ring * 0.095))}" fill="${colour}"/>`,
  );
  const floor = round(y + height * 0.12);
  return `<rect width="100%" height="100%" fill="${paper}"/>${circles.join("")}<rect y="${floor}" width="100%" height="${height - floor}" fill="${dark}"/>`;
}

/** Quarter circles laid like tiles. */
export function tiles(
  { width, height }: Size,
  [paper, light, middle, dark, accent]: Palette,
  random: Random,
) {
  // Four tiles across, whatever the height: at 640 by 360 a side is 160, and the third row, from
  // 320, is cut off by the lower edge.
  const side = width / 4;
  const shapes: string[] = [];
  for (let y = 0; y < height; y += side)
    for (let x = 0; x < width; x += side) {
      const ground = pick([paper, paper, light, middle], random());
      const shape = pick([dark, accent, light, middle], random());
      const turn = Math.floor(random() * 4) * 90;
      // The quarter circle has its centre in the tile's corner, and turning it about the tile's
      // middle moves it to one of the four corners. The extra half unit covers seams between
      // tiles.
      shapes.push(
        `<g transform="translate(${x} ${y})"><rect width="${side + 0.5}" height="${side + 0.5}" fill="${ground}"/><path transform="rotate(${turn} ${side / 2} ${side / 2})" d="M0 0H${side}A${side} ${side} 0 0 1 0 ${side}Z" fill="${shape}"/></g>`,
      );
    }
  return shapes.join("");
}

/** Mountains with snow on them. */
export function peaks(
  { width, height }: Size,
  [paper, light, middle, dark, accent]: Palette,
  random: Random,
) {
  // `slope` is the half width gained per unit of depth. The snow uses it too, so its edges lie on
  // the flanks: its steps sideways add up to 1 - 0.7 - 0.4 - 0.9 = -1 and those downwards to 1 -
  // 0.3 + 0.4 - 0.1 = 1, which ends on the left flank at the depth where the right one was left.
  const mountain = (x: number, top: number, slope: number, colour: string) => {
    const [foot, cap] = [height - top, (height - top) * 0.24];
    const side = (depth: number) => round(depth * slope);
    return `<path d="M${round(x)} ${round(top)}l${side(foot)} ${round(foot)}h${-2 * side(foot)}z" fill="${colour}"/>
<path d="M${round(x)} ${round(top)}l${side(cap)} ${round(cap)}l${-side(cap * 0.7)} ${round(-cap * 0.3)}l${-side(cap * 0.4)} ${round(cap * 0.4)}l${-side(cap * 0.9)} ${round(-cap * 0.1)}z" fill="${paper}"/>`;
  };
  const places = [0.12, 0.38, 0.66, 0.92].map((place) => place + (random() - 0.5) * 0.14);
  const far = places.map((place) => mountain(width * place, height * (0.2 + random() * 0.2), 0.75, middle));
  // Moved left by 0.13, the three near mountains stand roughly in the gaps between the four far
  // ones.
  const near = places
    .slice(1)
    .map((place) => mountain(width * (place - 0.13), height * (0.46 + random() * 0.16), 0.95, dark));
  return `<rect width="100%" height="100%" fill="${light}"/><circle cx="${round(width * (0.15 + random() * 0.7))}" cy="${round(height * 0.2)}" r="${round(height * 0.09)}" fill="${accent}"/>${far.join("")}${near.join("")}`;
}

/** A sail on a calm sea under a setting sun. */
export function sea({ width, height }: Size, [paper, light, middle, dark, accent]: Palette, random: Random) {
  const [horizon, sun] = [height * 0.56, width * (0.25 + random() * 0.5)];
  // Five streaks that narrow from 0.2 to 0.08 of the width as they come nearer, the last one
  // starting at 0.93 of the height.
  const glitter = Array.from({ length: 5 }, (_, index) => {
    const broad = width * (0.2 - index * 0.03);
    return `<rect x="${round(sun - broad / 2 + (random() - 0.5) * width * 0.05)}" y="${round(horizon + height * (0.05 + index * 0.08))}" width="${round(broad)}" height="${round(height * 0.02)}" rx="3" fill="${accent}"/>`;
  });
  // The boat keeps to the other side of the sun: with the sun at 0.7 of the width it lies at 0.44,
  // with the sun at 0.3 at 0.56. It thus stays between 0.24 and 0.76, away from the edges.
  const [boat, mast] = [sun + width * (sun > width / 2 ? -0.26 : 0.26), height * 0.3];
  const deck = horizon + height * 0.08;
  // The sun's centre is on the horizon, and the water painted over it hides its lower half.
  return `<rect width="100%" height="100%" fill="${pick([paper, light], random())}"/><circle cx="${round(sun)}" cy="${round(horizon)}" r="${round(height * 0.2)}" fill="${accent}"/>
<rect y="${round(horizon)}" width="100%" height="50%" fill="${middle}"/>${glitter.join("")}
<g transform="translate(${round(boat)} ${round(deck)})"><path d="M2 ${-mast}L${round(mast * 0.5)} -6H2z" fill="${paper}"/><path d="M-3 ${round(-mast * 0.85)}L${round(-mast * 0.34)} -6H-3z" fill="${light}"/><path d="M${round(-mast * 0.42)} 0H${round(mast * 0.56)}l${round(-mast * 0.14)} ${round(mast * 0.16)}H${round(-mast * 0.3)}z" fill="${dark}"/></g>`;
}

/** A wood of round and pointed trees. */
export function wood({ width, height }: Size, [paper, light, middle, dark, accent]: Palette, random: Random) {
  const row = (ground: number, tall: number, colours: string[]) =>
    Array.from({ length: 9 }, (_, index) => {
      // Each tree stays within the middle of its own ninth of the width, so the row looks uneven
      // but has no large holes.
      const x = round(width * ((index + 0.2 + random() * 0.6) / 9));
      const top = height * tall * (0.75 + random() * 0.5);
      const colour = pick(colours, random());
      const crown =
        random() < 0.5
          ? `<ellipse cx="${x}" cy="${round(ground - top * 0.62)}" rx="${round(top * 0.27)}" ry="${round(top * 0.4)}" fill="${colour}"/>`
          : `<path d="M${x} ${round(ground - top * 1.1)}l${round(top * 0.3)} ${round(top * 0.9)}h${round(-top * 0.6)}z" fill="${colour}"/>`;
      return `<rect x="${x - 2}" y="${round(ground - top * 0.4)}" width="4" height="${round(top * 0.4)}" fill="${dark}"/>${crown}`;
    }).join("");
  // A row is painted before the ground it stands on, and the back ground before the front row,
  // which therefore overlaps it.
  const [back, front] = [height * 0.72, height * 0.92];
  return `<rect width="100%" height="100%" fill="${paper}"/><circle cx="${round(width * (0.2 + random() * 0.6))}" cy="${round(height * 0.25)}" r="${round(height * 0.12)}" fill="${accent}"/>
${row(back, 0.34, [light])}<rect y="${round(back)}" width="100%" height="50%" fill="${light}"/>${row(front, 0.46, [middle, dark])}<rect y="${round(front)}" width="100%" height="50%" fill="${dark}"/>`;
}

/** The picture of a recorded voice. */
export function voice(
  { width, height }: Size,
  [paper, light, middle, dark, accent]: Palette,
  random: Random,
) {
  const [ground, quiet, loud] = pick(
    [
      [dark, middle, accent],
      [paper, light, dark],
      [light, paper, dark],
    ],
    random(),
  ) as [string, string, string];
  const count = 17;
  // Two steps more than bars leave equal margins: the first bar begins at 1.25 steps, and the last
  // ends at 17.75 of 19.
  const step = width / (count + 2);
  const bars = Array.from({ length: count }, (_, index) => {
    // Rises from about 0.17 at the outer bars to 1 at the ninth, the middle one, whose height is
    // then between 0.17 and 0.51 of the picture.
    const swell = Math.sin(((index + 1) / (count + 1)) * Math.PI);
    const tall = height * (0.05 + swell * (0.12 + random() * 0.34));
    return `<rect x="${round(step * (index + 1.25))}" y="${round((height - tall) / 2)}" width="${round(step / 2)}" height="${round(tall)}" rx="${round(step / 4)}" fill="${random() < 0.3 ? quiet : loud}"/>`;
  });
  return `<rect width="100%" height="100%" fill="${ground}"/>${bars.join("")}`;
}

/** Arches within arches, side by side. */
export function arches({ width, height }: Size, palette: Palette, random: Random) {
  const [paper, ...colours] = palette;
  const side = width / 3;
  const shapes: string[] = [];
  // Rows are closer together than a circle is wide, so each covers the lower part of the one
  // before and leaves arches.
  for (let y = side * 0.5; y < height + side; y += side * 0.62)
    for (let x = 0; x < 4; x++) {
      // Every other row is shifted by half a side. The rounded quotient is 1, 2, 3 and so on,
      // since the first row gives 0.5 / 0.62, about 0.8.
      const [centre, turn] = [x * side + (Math.round(y / (side * 0.62)) % 2) * (side / 2), random() * 4];
      // Odd rings are paper, even ones coloured. With a turn of 3.5, ring 0 takes colour 3 and
      // ring 2 wraps round to colour 0.
      for (let ring = 0; ring < 4; ring++)
        shapes.push(
          `<circle cx="${round(centre)}" cy="${round(y)}" r="${round(side * (0.5 - ring * 0.12))}" fill="${ring % 2 ? paper : colours[Math.floor(turn + ring / 2) % 4]}"/>`,
        );
    }
  return `<rect width="100%" height="100%" fill="${paper}"/>${shapes.join("")}`;
}
