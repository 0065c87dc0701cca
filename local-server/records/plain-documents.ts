import type { LibraryDocument } from "./catalogue";

type PlainDocument = Pick<LibraryDocument, "id" | "title" | "author" | "description" | "level" | "tags"> & {
  type: "article" | "document";
  wordCount: number;
  sectionCount: number;
  /** Its Markdown, named relative to the material folder. */
  file: string;
};

/** Texts that are there to try the reader with: one as long as they get, and one with everything that Markdown has. */
export const plainDocuments: PlainDocument[] = [
  {
    id: "doc_lighthouselog",
    type: "article",
    title: "A Year on Skerrin Rock",
    author: "Brimvex Originals",
    description: "One lighthouse, one keeper, three hundred and sixty-five evenings.",
    level: "B2",
    tags: ["nature", "story"],
    wordCount: 23_000,
    sectionCount: 1,
    file: "documents/lighthouse-log.md",
  },
  {
    id: "doc_fieldnotebook",
    type: "document",
    title: "The Field Notebook",
    author: "Brimvex Originals",
    description: "What to bring, what to count, and what to write when there is nothing to write.",
    level: "B1",
    tags: ["nature", "personal-growth"],
    wordCount: 560,
    sectionCount: 2,
    file: "documents/field-notebook.md",
  },
];
