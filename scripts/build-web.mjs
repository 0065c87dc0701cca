// Exports what the browser flows open: `npm run build:web`, or `npm run build:web -- pages` for another row of the table.
import { pathToFileURL } from "node:url";
import { bin, run, stop } from "./setup.mjs";

/** By their folder in dist/, with the settings that make each of them differ. */
export const webBuilds = {
  web: {},
  // Pages that only tests open. They are a build of their own, so that the app's stays free of them.
  pages: { APP_ROUTES: "./e2e/pages" },
  // The app with its assistant, which the ordinary build hides.
  zav: { EXPO_PUBLIC_ZAV_ENABLED: "1" },
};

export function buildWeb(name) {
  if (!(name in webBuilds))
    stop(`There is no web build "${name}", only ${Object.keys(webBuilds).join(", ")}.`);
  // Each flow has a server of its own: the page talks to the one that it came from.
  const env = {
    ...process.env,
    // A release's settings are not for the flows.
    EXPO_NO_DOTENV: "1",
    EXPO_PUBLIC_API_URL: "/",
    EXPO_PUBLIC_WEB_APP_ORIGIN: "/",
    ...webBuilds[name],
  };
  run(bin("expo"), ["export", "-p", "web", "--output-dir", `dist/${name}`], { env });
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) buildWeb(process.argv[2] ?? "web");
