// Runs the browser flows over the exported app: `npm run e2e`, or `npm run e2e -- sign` for those whose name holds the word.
import { spawnSync } from "node:child_process";
import { readdirSync, statSync } from "node:fs";
import path from "node:path";
import { chromium } from "playwright-core";
import { ensureBrowser } from "../scripts/setup.mjs";
import { flows, runFlow, webRootOf } from "./harness";
import { writeMicrophoneFile } from "./microphone";

const sideBySide = 4;

const builtAt = (webRoot: string) =>
  statSync(path.join(webRoot, "index.html"), { throwIfNoEntry: false })?.mtimeMs ?? 0;

/** Only the app's own export is made by hand: the others follow it. */
function buildWhatIsMissing(webRoots: ReadonlySet<string>) {
  const app = webRootOf({});
  for (const webRoot of webRoots) {
    if (builtAt(webRoot) > 0 && builtAt(webRoot) >= builtAt(app)) continue;
    const name = path.basename(webRoot);
    console.log(`dist/${name} is missing or older than the app's export: building it …`);
    const script = path.resolve(__dirname, "../scripts/build-web.mjs");
    const { status } = spawnSync(process.execPath, [script, name], {
      stdio: ["ignore", "ignore", "inherit"],
    });
    if (status !== 0) process.exit(status ?? 1);
  }
}

async function main() {
  const folder = path.join(__dirname, "flows");
  for (const file of readdirSync(folder)) if (file.endsWith(".ts")) await import(path.join(folder, file));
  const words = process.argv.slice(2);
  const chosen = flows.filter(({ name }) => words.every((word) => name.includes(word)));

  buildWhatIsMissing(new Set(chosen.map(({ options }) => webRootOf(options))));

  const browser = await chromium.launch({
    executablePath: ensureBrowser(),
    args: [
      "--autoplay-policy=no-user-gesture-required",
      "--disable-background-networking",
      "--use-fake-device-for-media-stream",
      `--use-file-for-fake-audio-capture=${writeMicrophoneFile()}%noloop`,
    ],
  });
  let failed = 0;
  const waiting = [...chosen];
  const work = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const start = Date.now();
      const result = await runFlow(browser, next).then(
        () => "ok",
        (error: unknown) => {
          failed += 1;
          return `FAILED\n${error instanceof Error ? error.stack : error}`;
        },
      );
      console.log(`${next.name} (${((Date.now() - start) / 1000).toFixed(1)} s): ${result}`);
    }
  };
  await Promise.all(Array.from({ length: sideBySide }, work));
  await browser.close();
  console.log(`\n${chosen.length - failed} passed, ${failed} failed`);
  process.exit(failed > 0 || chosen.length === 0 ? 1 : 0);
}

void main();
