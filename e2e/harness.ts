import { mkdirSync } from "node:fs";
import path from "node:path";
import type { Browser, BrowserContext, Locator, Page, Route } from "playwright-core";
import { startServer } from "../local-server/app";
import { seededPassword } from "../local-server/records/accounts";
import { takeWhatOldWebViewsLack, takeWhatOnlyNodeNeeds, takeWhatPhonesLack } from "../scripts/phone-engine";

const windows = {
  phone: { width: 390, height: 844 },
  wide: { width: 1024, height: 768 },
  sideways: { width: 844, height: 390 },
};

export type FlowOptions = {
  /** A named world of the local server; each flow gets a server and a world of its own. */
  world?: string;
  /** The seeded account that is signed in before the page opens. */
  signedInAs?: string;
  window?: keyof typeof windows;
  /** What the phone's own bars and its camera cover at each edge of the window. */
  insets?: { top?: number; right?: number; bottom?: number; left?: number };
  theme?: "light" | "dark";
  /** Whether the page may listen: it hears what `microphone.ts` says. Without it the learner has refused. */
  microphone?: boolean;
  /** What the browser prefers; the app follows it until the learner chooses. */
  language?: string;
  /** Console errors that belong to the flow, such as the browser's note of a refused request. */
  expectedErrors?: RegExp[];
  /** Another export than the app's, such as the pages that show the kit; scripts/build-web.mjs lists them. */
  webRoot?: string;
};

export type FlowTools = {
  page: Page;
  context: BrowserContext;
  server: Awaited<ReturnType<typeof startServer>>;
  /** Opens an address of the app. */
  open: (path?: string) => Promise<void>;
  /** Waits until a text shows. */
  see: (text: string | RegExp) => Promise<void>;
  /** Presses the button, tab or link of this name. */
  press: (name: string | RegExp) => Promise<void>;
  /**
   * Has the server do the next work of this address while its answer gets lost. Unlike the server's own trouble, which
   * browsers may answer by sending the request again.
   */
  loseAnswer: (address: RegExp) => Promise<unknown>;
  /** Puts the app in the background and brings it back. */
  leaveAndReturn: () => Promise<void>;
  /** Saves a picture of the window under `e2e/output/`. */
  picture: (name: string) => Promise<void>;
};

type Flow = { name: string; options: FlowOptions; steps: (tools: FlowTools) => Promise<void> };

export const flows: Flow[] = [];

/** Declares a flow. It fails on a thrown error, and on any console or page error that it does not expect. */
export function flow(name: string, options: FlowOptions, steps: Flow["steps"]) {
  flows.push({ name, options, steps });
}

/** Waits for something that the app does in its own time. */
export async function eventually(
  check: () => boolean | undefined | Promise<boolean | undefined>,
  what: string,
) {
  for (let tries = 0; tries < 100; tries++) {
    if (await check()) return;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  throw new Error(what);
}

/** What the server answers when the credits that are left do not suffice. */
export const tooFewCredits = {
  kind: "fail",
  code: "PAYMENT_REQUIRED",
  appErrorCode: "INSUFFICIENT_CREDITS",
} as const;

/** How far a learner got with an item, as the server knows it. */
export const progressOf = ({ server }: FlowTools, owner: string, id: string) =>
  server.world.progress[owner]?.find((progress) => progress.id === id);

const output = path.join(__dirname, "output");
const fileName = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, "-");

export const webRootOf = ({ webRoot }: FlowOptions) =>
  path.resolve(__dirname, "..", webRoot ?? process.env.WEB_ROOT ?? "dist/web");

export async function runFlow(browser: Browser, { name, options, steps }: Flow) {
  const server = await startServer({
    port: 0,
    world: options.world ?? "default",
    webRoot: webRootOf(options),
    control: true,
  });
  const context = await browser.newContext({
    viewport: windows[options.window ?? "phone"],
    colorScheme: options.theme ?? "light",
    locale: options.language ?? "zh-CN",
    timezoneId: "Asia/Shanghai",
    // Motion only makes flows slow and pictures differ.
    reducedMotion: "reduce",
  });
  context.setDefaultTimeout(15_000);
  if (options.microphone) await context.grantPermissions(["microphone"]);
  // The app runs in the window, the page of a book in a frame of it.
  await context.addInitScript(
    `if (self === self.parent) { ${takeWhatPhonesLack} ${takeWhatOnlyNodeNeeds} } else { ${takeWhatOldWebViewsLack} }`,
  );
  const errors: string[] = [];
  const note = (text: string) => {
    if (!options.expectedErrors?.some((expected) => expected.test(text))) errors.push(text);
  };
  try {
    if (options.signedInAs) await signIn(context, server.baseURL, options.signedInAs);
    const page = await context.newPage();
    if (options.insets) await coverEdges(page, options.insets);
    page.on("pageerror", (error) => note(`page error: ${error.stack ?? error.message}`));
    page.on("console", (message) => {
      if (message.type() === "error") note(`console: ${message.text()} (${message.location().url})`);
    });
    mkdirSync(output, { recursive: true });
    const picture = async (label: string) => {
      await page.screenshot({ path: path.join(output, `${fileName(name)}-${fileName(label)}.png`) });
    };
    try {
      await steps({
        page,
        context,
        server,
        picture,
        see: (text) => page.getByText(text).filter({ visible: true }).first().waitFor(),
        press: (label) => pressable(page, label).click(),
        loseAnswer: (address) => page.route(address, fetchAndAbort, { times: 1 }),
        leaveAndReturn: () => page.evaluate(backgroundAndBack),
        open: async (address = "/") => void (await page.goto(server.baseURL + address)),
      });
    } catch (error) {
      await picture("failed").catch(() => {});
      throw error;
    }
    if (errors.length > 0) throw new Error(errors.join("\n"));
  } catch (error) {
    if (errors.length > 0 && error instanceof Error) error.message += `\nBefore that:\n${errors.join("\n")}`;
    throw error;
  } finally {
    await context.close();
    await server.close();
  }
}

async function fetchAndAbort(route: Route) {
  await route.fetch();
  await route.abort();
}

// Text, because the compiler adds helpers to functions that the page does not have.
const backgroundAndBack = `for (const state of ["hidden", "visible"]) {
  Object.defineProperty(document, "visibilityState", { configurable: true, get: () => state });
  document.dispatchEvent(new Event("visibilitychange"));
}`;

async function coverEdges(page: Page, insets: NonNullable<FlowOptions["insets"]>) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("Emulation.setSafeAreaInsetsOverride", { insets });
}

function pressable(page: Page, name: string | RegExp) {
  const [button, tab, link] = (["button", "tab", "link"] as const).map((role) =>
    page.getByRole(role, { name }),
  );
  return (button as Locator)
    .or(tab as Locator)
    .or(link as Locator)
    .filter({ visible: true })
    .first();
}

/** Signs in over the real protocol; the browser context keeps the cookie. */
async function signIn(context: BrowserContext, baseURL: string, email: string) {
  const response = await context.request.post(`${baseURL}/api/auth/sign-in/email`, {
    headers: { origin: baseURL },
    data: { email, password: seededPassword },
  });
  if (!response.ok())
    throw new Error(`Sign-in as ${email} failed: ${response.status()} ${await response.text()}`);
}
