// Everything that must hold before a change lands: types, lint, unit and component tests, browser flows.
import { buildWeb, webBuilds } from "./build-web.mjs";
import { bin, buildDictionary, ensureBrowser, installDependencies, root, run, steps } from "./setup.mjs";

installDependencies();
buildDictionary();
const browser = ensureBrowser();

steps([
  ["types and lint", () => run(process.execPath, ["scripts/check.mjs"])],
  ["unit and component tests", () => run(bin("jest"), [])],
  ...Object.keys(webBuilds).map((name) => [`web build: ${name}`, () => buildWeb(name)]),
  [
    "browser flows",
    () => run(bin("tsx"), ["e2e/run.ts"], { env: { ...process.env, CHROMIUM_PATH: browser } }),
  ],
]);
console.log(`\nAll of it holds. Screenshots are in ${root}/e2e/output.`);
