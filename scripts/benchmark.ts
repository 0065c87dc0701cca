import path from "node:path";
import { type Browser, type BrowserContext, chromium } from "playwright-core";
import { startServer } from "../local-server/app";
import { seededPassword } from "../local-server/records/accounts";

export const exportedApp = path.resolve(__dirname, "..", process.env.WEB_ROOT ?? "dist/web");

/** How much slower than this machine the pages run. */
export const slowDown = Number(process.env.SLOW_DOWN ?? 4);

export type BenchmarkTools = {
  server: Awaited<ReturnType<typeof startServer>>;
  browser: Browser;
  /** A window of this size in which the learner is signed in. */
  openWindow: (viewport: { width: number; height: number }) => Promise<BrowserContext>;
};

export type TraceEvent = {
  name: string;
  ts: number;
  dur?: number;
  /** The time that the thread itself has worked, in microseconds like the others. */
  tts?: number;
  pid: number;
  tid: number;
  args: Record<string, unknown>;
};

export const traceEvents = (trace: Buffer): TraceEvent[] => JSON.parse(trace.toString()).traceEvents;

/** Measures the exported app in a browser of its own, against a server of its own. */
export async function runBenchmark(measure: (tools: BenchmarkTools) => Promise<void>) {
  const server = await startServer({ port: 0, webRoot: exportedApp });
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH ?? "/usr/bin/chromium" });
  const openWindow: BenchmarkTools["openWindow"] = async (viewport) => {
    const context = await browser.newContext({ viewport, locale: "en-US" });
    await context.request.post(`${server.baseURL}/api/auth/sign-in/email`, {
      headers: { origin: server.baseURL },
      data: { email: "learner@example.com", password: seededPassword },
    });
    return context;
  };
  try {
    await measure({ server, browser, openWindow });
  } catch (error) {
    console.error(error);
    process.exitCode = 1;
  }
  await browser.close();
  await server.close();
}
