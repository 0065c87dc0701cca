// What the app and the page both need to know. The page carries no record checker: it would be most of it.

/** In UTF-16 code units. */
export const longestOriginalReaderMessage = 65_536;

/** The address of a link that leads out of the book, if the system may open such a one. */
export function originalReaderLink(url: string) {
  const { protocol, username, password, href } = new URL(url);
  if (!/^(?:https?|mailto):$/.test(protocol) || username || password) {
    throw new Error("Unsupported EPUB external link");
  }
  return href;
}
