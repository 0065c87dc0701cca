// Reading documents page by page: from a list to the server's records, and back to the same place.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { drag } from "../drag";
import { eventually, flow, progressOf } from "../harness";
import { article } from "../material";

const longArticle = "doc_lighthouselog";
/**
 * Chromium logs this line for a request that fails or gets an error status. Flows that provoke
 * such failures pass it as an expected error.
 */
const refused = /Failed to load resource/;

/**
 * Only the text area is searched, so a word that also stands in a heading, panel or menu outside
 * it is not met by mistake.
 */
const pages = (page: Page) => page.getByTestId("reader-pages");
/** The words of a page are buttons, those of its neighbours too. */
const word = (page: Page, name: string) => pages(page).getByRole("button", { name, exact: true });

/** What the learner sees of the text, once the pages have come to rest. */
async function visibleText(page: Page) {
  // Two equal, non-empty readings 200 ms apart count as rest. A reading taken in mid-scroll is
  // empty and becomes `last`, so the count starts anew after every movement. The page must hold
  // text, since an empty one never ends the loop.
  for (let last = ""; ; await page.waitForTimeout(200)) {
    const text = await pages(page).evaluate((list) => {
      // The children of the first element are the pages, each as wide as the list: at a width of
      // 390, a scrollLeft of 780 gives index 2.
      const shown = list.firstElementChild?.children[Math.round(list.scrollLeft / list.clientWidth)];
      return list.scrollLeft % list.clientWidth === 0 ? (shown?.textContent ?? "") : "";
    });
    if (text && text === last) return text;
    last = text;
  }
}

/**
 * Waiting for rest after each key makes every press start from a settled page, so `times` presses
 * turn that many pages instead of running into a scroll that is still under way.
 */
async function turnPages(page: Page, key: "ArrowRight" | "ArrowLeft", times = 1) {
  for (let turn = 0; turn < times; turn++) {
    await page.keyboard.press(key);
    await visibleText(page);
  }
}

flow(
  "reader: from a list through pages and words, and on where it stopped",
  { signedInAs: "second@example.com" },
  async (tools) => {
    const { page, context, server, open, press, see, picture } = tools;
    await open("/discover?filter=reading");
    await press(/How I Stopped Being Afraid/);
    await page.waitForURL("**/reader?*");
    await visibleText(page);
    await picture("first page");

    await word(page, "confession").first().click();
    await press("新加入");
    await eventually(
      () => server.world.notes.usr_second?.words.some(({ word }) => word === "confession"),
      "The word is not saved",
    );
    await picture("word");
    await page.keyboard.press("Escape");

    await word(page, "phone").first().click({ button: "right" });
    await see("选中段落");
    await press(/^Until last year/);
    await picture("selection");
    await press("保存句子");
    await see("已保存到句子笔记。");
    // A missing box yields 999, which fails the check below just as a message too far down does.
    const { y = 999 } = (await page.getByText("已保存到句子笔记。").boundingBox()) ?? {};
    assert(y < 820, "What became of it stands out of sight");
    const sentence = server.world.notes.usr_second?.sentences[0];
    assert.match(sentence?.text ?? "", /^Until last year, I would rather have walked/);
    assert.equal(sentence?.sources[0]?.documentId, article);
    await press("关闭面板");
    await page.getByText("选中段落").waitFor({ state: "detached" });

    await press("加入合集");
    await see("选择所属合集");
    await press("取消");

    await press(/^1\/5/);
    await press(/What I do now/);
    const section = await visibleText(page);
    await drag(await context.newCDPSession(page), { x: 340, y: 400 }, { x: 80, y: 400 });
    // Until the drag moves the list, the old page is at rest and visibleText would return it.
    // Seeing the scroll first makes `stopped` the page after the drag.
    await page.waitForFunction(`document.querySelector('[data-testid="reader-pages"]').scrollLeft > 300`);
    const stopped = await visibleText(page);
    assert.notEqual(stopped, section);
    // Saving runs behind the page, so the server's record is polled. This page stands at 60
    // percent and the one before it at 50, which is how the steps below tell the two apart.
    await eventually(
      () => progressOf(tools, "usr_second", article)?.percent === 60,
      "The place did not reach the server",
    );
    // Headless browsers have no share sheet.
    await page.evaluate("navigator.share = async (shared) => { window.shared = shared.text; }");
    await press("阅读设置");
    await press("分享全文");
    const shared = await page.waitForFunction<string>("window.shared");
    assert.match(
      String(await shared.jsonValue()),
      /^How I Stopped[\s\S]*The ringing thing[\s\S]*Last Tuesday/,
    );
    // Expects the settings dialog to be open already, as it still is after sharing. It waits until
    // the dialog is gone because the arrow keys that follow are meant for the pages.
    const translate = async (language: string) => {
      await page.getByRole("radio", { name: language }).click();
      await press("完成");
      await page.getByRole("dialog").waitFor({ state: "detached" });
    };
    // The reply stays back until the release below, so the page turn and its saved place of 50
    // percent fall into the time when the translation is still pending.
    server.control.trouble({ at: "documents.getReaderArtifacts", kind: "hold" });
    await translate("中文译文");
    await turnPages(page, "ArrowLeft");
    await eventually(
      () => progressOf(tools, "usr_second", article)?.percent === 50,
      "What is read before the translation comes is not saved",
    );
    // Returns to the page of `stopped`, which the comparison after switching back to the original
    // text relies on.
    await turnPages(page, "ArrowRight");
    server.control.release({});
    await press("查看本页译文");
    await see("查看本页原文");
    await picture("translation");
    await press("阅读设置");
    await translate("原文");
    assert.equal(await visibleText(page), stopped);

    await press("返回");
    await page.waitForURL("**/discover?*");
    await eventually(
      () => (server.world.activity.usr_second?.at(-1)?.readingWords ?? 0) > 0,
      "The words that were read did not reach the server",
    );
    await press(/How I Stopped Being Afraid/);
    assert.equal(await visibleText(page), stopped);
  },
);

flow(
  "reader: the same text stays in view at every size, and is found on another device that was read on",
  { signedInAs: "learner@example.com", language: "en-US", expectedErrors: [refused] },
  async (tools) => {
    const { page, context, server, open, press, see, picture } = tools;
    await open("/discover?filter=reading");
    await press(/Skerrin Rock/);
    await visibleText(page);
    await turnPages(page, "ArrowRight", 6);
    // Sixty characters identify the page exactly. The checks at other sizes use only the first 25,
    // because there a page may begin earlier and may end soon after the place.
    const place = (await visibleText(page)).slice(0, 60);
    for (const size of ["Large", "Compact", "Comfortable"]) {
      await press("Reading settings");
      await page.getByRole("radio", { name: size }).click();
      await press("Done");
      await page.getByRole("dialog").waitFor({ state: "detached" });
      assert((await visibleText(page)).includes(place.slice(0, 25)), `The place is lost at ${size}`);
    }
    // After the last size the page must begin with the same 60 characters again: three changes of
    // size may not add up to a shift.
    assert((await visibleText(page)).startsWith(place));
    // The tablet starts with empty local storage, so the place has to be on the server before it
    // opens the text.
    await eventually(() => progressOf(tools, "usr_learner", longArticle) !== undefined, "No place is saved");

    // A tablet with other pages goes on from here.
    const tablet = await context.newPage();
    await tablet.bringToFront();
    await tablet.setViewportSize({ width: 1024, height: 768 });
    await tablet.goto(`${server.baseURL}/`);
    // Both pages belong to one context and share local storage, which would hand the phone's place
    // to the tablet. Storage belongs to an origin, hence the visit to the start page before
    // clearing it.
    await tablet.evaluate("localStorage.clear()");
    await tablet.goto(`${server.baseURL}/reader?id=${longArticle}`);
    assert((await visibleText(tablet)).includes(place.slice(0, 25)), "The tablet opens elsewhere");
    // Reads three pages further on the tablet and returns what it then shows. It waits until the
    // server's offset has grown by more than 2,000, from 3,000 to above 5,000 for instance, so
    // that the phone can find the new place there.
    const readOn = async () => {
      const before = progressOf(tools, "usr_learner", longArticle)?.place?.sectionOffset ?? 0;
      await tablet.bringToFront();
      await turnPages(tablet, "ArrowRight", 3);
      await eventually(
        () => (progressOf(tools, "usr_learner", longArticle)?.place?.sectionOffset ?? 0) > before + 2_000,
        "The tablet's place is not saved",
      );
      await page.bringToFront();
      return visibleText(tablet);
    };
    const later = await readOn();
    await press("Back");
    await press(/Skerrin Rock/);
    assert((await visibleText(page)).includes(later.slice(0, 25)), "The phone knows its own last place only");

    // This time the phone keeps the text open while the tablet moves on, so its next page turn
    // starts from a place that is no longer the newest.
    const newest = await readOn();
    await turnPages(page, "ArrowRight");
    await see(/Reading position changed on another device/);
    await picture("conflict");
    await press("Back");
    await page.waitForURL(/\/discover\?/);
    await open(`/reader?id=${longArticle}`);
    // The page turned on the phone during the conflict must not have replaced the tablet's newer
    // place.
    assert(
      (await visibleText(page)).includes(newest.slice(0, 25)),
      "The phone does not go on from the tablet",
    );
  },
);

flow(
  "reader: the learner's own place stays when a word's meaning cuts the page of a note in two",
  { signedInAs: "second@example.com", window: "wide" },
  async (tools) => {
    const { page, server, open } = tools;
    const updatedAt = new Date().toISOString();
    server.world.progress.usr_second = [{ kind: "document", id: longArticle, percent: 50, updatedAt }];
    const ownPlace = () => progressOf(tools, "usr_second", longArticle)?.percent;
    await open(`/reader?id=${longArticle}&sectionId=sec_lighthouselogn1&sourceText=A+still,+heavy+day`);
    const beginning = (await visibleText(page)).slice(0, 40);
    await word(page, "rack").click();
    // The opened meaning divides the page. Only a word in the lower part moves the view to the
    // second half, whose text no longer starts with `beginning`.
    await eventually(
      async () => !(await visibleText(page)).startsWith(beginning),
      "The word is not low enough on the page",
    );
    await turnPages(page, "ArrowRight");
    // That nothing is saved cannot be polled for, as the old value of 50 would pass at once. The
    // pause gives a wrong save time to arrive.
    await page.waitForTimeout(500);
    assert.equal(ownPlace(), 50);
    await turnPages(page, "ArrowRight");
    await eventually(() => ownPlace() !== 50, "Reading on is not saved");
  },
);

flow(
  "reader: what fails is said and can be tried again, and addresses may run out while somebody reads",
  { signedInAs: "learner@example.com", expectedErrors: [refused] },
  async ({ page, server, open, press, see, picture }) => {
    // The reply has status 200 but the wrong content, so it is the check of the resource that
    // fails and not the network.
    await page.route(/\/source\/.*sections/, (route) => route.fulfill({ body: "{}" }));
    await open(`/reader?id=${article}`);
    await see("文档资源校验失败。");
    await picture("failed");
    await page.unroute(/\/source\/.*sections/);
    await press("重试");
    await word(page, "confession").first().waitFor();

    server.control.expireAddresses({});
    await press("下一节");
    await see("The tooth that changed my mind");

    // Without a network the next section does not open, but the one before it is still there.
    await turnPages(page, "ArrowRight");
    const last = await visibleText(page);
    await page.route(/\/storage\//, (route) => route.abort());
    await press("下一节");
    await see("检查网络后重试。");
    // Storage requests are still aborted here, so the earlier section has to come from what the
    // app already holds.
    await press("回到刚才的位置");
    assert.equal(await visibleText(page), last);
    await page.unroute(/\/storage\//);

    await page.route(/\/cues\//, (route) => route.fulfill({ status: 500 }));
    await press("下一节");
    await see("文档资源加载失败（HTTP 500）。");
    await see("What I do now");

    // Nine failures also cover repeated requests, so a retry cannot hide the message. The text
    // itself must stay readable beside it.
    server.control.trouble({ at: "documents.getReaderArtifacts", kind: "fail", times: 9 });
    await press("阅读设置");
    await page.getByRole("radio", { name: "中文译文" }).click();
    await press("完成");
    await see("文档译文加载失败。");
    await see("What I do now");

    server.control.trouble({ at: "documents.get", kind: "fail", code: "NOT_FOUND", times: 2 });
    await open(`/reader?id=${article}`);
    await see("文档不可用");
  },
);
