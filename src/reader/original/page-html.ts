import { darkColors, lightColors } from "@/ui/theme-colors";

/** The page runs its own script alone, reaches no network, and shows what the script makes of the book. */
const policy = (nonce: string) =>
  [
    "default-src 'none'",
    `script-src 'nonce-${nonce}'`,
    "style-src 'unsafe-inline' blob:",
    "img-src blob: data:",
    "font-src blob: data:",
    "media-src blob:",
    "frame-src blob:",
    "connect-src 'none'",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ].join("; ");

// In the dark a text is inverted, since its own colours may be any; "filter" names the parts that draw it.
const style = `
html, body { margin: 0; height: 100%; overflow: hidden; background: ${lightColors.background}; }
foliate-paginator, foliate-fxl { display: block; width: 100%; height: 100%; }
foliate-fxl { display: flex; justify-content: safe center !important; }
@media (prefers-color-scheme: dark) {
  html, body { background: ${darkColors.background}; }
  foliate-paginator::part(filter) { filter: invert(0.9) hue-rotate(180deg); }
}`;

/** The page that shows a book, around the script that draws it. */
export function originalReaderHtml(script: string, nonce: string) {
  if (!/^[A-Za-z0-9+/=]{16,128}$/.test(nonce)) throw new Error("Invalid original reader script nonce");
  return `<!doctype html><html><head><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1"><meta http-equiv="Content-Security-Policy" content="${policy(nonce)}"><style>${style}</style></head><body><script nonce="${nonce}">${script.replace(/<\/script/gi, "<\\/script")}</script></body></html>`;
}
