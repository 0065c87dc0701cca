// What a fresh checkout needs before anything else runs. Built-in modules only: nothing is installed yet.
import { spawnSync } from "node:child_process";
import { accessSync, constants, existsSync, readFileSync } from "node:fs";
import path from "node:path";

export const root = path.resolve(
  import.meta.dirname ?? path.dirname(new URL(import.meta.url).pathname),
  "..",
);
const inRoot = (...parts) => path.join(root, ...parts);

/** Ends the script with one sentence a newcomer can act on. */
export function stop(sentence) {
  console.error(`\n${sentence}`);
  process.exit(1);
}

export function run(command, args, options = {}) {
  const result = spawnSync(command, args, { cwd: root, stdio: "inherit", ...options });
  if (result.error) stop(`"${command}" could not be started: ${result.error.message}`);
  if (result.status !== 0) process.exit(result.status ?? 1);
}

export const bin = (name) => inRoot("node_modules", ".bin", name);

/** npm notes in node_modules what it installed; any package of ours that differs or is missing asks for a new run. */
function dependenciesAreCurrent() {
  const installed = inRoot("node_modules", ".package-lock.json");
  if (!existsSync(installed)) return false;
  const packagesIn = (file) => JSON.parse(readFileSync(file, "utf8")).packages;
  const present = packagesIn(installed);
  return Object.entries(packagesIn(inRoot("package-lock.json"))).every(
    ([name, { version, optional }]) => name === "" || optional || present[name]?.version === version,
  );
}

/** Makes the changes in libraries that are new since the last installation. One that was rewritten does not fit any more. */
const patchDependencies = () =>
  spawnSync(bin("patch-package"), ["--error-on-fail"], { cwd: root }).status === 0;

export function installDependencies() {
  if (Number(process.versions.node.split(".")[0]) < 20)
    stop(`Brimvex needs Node 20 or newer; this is ${process.version}. Get one from nodejs.org.`);
  if (dependenciesAreCurrent() && patchDependencies()) {
    // Expo needs the newer Node that was installed along. An installation that was cut short lacks the link to it.
    if (!existsSync(bin("node"))) run("npm", ["rebuild", "--ignore-scripts"]);
    return;
  }
  console.log("Installing the dependencies (about a minute) …");
  // After Ctrl+C npm still takes back what it had unpacked. A start that didn't wait for it would lose its files to that.
  process.once("SIGINT", () => {});
  run("npm", ["ci", "--no-audit", "--no-fund", "--prefer-offline", "--loglevel=error"]);
}

/** The router's types come from the route files; without them no link is checked. */
export function generateRouteTypes() {
  run(bin("expo"), ["customize", "tsconfig.json"], { stdio: "ignore" });
}

/** The local server answers look-ups from free word lists, which the repository does not hold. */
export function buildDictionary() {
  run("node", ["--import", "tsx", "scripts/build-dictionary.ts"]);
}

const browserNames = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];
const browserPaths = [
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "/Applications/Chromium.app/Contents/MacOS/Chromium",
];

function findBrowser() {
  const folders = (process.env.PATH ?? "").split(path.delimiter);
  const candidates = [
    ...(process.env.CHROMIUM_PATH ? [process.env.CHROMIUM_PATH] : []),
    ...folders.flatMap((folder) => browserNames.map((name) => path.join(folder, name))),
    ...browserPaths,
  ];
  return candidates.find((file) => {
    try {
      accessSync(file, constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}

/** The path of a Chromium for the browser flows, installed from Debian's packages where that is allowed. */
export function ensureBrowser() {
  const found = findBrowser();
  if (found) return found;
  if (process.platform === "linux" && process.getuid?.() === 0 && existsSync("/usr/bin/apt-get")) {
    console.log("No Chromium here: installing Debian's, with the fonts that the six languages need …");
    const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
    const packages = ["chromium", "fonts-noto-cjk", "fonts-noto-core"];
    const apt = (...args) => spawnSync("apt-get", args, { env, stdio: ["ignore", "ignore", "inherit"] });
    apt("update", "-qq");
    apt("install", "-y", "-qq", "--no-install-recommends", ...packages);
    const installed = findBrowser();
    // Ubuntu has none that fits.
    if (installed) return installed;
  }
  stop("The browser flows need Chromium or Chrome: install one, or set CHROMIUM_PATH to its program file.");
}

export const seconds = (since) => `${((Date.now() - since) / 1000).toFixed(0)} s`;

/** Runs the named steps one after another and says how long each took. */
export function steps(list) {
  for (const [name, action] of list) {
    const start = Date.now();
    console.log(`\n— ${name}`);
    action();
    console.log(`— ${name}: ${seconds(start)}`);
  }
}
