// What playing with 4,000 subtitle lines costs on a slowed-down machine: `npx tsx scripts/bench-playback.ts`.
import type { Page } from "playwright-core";
import { podcast } from "../e2e/material";
import { runBenchmark, slowDown } from "./benchmark";

/**
 * The subtitles depend on this being well over 60: the last 60 lines are the ones spread over the
 * playing time.
 */
const lines = 4_000;
const seconds = 20;

/** Nearly all lines lie before the part that is played, so that every search for the playing one is a long one. */
function longSubtitles() {
  // Cuts the time of day out of the ISO form and sets the comma that SRT wants: 3,940 ms become
  // 00:00:03,940. It holds for times under 24 hours.
  const time = (ms: number) => new Date(ms).toISOString().slice(11, 23).replace(".", ",");
  const early = lines - 60;
  const blocks = Array.from({ length: lines }, (_, index) => {
    const start = index < early ? index : early + (index - early) * 2_500;
    const end = index < early ? start + 1 : start + 2_400;
    const text = `Line ${index} keeps an eye on the harbour, and the weather has changed by noon.`;
    return `${index + 1}\n${time(start)} --> ${time(end)}\n${text}`;
  });
  return blocks.join("\n\n");
}

/** Counts what React draws. Text, because the compiler's helpers are unknown in the page. */
const countCommits = `window.commits_ = 0;
window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true, inject: () => 1, checkDCE() {}, onCommitFiberUnmount() {}, onPostCommitFiberRoot() {},
  onCommitFiberRoot() { window.commits_ += 1; },
};`;

/** From the finger to the picture that holds the layer, by the browser's own record of the press. */
const timeLookup = `new Promise((resolve, reject) => {
  const begun = performance.now();
  let added;
  new MutationObserver((_, observer) => {
    if (!document.querySelector('[aria-modal="true"]')) return;
    observer.disconnect();
    added = performance.now();
  }).observe(document.body, { childList: true, subtree: true });
  new PerformanceObserver((list, observer) => {
    const press = list.getEntriesByName("click").find(({ startTime }) => startTime > begun);
    if (!press) return;
    observer.disconnect();
    if (added < press.startTime + press.duration) resolve(press.duration);
    else reject(new Error("The first picture after the press does not hold the layer"));
  }).observe({ type: "event", durationThreshold: 16 });
})`;

async function measureLookups(page: Page) {
  const times: number[] = [];
  for (let index = 0; index < 5; index++) {
    // Not awaited yet: the observers must be in place before the click, as only a press that
    // starts after them counts.
    const shown = page.evaluate<number>(timeLookup);
    await page
      .getByRole("button", { name: index % 2 ? "harbour" : "weather", exact: true })
      .first()
      .click();
    times.push(Math.round(await shown));
    await page.getByRole("button", { name: "Close word look-up" }).last().click();
    // A layer still in the page would be taken for the next one at the first change, so the next
    // press has to wait until it is gone.
    await page.locator('[aria-modal="true"]').waitFor({ state: "detached" });
  }
  return times;
}

void runBenchmark(async ({ server, openWindow }) => {
  const context = await openWindow({ width: 390, height: 844 });
  const page = await context.newPage();
  // React looks for this hook while it loads, so the script has to be there before the page is
  // opened. The same goes for the subtitles' route below.
  await page.addInitScript(countCommits);
  await page.route(/\.srt/, (route) => route.fulfill({ body: longSubtitles() }));
  await page.goto(`${server.baseURL}/playback?id=${podcast}&t=10`);
  await page.getByRole("button", { name: "harbour", exact: true }).first().waitFor();
  await page.getByRole("button", { name: "Play", exact: true }).last().click();
  // Keeps the start of playback out of the measured seconds.
  await page.waitForTimeout(3_000);

  const session = await context.newCDPSession(page);
  await session.send("Performance.enable");
  await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
  // The browser's durations and the count of commits only add up, so a single reading says little.
  // What counts is the difference between two.
  const read = async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    const value = (wanted: string) => metrics.find(({ name }) => name === wanted)?.value ?? 0;
    return {
      script: value("ScriptDuration"),
      all: value("TaskDuration"),
      commits: await page.evaluate<number>("commits_"),
    };
  };
  const before = await read();
  await page.waitForTimeout(seconds * 1_000);
  const after = await read();
  // Durations are in seconds: a rise from 3 to 7 over the 20 seconds is 20.0%.
  const share = (key: "script" | "all") => `${(((after[key] - before[key]) / seconds) * 100).toFixed(1)}%`;
  console.log(`${lines} lines, ${slowDown}x slow-down, ${seconds} seconds of playback:`);
  console.log(`${((after.commits - before.commits) / seconds).toFixed(1)} renders a second`);
  console.log(`${share("script")} of the time in scripts, ${share("all")} in all of the page's work`);
  // The look-ups come after the second reading, so that their work does not enter the shares
  // above.
  console.log(`From a tap on a word to the look-up layer: ${(await measureLookups(page)).join(", ")} ms`);
});
