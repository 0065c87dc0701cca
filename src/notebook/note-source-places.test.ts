/*
 * Checks which link a saved source leads to, and with which parameters.
 */
import { noteSourceLink, noteSourceSchema } from "./note-source-places";

const document = { documentId: "doc", documentSectionId: "sec", sourceText: "The sea turns gold." };

test.each([
  [
    "the reader finds the passage itself",
    document,
    { id: "doc", sectionId: "sec", sourceText: "The sea turns gold." },
  ],
  [
    "a locator is better than the text",
    { ...document, ebookLocator: { cfi: "/6/4" } },
    { id: "doc", sectionId: "sec", ebookLocator: '{"cfi":"/6/4"}' },
  ],
  [
    "the assistant is not part of this build",
    { ...document, documentSectionId: null, sourceText: null, zavSessionId: "ses", chatMessageId: "msg" },
    { id: "doc" },
  ],
  [
    "a clip from the very beginning",
    { episodeId: "epi", sourceStartTime: 0, sourceEndTime: 4 },
    { id: "epi", t: "0", end: "4" },
  ],
])("%s", (_, source, params) => {
  // Parsing first runs the schema as well. The exact `params` show that null fields are dropped
  // while a start of 0 survives as "0": it is made text before empty values are filtered out.
  expect(noteSourceLink(noteSourceSchema.parse({ id: "src", ...source }))?.href).toEqual(
    expect.objectContaining({ params }),
  );
});
