/*
 * Makes small EPUB archives in memory and gives them to `makeBook`. The tests compare the cut
 * sentences with their markers, the chapters that come out of broken or repeated files, and the
 * messages for files that are refused.
 */
import { type Zippable, zipSync } from "fflate";
import { ebookCanonicalChapterSchema } from "../../src/reader/records/ebook-records";
import { makeBook } from "./book-maker";

const text = (content: string) => new TextEncoder().encode(content);

const container = `<container xmlns="urn:oasis:names:tc:opendocument:xmlns:container"><rootfiles>
<rootfile full-path="OPS/book.opf"/></rootfiles></container>`;

/** A book of these chapters; the spine lists what `order` names. */
function book(chapters: string[], order = chapters.map((_, index) => index), files: Zippable = {}) {
  // Chapter number n is called c followed by n in the manifest, the spine and the archive alike,
  // so `order` can name it by its index.
  const items = chapters.map(
    (_, index) => `<item id="c${index}" href="c${index}.xhtml" media-type="application/xhtml+xml"/>`,
  );
  const opf = `<package xmlns="http://www.idpf.org/2007/opf" version="3.0"><metadata><language>en_GB</language></metadata>
<manifest>${items.join("")}</manifest>
<spine>${order.map((index) => `<itemref idref="c${index}"/>`).join("")}</spine></package>`;
  // The given files are spread last, so a case can add an entry or replace one of the usual ones.
  return zipSync({
    "META-INF/container.xml": text(container),
    "OPS/book.opf": text(opf),
    ...Object.fromEntries(chapters.map((chapter, index) => [`OPS/c${index}.xhtml`, text(chapter)])),
    ...files,
  });
}

const page = (body: string) =>
  `<html xmlns="http://www.w3.org/1999/xhtml"><head><title>One</title></head><body>${body}</body></html>`;

/**
 * Reads the stored bytes back through the schema, so each test that uses it also checks the form
 * of the chapter record.
 */
async function cuesOf(file: Uint8Array) {
  const { chapters } = await makeBook(file);
  return chapters.map(
    ({ cues }) => ebookCanonicalChapterSchema.parse(JSON.parse(new TextDecoder().decode(cues.body))).cues,
  );
}

test("sentences are cut at blocks, and know what translation must carry over", async () => {
  const [cues] = await cuesOf(
    book([
      page(`<h1>One</h1><div>x<p>Hello <em>big</em>
  world. See <a href="#n">the note</a> here.</p>z</div><pre>Hello</pre><ul><li>Run <code>ls</code> now.</li></ul>
<p>two<br/>words</p><p><img src="a.png" alt=""/></p>`),
    ]),
  );
  // Loose text around a block makes paragraphs of its own, as "x" and "z" show. The `pre` block
  // and the paragraph with only a picture give nothing, and a line break counts as a space.
  expect(cues?.map(({ kind, text }) => [kind, text])).toEqual([
    ["heading", "One"],
    ["paragraph", "x"],
    ["paragraph", "Hello big world."],
    ["paragraph", "See the note here."],
    ["paragraph", "z"],
    ["list", "Run ls now."],
    ["paragraph", "two words"],
  ]);
  // The markers contain the cue's key, which is replaced by K to keep the expected texts readable.
  const inputs = cues?.map(({ translationInput, cueKey }) => translationInput?.text.replaceAll(cueKey, "K"));
  // Plain emphasis needs no markers. A link gets one on each side of its words, while code and a
  // line break are each replaced by a single one.
  expect(inputs?.slice(2)).toEqual([
    undefined,
    "See ⟦epub:K:0⟧the note⟦epub:K:1⟧ here.",
    undefined,
    "Run ⟦epub:K:0⟧ now.",
    "two⟦epub:K:0⟧words",
  ]);
});

test("a broken chapter is mended, and a file listed several times is one chapter", async () => {
  const broken =
    "<html><head><title/></head><body><p>Caf&eacute;&nbsp;au lait<br>for <b>two</p><p>Next</body>";
  // The spine names both files twice, yet two chapters are expected, in the order of their first
  // mention.
  const chapters = await cuesOf(book([broken, page("<p>End &hellip;</p>")], [0, 1, 0, 1]));
  expect(chapters.map((cues) => cues.map(({ text }) => text))).toEqual([
    ["Café au lait for two", "Next"],
    ["End …"],
  ]);
});

/** Claims that the first deflated file unpacks to less than it does. */
function lying(file: Uint8Array) {
  // Works on a copy, whose buffer also begins at the first byte, so that the offsets below fit.
  const bytes = file.slice();
  const view = new DataView(bytes.buffer);
  // Without an archive comment, the last 22 bytes are the end record, and the start of the central
  // directory stands 6 bytes before the end. Byte 24 of its first entry is the unpacked size, set
  // here to 5 for the container file, which is longer.
  view.setUint32(view.getUint32(bytes.length - 6, true) + 24, 5, true);
  return bytes;
}

// Each row gives a name, a file and a part of the message with which `makeBook` has to reject it.
test.each([
  ["no book at all", zipSync({ "a.txt": text("a") }), "The file is not an EPUB book"],
  ["no chapters", book([page("<p>a</p>")], []), "The book has no chapters"],
  ["sizes that lie", lying(book([page("<p>a</p>")])), "EPUB 图片解压大小超过声明。"],
  ["paths that climb out", book([], [], { "../x": text("") }), "Unsafe EPUB entry path"],
  [
    "entities that explode",
    book([`<!DOCTYPE html [<!ENTITY a "ha"><!ENTITY b "&a;&a;">]>${page("<p>&b;</p>")}`]),
    "The book defines entities of its own",
  ],
  [
    "a lock",
    book([page("<p>a</p>")], [0], {
      "META-INF/encryption.xml": text('<encryption><EncryptionMethod Algorithm="aes256"/></encryption>'),
    }),
    "The book is copy-protected",
  ],
])("a book with %s is refused", async (_, file, message) => {
  await expect(makeBook(file)).rejects.toThrow(message);
});
