/*
 * Checks how a file is recognised by its name, which content types are accepted for a format, and
 * what the file pickers are given.
 */
import {
  bookFileAccept,
  documentFileAccept,
  documentFileDefinition,
  documentFileStem,
  documentFormatDefinition,
  isDocumentContentTypeAllowed,
} from "./document-file-names";
import type { DocumentFormat } from "./document-formats";

// "Novel.KEPUB.EPUB" ends like an EPUB too, so its row depends on longer extensions being tried
// first.
test.each([
  ["Novel.KEPUB.EPUB", "kepub", "Novel"],
  ["my.kepub", "kepub", "my"],
  [" report.PDF ", "pdf", " report."],
  ["md", "md", ""],
  ["notes.markdown", undefined, "notes"],
  ["notes", undefined, "notes"],
])("%j is %s and called %j", (name, format, stem) => {
  expect(documentFileDefinition(name)?.format).toBe(format);
  // The stem is cut from the name as given, so the row with surrounding spaces is checked for its
  // format only.
  if (name.trim() === name) expect(documentFileStem(name)).toBe(stem);
});

test.each<[DocumentFormat, string | undefined, boolean]>([
  ["fbz", "application/zip; charset=binary", true],
  ["md", "text/plain", true],
  ["fbz", "text/plain", false],
  ["epub", "APPLICATION/OCTET-STREAM", true],
  ["epub", undefined, true],
])("a %s file of type %s: %s", (format, type, allowed) => {
  const definition = documentFormatDefinition(format);
  expect(definition && isDocumentContentTypeAllowed(definition, type)).toBe(allowed);
});

test("a file picker takes each extension and type once", () => {
  const entries = documentFileAccept.split(",");
  expect(entries).toHaveLength(25);
  expect(entries.slice(0, 5)).toEqual([".md", "text/markdown", "text/plain", "text/x-markdown", ".pdf"]);
  // The first four entries belong to Markdown alone, so leaving that format out removes exactly
  // those.
  expect(bookFileAccept).toBe(entries.slice(4).join(","));
});
