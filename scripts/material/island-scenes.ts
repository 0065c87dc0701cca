/*
 * Holds the scenes of the film under the names by which the cues call for them: seven are drawn
 * here and two come from indoor-scenes.ts. Each turns a time, and in some cases the length of the
 * scene, into SVG markup for a view of 640 by 360, painted from back to front. The film counts the
 * time from the start of the fade in, and the length includes both fades, so time / length runs
 * from 0 to 1. Events within a scene are timed with `ease`, and no state passes from one frame to
 * the next.
 */
import { kettle, mirror } from "./indoor-scenes";
import {
  at,
  beam,
  bus,
  circle,
  cloud,
  faded,
  glow,
  gull,
  house,
  loaf,
  palette,
  path,
  person,
  rect,
  repeat,
  ridge,
  type Scene,
  scatter,
  sheep,
  sheet,
  stroke,
  turned,
  waves,
} from "./shapes";

/**
 * Gives 0 until `from`, 1 after `to` and a soft start and stop between: ease(0, 4, 1) has a share
 * of 0.25 and returns about 0.16. `from` must be less than `to`, since equal values would divide
 * by zero.
 */
const ease = (from: number, to: number, time: number) => {
  // The limits make the result exactly 0 before and exactly 1 after, and tests such as `=== 1`
  // below rely on that.
  const share = Math.min(1, Math.max(0, (time - from) / (to - from)));
  return share * share * (3 - 2 * share);
};

/**
 * The hull sits around the origin, so the boat rocks about its waterline. Callers pass shifted
 * times to keep two boats out of step.
 */
const boat = (hull: string, time: number) =>
  turned(
    Math.sin(time) * 2,
    path("M-18 -6H18L12 4H-12Z", hull) +
      rect(-1, -34, 2, 28, palette.ink) +
      path("M2 -33L15 -10H2Z", palette.cream),
  );

const dawn: Scene = (time, length) => {
  // A smaller y is higher: the sun climbs from 205 to 171 over the whole scene, however long that
  // is.
  const sun = 205 - 34 * (time / length);
  // The engine starts at 2.5 seconds. Smoke, shaking and the beam begin as soon as this leaves 0,
  // while the bus lights up past 0.5, at 2.85 seconds.
  const started = ease(2.5, 3.2, time);
  return (
    sheet("dawn-sky", ["#7c8fb8", "#e9a7a6", "#ffd9b0"], 0, 0, 640, 230) +
    glow("dawn-glow", 430, sun, 150, "#fff1c9") +
    circle(430, sun, 24, "#fff4d6") +
    at(90 + time * 3, 82, faded(0.55, cloud("#fff")), 1.3) +
    at(300 + time * 2, 60, faded(0.4, cloud("#fff")), 0.9) +
    ridge(
      "#8d86a5",
      (x) => 212 - 30 * Math.exp(-(((x - 600) / 120) ** 2)) - 12 * Math.exp(-((x / 90) ** 2)),
    ) +
    waves("#6f97a8", 210, time, 90, 1.4) +
    faded(
      0.5,
      repeat(7, (i) => rect(430 - 20 + (i % 3) * 7, 216 + i * 6, 34 - i * 2, 1.6, "#fff1c9", 1)),
    ) +
    waves("#4f7f92", 236, time * 1.2 + 2, 80, 1.8) +
    at(520, 244 + Math.sin(time) * 1.5, boat(palette.brick, time)) +
    at(590, 254 + Math.sin(time + 2) * 1.5, boat(palette.deepTeal, time + 1), 0.8) +
    path("M0 262H480L470 284H0Z", "#c9ab87") +
    repeat(8, (i) => rect(30 + i * 58, 282, 7, 40, "#7d624c")) +
    waves("#3b6a7d", 306, time * 1.4 + 1, 76, 2.4) +
    at(18, 263, house("#f3dcc0", palette.brick, "#ffd774", 44, 40)) +
    at(70, 263, house("#d9e4df", palette.deepTeal, "#ffd774", 36, 32)) +
    at(114, 263, house("#f4c9b0", "#6b4b5c", "#8d7f8e", 40, 46)) +
    at(162, 263, house("#fff3eb", palette.brick, "#8d7f8e", 34, 30)) +
    (started > 0 ? faded(started * 0.85, at(344, 262 - 14, beam("dawn-lamp", 120, 13))) : "") +
    repeat(3, (i) => {
      // Three puffs a third of a cycle apart drift to the left and fade out before they start
      // again at the exhaust.
      const age = (time * 0.8 + i / 3) % 1;
      return started > 0
        ? faded((1 - age) * 0.5, circle(246 - age * 26, 254 - age * 12, 3 + age * 7, "#fff"))
        : "";
    }) +
    at(300, 263 + (started > 0 ? Math.sin(time * 22) * 0.35 : 0), bus({ lit: started > 0.5 })) +
    at(470 - time * 9, 120 + Math.sin(time) * 5, gull(time)) +
    at(500 - time * 9, 134 + Math.sin(time + 1) * 5, gull(time + 0.5), 0.8)
  );
};

const ferry: Scene = (time) => {
  // What is left of the ship's way to the quay. Starting the ease at -1 has her already moving
  // when the scene opens, at about 234 of the 250 units; she lies still from 5.5 seconds on.
  const sail = 250 * (1 - ease(-1, 5.5, time));
  // One wisp over the loaves. The opacity swings between 0.1 and 0.6, and `shift` sets each wisp
  // at another point of that swing.
  const steam = (x: number, shift: number) =>
    faded(
      0.35 + 0.25 * Math.sin(time * 2 + shift),
      stroke(`M${x} 236q${5 * Math.sin(time * 1.6 + shift)} -8 0 -15t0 -14`, "#fff", 2.4),
    );
  return (
    sheet("ferry-sky", ["#9fc6d6", "#e6eee4", "#fff0d8"], 0, 0, 640, 220) +
    at(60 + time * 2, 90, faded(0.85, cloud("#fff")), 1.5) +
    at(410 + time * 3, 62, faded(0.8, cloud("#fff")), 1.1) +
    ridge("#a9c3bd", (x) => 206 - 22 * Math.exp(-(((x - 160) / 130) ** 2))) +
    waves("#6fadb3", 204, time, 90, 1.4) +
    at(
      498 + sail,
      258 + Math.sin(time * 1.3),
      path("M-112 -34H130L112 4H-96Z", palette.white) +
        path("M-107 -20H124L112 4H-96Z", palette.deepTeal) +
        rect(-70, -62, 140, 28, palette.white, 3) +
        repeat(7, (i) => rect(-60 + i * 18, -54, 11, 9, "#7fb3bb", 2)) +
        rect(-10, -82, 58, 20, palette.cream, 3) +
        path("M10 -82V-108H30V-82Z", palette.orange) +
        rect(10, -102, 20, 5, palette.white) +
        repeat(3, (i) => {
          const age = (time * 0.35 + i / 3) % 1;
          return faded((1 - age) * 0.5, circle(22 + age * 42, -112 - age * 26, 5 + age * 12, "#fff"));
        }),
    ) +
    waves("#4b929b", 258, time * 1.2 + 2, 84, 2) +
    waves("#377f8a", 290, time * 1.4 + 4, 76, 2.4) +
    path("M0 270H392V360H0Z", "#c9b08e") +
    rect(0, 270, 392, 7, "#e3cfae") +
    repeat(5, (i) => circle(60 + i * 74, 306, 9, "#8f7659")) +
    repeat(5, (i) => circle(60 + i * 74, 306, 4.5, "#c9b08e")) +
    at(110, 272, bus({ riders: 0 }), 1.35) +
    rect(222, 252, 104, 20, "#9b7248", 2) +
    rect(222, 259, 104, 2, "#7b5835") +
    repeat(4, (i) => loaf(236 + i * 25, 253)) +
    repeat(3, (i) => loaf(249 + i * 25, 243)) +
    steam(248, 0) +
    steam(274, 2) +
    steam(300, 4) +
    at(352, 272, person(palette.deepTeal), 1.5) +
    at(420 - time * 7, 120 + Math.sin(time * 1.4) * 6, gull(time)) +
    at(200 - time * 5, 150 + Math.sin(time) * 4, gull(time + 0.6), 0.8)
  );
};

const cliffs: Scene = (time, length) => {
  // The height of the road at a given x, rising to the right. The ground, the marks, the sheep and
  // the bus all take their height from it, so they stay together if it changes.
  const road = (x: number) => 262 - x * 0.16;
  const first = ease(0, 4, time) * 130;
  // The bus drives from x 70 to 200 in four seconds, waits for the sheep and sets off again 2.6
  // seconds before the end. This ease ends after the scene does, so the bus is still moving in the
  // last frame. The last sheep is off the road at 11.9 seconds, so the wait is long enough from a
  // length of 14.5 seconds.
  const second = ease(length - 2.6, length + 1.5, time) * 150;
  const x = 70 + first + second;
  // The angle that belongs to the 0.16 in `road`, whose arctangent is 9.1 degrees; change them
  // together.
  const slope = -9.1;
  return (
    sheet("cliff-sky", ["#7fb9d3", "#d9ecec"], 0, 0, 640, 260) +
    glow("cliff-glow", 560, 40, 130, "#fff6d8") +
    circle(560, 44, 20, "#fff6d8") +
    at(40 + time * 4, 84, faded(0.9, cloud("#fff")), 1.2) +
    at(330 + time * 3, 110, faded(0.8, cloud("#fff")), 0.8) +
    waves("#5ba3b2", 190, time, 100, 1.2) +
    waves("#478fa1", 214, time * 1.2 + 2, 90, 1.6) +
    ridge(palette.moss, (ground) => road(ground) - 8 - 6 * Math.sin(ground / 80)) +
    path(`M-10 ${road(-10)}L650 ${road(650)}V${road(650) + 22}L-10 ${road(-10) + 22}Z`, "#d8cbb4") +
    repeat(12, (i) => {
      const mark = i * 58;
      return at(mark, road(mark) + 11, turned(slope, rect(0, 0, 22, 1.6, palette.white, 1)));
    }) +
    path(`M-10 ${road(-10) + 22}L650 ${road(650) + 22}V370H-10Z`, palette.deepMoss) +
    repeat(26, (i) => {
      const tuft = scatter(i) * 640;
      return at(
        tuft,
        road(tuft) + 44 + scatter(i, 2) * 90,
        stroke("M-4 0L-2 -7M0 0V-9M4 0L3 -7", "#7d9b6a", 1.6),
      );
    }) +
    repeat(5, (i) => {
      // Each sheep leaves 0.9 seconds after the one before and takes 0.2 seconds longer: the first
      // walks from 3.5 to 7.5, the fifth from 7.1 to 11.9.
      const leave = ease(3.5 + i * 0.9, 7.5 + i * 1.1, time);
      const place = 318 + i * 42;
      // The height comes from the place where the sheep stood, not from where it has got to. It
      // receives the running time only while it walks, and grows by a quarter as it comes nearer.
      return at(
        place + leave * 20,
        road(place) + 10 + leave * (46 + (i % 2) * 22),
        sheep(leave > 0 && leave < 1 ? time : 0),
        1 + leave * 0.25,
      );
    }) +
    at(x, road(x) + 12, turned(slope, bus({ driven: x })), 1.15) +
    at(500 - time * 10, 90 + Math.sin(time) * 6, gull(time)) +
    at(540 - time * 10, 104 + Math.sin(time + 1) * 6, gull(time + 0.4), 0.8)
  );
};

/**
 * One coat for each child of the mirror scene, in the same order. The index also sets the place in
 * the queue and the turn to board.
 */
const coats = [
  "#2f7f86",
  "#b5523b",
  "#f6b84a",
  "#54744f",
  "#6d5a8c",
  "#d9541a",
  "#3d6a9c",
  "#c97a8a",
  "#8a9a3f",
];

const school: Scene = (time) => {
  // Each child boards for 1.2 seconds, 0.75 after the one before. The ninth is in at 8 seconds,
  // before the bus leaves at 8.8; more coats would need a later departure.
  const aboard = (index: number) => ease(0.8 + index * 0.75, 2 + index * 0.75, time);
  // Counts only those who are fully aboard, and shows no more than four riders. At 4 seconds three
  // have finished; the fourth follows at 4.25.
  const seated = Math.min(4, coats.filter((_, index) => aboard(index) === 1).length);
  const away = ease(8.8, 12, time) * 330;
  return (
    sheet("school-sky", ["#8fc7dc", "#eef3e6"], 0, 0, 640, 260) +
    at(80 + time * 3, 74, faded(0.9, cloud("#fff")), 1.2) +
    at(460 + time * 2, 96, faded(0.8, cloud("#fff")), 0.9) +
    ridge("#a6bf97", (x) => 214 - 26 * Math.sin(x / 120 + 0.6)) +
    ridge(palette.moss, (x) => 246 - 8 * Math.sin(x / 90 + 2)) +
    at(
      60,
      272,
      rect(0, -74, 150, 74, "#f3e3cb") +
        path("M-8 -74L75 -116L158 -74Z", palette.brick) +
        rect(66, -138, 18, 34, "#f3e3cb") +
        path("M61 -138L75 -152L89 -138Z", palette.brick) +
        circle(75, -124, 4.5, palette.gold) +
        [14, 42, 94, 122].map((x) => rect(x, -56, 16, 24, "#7fb3bb", 2)).join("") +
        rect(66, -40, 20, 40, palette.deepTeal, 3),
    ) +
    at(
      560,
      272,
      rect(-4, -44, 8, 44, "#7b5835") +
        circle(0, -62, 30, palette.deepMoss) +
        circle(18, -48, 19, palette.deepMoss),
    ) +
    rect(0, 270, 640, 50, "#d8cbb4") +
    repeat(9, (i) => rect(20 + i * 74, 296, 32, 2.4, palette.white, 1)) +
    rect(0, 318, 640, 42, palette.deepMoss) +
    at(430 + away, 300, bus({ riders: seated, driven: away }), 1.5) +
    coats
      .map((coat, index) => {
        const step = aboard(index);
        const hop = Math.abs(Math.sin(time * (3 + scatter(index)) + index)) * 4;
        // A child fades while stepping towards the bus and is left out at exactly 1, the moment at
        // which `seated` begins to count it.
        return step === 1
          ? ""
          : faded(1 - step, at(336 - index * 30 + step * 44, 306 - hop - step * 8, person(coat), 1.05));
      })
      .join("")
  );
};

/**
 * Nothing here waits for a set moment; clouds, smoke and drops just go on, so the scene suits any
 * length.
 */
const rain: Scene = (time) =>
  sheet("rain-sky", ["#66788a", "#a3b0b5"], 0, 0, 640, 270) +
  at(20 + time * 5, 74, cloud("#55687a"), 2.4) +
  at(250 + time * 4, 58, cloud("#5d7080"), 2.8) +
  at(470 + time * 5, 80, cloud("#55687a"), 2.2) +
  ridge("#7f9387", (x) => 222 - 24 * Math.sin(x / 130 + 2)) +
  ridge("#66805f", (x) => 256 - 10 * Math.sin(x / 100)) +
  glow("rain-window", 180, 226, 110, "#ffd774", 0.4) +
  at(
    110,
    282,
    rect(0, -82, 142, 82, palette.white) +
      path("M-10 -82L71 -130L152 -82Z", "#59636f") +
      rect(104, -134, 16, 34, "#8b6a5c") +
      rect(18, -60, 32, 26, "#ffd774", 2) +
      rect(92, -60, 32, 26, "#ffd774", 2) +
      stroke("M34 -60V-34M18 -47H50M108 -60V-34M92 -47H124", palette.white, 2) +
      at(108, -35, person(palette.brick), 0.75) +
      rect(92, -35, 32, 8, palette.white) +
      rect(60, -44, 22, 44, palette.deepTeal, 2),
  ) +
  repeat(4, (i) => {
    const age = (time * 0.3 + i / 4) % 1;
    return faded((1 - age) * 0.5, circle(222 + age * 30, 144 - age * 46, 4 + age * 11, "#e8edee"));
  }) +
  rect(0, 280, 640, 44, "#8f9590") +
  repeat(6, (i) => faded(0.35, rect(30 + i * 108, 300 + (i % 2) * 10, 58, 3, "#dfe8ea", 2))) +
  rect(0, 322, 640, 40, "#4d6650") +
  faded(0.8, at(498, 288, beam("rain-lamp", 130, 15))) +
  at(430, 306, bus({ lit: true, riders: 4 }), 1.5) +
  faded(
    0.55,
    repeat(70, (i) => {
      // The share of its way that a drop has fallen. It starts again from y 370 to y -20, both
      // outside the picture, so the jump stays hidden.
      const fall = (scatter(i) + time * (1.3 + scatter(i, 3) * 0.5)) % 1;
      // Drops drift 40 units to the left as they fall. The spread of 700 is wider than the
      // picture, so the right edge gets rain as well.
      const x = scatter(i, 2) * 700 - fall * 40;
      return stroke(`M${Math.round(x)} ${Math.round(fall * 390 - 20)}l-2.500 13`, "#e3ecef", 1.2);
    }),
  );

const sunset: Scene = (time, length) => {
  // The reverse of dawn: y grows from 150 to 194, and the waves painted later cover the sun's
  // lower edge.
  const sun = 150 + 44 * (time / length);
  return (
    sheet("sunset-sky", ["#4d5f8f", "#e58b63", "#ffd08a"], 0, 0, 640, 230) +
    glow("sunset-glow", 250, sun, 190, "#fff0b8", 0.85) +
    circle(250, sun, 32, "#fff0c4") +
    at(40 + time * 3, 96, faded(0.75, cloud("#b96f76")), 1.6) +
    at(390 - time * 2, 78, faded(0.7, cloud("#c67c74")), 1.9) +
    at(520 - time * 2, 130, faded(0.6, cloud("#f0a878")), 1.1) +
    waves("#e0975a", 212, time, 100, 1) +
    waves("#c97d55", 238, time * 1.1 + 2, 90, 1.5) +
    repeat(26, (i) => {
      const y = 216 + i * 4.4;
      // A strip of light on the water is 12 to 38 wide and stays centred near x 250, under the
      // sun; move both together.
      const width = 12 + 26 * Math.abs(Math.sin(i * 1.7 + time * 1.3));
      return faded(0.75, rect(250 - width / 2 + Math.sin(i * 2.1) * 14, y, width, 1.8, "#ffe9ae", 1));
    }) +
    waves("#a9644f", 274, time * 1.2 + 4, 84, 1.8) +
    ridge("#3f3a4f", (x) => 326 - 74 / (1 + Math.exp(-(x - 330) / 46))) +
    at(500, 255, bus({ lit: true, riders: 3 }), 1.25) +
    at(408, 268, person("#6d5a8c"), 1.15) +
    at(386, 274, person(palette.deepTeal), 1.15) +
    at(130 + time * 7, 110 + Math.sin(time) * 6, gull(time)) +
    at(100 + time * 7, 124 + Math.sin(time + 1) * 6, gull(time + 0.4), 0.8)
  );
};

const night: Scene = (time) => {
  // The angle of the lighthouse lamp, a full turn in about 7 seconds. Its glow is widest when the
  // beam points towards or away from the viewer.
  const sweep = time * 0.9;
  // The turning beam seen from the side: its length shrinks with the cosine, to half at about 1.2
  // seconds. Below 0 the scale turns negative and flips the beam to the other side of the tower.
  const reach = Math.cos(sweep);
  // Moves the bus and its light on the road by the same amount, so the beam stays 68 units ahead.
  const leave = ease(6.5, 17, time) * 330;
  // The arm hangs down when unturned; swinging 22 degrees either way around -140 raises it into a
  // wave.
  const wave = Math.sin(time * 7) * 22 - 140;
  return (
    sheet("night-sky", ["#101a36", "#2b3c68", "#54648c"], 0, 0, 640, 250) +
    repeat(60, (i) =>
      faded(
        0.45 + 0.5 * Math.sin(time * (1 + scatter(i, 5)) + i) ** 2,
        circle(scatter(i) * 640, scatter(i, 2) * 180, 0.6 + scatter(i, 3) * 0.9, "#fff"),
      ),
    ) +
    circle(120, 70, 20, "#f7efd2") +
    circle(129, 64, 18, "#1b2748") +
    waves("#2c4468", 224, time, 100, 1.2) +
    waves("#223757", 248, time * 1.1 + 2, 90, 1.6) +
    ridge("#182642", (x) => 306 - 78 * Math.exp(-(((x - 520) / 96) ** 2))) +
    at(
      520,
      110,
      `<g transform="scale(${(Math.abs(reach) * Math.sign(reach || 1)).toFixed(3)} 1)">${beam("night-beam", 560, 46)}</g>`,
    ) +
    at(
      520,
      232,
      path("M-15 0L-10 -108H10L15 0Z", palette.white) +
        path("M-13.600 -28L-12.100 -56H12.100L13.600 -28Z", palette.brick) +
        path("M-11 -82L-10 -108H10L11 -82Z", palette.brick) +
        rect(-14, -112, 28, 4, palette.ink) +
        rect(-8, -130, 16, 18, "#ffe9a8") +
        path("M-11 -130L0 -144L11 -130Z", palette.brick),
    ) +
    glow("night-lamp", 520, 111, 46 + 16 * Math.abs(Math.sin(sweep)), "#fff0bd", 0.8) +
    rect(0, 302, 640, 30, "#3a455f") +
    repeat(9, (i) => rect(14 + i * 74, 316, 32, 2, "#8993a9", 1)) +
    rect(0, 331, 640, 30, "#121d33") +
    at(62, 303, house("#2d3a59", "#1a2440", "#ffd774", 58, 48)) +
    faded(0.85, at(296 + leave, 300, beam("night-road", 130, 15))) +
    at(228 + leave, 318, bus({ lit: true, driven: leave }), 1.5) +
    at(146, 316, at(5, -19, turned(wave, rect(-1.4, 0, 2.8, 12, "#b5523b", 1.4))) + person("#b5523b"), 1.3)
  );
};

/**
 * The keys must match the marks of the cues, as the film stops with an error at a mark that has no
 * scene. The order here has no effect; the cues decide which scene follows which.
 */
export const islandScenes: Record<string, Scene> = {
  dawn,
  ferry,
  cliffs,
  school,
  mirror,
  rain,
  kettle,
  sunset,
  night,
};
