// Scrolls through some 500 items of the exported app on a slowed-down machine: `npx tsx scripts/bench-lists.ts`.
import type { CDPSession, Page } from "playwright-core";
import { type BenchmarkTools, runBenchmark, slowDown } from "./benchmark";

const wanted = 500;
const seconds = 5;
const windows = {
  phone: { width: 390, height: 844 },
  wide: { width: 1024, height: 768 },
};

/**
 * Gives every item a photograph, as the real server does. The drawings of the local server are vector graphics, which
 * the browser draws anew in each frame: they would be measured, not the list.
 */
function givePhotographs({ world }: BenchmarkTools["server"]) {
  const { episodes, documents } = world.catalogue;
  const items = [...episodes, ...documents];
  const photographs = items.flatMap(({ cover }) => cover ?? []);
  for (const [index, item] of items.entries()) item.cover ??= photographs[index % photographs.length] ?? null;
}

async function scroll(page: Page, session: CDPSession, distance: number, speed: number) {
  const { width, height } = page.viewportSize() ?? windows.phone;
  await session.send("Input.synthesizeScrollGesture", {
    x: width / 2,
    y: height / 2,
    yDistance: -distance,
    speed,
    // Made-up touches do not scroll a browser without a window.
    gestureSourceType: "mouse",
    preventFling: true,
  });
}

/** How many items the list has been sent. */
function countItems(page: Page) {
  const ids = new Set<string>();
  page.on("response", async (response) => {
    if (!/listVisible|episodes\.list/.test(response.url())) return;
    const body = await response.text().catch(() => "");
    for (const [, id] of body.matchAll(/"id":"((?:epi|doc)_\w+)"/g)) if (id) ids.add(id);
  });
  return ids;
}

/** Notes how much of the window stood empty below the last row. Text, because the compiler's helpers are unknown there. */
const watchGaps = `window.gap_ = 0;
window.addEventListener("scroll", ({ target }) => {
  const rows = [...target.querySelectorAll('a[href^="/playback"], a[href^="/reader"]')];
  const end = Math.max(...rows.map((row) => row.getBoundingClientRect().bottom));
  gap_ = Math.max(gap_, Math.round(innerHeight - end));
}, true)`;

const categories = ["devtools.timeline", "disabled-by-default-devtools.timeline.frame", "toplevel"];
type TraceEvent = { name: string; dur?: number; pid: number; tid: number; args: Record<string, unknown> };

/** What the browser noted about its frames and about the tasks of its pages. */
function readTrace(trace: Buffer) {
  const events: TraceEvent[] = JSON.parse(trace.toString()).traceEvents;
  const thread = ({ pid, tid }: TraceEvent) => `${pid}/${tid}`;
  const pages = events.filter(({ name, args }) => name === "thread_name" && args.name === "CrRendererMain");
  const pageThreads = new Set(pages.map(thread));
  const longTasks = events
    .filter((event) => /RunTask$/.test(event.name) && pageThreads.has(thread(event)))
    .map(({ dur = 0 }) => Math.round(dur / 1000))
    .filter((task) => task > 50);
  const missed = events.filter(({ name }) => name === "DroppedFrame");
  return {
    drawn: events.filter(({ name }) => name === "DrawFrame").length,
    // The others showed the list moved on, but not yet what the page had changed in it.
    dropped: missed.filter(({ args }) => !args.hasPartialUpdate).length,
    late: missed.filter(({ args }) => args.hasPartialUpdate).length,
    longTasks,
  };
}

async function measure({ server, browser, openWindow }: BenchmarkTools, name: keyof typeof windows) {
  const context = await openWindow(windows[name]);
  const page = await context.newPage();
  const items = countItems(page);
  await page.goto(`${server.baseURL}/discover`);
  await page.getByText("The Island with One Bus").first().waitFor();
  const session = await context.newCDPSession(page);
  for (let step = 0; items.size < wanted && step < 100; step++) await scroll(page, session, 5_000, 20_000);
  if (items.size < wanted) throw new Error(`Only ${items.size} items could be loaded`);
  await scroll(page, session, -200_000, 200_000);
  await page.waitForTimeout(500);

  console.log(`${name}, ${items.size} items`);
  await page.evaluate(watchGaps);
  await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
  for (const speed of [800, 2_000, 5_000]) {
    await page.evaluate("gap_ = 0");
    await browser.startTracing(page, { categories });
    await scroll(page, session, speed * seconds, speed);
    const { drawn, dropped, late, longTasks } = readTrace(await browser.stopTracing());
    const gap = await page.evaluate<number>("gap_");
    console.log(
      `  ${speed} px/s: ${dropped} of ${drawn + dropped} frames dropped, ${late} late in part;`,
      `${longTasks.length} long tasks${longTasks.length > 0 ? `, longest ${Math.max(...longTasks)} ms` : ""};`,
      gap > 0 ? `${gap} px of rows missing` : "no row missing",
    );
  }
  await context.close();
}

void runBenchmark(async (tools) => {
  givePhotographs(tools.server);
  console.log(`${slowDown}x slow-down, ${seconds} seconds at each speed`);
  for (const name of ["phone", "wide"] as const) await measure(tools, name);
});
