/*
 * Compares segmentation in pieces with that of the whole text, and bounds its time on a very long
 * one.
 */
import { segmentsOf } from "./text-segments";

const prose = 'Mr. Pym said "No." Cafe\u0301s open at 3.5 km… 👩‍👩‍👧 etc. and so on!\r\n他走了。';

test.each(["grapheme", "sentence"] as const)(
  "a long text has the segments of a short one: %s",
  (granularity) => {
    const segmenter = new Intl.Segmenter("en", { granularity });
    // Over 10,000 code units, so several pieces of 4000 are needed and their seams fall at varying
    // places in the prose.
    const text = prose.repeat(150);
    const known = [...segmenter.segment(text)].map(({ segment, index }) => ({ segment, index }));
    expect([...segmentsOf(segmenter, text)]).toEqual(known);
  },
);

test("a paragraph of half a megabyte takes a moment, not minutes", () => {
  const text = "The harbour was quiet, and nobody spoke. ".repeat(12_500);
  // The default granularity is the grapheme, here one per character.
  expect([...segmentsOf(new Intl.Segmenter("en"), text)]).toHaveLength(text.length);
}, 20_000);
