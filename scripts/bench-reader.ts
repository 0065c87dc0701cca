// What reading a long article costs on a slowed-down machine: `npx tsx scripts/bench-reader.ts`.
import { readFileSync } from "node:fs";
import path from "node:path";
import type { Page } from "playwright-core";
import { drag } from "../e2e/drag";
import { sectionsOfMarkdown } from "../local-server/reader/markdown-html";
import { materialFolder } from "../local-server/records/material-manifest";
import { calculateReaderPageLayout, paginateReaderBlocks } from "../src/reader/pages/pagination";
import { runBenchmark, slowDown } from "./benchmark";

/**
 * This id is used twice: for the entry put into the history and for finding its link there.
 */
const article = "doc_lighthouselog";
const rounds = 5;

/** Cuts ever more of the article into phone pages; a time that grows with the length alone shows the same cost. */
function measurePagination() {
  const markdown = readFileSync(path.join(materialFolder, "documents/lighthouse-log.md"), "utf8");
  const paragraphs = markdown.split("\n\n");
  const layout = calculateReaderPageLayout({ fontSize: 20, lineHeight: 37, width: 346, height: 700 });
  const measure = (share: number) => {
    // The end of the slice is cut to a whole number, so a share takes whole paragraphs from the
    // beginning.
    const text = paragraphs.slice(0, paragraphs.length * share).join("\n\n");
    // Only the first section is paginated, as a single block.
    const [section] = sectionsOfMarkdown(text, () => undefined);
    const none = { title: null, contentText: "", cues: [], translationText: null };
    const block = { ...none, id: "a", sectionId: "a", sectionIndex: 0, contentHtml: section?.html ?? "" };
    const times = Array.from({ length: rounds }, () => {
      const start = performance.now();
      paginateReaderBlocks([block], layout);
      return performance.now() - start;
    });
    // The fastest round is the one least disturbed by other work. It is scaled to 10,000 words, so
    // different lengths can be compared: 12 ms for 6,000 words count as 20 ms.
    return (Math.min(...times) / text.split(/\s+/).length) * 10_000;
  };
  // This result is dropped. The run warms the code up, which the first share would otherwise pay
  // for alone.
  measure(1);
  // If the time grows with the length alone, the three figures come out about equal; a rise from
  // left to right shows a cost beyond it.
  const [quarter, half, whole] = [measure(0.25), measure(0.5), measure(1)].map((time) => time.toFixed(1));
  console.log(
    `Pagination of 10,000 words, as part of 6,000, 12,000 and 23,000: ${quarter}, ${half}, ${whole} ms`,
  );
}

/** From the press to the first picture with text on the page. Text, because the compiler's helpers are unknown there. */
const timeOpening = `new Promise((resolve) => {
  let pressed = 0;
  addEventListener("click", (event) => { pressed = event.timeStamp; }, { capture: true, once: true });
  const look = () => {
    const text = document.querySelector('[data-testid="reader-pages"]')?.textContent ?? "";
    if (pressed && text.length > 100) requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - pressed)));
    else requestAnimationFrame(look);
  };
  look();
})`;

async function measureOpening(page: Page, address: string) {
  const times: number[] = [];
  for (let round = 0; round < rounds; round++) {
    // Each round loads the list anew, so every press starts from there and not from the opened
    // article.
    await page.goto(address);
    const link = page.locator(`a[href*="${article}"]`).first();
    await link.waitFor();
    // Gives the list time to finish its own work, which would otherwise delay the answer to the
    // press.
    await page.waitForTimeout(1_000);
    // The listener has to be there before the click. It takes the press's own time stamp, and
    // without one the promise would never be fulfilled.
    const opened = page.evaluate<number>(timeOpening);
    await link.click();
    times.push(Math.round(await opened));
  }
  return times;
}

/** The longest time between two frames, and the time until the pages have come to rest. */
const watchTurn = `new Promise((resolve) => {
  const pages = document.querySelector('[data-testid="reader-pages"]');
  const begun = performance.now();
  const from = pages.scrollLeft;
  let last = begun, moved = begun, place = from, longest = 0;
  const frame = (now) => {
    longest = Math.max(longest, now - last);
    last = now;
    if (pages.scrollLeft !== place) { place = pages.scrollLeft; moved = now; }
    if (place !== from && now - moved > 300) resolve({ longest, rest: moved - begun });
    else requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
})`;

void runBenchmark(async ({ server, openWindow }) => {
  measurePagination();
  // Puts the article at the head of the learner's history, where the link is looked for. This has
  // to happen before the page asks for the list.
  server.world.progress.usr_learner?.unshift({
    kind: "document",
    id: article,
    percent: 1,
    updatedAt: new Date().toISOString(),
  });
  const context = await openWindow({ width: 390, height: 844 });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  // The slow-down stays on for the rest of the run, so it applies to the openings and the page
  // turns alike.
  await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
  const opening = await measureOpening(page, `${server.baseURL}/history`);
  console.log(`${slowDown}x slow-down, from the press in a list to the first page: ${opening.join(", ")} ms`);

  // Work left over from the last opening should not fall into the first turn.
  await page.waitForTimeout(2_000);
  const turns: { longest: number; rest: number }[] = [];
  for (let turn = 0; turn < 10; turn++) {
    // The watch notes the starting position, so it begins before the swipe. It ends only when the
    // pages have lain still for 300 ms somewhere other than where they started. Each of the ten
    // swipes must therefore really turn a page: the article needs that many after the first, or
    // the run waits for good.
    const watched = page.evaluate<{ longest: number; rest: number }>(watchTurn);
    // 240 of the window's 390 pixels, from right to left, which leads forward.
    await drag(session, { x: 340, y: 400 }, { x: 100, y: 400 });
    turns.push(await watched);
    await page.waitForTimeout(700);
  }
  // Puts one figure of all turns in the order of the swipes, so the same place in both printed
  // lines means the same turn.
  const list = (key: "longest" | "rest") => turns.map((turn) => Math.round(turn[key])).join(", ");
  console.log(`From a swipe to the next page at rest: ${list("rest")} ms`);
  console.log(`The longest frame of each turn: ${list("longest")} ms`);
});
