export type SentencePart = { text: string; marked: boolean };

const mark = /\{\{([^{}]+)\}\}/;
const wordCharacter = /[\p{L}\p{N}]/u;

/** Marks the word wherever it stands by itself. */
function markWord(sentence: string, word: string) {
  const literal = word.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");
  return sentence.replace(new RegExp(literal, "giu"), (found, start: number) => {
    const before = [...sentence.slice(0, start)].at(-1) ?? "";
    const [after = ""] = sentence.slice(start + found.length);
    return wordCharacter.test(before) || wordCharacter.test(after) ? found : `{{${found}}}`;
  });
}

/** The sentence in parts. A mark that the server has set goes before the word. */
export function sentenceParts(sentence: string, word: string): SentencePart[] {
  const searched = word.trim();
  const text = mark.test(sentence) || !searched ? sentence : markWord(sentence, searched);
  // Every second part is what stood between braces.
  return text
    .split(new RegExp(mark, "g"))
    .map((part, index) => ({ text: part, marked: index % 2 === 1 }))
    .filter((part) => part.text !== "");
}
