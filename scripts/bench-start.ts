// Compares the start of the exported app with that of an empty one: `npx tsx scripts/bench-start.ts`.
import { mkdtempSync, readFileSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { type BrowserContext, chromium } from "playwright-core";
import { startServer } from "../local-server/app";
import { browserPath, exportedApp, runBenchmark, signIn, slowDown } from "./benchmark";
import { makeEmptyApp } from "./empty-app";

const rounds = Number(process.argv[2] ?? 11);
const phone = { viewport: { width: 390, height: 844 }, locale: "en-US" };

type Start = { name: string; signedIn?: boolean; address: string; firstView: string };

/**
 * Sets a mark when the first view is painted. Text, because the compiler's helpers are unknown in the page.
 *
 * The style sheet library tries a rule that only other browsers know. For a page that is remote-controlled, as this one
 * is, the browser reads the whole script again to note where that failed: a tenth of the start, which no learner pays.
 */
const markFirstView = (selector: string) => `performance.mark("start");
const { insertRule } = CSSStyleSheet.prototype;
CSSStyleSheet.prototype.insertRule = function (rule, index) {
  return insertRule.call(this, rule.includes("::-moz-") ? "unused {}" : rule, index);
};
new MutationObserver((_, observer) => {
  if (!document.querySelector('${selector}')) return;
  observer.disconnect();
  requestAnimationFrame(() => {
    // Unlike a timer, a message comes before what the page has put off until the view stands.
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => { window.shownAfter_ = performance.measure("", "start").duration; };
    port2.postMessage(0);
  });
}).observe(document, { childList: true, subtree: true })`;

/** The milliseconds of one start. The page stays open a while after it. */
async function visit(context: BrowserContext, { address, firstView }: Start, stay = 0) {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
  await page.addInitScript(markFirstView(firstView));
  await page.goto(address, { waitUntil: "commit" });
  const shown = await page.waitForFunction("window.shownAfter_", undefined, { polling: 200 });
  const time = Number(await shown.jsonValue());
  await page.waitForTimeout(stay);
  await page.close();
  return time;
}

/** A browser that has started the app often enough to keep its script compiled, as phones get it from the beginning. */
async function openCompiled(start: Start) {
  const folder = mkdtempSync(path.join(tmpdir(), "brimvex-start-"));
  const context = await chromium.launchPersistentContext(folder, { ...phone, executablePath: browserPath });
  if (start.signedIn) await signIn(context, start.address);
  // The browser stores the compiled script some time after its second run.
  for (let time = 0; time < 3; time++) await visit(context, start, 4000);
  const close = async () => {
    await context.close();
    rmSync(folder, { recursive: true, force: true });
  };
  return { measure: () => visit(context, start), close };
}

const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1] ?? 0;

/** The starts take turns, so that whatever else keeps the machine busy slows all. */
async function compare(title: string, starts: Start[], measures: (() => Promise<number>)[]) {
  const times: number[][] = [];
  for (let round = 0; round < rounds; round++) {
    const row: number[] = [];
    for (const measure of measures) row.push(await measure());
    times.push(row);
  }
  console.log(title);
  for (const [index, { name }] of starts.entries()) {
    const time = median(times.map((row) => row[index] ?? 0));
    const ratio = median(times.map((row) => (row[index] ?? 0) / (row.at(-1) ?? 1)));
    console.log(`  ${time.toFixed(0).padStart(5)} ms, ${ratio.toFixed(2)} times the empty app: ${name}`);
  }
}

/** The scripts that the page loads, in MB. */
function scriptSize(webRoot: string) {
  const html = readFileSync(path.join(webRoot, "index.html"), "utf8");
  const scripts = [...html.matchAll(/<script src="([^"]+)"/g)].map(([, address = ""]) =>
    path.join(webRoot, address),
  );
  return scripts.reduce((sum, file) => sum + statSync(file).size, 0) / 1e6;
}

void runBenchmark(async ({ server, browser }) => {
  const emptyRoot = makeEmptyApp();
  const emptyServer = await startServer({ port: 0, webRoot: emptyRoot });
  const starts: Start[] = [
    {
      name: "signed in, to the home tab with its data (goal 1.3)",
      signedIn: true,
      address: server.baseURL,
      firstView: 'a[href^="/playback"]',
    },
    { name: "signed out, to the sign-in screen (goal 1.2)", address: server.baseURL, firstView: "input" },
    { name: "the empty app", address: emptyServer.baseURL, firstView: '[role="tab"]' },
  ];
  console.log(`${slowDown}x slow-down, medians of ${rounds} starts each`);
  console.log(
    `scripts: ${scriptSize(exportedApp).toFixed(2)} MB, empty app ${scriptSize(emptyRoot).toFixed(2)} MB`,
  );
  await compare(
    "first visit, with compiling",
    starts,
    starts.map((start) => async () => {
      const context = await browser.newContext(phone);
      if (start.signedIn) await signIn(context, start.address);
      const time = await visit(context, start);
      await context.close();
      return time;
    }),
  );
  const compiled = [];
  for (const start of starts) compiled.push(await openCompiled(start));
  await compare(
    "later visits, compiled as on phones",
    starts,
    compiled.map(({ measure }) => measure),
  );
  for (const { close } of compiled) await close();
  await emptyServer.close();
});
