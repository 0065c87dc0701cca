// The page that shows a book in its own layout, as one text that the app carries. Built once, when Metro starts: a reload
// shows no change of it.
const { existsSync, readFileSync, writeFileSync } = require("node:fs");
const path = require("node:path");
const { buildSync } = require("esbuild");
const { version } = require("../node_modules/foliate-js/package.json");

const source = path.join(__dirname, "..", "src", "reader", "original");

/** Places in books follow the renderer's way of counting: look at that first when a newer release is installed. */
const revisions = { "1.0.1": "78914aef4466eb960965702401634c2cb348e9b1" };

function buildReaderPage() {
  const { outputFiles } = buildSync({
    entryPoints: [path.join(source, "page", "main.ts")],
    bundle: true,
    minify: true,
    write: false,
    format: "iife",
    target: ["chrome100", "safari16"],
    logLevel: "warning",
  });
  const text = `export const originalReaderBundle = ${JSON.stringify(outputFiles[0].text)};
export const originalReaderRevision = ${JSON.stringify(revisions[version] ?? version)};
`;
  const file = path.join(source, "page-bundle.js");
  if (!existsSync(file) || readFileSync(file, "utf8") !== text) writeFileSync(file, text);
}

module.exports = { buildReaderPage };
