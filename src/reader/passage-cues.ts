const compact = (text: string) => text.replace(/\s+/g, "");

/** Where the passage stands in the text; of several places the one that lies nearest to `share` of the way through. */
function placeOf(passage: string, text: string, share: number) {
  const expected = share * text.length;
  let nearest = -1;
  for (let found = text.indexOf(passage); found >= 0; found = text.indexOf(passage, found + 1)) {
    if (nearest < 0 || Math.abs(found - expected) < Math.abs(nearest - expected)) nearest = found;
  }
  return nearest;
}

/**
 * The sentences that a passage of a section holds, in whole or in part. White space does not count: the page and the
 * server write it differently.
 */
export function cuesOfPassage<Cue extends { text: string }>(
  cues: readonly Cue[],
  sectionText: string,
  passage: string,
  share: number,
): Cue[] {
  const text = compact(sectionText);
  const wanted = compact(passage);
  const start = wanted ? placeOf(wanted, text, share) : -1;
  if (start < 0) return [];
  const end = start + wanted.length;
  let cursor = 0;
  return cues.filter((cue) => {
    const sentence = compact(cue.text);
    const found = text.indexOf(sentence, cursor);
    if (found < 0) return false;
    cursor = found + sentence.length;
    return found < end && cursor > start;
  });
}
