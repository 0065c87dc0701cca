// The text itself is made by scripts/build-reader-page.js.

/** The script of the page that shows a book in its own layout. */
export declare const originalReaderBundle: string;
/** The revision of the renderer in it. */
export declare const originalReaderRevision: string;
