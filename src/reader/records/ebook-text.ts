import { sha256Hex } from "@/platform/digest";

/** The longest text to look for in a book. */
export const longestEbookQuery = 200;
/** So much of the text is shown on either side of what was found. */
export const ebookContextLength = 60;

/** The text with every run of white space as one space, and none at its ends. */
export const normalizeEbookText = (text: string) => text.replace(/\s+/g, " ").trim();

/** SHA-256 in lower-case hexadecimal digits. */
export const ebookChecksum = async (data: string | Uint8Array) => sha256Hex(data);
