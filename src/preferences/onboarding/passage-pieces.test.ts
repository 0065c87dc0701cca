/*
 * Checks how a text is cut into sentences and pieces, and which words are drawn from it to ask the
 * server about. The first text mixes an abbreviation, a clock time and line breaks; the later ones
 * cover repeated words and the upper limit.
 */
import { isWordPiece, passageSentences, passageWords } from "./passage-pieces";

const text = "  Dr. Hill didn't give up. \nAt 9:30 she turned up, with cake!";

test("a text is cut into words and phrases that know their place in the sentence", () => {
  const sentences = passageSentences({ text, phrases: ["give up", "turned up", "cake"] });
  // The gaps hold the spaces before and between sentences, so the join gives back the whole text.
  expect(sentences.map(({ gap, text: sentence }) => gap + sentence).join("")).toBe(text);
  for (const { text: sentence, pieces } of sentences)
    for (const piece of pieces) expect(sentence.slice(piece.start, piece.end)).toBe(piece.text);
  const pieces = sentences.flatMap((sentence) => sentence.pieces);
  // "cake" was passed as a phrase too, but a single word isn't marked as one.
  expect(pieces.filter(({ isPhrase }) => isPhrase).map((piece) => piece.text)).toEqual([
    "give up",
    "turned up",
  ]);
  // "9:30" drops out because it has no letter.
  expect(pieces.filter(isWordPiece).map((piece) => piece.text)).toEqual([
    "Dr",
    "Hill",
    "didn't",
    "give up",
    "At",
    "she",
    "turned up",
    "with",
    "cake",
  ]);
});

test("the server is asked about each word once, and about 200 at most", () => {
  // Lower-casing joins "The" with "the" and "Cat" with "cat", each at its first place; "2" has no
  // letter.
  expect(passageWords({ text: "The cat saw the other Cat 2 times.", phrases: ["saw the"] })).toEqual([
    "the",
    "cat",
    "saw",
    "other",
    "times",
    "saw the",
  ]);
  const long = Array.from({ length: 250 }, (_, index) => `w${index}`).join(" ");
  expect(passageWords({ text: long, phrases: [] })).toHaveLength(200);
});
