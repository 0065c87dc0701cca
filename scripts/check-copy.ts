// Lists the Chinese texts of the app that an interface language cannot show: `npx tsx scripts/check-copy.ts`.
import { existsSync, readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import ts from "typescript";
import { assistantCopyTables } from "../src/i18n/assistant/copy-tables";
import { copyTables } from "../src/i18n/copy";
import { mobileCopyPatterns } from "../src/i18n/copy-patterns";
import { type CopyRow, type CopyTable, copyLanguages } from "../src/i18n/copy-table";

const han = /\p{Script=Han}/u;
const rowsOf = (tables: readonly (() => CopyTable)[]) =>
  new Map<string, CopyRow>(tables.flatMap((table) => Object.entries(table())));
const rows = rowsOf(copyTables);
const rowsWithAssistant = rowsOf([...copyTables, ...assistantCopyTables]);

/** Declarations that no screen localizes: the grammar handbook, which has both its languages, what dictionaries write, what Zav is told, dates in Chinese, the server's labels, the rights of a font's maker. */
const notCopy = /^spellings$|prompts?$|^chinese|^grammar|^learning(Goal|Difficulty)Labels$|^rights$/i;

/** An error that the player words anew. */
const neverAlone = new Set(["字幕加载失败：33"]);

/** What a value within a copy may read as. Most are numbers, and numbers are what the patterns look for. */
const values = ["33", "33%"];

/** The texts that a node may show; none where it holds no text of its own. */
function textsOf(node: ts.Node): string[] {
  if (ts.isStringLiteral(node) || ts.isNoSubstitutionTemplateLiteral(node)) return [node.text];
  if (ts.isTemplateExpression(node))
    return values.map((value) =>
      [node.head.text, ...node.templateSpans.map(({ literal }) => literal.text)].join(value),
    );
  if (!ts.isJsxText(node)) return [];
  // Values and the words around them reach the text widget as one copy.
  const siblings = (node.parent as ts.JsxElement).children;
  const together = siblings.every((part) => ts.isJsxText(part) || ts.isJsxExpression(part));
  const parts = together ? siblings : [node];
  return values.map((value) =>
    parts.map((part) => (ts.isJsxText(part) ? part.text.replace(/\s*\n\s*/g, " ") : value)).join(""),
  );
}

/** A field's name, or a text that is looked for in another one. */
function isCompared(node: ts.Node) {
  const { parent } = node;
  if (ts.isPropertyAssignment(parent)) return parent.name === node;
  if (ts.isBinaryExpression(parent)) return /^[!=]==$/.test(parent.operatorToken.getText());
  return (
    ts.isCallExpression(parent) && /\.(startsWith|endsWith|includes|split)$/.test(parent.expression.getText())
  );
}

function declaredName(node: ts.Node) {
  const declares =
    ts.isPropertyAssignment(node) || ts.isVariableDeclaration(node) || ts.isFunctionDeclaration(node);
  return declares ? node.name?.getText().replaceAll('"', "") : undefined;
}

/** The languages that the code brings itself: beside the Chinese text in a call, or in fields named after them. */
function ownLanguages(node: ts.Node): readonly string[] {
  const { parent } = node;
  if (ts.isCallExpression(parent) && parent.arguments[0] === node) {
    // What stands beside this text are its values; English stands beside the whole call.
    if (parent.expression.getText() === "fillCopy") return ownLanguages(parent);
    if (parent.arguments.length > 1) return ["en"];
  }
  let own: string[] = [];
  for (let above = node; above; above = above.parent) {
    const name = declaredName(above);
    if (!name) continue;
    if (notCopy.test(name) || /^ja\b/.test(name)) return copyLanguages;
    if (/^zh\b/.test(name) && ts.isObjectLiteralExpression(above.parent))
      own = above.parent.properties.map((field) => declaredName(field)?.slice(0, 2) ?? "");
  }
  return own;
}

function missingLanguages(node: ts.Node, texts: string[], known: typeof rows) {
  const row = texts.map((text) => known.get(text)).find(Boolean);
  if (!row && mobileCopyPatterns.some(({ expression }) => texts.some((text) => expression.test(text))))
    return [];
  const own = ownLanguages(node);
  return copyLanguages.filter((language) => !row?.[language] && !own.includes(language));
}

/** The modules of src/ that a module loads: types are gone by then. */
function importsOf(file: string) {
  const code = readFileSync(path.join("src", file), "utf8").replace(/^(import|export) type [^;]*;/gm, "");
  return [...code.matchAll(/\b(?:from|import)\s*\(?\s*"(@\/|\.\.?\/)([^"]+)"/g)].flatMap(
    ([, start = "", name = ""]) => {
      const module = start === "@/" ? name : path.join(path.dirname(file), start, name);
      return [".ts", ".tsx", ".web.ts", ".web.tsx", "/index.ts"]
        .map((ending) => module + ending)
        .filter((found) => existsSync(path.join("src", found)));
    },
  );
}

const assistant = "assistant/loaded-on-use.ts";

/** All that is loaded with these modules, except the assistant, which waits until it is opened. */
function loadedWith(modules: string[]) {
  const loaded = new Set(modules);
  // A set also hands out what is added while it is gone through.
  for (const file of loaded) for (const found of importsOf(file)) if (found !== assistant) loaded.add(found);
  return loaded;
}

function check(file: string, known: typeof rows): string[] {
  const code = readFileSync(file, "utf8");
  if (!han.test(code)) return [];
  const source = ts.createSourceFile(file, code, ts.ScriptTarget.Latest, true);
  const findings: string[] = [];
  const visit = (node: ts.Node) => {
    const texts = textsOf(node).map((text) => text.trim());
    const [text = ""] = texts;
    if (han.test(text) && !neverAlone.has(text) && !isCompared(node)) {
      const missing = missingLanguages(node, texts, known);
      const line = source.getLineAndCharacterOfPosition(node.getStart()).line + 1;
      const comesTooLate = texts.some((each) => !known.has(each) && rowsWithAssistant.has(each));
      const problem = comesTooLate
        ? "comes with the assistant alone: move it to assistant-doors.ts"
        : missing.join(" ");
      if (missing.length > 0) findings.push(`${file}:${line}  ${text}  (${problem})`);
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
  return findings;
}

/** Of an older way to write copy with values. No new ones come. */
const knownPatterns = 114;

process.chdir(path.resolve(__dirname, ".."));
const files = readdirSync("src", { recursive: true, encoding: "utf8" })
  // The modules of i18n/ hold each text in every language; its widgets are checked like all others.
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|^i18n\/.*\.ts$/.test(file));
const withoutAssistant = loadedWith(files.filter((file) => file.startsWith("routes/")));
const withAssistant = loadedWith([assistant]);
const findings = files.flatMap((file) => {
  const comesLate = withAssistant.has(file) && !withoutAssistant.has(file);
  return check(path.join("src", file), comesLate ? rowsWithAssistant : rows);
});
for (const finding of findings) console.log(finding);
if (findings.length > 0) console.log(`${findings.length} texts have no translation in src/i18n/copy.`);
const newPatterns = mobileCopyPatterns.length - knownPatterns;
if (newPatterns > 0) console.log("Write copy with values with fillCopy, not as a pattern.");
process.exitCode = findings.length > 0 || newPatterns > 0 ? 1 : 0;
