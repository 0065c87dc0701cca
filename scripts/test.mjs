// Everything that must hold before a change lands: types, lint, unit and component tests, browser flows.
import { buildWeb, webBuilds } from "./build-web.mjs";
import { bin, buildDictionary, ensureBrowser, installDependencies, root, run, steps } from "./setup.mjs";

installDependencies();
buildDictionary();
ensureBrowser();

steps([
  ["types and lint", () => run("node", ["scripts/check.mjs"])],
  ["unit and component tests", () => run(bin("jest"), [])],
  ...Object.keys(webBuilds).map((name) => [`web build: ${name}`, () => buildWeb(name)]),
  ["browser flows", () => run(bin("tsx"), ["e2e/run.ts"])],
]);
console.log(`\nAll of it holds. Screenshots are in ${root}/e2e/output.`);
