// Whole books: chapters with pictures and links, the place that is kept, search and bookmarks.
import assert from "node:assert/strict";
import type { Route } from "playwright-core";
import { eventually, flow } from "../harness";
import { book } from "../material";

const refused = /Failed to load resource/;

flow(
  "books: chapters with pictures and links, search, bookmarks, and on where it stopped",
  { signedInAs: "second@example.com", language: "en-US", expectedErrors: [refused] },
  async ({ page, server, open, press, see, leaveAndReturn, picture }) => {
    const pages = page.getByTestId("reader-pages");
    const tools = async () => {
      await press("Reading settings");
      await press("Search and bookmarks");
      await see("Cloud bookmarks");
    };
    await open(`/reader?id=${book}&sectionIndex=1`);
    await see("Forty Umbrellas");
    const umbrellas = pages.getByRole("img").first();
    assert.ok(((await umbrellas.boundingBox())?.height ?? 0) > 50);
    await picture("chapter");

    const find = async (text: string, chapter: number) => {
      await tools();
      await page.getByRole("textbox", { name: "Search the whole book" }).fill(text);
      await page.keyboard.press("Enter");
      await see(/Searched 8\/8 chapters/);
      await picture("search");
      await press(`Open result in chapter ${chapter}`);
      await see(`Search match: ${text}`);
    };
    // The addresses run out while the learner reads; the search renews them and goes on.
    server.control.expireAddresses({});
    await find("a line in a big book", 2);
    await pages.getByRole("link", { name: "ledger", exact: true }).click();
    await see("Words from the Railway");
    await picture("followed link");
    await press("Back to where you were");
    await pages.getByRole("link", { name: "ledger", exact: true }).waitFor();
    await find("biscuit tin", 5);

    await tools();
    const name = page.getByRole("textbox", { name: "Bookmark name" });
    await name.fill("The tin");
    server.control.trouble({ at: "ebookBookmarks.save", kind: "hold" });
    await press("Save current location");
    // A failure would bring its text back.
    await eventually(async () => !(await name.isEditable()), "What is typed now would be lost");
    assert.equal(await name.inputValue(), "", "Without the answer, the next bookmark would get this name");
    server.control.release({});
    await see("Saved to the cloud.");
    // What fails behind the closed sheet brings its name back, but not in place of the next one.
    for (const next of ["", "The next one"]) {
      const save = new Promise<Route>((resolve) => page.route(/ebookBookmarks\.save/, resolve, { times: 1 }));
      await name.fill("The queue");
      await press("Save current location");
      const request = await save;
      await press("Close book tools");
      await tools();
      await name.fill(next);
      await request.abort();
      await page.waitForTimeout(500);
      assert.equal(await name.inputValue(), next || "The queue");
    }
    await press("Rename bookmark");
    await page.getByRole("textbox", { name: "New bookmark name" }).fill("The biscuit tin");
    // Another device deletes it meanwhile: what is typed stays, and saves the place anew.
    server.world.ebookBookmarks.usr_second = [];
    const read = page.waitForResponse(/ebookBookmarks\.list/);
    await leaveAndReturn();
    await read;
    await press("Save bookmark name");
    await press("The biscuit tin");
    await see("Thirty-One Letters");

    const saved = () => server.world.progress.usr_second?.find(({ id }) => id === book);
    await eventually(
      () => JSON.stringify(saved()?.place ?? {}).includes("epubcfi(/6/10!"),
      "The place is not saved",
    );
    // A note leads to where its word stands, and the reader on where they stopped.
    const noted = Object.assign({}, saved()?.place?.ebookLocator, { cfi: "epubcfi(/6/4!/4)" });
    // Somebody touches the pages before they have come to rest.
    await page.addInitScript(`new MutationObserver((_, observer) => {
      const pages = document.querySelector("[data-testid=reader-pages]");
      if (pages) observer.disconnect();
      pages?.dispatchEvent(new WheelEvent("wheel", { bubbles: true }));
    }).observe(document, { childList: true, subtree: true })`);
    await open(`/reader?id=${book}&ebookLocator=${encodeURIComponent(JSON.stringify(noted))}`);
    // The top bar has the title before there is a page to turn.
    await pages.getByText("Forty Umbrellas").waitFor();
    // Who turns one page to see more of the sentence has not read on.
    await page.keyboard.press("ArrowRight");
    await see(/Chapter 2 · 2\//);
    await page.waitForTimeout(500);
    assert.match(JSON.stringify(saved()?.place), /epubcfi\(\/6\/10!/);
    // Nor has who does so in the other look of the book.
    await press("Reading settings");
    await press("Switch to original book");
    await press("Next");
    await page.waitForTimeout(500);
    await press("Reader settings");
    await press("Switch to learning mode");
    await see(/Chapter 2 · 2\//);
    await page.keyboard.press("ArrowRight");
    await page.waitForTimeout(500);
    assert.match(JSON.stringify(saved()?.place), /epubcfi\(\/6\/10!/);
    await page.keyboard.press("ArrowRight");
    await eventually(() => JSON.stringify(saved()?.place).includes("epubcfi(/6/4!"), "The turn is not saved");
    await press("Back to where you were");
    await see("Thirty-One Letters");
    await eventually(
      () => JSON.stringify(saved()?.place).includes("epubcfi(/6/10!"),
      "The place they came back to is not saved",
    );
    // A link to a place in an older version of the book leads where the learner stopped.
    const older = { kind: "epub", contentChecksum: "0".repeat(64), cfi: "epubcfi(/6/4!/4)" };
    await open(`/reader?id=${book}&ebookLocator=${encodeURIComponent(JSON.stringify(older))}`);
    await see("Thirty-One Letters");
    await tools();
    await press("Delete bookmark");
    await press(/^Delete$/);
    await see("No bookmarks yet.");
  },
);
