/**
 * Whether a page has come in a file's place: that of a hotel's network, say, which answers every address with success.
 * Subtitles may begin with a mark for their style.
 */
export const isWebPage = (text: string, type?: string | null) =>
  type?.includes("text/html") || /^\s*<(?!(?:b|i|u|font)\b)[a-z!?]/i.test(text);
