// Makes the learning material that the local server offers: `npx tsx scripts/make-material.ts`, or with the names of
// the parts to make again (episodes, documents, books, covers, logbook). The results are committed, so only a changed
// text or picture calls for it. It needs Debian's chromium, fonts-noto-core and ffmpeg, and for the episodes the speech
// programs libttspico-utils, rhvoice and rhvoice-english, which are in Debian's section non-free.
import { rmSync } from "node:fs";
import { makeEpisodes } from "./material/episodes";
import { makeLogbook } from "./material/logbook";
import { writeManifest } from "./material/manifest";
import { makeBooks, makeCovers, makeDocuments } from "./material/reading";
import { workFolder, writeMaterial } from "./material/tools";

const parts: Record<string, () => unknown> = {
  episodes: makeEpisodes,
  documents: makeDocuments,
  books: makeBooks,
  covers: makeCovers,
  logbook: () => writeMaterial("documents/lighthouse-log.md", makeLogbook()),
};

async function main() {
  const asked = process.argv.slice(2);
  const unknown = asked.find((name) => !(name in parts));
  if (unknown) throw new Error(`"${unknown}" is none of ${Object.keys(parts).join(", ")}`);
  try {
    for (const [name, make] of Object.entries(parts))
      if (asked.length === 0 || asked.includes(name)) await make();
    writeManifest();
  } finally {
    rmSync(workFolder, { recursive: true, force: true });
  }
}

main().catch((error: Error) => {
  console.error(error.message);
  process.exitCode = 1;
});
