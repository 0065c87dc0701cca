// Names each function of the app that the React Compiler leaves as it is: `node scripts/check-compiled.mjs`.
import { createHash } from "node:crypto";
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import path from "node:path";
import { transformSync } from "@babel/core";
import { root } from "./setup.mjs";

process.chdir(root);
// What compiled before compiles again, as long as the compiler is the same.
const cache = "node_modules/.cache/compiled.json";
const compiler = readFileSync("package-lock.json");
const hashOf = (code) => createHash("sha1").update(compiler).update(code).digest("base64");

function knownHashes() {
  try {
    return new Set(JSON.parse(readFileSync(cache, "utf8")));
  } catch {
    return new Set();
  }
}

/** Compiles a file as the app's bundler does, and tells what the compiler did not take. */
function check(file, code) {
  const findings = [];
  const logEvent = (_file, { kind, fnLoc, detail }) => {
    if (kind === "CompileSuccess") return;
    const start = fnLoc?.start.line ?? 1;
    const cause = detail?.options ?? detail;
    const place = cause?.details?.find(({ loc }) => loc)?.loc ?? cause?.loc;
    const declaration = code.split("\n")[start - 1].trim();
    const reason = cause?.reason ?? (kind === "CompileSkip" ? "Opts out by a directive" : kind);
    findings.push(`${file}:${place?.start.line ?? start}  ${declaration}  ${reason}`);
  };
  transformSync(code, {
    filename: path.resolve(file),
    babelrc: false,
    configFile: false,
    code: false,
    presets: [["babel-preset-expo", { "react-compiler": { logger: { logEvent } } }]],
    caller: { name: "metro", supportsReactCompiler: true },
  });
  return findings;
}

const known = knownHashes();
const compiled = [];
const findings = readdirSync("src", { recursive: true, encoding: "utf8" })
  .filter((name) => /\.tsx?$/.test(name) && !/\.test\./.test(name))
  .flatMap((name) => {
    const file = path.join("src", name);
    const code = readFileSync(file, "utf8");
    const hash = hashOf(code);
    const found = known.has(hash) ? [] : check(file, code);
    if (found.length === 0) compiled.push(hash);
    return found;
  });
mkdirSync(path.dirname(cache), { recursive: true });
writeFileSync(cache, JSON.stringify(compiled));
for (const finding of findings) console.log(finding);
if (findings.length > 0)
  console.log("The React Compiler skips these functions: write them in a way that it takes.");
process.exitCode = findings.length > 0 ? 1 : 0;
