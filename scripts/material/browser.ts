import { type Browser, chromium } from "playwright-core";
import { ensureBrowser } from "../setup.mjs";

/** Chromium draws all pictures: it is here for the browser flows anyway. */
export async function withBrowser<Result>(work: (browser: Browser) => Promise<Result>) {
  const browser = await chromium.launch({ executablePath: ensureBrowser() });
  try {
    return await work(browser);
  } finally {
    await browser.close();
  }
}

export type Canvas = { width: number; height: number };

/** A page that turns SVG into the bytes of a picture, one after another. */
export async function openCanvas(browser: Browser, { width, height }: Canvas) {
  const page = await browser.newPage({ viewport: { width, height } });
  await page.setContent("<style>*{margin:0}svg{display:block;width:100vw;height:100vh}</style><main></main>");
  return async (
    svg: string,
    options: { type: "png" | "jpeg"; quality?: number; omitBackground?: boolean },
  ) => {
    await page.locator("main").evaluate((main, markup) => {
      main.innerHTML = markup;
    }, svg);
    return page.screenshot(options);
  };
}
