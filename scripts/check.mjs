// Side by side: types, lint and formatting, texts without a translation, the order of the rooms, functions that the
// React Compiler leaves out, and files that the app never runs without saying so.
import { spawn } from "node:child_process";
import { bin, generateRouteTypes, installDependencies, root } from "./setup.mjs";

installDependencies();
generateRouteTypes();

const finished = (name, args) =>
  new Promise((resolve) => {
    spawn(bin(name), args, { cwd: root, stdio: "inherit" }).on("exit", (code) => resolve(code ?? 1));
  });
const codes = await Promise.all([
  finished("tsc", ["--noEmit"]),
  finished("biome", ["check", "."]),
  finished("tsx", ["scripts/check-copy.ts"]),
  finished("tsx", ["scripts/check-rooms.mjs"]),
  finished("tsx", ["scripts/check-compiled.mjs"]),
  finished("tsx", ["scripts/check-unrun.mjs"]),
]);
process.exit(Math.max(...codes));
