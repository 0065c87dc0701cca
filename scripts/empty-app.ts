import { execFileSync } from "node:child_process";
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";

const root = path.resolve(__dirname, "..");
const readJson = (file: string) => JSON.parse(readFileSync(file, "utf8"));

/**
 * The web export of an Expo Router app with nothing in it: the registry's template, with the package versions of ours.
 * Made once for each set of versions, outside of the repository; answers with the folder of the export.
 */
export function makeEmptyApp() {
  const lock = path.join(root, "package-lock.json");
  const { packages } = readJson(lock);
  const versionOf = (name: string): string => packages[`node_modules/${name}`]?.version;
  const folder = path.join(tmpdir(), `brimvex-empty-app-${versionOf("expo")}-${versionOf("expo-router")}`);
  const webRoot = path.join(folder, "web");
  if (existsSync(webRoot)) return webRoot;

  console.log(`Making an empty app in ${folder} (a minute or two) …`);
  const run = (command: string, ...args: string[]) =>
    execFileSync(command, args, { cwd: folder, stdio: ["ignore", "ignore", "inherit"] });
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  run("npm", "pack", "--silent", "expo-template-tabs");
  run("sh", "-c", "tar -xzf *.tgz --strip-components=1");

  // The newest template may be older than our Expo, which knows what goes with it.
  const expected = readJson(path.join(root, "node_modules/expo/bundledNativeModules.json"));
  const template = readJson(path.join(folder, "package.json"));
  for (const name of Object.keys(template.dependencies))
    template.dependencies[name] = versionOf(name) ?? expected[name] ?? template.dependencies[name];
  writeFileSync(path.join(folder, "package.json"), JSON.stringify(template));
  // With the lock file also the packages below them are the same.
  copyFileSync(lock, path.join(folder, "package-lock.json"));
  run("npm", "install", "--omit=dev", "--no-audit", "--no-fund", "--prefer-offline", "--loglevel=error");

  // One page drawn by the browser, as ours: the template would draw its screens beforehand.
  const config = readJson(path.join(folder, "app.json"));
  config.expo.web.output = "single";
  writeFileSync(path.join(folder, "app.json"), JSON.stringify(config));
  run("npx", "expo", "export", "-p", "web", "--output-dir", "unfinished");
  renameSync(path.join(folder, "unfinished"), webRoot);
  return webRoot;
}
