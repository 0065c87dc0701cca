// Everything that must hold before a change lands: types, lint, unit and component tests, browser flows.
import { bin, buildDictionary, ensureBrowser, installDependencies, root, run, steps } from "./setup.mjs";

installDependencies();
buildDictionary();
const browser = ensureBrowser();

const buildWeb = (folder, settings = {}) =>
  run(bin("expo"), ["export", "-p", "web", "--output-dir", folder], {
    env: { ...process.env, EXPO_PUBLIC_API_URL: "/", EXPO_PUBLIC_WEB_APP_ORIGIN: "/", ...settings },
  });

steps([
  ["types and lint", () => run(process.execPath, ["scripts/check.mjs"])],
  ["unit and component tests", () => run(bin("jest"), [])],
  ["web build", () => buildWeb("dist/web")],
  // Pages that only tests open. They are a build of their own, so that the app's stays free of them.
  ["web build of the test pages", () => buildWeb("dist/pages", { APP_ROUTES: "./e2e/pages" })],
  [
    "browser flows",
    () => run(bin("tsx"), ["e2e/run.ts"], { env: { ...process.env, CHROMIUM_PATH: browser } }),
  ],
]);
console.log(`\nAll of it holds. Screenshots are in ${root}/e2e/output.`);
