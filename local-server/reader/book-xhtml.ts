import { Parser } from "htmlparser2";
import { SaxesParser } from "saxes";
import { escapeHtml } from "../../src/model/escape-html";
import { decodeHtmlNames } from "../../src/reader/books/ebook-source";

const xhtml = "http://www.w3.org/1999/xhtml";
/** Prefixes that books use without saying what they mean. */
const namespaces: Record<string, string> = {
  epub: "http://www.idpf.org/2007/ops",
  xlink: "http://www.w3.org/1999/xlink",
};
const ownNamespaces: Record<string, string> = {
  math: "http://www.w3.org/1998/Math/MathML",
  svg: "http://www.w3.org/2000/svg",
};

const declaration = /^\s*<\?xml[^>]*?\bencoding\s*=\s*["']([\w.:-]+)["'][^>]*\?>/;

/** The text of a file in whatever encoding it names, with single line feeds. */
export function decodeMarkup(bytes: Uint8Array) {
  const utf16 = bytes[0] === 0xff || bytes[0] === 0xfe;
  const named = declaration.exec(new TextDecoder("latin1").decode(bytes.subarray(0, 200)))?.[1];
  const encoding = utf16 ? (bytes[0] === 0xff ? "utf-16le" : "utf-16be") : (named ?? "utf-8");
  const text = new TextDecoder(encoding, { fatal: true }).decode(bytes).replace(/\r\n?/g, "\n");
  // Entities of one's own can unfold without end, and no honest chapter has any.
  if (text.includes("<!ENTITY")) throw new Error("The book defines entities of its own");
  return text.replace(declaration, '<?xml version="1.0" encoding="UTF-8"?>');
}

/** A chapter that a strict parser takes, with its elements where they belong. */
function isWellFormed(text: string) {
  const path: string[] = [];
  let hasBody = false;
  const parser = new SaxesParser({ xmlns: true });
  parser.on("error", (error) => {
    throw error;
  });
  parser.on("opentag", ({ local, uri }) => {
    path.push(uri === xhtml ? local : "");
    hasBody ||= path.join("/") === "html/body";
  });
  parser.on("closetag", () => void path.pop());
  try {
    parser.write(text).close();
    return hasBody;
  } catch {
    return false;
  }
}

const isName = (name: string) => /^[a-z_][\w.-]*$/i.test(name);

function attributesOf(attributes: Record<string, string>) {
  return Object.entries(attributes)
    .filter(([name]) => {
      const [prefix = "", local] = name.split(":");
      return local === undefined
        ? isName(name) && name !== "xmlns"
        : isName(local) && (prefix === "xml" || prefix in namespaces);
    })
    .map(([name, value]) => ` ${name}="${escapeHtml(value)}"`)
    .join("");
}

/** Reads a broken chapter as forgivingly as a browser and writes it anew. */
function rebuild(text: string) {
  let head = "";
  let body = "";
  let inHead = false;
  const add = (piece: string) => {
    if (inHead) head += piece;
    else body += piece;
  };
  const parser = new Parser(
    {
      onopentag(fullName, attributes) {
        const name = fullName.slice(fullName.indexOf(":") + 1);
        if (name === "head") inHead = true;
        if (["html", "head", "body"].includes(name) || !isName(name)) return;
        const namespace = ownNamespaces[name] ? ` xmlns="${ownNamespaces[name]}"` : "";
        add(`<${name}${namespace}${attributesOf(attributes)}>`);
      },
      ontext(piece) {
        // biome-ignore lint/suspicious/noControlCharactersInRegex: no document may hold them.
        add(escapeHtml(piece.replace(/[\0-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff]/g, "")));
      },
      onclosetag(fullName) {
        const name = fullName.slice(fullName.indexOf(":") + 1);
        if (name === "head") inHead = false;
        if (["html", "head", "body"].includes(name) || !isName(name)) return;
        add(`</${name}>`);
      },
    },
    { recognizeSelfClosing: true, recognizeCDATA: true },
  );
  parser.end(text);
  const title = head.includes("<title") ? "" : "<title>-</title>";
  const prefixes = Object.entries(namespaces).map(([prefix, uri]) => ` xmlns:${prefix}="${uri}"`);
  return `<?xml version="1.0" encoding="UTF-8"?>
<html xmlns="${xhtml}"${prefixes.join("")}><head>${title}${head}</head><body>${body}</body></html>`;
}

/** The chapter as strict XHTML. One that is so already keeps its text. */
export function canonicalXhtml(bytes: Uint8Array) {
  const text = decodeMarkup(bytes);
  const known = decodeHtmlNames(text);
  if (isWellFormed(known)) return known;
  const rebuilt = rebuild(text);
  if (!isWellFormed(rebuilt)) throw new Error("A chapter of the book cannot be read");
  return rebuilt;
}
