// Books in their own layout: the page that draws them, and all that a reader does with it.
import assert from "node:assert/strict";
import { createHash } from "node:crypto";
import { mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import path from "node:path";
import { strToU8, zipSync } from "fflate";
import type { Frame, Page } from "playwright-core";
import { storedBook } from "../../local-server/reader/stored-books";
import { eventually, flow } from "../harness";
import { book } from "../material";

/** The chapter that is shown: a frame that the page opened for itself. */
async function chapter(page: Page) {
  // The frame is looked for anew on each call, so after a change of chapter the flows ask again
  // instead of keeping an old frame. Where several blob frames are attached at once, findLast
  // takes the one that Playwright lists last.
  let shown: Frame | undefined;
  await eventually(() => {
    shown = page.frames().findLast((frame) => frame.url().startsWith("blob:"));
    return shown !== undefined;
  }, "No chapter is shown");
  // TypeScript does not follow the assignment inside the callback and still takes the variable for
  // undefined here, so the type has to be asserted.
  return shown as Frame;
}

/** Chooses a word of the chapter with a double click. */
async function chooseWord(page: Page, word: string) {
  const frame = await chapter(page);
  // The script walks the text nodes in document order and stops at the first one that contains the
  // word, also inside a longer word. A word that is split between two nodes is not found; the
  // script then returns undefined, and taking x and y from it throws. JSON.stringify quotes the
  // word for the script, and its length fits the offsets of a range, as both count UTF-16 units.
  const place = await frame.evaluate(`(() => {
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const at = texts.currentNode.data.indexOf(${JSON.stringify(word)});
      if (at < 0) continue;
      const range = document.createRange();
      range.setStart(texts.currentNode, at);
      range.setEnd(texts.currentNode, at + ${word.length});
      const { x, y, width, height } = range.getBoundingClientRect();
      return { x: x + width / 2, y: y + height / 2 };
    }
  })()`);
  const { x, y } = place as { x: number; y: number };
  // The rectangle of the word is measured from the corner of the frame, but the mouse works in
  // coordinates of the page. With the frame at x = 100 and the middle of the word at 40, the click
  // has to go to 140.
  const box = await (await frame.frameElement()).boundingBox();
  assert(box, "The chapter is not on the screen");
  await page.mouse.dblclick(box.x + x, box.y + y);
}

flow(
  "original layout: from the pages of text into the book, a word looked up and kept, and on where it stopped",
  { signedInAs: "second@example.com", language: "en-US", expectedErrors: [/403 \(Forbidden\)/] },
  async ({ page, server, open, press, see, picture }) => {
    // Both helpers read the server's records at the moment of the call, so they can be polled.
    // Before the first save there is no entry, and savedCfi gives "{}", in which no address is
    // found, instead of failing.
    const saved = () => server.world.progress.usr_second?.find(({ id }) => id === book);
    const savedCfi = () => JSON.stringify(saved()?.place ?? {});
    // sectionIndex counts from zero: 1 is the second chapter, which the original layout then shows
    // as 2 / 8.
    await open(`/reader?id=${book}&sectionIndex=1`);
    await see("Forty Umbrellas");
    await press("Reading settings");
    await press("Switch to original book");
    await see(/Original book · 2 \/ 8/);
    await picture("open");
    await press("Next");
    await see(/2 \/ 8 · 6%/);
    // In an EPUB address the entries of the spine have even numbers, so chapter n stands at 2n:
    // the second chapter is /6/4. The whole place is searched as text, whichever field holds the
    // address.
    await eventually(() => savedCfi().includes("epubcfi(/6/4!"), "The page turn is not saved");

    await chooseWord(page, "sandwiches");
    await press("Look up");
    await see("sandwich");
    await picture("look-up");
    // The look-up has to be closed first, as the next double click goes to a point on the screen
    // and would hit whatever covers the chapter there.
    await page.keyboard.press("Escape");
    await chooseWord(page, "flower");
    await press("Save vocabulary");
    await see("Saved to vocabulary notes.");
    await press("Save sentence");
    await see("Saved to sentence notes.");
    await picture("selection");
    await press("Close panel");

    await press("Contents");
    await picture("contents");
    await press("Thirty-One Letters");
    await see(/5 \/ 8/);
    // The addresses run out while the learner reads; the search renews them and goes on.
    server.control.expireAddresses({});
    await press("Search and bookmarks");
    await page.getByRole("textbox", { name: "Search the whole book" }).fill("biscuit tin");
    await page.keyboard.press("Enter");
    // The count has to reach 8 of 8 although the addresses ran out just before, so the search
    // cannot have stopped at the first refusal.
    await see(/Searched 8\/8 chapters/);
    await press("Open result in chapter 5");
    // The result must lead to the passage itself: the text is awaited inside the chapter's frame,
    // not in the list of results around it.
    await (await chapter(page)).getByText("biscuit tin").first().waitFor();
    await press("Next");
    // The fifth chapter stands at 2 × 5 = 10 in the spine. Waiting for it makes sure that the
    // server knows the later place before the book is left.
    await eventually(() => savedCfi().includes("epubcfi(/6/10!"), "The later place is not saved");
    // The label names the chapter and how far the reader has come. It is kept to be compared once
    // the book has been opened again.
    const place = await page.getByText(/Original book · /).textContent();

    await press("Reader settings");
    await press("Larger");
    await see("125%");
    await picture("settings");
    // This takes back the enlargement, so that the book is opened again at the size at which the
    // label was read.
    await press("Smaller");
    await press("Close panel");
    await press("Back");
    await page.waitForURL("**/library");
    // This address names no section, so the place that appears can only come from what was saved.
    await open(`/reader?id=${book}&readerMode=original`);
    await see(place ?? "");
    await press("Audiobook");
    await see(/Chapter 5|Narrat|Play/);
    await press("Back");
    await press("Reader settings");
    await press("Switch to learning mode");
    await see(/Chapter 5 · 2\//);
    // The page of the one look begins earlier than that of the other: there and back again, it must not add up.
    await press("Reading settings");
    await press("Switch to original book");
    await see(/5 \/ 8/);
    await press("Reader settings");
    await press("Switch to learning mode");
    await see(/Chapter 5 · 2\//);
  },
);

/**
 * The script leaves two traces that the flow can look for: a mark on the topmost window and a
 * request to the foreign server. It uses single quotes because it is also put into attributes that
 * stand in double quotes.
 */
const attackOn = (evil: string) => `top.attacked = true; fetch('${evil}/script')`;

/**
 * One chapter tries many ways out at once: scripts, handlers, styles, fonts, pictures, frames and
 * links. The resources have different paths, so a request that gets through tells which way it
 * took, for instance /import.css. The text has to stay well-formed XML, or the chapter might not
 * be drawn and the flow would prove nothing.
 */
const hostileChapter = (
  evil: string,
  attack = attackOn(evil),
) => `<html xmlns="http://www.w3.org/1999/xhtml" xmlns:xlink="http://www.w3.org/1999/xlink">
<head><title>x</title><meta http-equiv="refresh" content="0;url=${evil}/refresh"/><base href="${evil}/"/>
<link rel="preconnect" href="${evil}"/><link rel="stylesheet" href="${evil}/style.css"/><script>${attack}</script>
<style>@import "${evil}/import.css"; @font-face { font-family: x; src: url(${evil}/font.woff) }
body { font-family: x; background: url(${evil}/background.png) }</style></head>
<body onload="${attack}"><h1>An honest heading</h1><script src="${evil}/script.js"></script>
<img src="${evil}/picture.png" srcset="${evil}/large.png 2x" onerror="${attack}" alt=""/>
<iframe src="${evil}/frame"></iframe><object data="${evil}/object"></object><video poster="${evil}/poster.png"></video>
<svg xmlns="http://www.w3.org/2000/svg" onload="${attack}" width="200" height="20"><image xlink:href="${evil}/image.png"/>
<a xlink:href="javascript:${attack}" target="_top"><text y="15">Drawn link</text></a></svg>
<p><a href="javascript:${attack}">Script link</a> <a href="file:///etc/passwd">File link</a></p>
<p><a href="https://example.com/page?q=1" target="_top">Outside link</a></p></body></html>`;

/** A package with these chapters, or with these pages of a fixed size. */
function writeBook(chapters: string[], layout = "reflowable") {
  // A new directory for each call keeps the books apart, although they all have the same file
  // name.
  const file = path.join(mkdtempSync(path.join(tmpdir(), "brimvex-")), "book.epub");
  // The manifest and the spine are both written from the positions in the array, which keeps their
  // ids in step. Two chapters give c0 for 0.xhtml and c1 for 1.xhtml, read in that order.
  const each = (write: (index: number) => string) => chapters.map((_, index) => write(index)).join("");
  const item = (index: number) =>
    `<item id="c${index}" href="${index}.xhtml" media-type="application/xhtml+xml"/>`;
  // The keys are paths inside the package. The container leads to book.opf, and its manifest names
  // the chapters relative to itself, so these files have to lie side by side at the top.
  const text = {
    "META-INF/container.xml": `<container xmlns="urn:oasis:names:tc:opendocument:xmlns:container"><rootfiles><rootfile full-path="book.opf" media-type="application/oebps-package+xml"/></rootfiles></container>`,
    "book.opf": `<package xmlns="http://www.idpf.org/2007/opf" version="3.0"><metadata><meta property="rendition:layout">${layout}</meta></metadata><manifest>${each(item)}</manifest><spine>${each((index) => `<itemref idref="c${index}"/>`)}</spine></package>`,
    ...Object.fromEntries(chapters.map((chapter, index) => [`${index}.xhtml`, chapter])),
  };
  writeFileSync(
    file,
    zipSync(Object.fromEntries(Object.entries(text).map(([name, body]) => [name, strToU8(body)]))),
  );
  return file;
}

flow(
  "original layout: a book that attacks runs nothing, loads nothing and leads nowhere by itself",
  {
    signedInAs: "learner@example.com",
    language: "en-US",
    expectedErrors: [/Content Security Policy|Refused to|Failed to load resource/],
  },
  async ({ page, server, open, press, see, picture }) => {
    // This is the catalogue's own entry, not a copy. Giving it another file below changes which
    // book the server hands out under the same id.
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    // Each request that arrives at the foreign server is noted here, and the list has to be empty
    // at the end.
    const reached: (string | undefined)[] = [];
    const stranger = createServer((request, response) => {
      reached.push(request.url);
      response.end();
    }).listen(0);
    // Port 0 lets the system choose a free port, so the address is known only once the server
    // listens. The hostile chapter is therefore written afterwards.
    const evil = `http://localhost:${(stranger.address() as AddressInfo).port}`;
    const attack = attackOn(evil);
    if (document) document.material = writeBook([hostileChapter(evil)]);
    await open(`/reader?id=${book}&readerMode=original`);
    await see(/1 \/ 1/);
    const text = await chapter(page);
    // The heading shows that the chapter was really drawn. Without this an empty list of requests
    // could just mean that nothing was shown.
    await text.getByText("An honest heading").waitFor();
    await picture("shown");
    for (const link of ["Drawn link", "Script link", "File link"]) await text.getByText(link).click();

    // What the page takes out of a chapter is one wall; its policy has to hold alone as well.
    for (const frame of page.frames().slice(1)) {
      // The first entry of frames() is the page itself, which is why the loop skips it. In the
      // others, a picture and a frame are added after the chapter was prepared, so that nothing
      // but the policy can hold them back.
      await frame.evaluate(
        `document.body.insertAdjacentHTML("beforeend", ${JSON.stringify(
          `<img src="${evil}/late.png" onerror="${attack}"/><iframe src="${evil}/late-frame"></iframe>`,
        )})`,
      );
      // A script that is inserted as markup does not run, so this one is built as an element.
      // Naming the namespace makes it an HTML script in an XML document too.
      await frame.evaluate(`{
        const script = document.createElementNS("http://www.w3.org/1999/xhtml", "script");
        script.textContent = ${JSON.stringify(attack)};
        document.body.append(script);
      }`);
      // A refused fetch rejects, which must not end the flow here; whether the request got out is
      // decided by the list of the foreign server.
      await frame.evaluate(`fetch("${evil}/fetch").catch(() => {})`);
    }
    // That something does not happen cannot be awaited, so late requests get half a second to
    // arrive before the two traces are checked.
    await page.waitForTimeout(500);
    assert.equal(await page.evaluate("window.attacked"), undefined);
    assert.deepEqual(reached, []);
    stranger.close();

    // An outside link is not followed at once: its address is shown first, and after Cancel the
    // chapter must still be there.
    await text.getByText("Outside link").click();
    await see("https://example.com/page?q=1");
    await picture("link");
    await press("Cancel");
    await text.getByText("An honest heading").waitFor();
  },
);

flow(
  "original layout: a page that dies comes back where it was, and another device's place is respected",
  { signedInAs: "second@example.com", language: "en-US", expectedErrors: [/409 \(Conflict\)/] },
  async ({ page, context, server, open, press, see, picture }) => {
    const label = () => page.getByText(/Original book · /).textContent();
    await open(`/reader?id=${book}&readerMode=original&sectionIndex=2`);
    await see(/3 \/ 8/);
    await press("Next");
    await press("Next");
    // The label is read only after the two turns have had time to settle. Read too early, it could
    // name an earlier page, and the check after Retry would wait for the wrong one.
    await page.waitForTimeout(500);
    const place = (await label()) ?? "";
    // The reload is put off with a timer so that evaluate can return first; otherwise it would
    // fail together with the frame in which it runs.
    await page.frames()[1]?.evaluate("setTimeout(() => location.reload())");
    await see("The reading page closed. Reopen the book.");
    await picture("gone");
    await press("Retry");
    await see(place);

    const tablet = await context.newPage();
    // Local storage belongs to an origin, so the new page has to be at the server's address before
    // it can be cleared. With it empty, the place that appears has to come from the server.
    await tablet.goto(`${server.baseURL}/`);
    await tablet.evaluate("localStorage.clear()");
    await tablet.goto(`${server.baseURL}/reader?id=${book}&readerMode=original`);
    await tablet.getByText(place).waitFor();
    // The records are kept as text because they may be changed in place; a kept reference would
    // then always equal itself.
    const before = JSON.stringify(server.world.progress.usr_second);
    await tablet.getByRole("button", { name: "Next" }).click();
    await eventually(
      () => JSON.stringify(server.world.progress.usr_second) !== before,
      "The tablet saves no place",
    );

    await page.bringToFront();
    // The first page still goes by the place from before the tablet's turn. Its save is refused
    // with a conflict, which is the 409 that this flow expects, and the reader is told.
    await press("Next");
    await see(/Position sync failed: Reading position changed on another device/);
    await picture("conflict");
    await press("Back");
    await see("My materials");
  },
);

/**
 * The viewport in the head gives the fixed size of a page, here 600 by 800. It belongs with the
 * layout "pre-paginated" that is handed to writeBook.
 */
const picturePage = (name: string) => `<html xmlns="http://www.w3.org/1999/xhtml"><head><title>x</title>
<meta name="viewport" content="width=600, height=800"/></head><body><h1>${name}</h1></body></html>`;

flow(
  "original layout: pages of a fixed size turn with a swipe, and a larger one is moved instead",
  { signedInAs: "second@example.com", language: "en-US" },
  async ({ page, context, server, open, press, see, picture }) => {
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    if (document) document.material = writeBook(["Bear", "Fox", "Owl"].map(picturePage), "pre-paginated");
    const touch = await context.newCDPSession(page);
    await touch.send("Emulation.setTouchEmulationEnabled", { enabled: true });
    // A negative distance moves the finger to the left, here from x = 300 to 100, which turns to
    // the next page while the whole page fits.
    const swipe = () =>
      touch.send("Input.synthesizeScrollGesture", {
        x: 300,
        y: 400,
        xDistance: -200,
        gestureSourceType: "touch",
      });
    await open(`/reader?id=${book}`);
    await see(/1 \/ 3/);
    await swipe();
    await see(/2 \/ 3/);
    await press("Reader settings");
    // The steps are of 25%, so four presses lead from 100% to 200%. The same swipe then moves the
    // enlarged page and must leave the count at 2 / 3.
    for (let times = 0; times < 4; times++) await press("Larger");
    await press("Close panel");
    // The dialog has to be gone from the page, or the swipe would land on it.
    await page.getByRole("dialog").waitFor({ state: "detached" });
    await swipe();
    await picture("moved");
    await see(/2 \/ 3/);
    await press("Next");
    await see(/3 \/ 3/);

    // A link from elsewhere is only looked at, until the learner chooses a place.
    const saved = () =>
      JSON.stringify(server.world.progress.usr_second?.find(({ id }) => id === book)?.place);
    // The third page stands at 2 × 3 = 6. The optional call is needed because JSON.stringify gives
    // undefined, not a text, while there is no place.
    await eventually(() => saved()?.includes("epubcfi(/6/6!"), "The last page is not saved");
    await open(`/reader?id=${book}&sectionIndex=0`);
    await see(/1 \/ 3/);
    await press("Contents");
    await press("Chapter 2");
    await eventually(() => saved()?.includes("epubcfi(/6/4!"), "The chosen place is not saved");

    // The learner is faster than the book.
    let bringBook = () => {};
    // The function given to a Promise runs at once, so bringBook already holds the real resolve
    // when it is called further down. Until then the route keeps requests for the book waiting.
    const asked = new Promise<void>((resolve) => {
      bringBook = resolve;
    });
    await page.route(/\.epub/, (route) => asked.then(() => route.continue()));
    await open(`/reader?id=${book}`);
    await press("Audiobook");
    await page.waitForURL(/ebook-audio.*chapter=1/);
    await press("Back");
    await press("Contents");
    await press("Chapter 1");
    // The book arrives only after a chapter was chosen. That choice has to win over the saved
    // place, which is in chapter 2.
    bringBook();
    await see(/1 \/ 3/);
  },
);

const plainPage = (body: string) =>
  `<html xmlns="http://www.w3.org/1999/xhtml"><head><title/></head><body>${body}</body></html>`;

/** What the styles of real books do to a text that is longer than their page. */
const oddStyles = [
  "overflow: hidden; height: 300px",
  "overflow-x: auto !important",
  "display: inline-block",
  "min-width: 700px",
  "width: 900px; max-width: 900px",
  "display: grid; grid-template-columns: 800px 800px",
  "white-space: nowrap",
  "white-space: pre",
  "position: absolute; top: 0",
  "writing-mode: vertical-rl",
  "width: 100%; padding: 0 40px",
  "width: 30%; float: right",
  "margin: 0 12em",
];
/**
 * Numbered words make a failure readable, as the list of lost words tells where in the text they
 * stood.
 */
const longText = Array.from({ length: 250 }, (_, index) => `word${index}`).join(" ");
/**
 * All these styles end up in one chapter, so the number in the class keeps each style to its own
 * box.
 */
const oddPage = (style: string, index: number) =>
  `<style>.odd${index} { ${style} }</style><div class="odd${index}"><p>${longText}</p><p>${longText}</p></div>`;

/** What they do to a signature, a verse or a dedication. */
const oddIndents = [
  "margin-left: 19em",
  "margin: 0 12em 0 60%",
  "margin: 0 25%",
  "padding-left: 18em; text-indent: -3em",
  "text-indent: 18em",
  "text-indent: -3em",
  "margin-left: -3em",
];
/**
 * The lines stand in paragraphs because the search for lost words looks only at text directly
 * inside a p.
 */
const shortLines = [
  ...oddIndents.map((style) => `<p style="${style}">Your Wellington</p>`),
  '<table><tr><td style="padding-left: 19em"><p>Your Wellington</p></td></tr></table>',
  '<table style="margin-left: 6em"><tr><td style="padding-left: 12em"><p>Your Wellington</p></td></tr></table>',
  // For pages that are narrower, such as these.
  '<style>@media (min-width: 400px) { .narrow { display: none } }</style><p class="narrow">Your Wellington</p>',
  // Has room until the text is enlarged.
  '<table><tr><td style="padding: 0 2em"><p>Your</p></td><td><p>Wellington</p></td></tr></table>',
];
/**
 * The angle brackets are encoded because the address goes into an attribute of an XML document,
 * where a bare "<" is not allowed.
 */
const picture = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='900' height='90'/%3E";
/**
 * Cases that come close to an edge: an indented wide picture, a list number of two digits, a word
 * 8 × 2 = 16em in, one long word in large letters, a floating picture and one that is placed
 * absolutely.
 */
const atTheEdges = `<p style="text-indent: 2em"><img src="${picture}" alt=""/></p><ol start="98"><li>Fox</li></ol>
  ${'<div style="margin-left: 2em">'.repeat(8)}<p>Fox</p>${"</div>".repeat(8)}
  <p style="font-size: 3em">Acknowledgements</p>
  <img src="${picture}" alt="" style="float: left; width: 250px"/><p>${longText}</p>
  <div style="position: absolute; top: 50%; transform: translateY(-50%)"><img src="${picture}" alt=""/></div><p>${longText}</p>`;
/** A singer's name before the song, whose lines stand further and further in. */
const song = `<div style="margin-left: 5em"><p style="float: left; margin: 0 0 0 4em; text-indent: -9em">Filch</p>
  ${[4, 6, 8, 14].map((start) => `<p class="step" style="margin: 0 0 0 ${start}em; text-indent: -4em">Considering everything, nobody understood the ferryman</p>`).join("")}</div>`;
/** A table in the middle that is wider than the page, and a number beside its exercise. */
const schoolbook = `<table style="margin: 0 auto"><tr>${'<td style="padding-left: 5em"><p>Ox</p></td>'.repeat(4)}</tr></table>
  <div style="display: flex"><div style="width: 2em"><p>12.</p></div><div style="flex: 1"><p>${longText.slice(0, 299)}</p></div></div>`;
/**
 * Browsers indent a blockquote by 40px on both sides unless told otherwise, so five of them take
 * 200px from each side of the text.
 */
const quotesInQuotes = `${"<blockquote>".repeat(5)}<p>${longText}</p>${"</blockquote>".repeat(5)}`;

/** What nobody can read of a chapter: words that are broken, cut by the edge of a page or below another text, and so on. */
const lostWords = `(() => {
  const pageWidth = document.documentElement.getBoundingClientRect().width;
  const pageOf = (x) => Math.floor(x / pageWidth);
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const lost = [];
  while (texts.nextNode()) {
    const { currentNode: node } = texts;
    for (const { index, 0: word } of node.parentElement.localName === "p" ? node.data.matchAll(/\\S+/g) : []) {
      const range = document.createRange();
      range.setStart(node, index);
      range.setEnd(node, index + word.length);
      const { left, right, top, bottom } = range.getBoundingClientRect();
      const isBroken = range.getClientRects().length > 1;
      const shown = document.elementFromPoint(right - 1, (top + bottom) / 2);
      if (isBroken || shown !== node.parentElement || pageOf(left) !== pageOf(right)) lost.push(word);
    }
  }
  const boxOf = (element) => element.getBoundingClientRect();
  const isCut = (element) => pageOf(boxOf(element).left) !== pageOf(boxOf(element).right);
  if ([...document.images].some(isCut)) lost.push("a picture");
  const letter = Number.parseFloat(getComputedStyle(document.body).fontSize);
  const hasNoRoom = (item) => boxOf(item).left % pageWidth < 1.9 * letter;
  if ([...document.querySelectorAll("li")].some(hasNoRoom)) lost.push("the number of an item");
  const [column, nextColumn] = document.body.getClientRects();
  const steps = [...document.querySelectorAll(".step")].map((line) => {
    const range = document.createRange();
    range.selectNodeContents(line);
    return boxOf(range).left % (nextColumn.left - column.left);
  });
  if (steps.some((start, index) => start <= steps[index - 1])) lost.push("the steps of a verse");
  return lost;
})()`;

flow(
  "original layout: no style takes a text off its pages, and two quick presses turn two pages",
  { signedInAs: "second@example.com", language: "en-US" },
  async ({ page, server, open, press, see }) => {
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    // The song goes in with the rest. Its name begins at 5 + 4 − 9 = 0em, exactly at the edge, and
    // its lines at 5, 7, 9 and 15em, an order that has to survive whatever is done to their
    // margins.
    const oddTexts = [...shortLines, atTheEdges, quotesInQuotes, ...oddStyles.map(oddPage), song].join("");
    const chapters = [schoolbook, "<p>Owl</p>", oddTexts].map(plainPage);
    if (document) document.material = writeBook(chapters);
    await open(`/reader?id=${book}&readerMode=original`);
    await see(/1 \/ 3/);
    // The check divides positions by the width of a page: at 400px, a word from 390 to 410 lies on
    // pages 0 and 1 and is lost. It also probes the last pixel of each word, where another
    // element, or none, means that the word is covered or cut. Nothing is found outside the
    // frame's viewport, so the frame has to be as wide as its chapter.
    assert.deepEqual(await (await chapter(page)).evaluate(lostWords), []);
    // Two clicks without a pause have to turn two pages, past the short second chapter into the
    // third.
    await page.getByRole("button", { name: "Next" }).dblclick();
    await see(/3 \/ 3/);
    // This chapter holds the steps of the song, which are measured against the distance between
    // the first two columns. It therefore has to fill at least two.
    assert.deepEqual(await (await chapter(page)).evaluate(lostWords), []);
    await press("Reader settings");
    for (let times = 0; times < 4; times++) await press("Larger");
    await see("200%");
    // At twice the size the indents in em have doubled as well, so lines that had room before are
    // checked again.
    assert.deepEqual(await (await chapter(page)).evaluate(lostWords), []);
  },
);

flow(
  "original layout: a link shows a note that the book hides, and the reader's place stays where it was",
  { signedInAs: "second@example.com", language: "en-US" },
  async ({ page, server, open, press, see, picture }) => {
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    const saved = () =>
      JSON.stringify(server.world.progress.usr_second?.find(({ id }) => id === book)?.place);
    // The link names its target as %E2%80%A0, the encoded bytes of †, so it has to be decoded
    // before it fits the id. XML itself does not know the name nbsp, and the empty anchor would
    // stay open if the chapter were read as HTML.
    const note = '<a id="x"/><aside hidden="hidden"><p id="†">A note about&nbsp;foxes.</p></aside>';
    if (document) {
      document.material = writeBook(
        ["<p>Bear</p>", '<p>Fox <a href="2.xhtml#%E2%80%A0">(note)</a></p>', `<p>Notes</p>${note}`].map(
          plainPage,
        ),
      );
      // Not every server writes the characters that a chapter names in place of their names.
      const made = await storedBook(document);
      const body = readFileSync(document.material);
      // The checksum has to be taken from the same bytes that are handed out, so the two are
      // replaced together.
      if (made) made.package = { body, checksum: createHash("sha256").update(body).digest("hex") };
    }
    await open(`/reader?id=${book}&readerMode=original`);
    await see(/1 \/ 3/);
    await press("Next");
    await see(/2 \/ 3/);
    await eventually(() => saved()?.includes("epubcfi(/6/4!"), "The page turn is not saved");
    await (await chapter(page)).getByText("(note)").click();
    await see(/3 \/ 3/);
    // Waiting for the text means waiting until it is visible, so the hidden aside must have been
    // opened. Playwright treats the fixed space like a plain one when it compares.
    await (await chapter(page)).getByText("A note about foxes.").waitFor();
    await picture("note");
    await press("Back to where you were");
    await see(/2 \/ 3/);
    await (await chapter(page)).getByText("(note)").click();
    await see(/3 \/ 3/);
    // The anchors keep this from matching "Back to where you were", which begins with the same
    // word.
    await press(/^Back$/);
    await see("My materials");
    // The book was left from the note in the third chapter, yet the saved place is still in the
    // second, 2 × 2 = 4.
    assert.match(saved() ?? "", /epubcfi\(\/6\/4!/);
  },
);
