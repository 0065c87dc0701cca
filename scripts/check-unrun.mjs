// Some files only keep the server's contract or serve tests. Their first line says so, and only theirs.
import { readdirSync, readFileSync } from "node:fs";
import { build } from "esbuild";
import { root } from "./setup.mjs";

process.chdir(root);
const mark = "// Not run by the app";
const files = readdirSync("src", { recursive: true, encoding: "utf8" })
  .map((name) => `src/${name.replaceAll("\\", "/")}`)
  .filter((name) => /\.tsx?$/.test(name) && !/\.(test|d)\.tsx?$/.test(name));

/** Everything that the app's screens lead to on one kind of device, types aside. */
async function filesOf(suffixes) {
  const { metafile } = await build({
    entryPoints: [
      ...files.filter((name) => name.startsWith("src/routes/")),
      "src/reader/original/page/main.ts",
    ],
    bundle: true,
    write: false,
    metafile: true,
    outdir: "unused",
    packages: "external",
    external: ["*/page-bundle"],
    alias: { "@": "./src" },
    jsx: "automatic",
    loader: { ".ttf": "empty", ".png": "empty", ".mp3": "empty" },
    resolveExtensions: [...suffixes, ""].flatMap((suffix) => [`${suffix}.ts`, `${suffix}.tsx`]),
  });
  return Object.keys(metafile.inputs);
}
const run = new Set(
  (await Promise.all([[".ios", ".native"], [".android", ".native"], [".web"]].map(filesOf))).flat(),
);

const faults = files.flatMap((name) => {
  const code = readFileSync(name, "utf8");
  const isMarked = code.startsWith(mark);
  if (run.has(name)) return isMarked ? [`${name} is run by the app, against its first line.`] : [];
  const holdsTypesOnly = !/^export (?!type|interface)/m.test(code);
  return isMarked || holdsTypesOnly ? [] : [`${name} is never run by the app: begin it with "${mark}: …".`];
});
for (const fault of faults) console.log(fault);
process.exitCode = faults.length > 0 ? 1 : 0;
