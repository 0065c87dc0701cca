/**
 * A name as part of a line. One in Hebrew or Arabic would otherwise draw the signs and figures beside it into itself,
 * and turn the line around when it stands at its beginning.
 */
export const isolatedText = (text: string) => `\u200e\u2068${text}\u2069`;
