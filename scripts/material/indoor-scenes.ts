/*
 * Draws two scenes set indoors as strings of SVG markup, one moment per call. The film reaches
 * them through the list in island-scenes.ts and passes the seconds since the scene began to fade
 * in; all movement comes from that number. Nothing is kept here between calls, so moments can be
 * asked for in any order. Pieces are joined from back to front, and a later one covers an earlier
 * one. The clip ids "glass" and "pane" must differ, because two scenes share one drawing during a
 * fade.
 */
import {
  at,
  bus,
  circle,
  cloud,
  faded,
  glow,
  palette,
  path,
  rect,
  repeat,
  ridge,
  type Scene,
  scatter,
  sheet,
  stroke,
  turned,
  waves,
} from "./shapes";

/**
 * The mirror shows entries 0 to 3 in its back row and 4 to 8 in its front row, so a tenth entry
 * would not appear by itself. The coats have the same colours in the same order as `coats` in
 * island-scenes.ts; change both together.
 */
const children = [
  { coat: "#2f7f86", hair: "#4a2f27", skin: "#e9b58f" },
  { coat: "#b5523b", hair: "#c98a3d", skin: "#f0c8a6" },
  { coat: "#f6b84a", hair: "#2b211e", skin: "#9c6a4a" },
  { coat: "#54744f", hair: "#7a4a2c", skin: "#f0c8a6" },
  { coat: "#6d5a8c", hair: "#d9a45a", skin: "#e9b58f" },
  { coat: "#d9541a", hair: "#2b211e", skin: "#b98560" },
  { coat: "#3d6a9c", hair: "#5b3a2e", skin: "#f0c8a6" },
  { coat: "#c97a8a", hair: "#8a4b2a", skin: "#e9b58f" },
  { coat: "#8a9a3f", hair: "#2b211e", skin: "#c99470" },
];

/**
 * The middle of the face is the origin, so the caller places a child by its head and the coat
 * hangs down to y 40. The coat comes first, so that the head covers its collar.
 */
const child = (index: number, time: number) => {
  const look = children[index];
  // An index beyond the list adds no markup instead of stopping the film.
  if (!look) return "";
  // A blink returns every 2.6 / 0.7, about 3.7 seconds, and lasts 0.17 seconds, some two frames at
  // twelve a second. The scattered offset keeps the children from blinking together.
  const blink = (time * 0.7 + scatter(index)) % 2.6 < 0.12;
  const eye = (x: number) =>
    blink ? rect(x - 1.6, -1, 3.2, 1, palette.ink) : circle(x, -1, 1.5, palette.ink);
  return (
    path("M-17 40Q-17 15 0 14Q17 15 17 40Z", look.coat) +
    circle(0, 0, 13, look.skin) +
    path("M-13.500 -1A13.500 13.500 0 0 1 13.500 -1Q6 -9 -2 -8T-13.500 -1Z", look.hair) +
    eye(-4.5) +
    eye(4.5) +
    stroke("M-3.500 5.500Q0 8.500 3.500 5.500", "#7a3b2c", 1.4)
  );
};

/** The road ahead from the driver's seat, and the school in the mirror above it. */
export const mirror: Scene = (time) => {
  const bob = (index: number) => Math.sin(time * (2 + scatter(index, 4)) + index * 1.7) * 2.2;
  // Runs from 0 to 1 in about 4.5 seconds and starts again. The paper dart flies from x 520 to x
  // 100 meanwhile; both ends lie outside the glass, which spans 132 to 508, so its jump back is
  // not seen.
  const dart = (time * 0.22) % 1;
  const sway = Math.sin(time * 0.8) * 7;
  return (
    sheet("mirror-sky", ["#8fc7dc", "#eef3e6"], 0, 0, 640, 220) +
    at(60 + time * 2, 130, faded(0.9, cloud("#fff")), 1.1) +
    at(500 + time * 2, 150, faded(0.8, cloud("#fff")), 0.8) +
    waves("#5ba3b2", 192, time * 0.5, 120, 0.8) +
    ridge(palette.moss, (x) => 206 + 8 * Math.sin(x / 90 + 1)) +
    path("M308 206H332L560 370H80Z", "#d8cbb4") +
    repeat(6, (i) => {
      // 0 is the horizon and 1 the near end of the road. Squaring it below crowds the marks in the
      // distance: halfway, at 0.5, a mark has come down only 41 of the 164 units. It starts again
      // from y 370, below the picture's edge at 360.
      const near = ((i + time * 1.1) % 6) / 6;
      const y = 206 + 164 * near * near;
      return rect(320 - 1 - near * 5, y, 2 + near * 10, 2 + near * 22, palette.white, 1);
    }) +
    path("M0 0H36L18 300H0ZM640 0H604L622 300H640Z", palette.deepOrange) +
    path("M-10 318Q320 276 650 318V370H-10Z", "#2b2d3a") +
    at(
      430,
      372,
      turned(
        sway,
        `<circle r="82" fill="none" stroke="${palette.ink}" stroke-width="15"/>${rect(-80, -5, 160, 11, palette.ink, 5)}${circle(0, 0, 20, palette.orange)}` +
          circle(-66, -48, 13, "#e9b58f") +
          circle(66, -48, 13, "#e9b58f"),
      ),
    ) +
    rect(316, -5, 8, 26, palette.ink) +
    rect(122, 14, 396, 132, palette.ink, 26) +
    `<clipPath id="glass"><rect x="132" y="24" width="376" height="112" rx="18"/></clipPath><g clip-path="url(#glass)">${
      rect(132, 24, 376, 112, "#f3e3cb") +
      repeat(4, (i) => rect(146 + i * 94, 32, 76, 46, "#bfe0e4", 6)) +
      repeat(4, (i) => at(184 + i * 90, 68 + bob(i), child(i, time), 0.92)) +
      rect(132, 92, 376, 50, "#c9653a") +
      repeat(5, (i) => at(164 + i * 78, 100 + bob(i + 4), child(i + 4, time), 1.1)) +
      at(520 - dart * 420, 52 + Math.sin(dart * 7) * 9, path("M0 0L24 -8L18 8L12 3Z", palette.white))
    }</g>`
  );
};

/** Mr Laird's kitchen: rain at the window, the bus outside, and the kettle coming to the boil. */
export const kettle: Scene = (time) => {
  // Climbs to 1 in the first four seconds and stays there; the steam grows denser with it.
  const boil = Math.min(1, time / 4);
  // The comparison is exact because Math.min returns 1 itself once four seconds have passed. The
  // kettle shakes nearly five times a second, which twelve frames a second can still show.
  const rattle = boil === 1 ? Math.sin(time * 30) * 0.7 : 0;
  return (
    sheet("kitchen", ["#d9c9a8", "#efe0c2"], 0, 0, 640, 290) +
    glow("kitchen-lamp", 330, 60, 260, "#fff3d0", 0.85) +
    rect(196, 34, 196, 140, palette.white, 5) +
    `<clipPath id="pane"><rect x="206" y="44" width="176" height="120"/></clipPath><g clip-path="url(#pane)">${
      rect(206, 44, 176, 120, "#8796a3") +
      rect(206, 136, 176, 30, "#66805f") +
      at(290, 150, bus({ lit: true, riders: 4, parked: true }), 1.15) +
      repeat(26, (i) => {
        const fall = (scatter(i) + time * (1 + scatter(i, 3) * 0.4)) % 1;
        return stroke(
          `M${Math.round(206 + scatter(i, 2) * 190)} ${Math.round(34 + fall * 140)}l-2 10`,
          "#dfe8ea",
          1.3,
        );
      })
    }</g>` +
    rect(292, 44, 5, 120, palette.white) +
    rect(186, 170, 216, 9, "#b98a5e", 3) +
    rect(0, 290, 640, 70, "#a97c50") +
    rect(0, 290, 640, 5, "#c59a6c") +
    // The stove and the kettle.
    rect(440, 196, 150, 108, "#3b4650", 8) +
    rect(462, 228, 106, 54, "#59636f", 6) +
    rect(470, 236, 90, 38, "#e58b4a", 4) +
    repeat(4, (i) =>
      path(
        `M${480 + i * 20} 274q-3 -${12 + Math.abs(Math.sin(time * 6 + i * 2)) * 12} 9 -26q10 14 7 26Z`,
        palette.gold,
      ),
    ) +
    at(
      515,
      196 + rattle,
      path("M-34 0Q-40 -40 -18 -46H18Q40 -40 34 0Z", palette.teal) +
        path("M30 -26L56 -42L60 -36L34 -10Z", palette.teal) +
        stroke("M-20 -46Q0 -78 20 -46", palette.ink, 5) +
        circle(0, -49, 5, palette.ink),
    ) +
    repeat(4, (i) => {
      // Four puffs follow each other a quarter of a cycle apart, each living about 1.7 seconds. A
      // puff is fully clear at age 1, so its return to the spout is not noticed.
      const age = (time * 0.6 + i / 4) % 1;
      return faded((1 - age) * 0.8 * boil, circle(576 + age * 20, 150 - age * 70, 4 + age * 13, "#fff"));
    }) +
    // Mr Laird in his armchair, under a blanket.
    at(
      118,
      306,
      path("M-74 0V-86Q-74 -160 -10 -160Q54 -160 54 -86V0Z", palette.deepTeal) +
        circle(-10, -112, 23, "#f0c8a6") +
        path("M-34 -112A24 24 0 0 1 14 -112Q8 -126 -10 -126T-34 -112Z", "#f4f1ea") +
        path("M-26 -104Q-10 -84 6 -104Q4 -82 -10 -80Q-24 -82 -26 -104Z", "#f4f1ea") +
        circle(-17, -112, 2, palette.ink) +
        circle(-1, -112, 2, palette.ink) +
        path("M-56 -4Q-54 -88 -10 -88Q36 -88 42 -4Z", palette.brick) +
        stroke("M-49 -34H36M-43 -58H28M-10 -86V-6M-32 -78V-6M14 -78V-6", "#d98a6c", 2.4) +
        rect(-84, -66, 26, 68, palette.teal, 10) +
        rect(40, -66, 26, 68, palette.teal, 10),
    ) +
    // The small table with his medicine.
    rect(208, 242, 74, 7, "#7b5835", 3) +
    rect(241, 248, 7, 54, "#7b5835") +
    rect(222, 216, 17, 26, palette.orange, 3) +
    rect(225, 209, 11, 8, palette.white, 2) +
    path("M250 226H270L267 242H253Z", palette.white) +
    // Moira, with one hand on her hip.
    at(
      388,
      308,
      rect(-18, -46, 13, 46, palette.navy, 4) +
        rect(5, -46, 13, 46, palette.navy, 4) +
        path("M-27 -40L-20 -116Q0 -128 20 -116L27 -40Z", palette.gold) +
        stroke("M20 -108L42 -84L24 -62", palette.gold, 11) +
        stroke("M-20 -108L-34 -70", palette.gold, 11) +
        circle(-35, -64, 6.5, "#e9b58f") +
        rect(-14, -126, 28, 11, palette.orange, 5) +
        circle(0, -143, 21, "#e9b58f") +
        path("M-22 -142A22 22 0 0 1 22 -142Q12 -154 -4 -154T-22 -142Z", "#7a3b22") +
        circle(18, -160, 9, "#7a3b22") +
        circle(-9, -141, 2, palette.ink) +
        circle(5, -141, 2, palette.ink) +
        stroke("M-8 -131Q-2 -127 4 -131", "#7a3b2c", 2),
    )
  );
};
