// Scrolls through long lists of the exported app on a slowed-down machine, for some three minutes:
// `npx tsx scripts/bench-lists.ts`, or with the name of one list behind it.
import type { CDPSession, Page } from "playwright-core";
import { type BenchmarkTools, runBenchmark, slowDown, type TraceEvent, traceEvents } from "./benchmark";

const seconds = 5;
const windows = {
  phone: { width: 390, height: 844 },
  wide: { width: 1024, height: 768 },
};

type List = {
  name: string;
  address: string;
  /** How many rows are loaded before the measuring. */
  wanted: number;
  firstRow: string;
  /** The calls that bring rows, and the rows' identifiers in their replies. */
  calls: RegExp;
  ids: RegExp;
  rows: string;
};

const lists: List[] = [
  {
    name: "catalogue",
    address: "/discover",
    wanted: 500,
    firstRow: "The Island with One Bus",
    calls: /listVisible|episodes\.list/,
    ids: /"id":"((?:epi|doc)_\w+)"/g,
    rows: 'a[href^="/playback"], a[href^="/reader"]',
  },
  {
    name: "notebook",
    address: "/learn",
    wanted: 5_000,
    firstRow: "word4999",
    calls: /vocabulary\.list/,
    ids: /"id":"(word_\d+)"/g,
    rows: '[role="button"]',
  },
];

/** A notebook after years of learning. */
function fillNotebook({ world }: BenchmarkTools["server"]) {
  const notes = world.notes.usr_learner;
  const [sample] = notes?.words ?? [];
  if (!notes || !sample) throw new Error("The learner has no notebook");
  notes.words = Array.from({ length: 5_000 }, (_, index) => ({
    ...sample,
    id: `word_${index}`,
    // In one piece: with a space it would be a phrase.
    word: `word${index}`,
    createdAt: new Date(Date.UTC(2020, 0, 1) + index * 60_000).toISOString(),
  }));
}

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
function countItems(page: Page, { calls, ids: idsIn }: List) {
  const ids = new Set<string>();
  page.on("response", async (response) => {
    if (!calls.test(response.url())) return;
    const body = await response.text().catch(() => "");
    for (const [, id] of body.matchAll(idsIn)) if (id) ids.add(id);
  });
  return ids;
}

/** Notes how much of the window stood empty below the last row. Text, because the compiler's helpers are unknown there. */
const watchGaps = (rows: string) => `window.gap_ = 0;
window.addEventListener("scroll", ({ target }) => {
  const rows = [...target.querySelectorAll('${rows}')];
  const end = Math.max(...rows.map((row) => row.getBoundingClientRect().bottom));
  gap_ = Math.max(gap_, Math.round(innerHeight - end));
}, true)`;

const categories = ["devtools.timeline", "disabled-by-default-devtools.timeline.frame", "toplevel"];

/** What the browser noted about its frames and about the tasks of its pages. */
function readTrace(trace: Buffer) {
  const events = traceEvents(trace);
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

async function measure(tools: BenchmarkTools, list: List, name: keyof typeof windows) {
  const { server, browser, openWindow } = tools;
  const context = await openWindow(windows[name]);
  const page = await context.newPage();
  const items = countItems(page, list);
  await page.goto(server.baseURL + list.address);
  await page.getByText(list.firstRow).first().waitFor();
  const session = await context.newCDPSession(page);
  for (let step = 0; items.size < list.wanted && step < list.wanted / 5; step++)
    await scroll(page, session, 5_000, 20_000);
  if (items.size < list.wanted) throw new Error(`Only ${items.size} items could be loaded`);
  await scroll(page, session, -200_000, 200_000);
  await page.waitForTimeout(500);

  console.log(`${list.name}, ${name}, ${items.size} items`);
  await page.evaluate(watchGaps(list.rows));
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
  fillNotebook(tools.server);
  console.log(`${slowDown}x slow-down, ${seconds} seconds at each speed`);
  const chosen = lists.filter(({ name }) => process.argv.length < 3 || process.argv.includes(name));
  for (const list of chosen) for (const name of ["phone", "wide"] as const) await measure(tools, list, name);
});
