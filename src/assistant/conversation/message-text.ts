import type { ZavMessage } from "../records/messages";

/** What a message says in words: this is copied, saved, read aloud and selected from. */
export const messageText = ({ parts }: Pick<ZavMessage, "parts">) =>
  parts.flatMap((part) => (part.type === "text" ? [part.text] : [])).join("\n\n");
