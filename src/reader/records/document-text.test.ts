/*
 * Checks that text is cleaned as expected and that offsets map both ways between raw and cleaned
 * text.
 */
import {
  createDocumentTextNormalization,
  normalizeDocumentText,
  normalizedDocumentTextOffset,
  rawDocumentTextOffset,
} from "./document-text";

test.each([
  ["a\r\nb", "a b"],
  ["a\u00a0 b\u200b ", "a b\u200b"],
  [" \t\n", ""],
])("%j is seen as %j", (raw, seen) => expect(normalizeDocumentText(raw)).toBe(seen));

test("offsets lead from the raw text to the visible one and back", () => {
  const spaced = createDocumentTextNormalization("  Hello   world  ");
  expect(spaced.text).toBe("Hello world");
  // Raw 8 lies inside the three spaces at 7 to 10, which became one, so it maps to the far side of
  // that space, 6.
  expect([0, 2, 8, 17].map((offset) => normalizedDocumentTextOffset(spaced, offset))).toEqual([0, 0, 6, 11]);
  expect([0, 5, 6, 11].map((offset) => rawDocumentTextOffset(spaced, offset))).toEqual([2, 7, 10, 15]);

  const decomposed = createDocumentTextNormalization("cafe\u0301 x");
  expect(normalizedDocumentTextOffset(decomposed, 4)).toBe(4);
  // The e and its accent became one character, so the place after it is raw 5, past both units.
  expect(rawDocumentTextOffset(decomposed, 4)).toBe(5);

  const blank = createDocumentTextNormalization(" ");
  expect([normalizedDocumentTextOffset(blank, 1), rawDocumentTextOffset(blank, 1)]).toEqual([0, 0]);
});

test("a cluster that stays longer than one unit has places inside it", () => {
  // x with an acute and a dot below has no composed form, and its marks change their order.
  const marked = createDocumentTextNormalization("x\u0301\u0323");
  expect(marked.text).toBe("x\u0323\u0301");
  expect(normalizedDocumentTextOffset(marked, 1)).toBe(1);
  expect(rawDocumentTextOffset(marked, 2, "end")).toBe(2);
});
