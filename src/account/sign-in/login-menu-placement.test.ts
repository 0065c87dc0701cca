/*
 * Checks where the language menu lies for anchors inside, near and beyond the window's edges.
 */
import { languageMenuPlacement } from "./login-menu-placement";

// In the second row the right edge is held at 1024 - 16 = 1008, so left is 1008 - 192 = 816.
test.each([
  [
    { right: 332, bottom: 70 },
    { width: 360, height: 800 },
    { left: 140, top: 74, maxHeight: 710 },
  ],
  [
    { right: 1020, bottom: 70 },
    { width: 1024, height: 768 },
    { left: 816, top: 74, maxHeight: 678 },
  ],
  [
    { right: 180, bottom: -20 },
    { width: 200, height: 400 },
    { left: 16, top: 16, maxHeight: 400 },
  ],
  [
    { right: 332, bottom: 380 },
    { width: 360, height: 400 },
    { left: 140, top: 384, maxHeight: 52 },
  ],
])("a menu below %j in %j lies at %j", (anchor, window, place) => {
  expect(languageMenuPlacement(anchor, window)).toEqual(place);
});
