import path from "node:path";
import { type Browser, type BrowserContext, chromium } from "playwright-core";
import { startServer } from "../local-server/app";
import { seededPassword } from "../local-server/records/accounts";
import { ensureBrowser } from "./setup.mjs";

export const exportedApp = path.resolve(__dirname, "..", process.env.WEB_ROOT ?? "dist/web");

/** How much slower than this machine the pages run. */
export const slowDown = Number(process.env.SLOW_DOWN ?? 4);

export const browserPath = ensureBrowser();

export async function signIn(context: BrowserContext, address: string) {
  await context.request.post(`${address}/api/auth/sign-in/email`, {
    headers: { origin: address },
    data: { email: "learner@example.com", password: seededPassword },
  });
}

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
  pid: number;
  tid: number;
  args: Record<string, unknown>;
};

export const traceEvents = (trace: Buffer): TraceEvent[] => JSON.parse(trace.toString()).traceEvents;

/** Measures the exported app in a browser of its own, against a server of its own. */
export async function runBenchmark(measure: (tools: BenchmarkTools) => Promise<void>) {
  // Otherwise only the browser would end, and its loss would look like a fault of what is measured.
  process.once("SIGTERM", () => {
    console.error("Stopped from outside before the end, as by a time limit");
    process.exit(143);
  });
  const server = await startServer({ port: 0, webRoot: exportedApp });
  const browser = await chromium.launch({ executablePath: browserPath });
  const openWindow: BenchmarkTools["openWindow"] = async (viewport) => {
    const context = await browser.newContext({ viewport, locale: "en-US" });
    await signIn(context, server.baseURL);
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
