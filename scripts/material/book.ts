import { strToU8, type Zippable, zipSync } from "fflate";
import { escapeHtml } from "../../src/model/escape-html";
import type { books } from "./catalogue";
import type { Line, Section } from "./parallel-text";

export type BookPictures = { cover: Uint8Array; chapters: { bytes: Uint8Array; alt: string }[] };

const page = (title: string, body: string, type = "bodymatter") => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE html>
<html xmlns="http://www.w3.org/1999/xhtml" xmlns:epub="http://www.idpf.org/2007/ops" lang="en" xml:lang="en">
  <head>
    <title>${escapeHtml(title)}</title>
    <link rel="stylesheet" type="text/css" href="style.css"/>
  </head>
  <body epub:type="${type}">
${body}
  </body>
</html>
`;

const style = `body { margin: 5%; line-height: 1.5; }
h1 { margin: 2em 0 1em; font-size: 1.6em; font-weight: normal; text-align: center; }
p { margin: 0; text-indent: 1.4em; }
h1 + p, figure + p, .words p { text-indent: 0; }
.words p { margin-bottom: 1em; }
figure { margin: 0 0 2em; text-align: center; }
img { max-width: 100%; }
.cover { margin: 0; }
`;

const chapterFile = (index: number) => `chapter-${index + 1}.xhtml`;
export const chapterPath = (index: number) => `OEBPS/${chapterFile(index)}`;

export function makeEpub(book: (typeof books)[number], sections: Section[], pictures: BookPictures) {
  /** Where each marked paragraph stands, for the links that lead to it. */
  const places = new Map<string, string>();
  sections.forEach((section, index) => {
    for (const { mark } of section.paragraphs.flat())
      if (mark) places.set(mark, `${chapterFile(index)}#${mark}`);
  });

  const sentence = ({ text, links = [] }: Line) => {
    let html = "";
    let rest = 0;
    for (const { start, end, target } of links) {
      const href = places.get(target);
      if (!href) throw new Error(`Nothing is marked "${target}"`);
      html += `${escapeHtml(text.slice(rest, start))}<a href="${href}">${escapeHtml(text.slice(start, end))}</a>`;
      rest = end;
    }
    return html + escapeHtml(text.slice(rest));
  };
  const paragraph = (lines: Line[]) =>
    `      <p${lines[0]?.mark ? ` id="${lines[0].mark}"` : ""}>${lines.map(sentence).join(" ")}</p>`;
  const chapter = (section: Section, index: number) => {
    const picture = pictures.chapters[index];
    const figure = picture
      ? `      <figure><img src="images/chapter-${index + 1}.jpg" alt="${escapeHtml(picture.alt)}"/></figure>\n`
      : "";
    const kind = picture ? 'epub:type="chapter"' : 'epub:type="glossary" class="words"';
    const body = `    <section ${kind}>\n      <h1>${escapeHtml(section.title)}</h1>\n${figure}${section.paragraphs.map(paragraph).join("\n")}\n    </section>`;
    return page(section.title, body);
  };

  const chapters = sections.map((_, index) => `chapter-${index + 1}`);
  const opf = `<?xml version="1.0" encoding="UTF-8"?>
<package xmlns="http://www.idpf.org/2007/opf" version="3.0" unique-identifier="id" xml:lang="en">
  <metadata xmlns:dc="http://purl.org/dc/elements/1.1/">
    <dc:identifier id="id">urn:uuid:${book.id}</dc:identifier>
    <dc:title>${escapeHtml(book.title)}</dc:title>
    <dc:creator>${escapeHtml(book.author)}</dc:creator>
    <dc:language>en</dc:language>
    <dc:description>${escapeHtml(book.description)}</dc:description>
    <meta property="dcterms:modified">2026-01-01T00:00:00Z</meta>
  </metadata>
  <manifest>
    <item id="nav" href="nav.xhtml" media-type="application/xhtml+xml" properties="nav"/>
    <item id="style" href="style.css" media-type="text/css"/>
    <item id="cover-image" href="images/cover.jpg" media-type="image/jpeg" properties="cover-image"/>
    <item id="cover" href="cover.xhtml" media-type="application/xhtml+xml"/>
${chapters.map((id) => `    <item id="${id}" href="${id}.xhtml" media-type="application/xhtml+xml"/>`).join("\n")}
${pictures.chapters.map((_, index) => `    <item id="picture-${index + 1}" href="images/chapter-${index + 1}.jpg" media-type="image/jpeg"/>`).join("\n")}
  </manifest>
  <spine>
    <itemref idref="cover"/>
${chapters.map((id) => `    <itemref idref="${id}"/>`).join("\n")}
  </spine>
</package>
`;
  const entries = sections
    .map(({ title }, index) => `        <li><a href="${chapterFile(index)}">${escapeHtml(title)}</a></li>`)
    .join("\n");
  const nav = page(
    "Contents",
    `    <nav epub:type="toc">\n      <h1>Contents</h1>\n      <ol>\n${entries}\n      </ol>\n    </nav>`,
    "frontmatter",
  );
  const cover = page(
    book.title,
    `    <figure class="cover"><img src="images/cover.jpg" alt="${escapeHtml(book.title)}"/></figure>`,
    "cover",
  );
  const container = `<?xml version="1.0" encoding="UTF-8"?>
<container version="1.0" xmlns="urn:oasis:names:tc:opendocument:xmlns:container">
  <rootfiles>
    <rootfile full-path="OEBPS/package.opf" media-type="application/oebps-package+xml"/>
  </rootfiles>
</container>
`;

  const files: Zippable = {
    // Reading systems recognise the format by this entry: it has to come first, uncompressed.
    mimetype: [strToU8("application/epub+zip"), { level: 0 }],
    "META-INF/container.xml": strToU8(container),
    "OEBPS/package.opf": strToU8(opf),
    "OEBPS/nav.xhtml": strToU8(nav),
    "OEBPS/style.css": strToU8(style),
    "OEBPS/cover.xhtml": strToU8(cover),
    "OEBPS/images/cover.jpg": [pictures.cover, { level: 0 }],
  };
  sections.forEach((section, index) => {
    files[chapterPath(index)] = strToU8(chapter(section, index));
  });
  pictures.chapters.forEach(({ bytes }, index) => {
    files[`OEBPS/images/chapter-${index + 1}.jpg`] = [bytes, { level: 0 }];
  });
  // The local reading of a fixed date: the same bytes in every time zone.
  return zipSync(files, { level: 9, mtime: new Date(2026, 0, 1) });
}
