// Scrolls through some 500 items of the exported app on a slowed-down machine: `npx tsx scripts/bench-lists.ts`.
import path from "node:path";
import { type Browser, type CDPSession, chromium, type Page } from "playwright-core";
import { startServer } from "../local-server/app";
import { seededPassword } from "../local-server/records/accounts";

const slowDown = 4;
const wanted = 500;
const seconds = 10;
const windows = {
  phone: { width: 390, height: 844 },
  wide: { width: 1024, height: 768 },
};

/** Notes every frame and long task of the page from now on. Text, because the compiler's helpers are unknown there. */
const watch = `window.frames_ = []; window.tasks_ = [];
new PerformanceObserver((list) => tasks_.push(...list.getEntries().map(({ duration }) => duration))).observe({ type: "longtask" });
requestAnimationFrame(function note(time) { frames_.push(time); requestAnimationFrame(note); });`;
const reset = "frames_.length = tasks_.length = 0";
const readings = "({ frames: frames_, tasks: tasks_ })";

async function scroll(page: Page, session: CDPSession, distance: number, speed: number) {
  const { width, height } = page.viewportSize() ?? windows.phone;
  await session.send("Input.synthesizeScrollGesture", {
    x: width / 2,
    y: height / 2,
    yDistance: -distance,
    speed,
    gestureSourceType: "mouse",
    preventFling: true,
  });
}

/** How many items the list has asked the server for. */
function countItems(page: Page) {
  const ids = new Set<string>();
  page.on("response", async (response) => {
    if (!/listVisible|episodes\.list/.test(response.url())) return;
    const body = await response.text().catch(() => "");
    for (const [, id] of body.matchAll(/"id":"((?:epi|doc)_\w+)"/g)) if (id) ids.add(id);
  });
  return ids;
}

async function measure(browser: Browser, baseURL: string, name: keyof typeof windows) {
  const context = await browser.newContext({ viewport: windows[name], locale: "en-US" });
  await context.request.post(`${baseURL}/api/auth/sign-in/email`, {
    headers: { origin: baseURL },
    data: { email: "learner@example.com", password: seededPassword },
  });
  const page = await context.newPage();
  const items = countItems(page);
  await page.goto(`${baseURL}/discover`);
  await page.getByText("The Island with One Bus").first().waitFor();
  const session = await context.newCDPSession(page);
  for (let step = 0; items.size < wanted && step < 100; step++) await scroll(page, session, 5_000, 20_000);
  if (items.size < wanted) throw new Error(`Only ${items.size} items could be loaded`);
  await scroll(page, session, -200_000, 200_000);
  await page.waitForTimeout(500);

  await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
  await page.evaluate(watch);
  for (const speed of [800, 2_000, 5_000]) {
    await page.evaluate(reset);
    await scroll(page, session, speed * seconds, speed);
    const { frames, tasks } = await page.evaluate<{ frames: number[]; tasks: number[] }>(readings);
    const lengths = frames.slice(1).map((time, index) => time - (frames[index] ?? 0));
    const dropped = lengths.reduce(
      (sum, length) => sum + Math.max(0, Math.round(length / (1000 / 60)) - 1),
      0,
    );
    const longest = (values: number[]) => `${Math.round(Math.max(0, ...values))} ms`;
    console.log(
      `${name}, ${speed} px/s: ${dropped} of ${dropped + lengths.length} frames dropped, longest ${longest(lengths)};`,
      `${tasks.length} long tasks, longest ${longest(tasks)}`,
    );
  }
  await context.close();
  return items.size;
}

async function main() {
  const webRoot = path.resolve(__dirname, "..", process.env.WEB_ROOT ?? "dist/web");
  const server = await startServer({ port: 0, webRoot });
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH ?? "/usr/bin/chromium" });
  console.log(`${slowDown}x slow-down, ${seconds} seconds at each speed`);
  for (const name of ["phone", "wide"] as const)
    console.log(`(${await measure(browser, server.baseURL, name)} items)`);
  await browser.close();
  await server.close();
}

void main().then(
  () => process.exit(0),
  (error) => {
    console.error(error);
    process.exit(1);
  },
);
