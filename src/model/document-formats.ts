/** What the server does with a document: "calibre" formats are converted and delivered as EPUB packages. */
type Processing = "markdown" | "pdf" | "epub" | "calibre";

/**
 * The type below and the check for reading formats derive from this list. A new format also needs
 * a row in `documentFormatDefinitions`, and the compiler does not notice when that row is absent.
 */
export const documentFormats = ["pdf", "md", "epub", "mobi", "azw3", "fb2", "fbz", "kepub"] as const;
export type DocumentFormat = (typeof documentFormats)[number];

export type DocumentFormatDefinition = {
  format: DocumentFormat;
  displayName: string;
  /**
   * Compared exactly, without a leading dot; it may contain one inside, as "kepub.epub" does.
   */
  canonicalExtension: string;
  /**
   * Written in lower case without the leading dot: file names are lower-cased before the
   * comparison, and the dot is added there and in the picker list.
   */
  extensions: readonly string[];
  /**
   * In lower case, as an incoming type is lowered before comparing. It does not identify a format:
   * EPUB and KEPUB share "application/epub+zip".
   */
  contentType: string;
  /**
   * Further types accepted for the format, which also go into the picker list.
   */
  contentTypeAliases: readonly string[];
  /**
   * Decides what counts as an ebook: "epub" and "calibre" do, so MOBI is one while PDF and
   * Markdown are not.
   */
  processing: Processing;
};

/**
 * The order of the rows is the order of the display names and of the picker lists. Recognising a
 * file name does not depend on it, since extensions are sorted by length for that.
 */
export const documentFormatDefinitions: readonly DocumentFormatDefinition[] = [
  {
    format: "md",
    displayName: "Markdown",
    canonicalExtension: "md",
    extensions: ["md"],
    contentType: "text/markdown",
    contentTypeAliases: ["text/plain", "text/x-markdown"],
    processing: "markdown",
  },
  {
    format: "pdf",
    displayName: "PDF",
    canonicalExtension: "pdf",
    extensions: ["pdf"],
    contentType: "application/pdf",
    contentTypeAliases: [],
    processing: "pdf",
  },
  {
    format: "epub",
    displayName: "EPUB",
    canonicalExtension: "epub",
    extensions: ["epub"],
    contentType: "application/epub+zip",
    contentTypeAliases: [],
    processing: "epub",
  },
  {
    format: "mobi",
    displayName: "MOBI",
    canonicalExtension: "mobi",
    extensions: ["mobi"],
    contentType: "application/x-mobipocket-ebook",
    contentTypeAliases: ["application/vnd.amazon.ebook"],
    processing: "calibre",
  },
  {
    format: "azw3",
    displayName: "AZW3",
    canonicalExtension: "azw3",
    extensions: ["azw3"],
    contentType: "application/vnd.amazon.mobi8-ebook",
    contentTypeAliases: ["application/x-mobi8-ebook"],
    processing: "calibre",
  },
  {
    format: "fb2",
    displayName: "FB2",
    canonicalExtension: "fb2",
    extensions: ["fb2"],
    contentType: "application/x-fictionbook+xml",
    contentTypeAliases: ["application/xml", "text/xml"],
    processing: "calibre",
  },
  {
    format: "fbz",
    displayName: "FBZ",
    canonicalExtension: "fbz",
    extensions: ["fbz"],
    contentType: "application/zip",
    contentTypeAliases: ["application/x-zip-compressed", "application/x-fictionbook+zip"],
    processing: "calibre",
  },
  {
    format: "kepub",
    displayName: "KEPUB",
    canonicalExtension: "kepub.epub",
    extensions: ["kepub.epub", "kepub"],
    contentType: "application/epub+zip",
    contentTypeAliases: ["application/x-kobo-epub+zip"],
    processing: "epub",
  },
];

/** Whether material of this format is read, as against played. */
export const isReadingDocumentFormat = (format: unknown): format is DocumentFormat =>
  documentFormats.some((known) => known === format);

/** Whether a document opens by its EPUB manifest. */
export const isEbookFormat = (format: unknown) =>
  documentFormatDefinitions.some(
    (definition) =>
      definition.format === format &&
      (definition.processing === "epub" || definition.processing === "calibre"),
  );
