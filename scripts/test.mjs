// Everything that must hold before a change lands: types, lint, unit and component tests, browser flows.
import { bin, buildDictionary, ensureBrowser, installDependencies, root, run, steps } from "./setup.mjs";

installDependencies();
buildDictionary();
const browser = ensureBrowser();

steps([
  ["types and lint", () => run(process.execPath, ["scripts/check.mjs"])],
  ["unit and component tests", () => run(bin("jest"), [])],
  [
    "web build",
    () =>
      run(bin("expo"), ["export", "-p", "web", "--output-dir", "dist/web"], {
        env: { ...process.env, EXPO_PUBLIC_API_URL: "/" },
      }),
  ],
  [
    "browser flows",
    () => run(bin("tsx"), ["e2e/run.ts"], { env: { ...process.env, CHROMIUM_PATH: browser } }),
  ],
]);
console.log(`\nAll of it holds. Screenshots are in ${root}/e2e/output.`);
