import { cuesOfPassage } from "./passage-cues";

const lines = ["Log", "Fog again.", "We waited.", "Sun!", "Fog again.", "We slept."];
const cues = lines.map((text, index) => ({ text, index }));
const section = "Log\n\nFog again. We waited.\n\nSun!\n\nFog again. We slept.";

test.each([
  ["Fog again. We waited.", 0, [1, 2]],
  ["Fog  again.\nWe slept.", 0, [4, 5]],
  // A paragraph that was cut for the page.
  ["again. We", 0.1, [1, 2]],
  ["Fog again.", 0.9, [4]],
  ["Not in the text", 0, []],
  [" ", 0, []],
])("%j at %d holds the sentences %j", (passage, share, expected) => {
  expect(cuesOfPassage(cues, section, passage, share).map(({ index }) => index)).toEqual(expected);
});
