/*
 * Lists the choices for the reader's look, the look it starts with and the measures of each type
 * size. The types are drawn from the lists, so a new size there also needs its row in the
 * typography table.
 */
import type { ReaderTranslationMode } from "./pages/reader-translation";

export const readerPapers = [
  { value: "white", label: "纯白" },
  { value: "warm", label: "暖纸" },
] as const;

export const readerTypeSizes = [
  { value: "compact", label: "紧凑" },
  { value: "comfortable", label: "舒适" },
  { value: "large", label: "大字" },
] as const;

/** How the text is shown. It lives as long as the screen. */
export type ReaderLook = {
  paper: (typeof readerPapers)[number]["value"];
  translation: ReaderTranslationMode;
  typeSize: (typeof readerTypeSizes)[number]["value"];
};

export const firstReaderLook: ReaderLook = {
  paper: "white",
  translation: "source",
  typeSize: "comfortable",
};

/**
 * Line height stays near 1.8 times the font size, as 31 / 17.
 */
const typography = {
  compact: { fontSize: 17, lineHeight: 31 },
  comfortable: { fontSize: 20, lineHeight: 37 },
  large: { fontSize: 23, lineHeight: 42 },
};
export const readerTypography = (size: ReaderLook["typeSize"]) => typography[size];
