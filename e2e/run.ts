// Runs the browser flows over the exported app: `npm run e2e`, or `npm run e2e -- sign` for those whose name holds the word.
import { spawnSync } from "node:child_process";
import { readdirSync, statSync } from "node:fs";
import { availableParallelism } from "node:os";
import path from "node:path";
import { chromium } from "playwright-core";
import { ensureBrowser } from "../scripts/setup.mjs";
import { flows, runFlow, webRootOf } from "./harness";
import { writeMicrophoneFile } from "./microphone";

/** With more of them than cores, flows miss their time limit. */
const sideBySide = Math.min(4, availableParallelism());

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

const textOf = (error: unknown) => (error instanceof Error ? error.stack : error);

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
  // What a flow still waits for when it fails comes to nothing. It must not take the other flows along.
  process.on("unhandledRejection", (error) => {
    console.log(`An error that nobody waited for: ${textOf(error)}`);
    process.exitCode = 1;
  });
  const waiting = [...chosen];
  const work = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const start = Date.now();
      const result = await runFlow(browser, next).then(
        () => "ok",
        (error: unknown) => {
          failed += 1;
          return `FAILED\n${textOf(error)}`;
        },
      );
      console.log(`${next.name} (${((Date.now() - start) / 1000).toFixed(1)} s): ${result}`);
    }
  };
  await Promise.all(Array.from({ length: sideBySide }, work));
  await browser.close();
  console.log(`\n${chosen.length - failed} passed, ${failed} failed`);
  if (failed > 0 || chosen.length === 0) process.exitCode = 1;
  process.exit();
}

void main();
