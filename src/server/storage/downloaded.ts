import { withinLimit } from "@/platform/signals";

/** So long a section, a chapter or subtitles may take on a slow network. */
const downloadLimitMs = 60_000;

export const downloaded = <File>(download: (signal: AbortSignal) => Promise<File>, signal?: AbortSignal) =>
  withinLimit(downloadLimitMs, download, signal);
