/*
 * Compares the positions made for a book with those of an independent library. One test resolves
 * the positions of sentences and word links in a parsed document and reads the text found there.
 * The other builds a position for every non-empty range of a small body and expects the same
 * string from both sides.
 */
import { readFileSync } from "node:fs";
import path from "node:path";
import * as library from "foliate-js/epubcfi.js";
import { type EbookCanonicalChapter, ebookCanonicalChapterSchema } from "@/reader/records/ebook-records";
import { normalizeEbookText } from "@/reader/records/ebook-text";
import { makeBook } from "../../../local-server/reader/book-maker";
import { EbookCfiIndex } from "./ebook-cfi-index";
import { type EbookNode, readEbookSource } from "./ebook-source";
import { mapEbookWordLinks } from "./ebook-word-links";

const sample = path.join(__dirname, "../../../local-server/material/books/green-umbrella.epub");

async function chaptersOf(file: string) {
  const { chapters } = await makeBook(readFileSync(file));
  const decoder = new TextDecoder();
  return chapters.map(({ cues }) => ebookCanonicalChapterSchema.parse(JSON.parse(decoder.decode(cues.body))));
}

/** What a browser finds at a position. */
function textAt(document: Document, cfi: string, { cfiBase }: EbookCanonicalChapter) {
  // The library resolves positions inside one document, so the part that leads to the chapter is
  // cut off: with the base "epubcfi(/6/4[c])", "epubcfi(/6/4[c]!/4/2)" becomes "epubcfi(/4/2)".
  const local = cfi.replace(`${cfiBase.slice(0, -1)}!`, "epubcfi(");
  return normalizeEbookText(library.toRange(document, library.parse(local)).toString());
}

test("a browser finds each sentence and each word of a book at its position", async () => {
  // The first chapter, and the last one with its links to and fro.
  for (const chapter of (await chaptersOf(sample)).filter((_, index) => index === 1 || index === 7)) {
    const document = parseDocument(chapter.xhtml);
    const words = mapEbookWordLinks(chapter);
    for (const [index, cue] of chapter.cues.entries()) {
      expect(textAt(document, cue.rangeCfi, chapter)).toBe(cue.text);
      for (const { start, end, href } of words[index] ?? []) {
        // The word and the position are decoded only after the split, so an encoded colon in
        // either cannot break it.
        const [, word = "", cfi = ""] = href.split(":");
        expect(decodeURIComponent(word)).toBe(cue.text.slice(start, end));
        expect(textAt(document, decodeURIComponent(cfi), chapter)).toBe(cue.text.slice(start, end));
      }
    }
  }
});

test("positions are those of the position library, to the letter", () => {
  // The markup puts side by side what can shift a position: comments, entities, a CDATA section,
  // an empty element, and ids with characters that have a meaning in positions.
  const xhtml = `<?xml version="1.0"?>
<html xmlns="http://www.w3.org/1999/xhtml"><head><title>T</title></head>
<body id="b[1]"><!-- a note --><p>One &amp;&#160;two<i>three</i><b/><![CDATA[<four&nbsp;>]]> five<!-- cut -->six</p><p id="a/b,c">seven</p></body></html>`;
  const document = parseDocument(xhtml);
  // Plain XML does not define `&nbsp;`, so the browser's parser gets the number and the book's own
  // reader the name. Both stand for the same character.
  const source = readEbookSource(xhtml.replace("&#160;", "&nbsp;"));
  const base = "epubcfi(/6/4[c])";
  const index = new EbookCfiIndex(source, base);

  // The same texts in both trees: a parser may cut them differently, so places are compared by their offset.
  const body = document.body;
  // 4 shows text nodes and 8 CDATA sections; comments are left out because they hold no text of
  // the book.
  const walker = document.createTreeWalker(body, 4 | 8);
  const browserTexts: Text[] = [];
  while (walker.nextNode()) browserTexts.push(walker.currentNode as Text);
  const browserPoint = (offset: number) => {
    let rest = offset - source.body.start;
    for (const node of browserTexts) {
      // An offset on a border belongs to the node after it. If "One &", a no-break space and "two"
      // form one node of 9 characters, offset 9 is the start of "three".
      if (rest < node.data.length) return { node, offset: rest };
      rest -= node.data.length;
    }
    throw new Error("Beyond the text");
  };
  const ownPoint = (offset: number) => {
    const node = source.textNodes.find(({ end }) => end > offset) as EbookNode;
    return { node, offset: offset - node.start };
  };
  const start = source.body.start;
  for (let from = start; from < source.body.end; from++) {
    for (let to = from + 1; to < source.body.end; to++) {
      // The end is found through the last character in the range and then moved one on. For the 9
      // characters above this gives offset 9 in the first node, not 0 in the next, which would be
      // another position string.
      const [first, last] = [browserPoint(from), browserPoint(to - 1)];
      const range = {
        startContainer: first.node,
        startOffset: first.offset,
        endContainer: last.node,
        endOffset: last.offset + 1,
        collapsed: false,
      };
      const end = ownPoint(to - 1);
      expect(index.fromRange(ownPoint(from), { ...end, offset: end.offset + 1 })).toBe(
        library.joinIndir(base, library.fromRange(range)),
      );
    }
  }
});
