// Prints how fast a browser hashes and uploads the largest file that can be imported, and how long the page stood
// still: `npx tsx scripts/bench-import.ts`.
import { mkdtempSync, rmSync, truncateSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { runBenchmark } from "./benchmark";

const megabytes = 500;
const folder = mkdtempSync(path.join(tmpdir(), "brimvex-import-"));
const film = path.join(folder, "film.mp4");
writeFileSync(film, "");
// Lengthening the empty file fills it with zeros, so 500 MB never have to be held in memory here.
// The file must exist first, hence the empty write.
truncateSync(film, megabytes * 1024 * 1024);

const watchPage = `window.longest = 0;
new PerformanceObserver((list) => {
  for (const { duration } of list.getEntries()) window.longest = Math.max(window.longest, duration);
}).observe({ type: "longtask" });`;

void runBenchmark(async ({ server, openWindow }) => {
  const context = await openWindow({ width: 390, height: 844 });
  // Hashing and uploading may each outlast Playwright's usual limit of 30 seconds.
  context.setDefaultTimeout(300_000);
  const page = await context.newPage();
  await page.goto(`${server.baseURL}/import`);
  await page.getByRole("tab", { name: "Upload" }).click();
  // The wait for the chooser must stand before the click, or its event could pass unnoticed.
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    page.getByRole("button", { name: "Choose a file" }).click(),
  ]);
  await chooser.setFiles(film);
  await page.evaluate(watchPage);

  // Megabytes times 1,000 over milliseconds gives MB per second: 2,000 ms make 250 MB/s.
  const report = (what: string, start: number) =>
    console.log(
      `${what.padEnd(10)}${((megabytes * 1000) / (Date.now() - start)).toFixed(0).padStart(6)} MB/s`,
    );
  const hashing = Date.now();
  await page.getByText("Upload and import").click();
  // The label is the border between the phases: its appearance ends the hashing, its removal the
  // upload.
  await page.getByText(/^Uploading/).waitFor();
  report("hashed", hashing);
  const uploading = Date.now();
  await page.getByText(/^Uploading/).waitFor({ state: "detached" });
  report("uploaded", uploading);
  console.log(`longest standstill ${Math.round(await page.evaluate("window.longest"))} ms`);
}).finally(() => rmSync(folder, { recursive: true }));
