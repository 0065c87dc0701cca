/*
 * Plays a touch through the browser's debugging session: down, moves, up.
 */
import type { CDPSession } from "playwright-core";

type Point = { x: number; y: number };

/** Draws a finger over the page, in steps of some 20 pixels. */
export async function drag(session: CDPSession, from: Point, to: Point) {
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", ...touchPoints: Point[]) =>
    session.send("Input.dispatchTouchEvent", { type, touchPoints });
  // From (0, 0) to (30, 40) is 50 pixels, so 3 steps. Equal points give 0, and the loop with its
  // division is skipped.
  const steps = Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / 20);
  await touch("touchStart", from);
  for (let step = 1; step <= steps; step++)
    await touch("touchMove", {
      x: from.x + ((to.x - from.x) * step) / steps,
      y: from.y + ((to.y - from.y) * step) / steps,
    });
  await touch("touchEnd");
}
