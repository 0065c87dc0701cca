/*
 * Plays the learner's own pages in a browser against a test server: balance and credits, help, and
 * plans asked for by mail. A flow sets up lost, held or failed answers before the press that meets
 * them, then compares what the page shows with known amounts, places or counts of requests. Two
 * flows replace the page's clock, to set it wrong or to let minutes pass at once.
 */
import assert from "node:assert/strict";
import type { Request } from "playwright-core";
import { eventually, flow } from "../harness";

flow(
  "account: credits are claimed once though the answer is lost, and each charge says what it paid for",
  { signedInAs: "learner@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, see, press, loseAnswer, picture }) => {
    const { trouble } = server.control;
    // A phone's clock that is a day ahead has no say in what can be claimed.
    await page.clock.install({ time: Date.now() + 86_400_000 });
    // While the word books are held back, the row is measured without their numbers. After the
    // release it must stand in the very same place, so nothing jumps under the learner's finger.
    trouble({ at: "wordbooks.list", kind: "hold" });
    await open("/mine");
    const row = page.getByRole("link", { name: /^内容管理/ });
    const place = await row.boundingBox();
    server.control.release({});
    await see("已学习 21 / 5,500 词");
    assert.deepEqual(await row.boundingBox(), place);
    await picture("mine");
    trouble({ at: "billing.wallet", kind: "fail", times: 2 });
    await press(/^查看积分/);
    await see("积分余额加载失败");
    await press("重试");
    await see("可用余额 · 2,074.344");
    await see(/^会员权益有效至：/);

    await loseAnswer(/claimDailyCredits/);
    await press("立即领取");
    await see("今日已领取");
    // One claim adds 50 to 2,074.344. A second one, sent because the first answer was lost, would
    // show 2,174.344.
    await see("可用余额 · 2,124.344");
    assert.equal(await page.getByText("暂时无法领取，请重试。").count(), 0);

    await press("用量详情");
    await see("Morning walk with a baker · 已结算");
    await see("实际扣除积分 25.133334");
    // The details stand below ten entries: the screen has to bring them into view.
    const lastLine = await page.getByText(/^费率版本/).elementHandle();
    // Scrolling may take a moment, so this waits until the lower edge of the last line is within
    // the window.
    await page.waitForFunction(
      (line) => line && line.getBoundingClientRect().bottom <= innerHeight,
      lastLine,
    );
    await picture("usage");
    await press("收起详情");
    await press("下一页");
    await see("放弃 · 会员积分 · -1,000.000000");
    await press("下一页");
    await page.getByText("发放 · 购买积分 · +100.000000").waitFor();
    assert(await page.getByRole("button", { name: "下一页" }).isDisabled());
  },
);

flow(
  "account: behind another screen nobody asks for the balance",
  { signedInAs: "learner@example.com", language: "en-US" },
  async ({ page, open, see, press }) => {
    let asked = 0;
    const underWay = new Set<Request>();
    page.on("request", (request) => {
      underWay.add(request);
      if (request.url().includes("billing.wallet")) asked += 1;
    });
    page.on("requestfinished", (request) => void underWay.delete(request));
    // Failed requests must leave the set too, or the wait for an empty one below would never end.
    page.on("requestfailed", (request) => void underWay.delete(request));
    await page.clock.install();
    await open("/mine");
    await see("2,074.344");
    await press("Recommend");
    await see("Today’s study");
    // A request that is still under way would run out of time.
    await eventually(() => underWay.size === 0, "The page goes on loading");
    // Two minutes pass at once, enough to set off a repeated reading if the hidden screen still
    // had one running. The count must stay at the single request of the first visit.
    await page.clock.fastForward(120_000);
    // What the time has set off is on its way before the notes are there.
    await press(/^Learn$/);
    await see("harbour");
    assert.equal(asked, 1);
    // The wait begins before the press, since a quick answer could otherwise slip by unseen.
    const newest = page.waitForResponse(/billing\.wallet/);
    await press("Mine");
    await newest;
  },
);

flow(
  "account: what could not be read again behind another screen is there on return",
  { signedInAs: "learner@example.com", language: "en-US", expectedErrors: [/Failed to load resource/] },
  async ({ page, open, see, press }) => {
    await open("/mine");
    await see("learner@example.com");
    await press(/^Learning preferences/);
    // Two readings of the account fail and later ones pass, so returning can succeed without a
    // press on retry.
    await page.route(/user\.me/, (route) => route.abort(), { times: 2 });
    await press("Music");
    // The message stands on a screen that is covered, so it is enough that it exists; waiting for
    // it to be visible could fail.
    await page.getByText("Could not load your account").waitFor({ state: "attached" });
    await press("Back");
    await see("learner@example.com");
  },
);

flow(
  "account: the web help opens in the learner's language, and a plan can be asked for by mail",
  { signedInAs: "learner@example.com", language: "en-US", window: "wide", theme: "dark" },
  async ({ page, open, see, press, picture }) => {
    // This runs before the page's own scripts at each load. It notes the address instead of
    // opening a window, and the checks read it from there.
    await page.addInitScript("window.open = (address) => { window.opened = address; }");
    await open("/mine");
    await press(/^Help center/);
    await press("Open web help");
    assert.match(String(await page.evaluate("window.opened")), /\/help\?locale=en-US$/);

    await open("/credit-plans");
    await press("Pro: Request by email");
    await see("This opens an email draft to request a Brimvex trial.");
    await picture("trial");
    await press("Open email");
    assert.match(
      String(await page.evaluate("window.opened")),
      /^mailto:.*I%20would%20like%20to%20try%20Pro\./,
    );
    await page.evaluate("window.open = () => { throw new Error('No mail app'); }");
    await press("Starter: Request by email");
    await press("Open email");
    // The answer stands in the card that was pressed, not below all of them.
    const notice = await page.getByText(/^Could not open your mail app/).boundingBox();
    const next = await page.getByRole("button", { name: "Plus: Request by email" }).boundingBox();
    // A smaller y is higher up: the notice has to end up above the button of the next card.
    assert(notice && next && notice.y < next.y);
    await press("Back");
    await see("Available balance · 2,074.344");
  },
);
