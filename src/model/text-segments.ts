/** Far longer than a sentence, and short enough for a segmenter, whose work grows with the square of the text. */
const pieceLength = 4000;

/** What `segmenter.segment(text)` gives, for a text of any length. The phone's runtime has no segmenter. */
export function* segmentsOf(segmenter: Intl.Segmenter, text: string) {
  let start = 0;
  let length = pieceLength;
  while (start < text.length) {
    const end = start + length;
    const found = [...segmenter.segment(text.slice(start, end))];
    // The last ones may go on behind the piece, or depend on what stands there.
    const whole = end < text.length ? found.slice(0, -2) : found;
    for (const { segment, index } of whole) yield { segment, index: start + index };
    const last = whole.at(-1);
    if (last) start += last.index + last.segment.length;
    length = last ? pieceLength : 2 * length;
  }
}
