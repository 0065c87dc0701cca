// Compares the start of the exported app with that of an empty one: `npx tsx scripts/bench-start.ts`.
import { readFileSync, statSync } from "node:fs";
import path from "node:path";
import type { BrowserContext } from "playwright-core";
import { startServer } from "../local-server/app";
import { type BenchmarkTools, exportedApp, runBenchmark, slowDown, traceEvents } from "./benchmark";
import { makeEmptyApp } from "./empty-app";

const rounds = Number(process.argv[2] ?? 15);
const phone = { width: 390, height: 844 };

type Start = { name: string; open: () => Promise<BrowserContext>; address: string; firstView: string };

/**
 * Sets a mark when the first view is drawn. Text, because the compiler's helpers are unknown in the page.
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
  requestAnimationFrame(() => setTimeout(() => {
    performance.mark("first view");
    window.shown_ = true;
  }));
}).observe(document, { childList: true, subtree: true })`;

/** How long one start took, and how long of it the page's main thread was at work, whatever else the machine did. */
async function measure({ browser }: BenchmarkTools, { open, address, firstView }: Start) {
  const context = await open();
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
  await page.addInitScript(markFirstView(firstView));
  await browser.startTracing(page, { categories: ["blink.user_timing"] });
  await page.goto(address, { waitUntil: "commit" });
  await page.waitForFunction("window.shown_", undefined, { polling: 200 });
  const marks = traceEvents(await browser.stopTracing());
  await context.close();
  const [start, end] = ["start", "first view"].map((mark) => marks.find(({ name }) => name === mark));
  if (!start?.tts || !end?.tts) throw new Error("The browser noted no start");
  return { time: (end.ts - start.ts) / 1000, work: (end.tts - start.tts) / 1000 };
}

const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1] ?? 0;

/** The two take turns, so that whatever else keeps the machine busy slows both. */
async function compare(tools: BenchmarkTools, ours: Start, empty: Start, goal: number) {
  const pairs = [];
  for (let round = 0; round < rounds; round++)
    pairs.push({ ours: await measure(tools, ours), empty: await measure(tools, empty) });
  console.log(ours.name);
  for (const [key, label] of [
    ["time", "until it shows"],
    ["work", "of work on the main thread"],
  ] as const) {
    const ratio = median(pairs.map((pair) => pair.ours[key] / pair.empty[key]));
    const [own, other] = [
      median(pairs.map((pair) => pair.ours[key])),
      median(pairs.map((pair) => pair.empty[key])),
    ];
    console.log(
      `  ${ratio.toFixed(2)} times the empty app (goal ${goal}): ${own.toFixed(0)} and ${other.toFixed(0)} ms ${label}`,
    );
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

void runBenchmark(async (tools) => {
  const { server, browser, openWindow } = tools;
  const emptyRoot = makeEmptyApp();
  const emptyServer = await startServer({ port: 0, webRoot: emptyRoot });
  const openSignedOut = () => browser.newContext({ viewport: phone, locale: "en-US" });
  const home: Start = {
    name: "signed in, to the home tab with its data",
    open: () => openWindow(phone),
    address: server.baseURL,
    firstView: 'a[href^="/playback"]',
  };
  const signIn: Start = {
    ...home,
    name: "signed out, to the sign-in screen",
    open: openSignedOut,
    firstView: "input",
  };
  const empty: Start = {
    name: "empty",
    open: openSignedOut,
    address: emptyServer.baseURL,
    firstView: '[role="tab"]',
  };
  console.log(`${slowDown}x slow-down, medians of ${rounds} starts each`);
  console.log(
    `scripts: ${scriptSize(exportedApp).toFixed(2)} MB, empty app ${scriptSize(emptyRoot).toFixed(2)} MB`,
  );
  await compare(tools, home, empty, 1.3);
  await compare(tools, signIn, empty, 1.2);
  await emptyServer.close();
});
