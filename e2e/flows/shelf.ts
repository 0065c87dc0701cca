// The learner's own shelf: collections, favorites, what they brought in, and the search through it.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { eventually, type FlowTools, flow } from "../harness";

const learner = { signedInAs: "learner@example.com" };
const refused = /Failed to load resource/;
const withLosses = { ...learner, expectedErrors: [refused] };

/** A picture of one point, as a learner's file. */
const smallPicture = {
  name: "point.png",
  mimeType: "image/png",
  buffer: Buffer.from(
    "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
    "base64",
  ),
};

/** Titles of the opened collection, from top to bottom. */
const titles = async (page: Page) =>
  (await page.getByRole("checkbox").filter({ visible: true }).all()).reduce<Promise<string[]>>(
    async (before, box) => [...(await before), (await box.getAttribute("aria-label")) ?? ""],
    Promise.resolve([]),
  );

flow("shelf: a collection is built, put in order, emptied and deleted", withLosses, async (tools) => {
  const { open, page, press, see, server, picture } = tools;
  // Looked up anew at each call, so it gives the present state of the collection, and undefined
  // before it is created and after it is deleted. The exact comparison also shows that the blanks
  // typed around the name below were cut off.
  const saved = () => server.world.collections.find(({ title }) => title === "Sunday walks");
  await open("/collections");
  await press("新建合集");
  const editor = page.getByRole("dialog");
  await editor.getByPlaceholder("合集名称").fill("  Sunday walks ");
  await editor.getByRole("radio", { name: "音频" }).click();
  // The wait has to start before the click, because the event may fire before a later wait could
  // listen for it. It is awaited only after the click, since nothing would open the chooser
  // otherwise.
  const chooser = page.waitForEvent("filechooser");
  await editor.getByRole("button", { name: "上传封面" }).click();
  await (await chooser).setFiles(smallPicture);
  await editor.getByText("point.png").waitFor();
  await editor.getByRole("button", { name: "保存", exact: true }).dblclick();
  await page.waitForURL("**/collection-detail?id=*");
  await see("合集还是空的");
  assert.equal(server.world.collections.filter(({ title }) => title === "Sunday walks").length, 1);
  assert.match(saved()?.cover ?? "", /^generic-files\//);

  await press("添加内容");
  const adding = page.getByRole("dialog");
  await adding.getByRole("checkbox", { name: "Team call, Tuesday" }).click();
  await adding.getByRole("checkbox", { name: /Small Talk/ }).click();
  await adding.getByRole("button", { name: "添加所选" }).click();
  await adding.getByText("已选择 0 / 100").waitFor();
  await adding.getByRole("button", { name: "取消" }).click();

  await press("管理内容");
  const [first = "", second = ""] = await titles(page);
  await page.getByRole("button", { name: "下移" }).first().dblclick();
  // The function runs in the page and cannot see variables of the test, so the title goes in as an
  // argument. With two rows, a second accepted press on the same spot could swap them back:
  // [first, second] becomes [second, first] and then [first, second] again.
  await page.waitForFunction(
    (title) => document.querySelector('[role="checkbox"]')?.getAttribute("aria-label") === title,
    second,
  );
  assert.deepEqual(await titles(page), [second, first]);
  await picture("managed");

  await page.getByRole("checkbox").first().click();
  await press("移除所选");
  await press("确认移除");
  await page.getByRole("checkbox", { name: second }).waitFor({ state: "detached" });
  assert.equal(saved()?.materialIds.length, 1);
  await press("添加内容");
  await adding.getByRole("checkbox", { name: second }).click();
  await adding.getByRole("button", { name: "添加所选" }).click();
  await adding.getByText("已选择 0 / 100").waitFor();
  await adding.getByRole("button", { name: "取消" }).click();
  await page.getByRole("checkbox", { name: second }).waitFor();

  // What comes over the collection before the answer stays.
  await press("播放第一条");
  // Visiting the player and coming back leaves it as the forward entry of the history. The flow
  // needs that entry to leave the collection with goForward while the deletion is still held.
  await page.waitForURL("**/playback?*");
  await page.goBack();
  await press("删除合集");
  server.control.trouble({ at: "collections.deleteMine", kind: "hold" });
  const question = page.getByRole("alertdialog");
  await question.getByRole("button", { name: "删除合集" }).dblclick();
  await page.goForward();
  await page.waitForURL("**/playback?*");
  server.control.release({});
  await question.waitFor({ state: "detached" });
  // A navigation that should not happen gives nothing to wait for, so the flow allows it 300 ms to
  // show up before it checks that the player is still there.
  await page.waitForTimeout(300);
  assert.match(page.url(), /playback/);
  // On the way back the collection may be asked for once more.
  await page.goBack();
  await page.waitForURL("**/collections");
  await see("通勤路上");
  assert.equal(saved(), undefined);
  assert.equal(await page.getByText("Sunday walks").filter({ visible: true }).count(), 0);
});

// The server carries out a change whose answer gets lost, and the screen must then follow the
// server. The second half removes a playlist through its only item, and the end checks that the
// search text outlives the managing mode.
flow("shelf: a collection shows what the server made of it", withLosses, async (tools) => {
  const { open, page, press, see, server } = tools;
  const order = () => server.world.collections.find(({ id }) => id === "col_own2")?.materialIds;
  await open("/collection-detail?id=col_own2");
  await press("管理内容");
  // The three rows stand for epi_s8n2, epi_own1 and epi_s10n4 in that order. Moving the first one
  // down gives epi_own1, epi_s8n2, epi_s10n4, which is what order must return although the press
  // was reported as failed.
  const [first = "", second, third] = await titles(page);
  await tools.loseAnswer(/moveEpisodeMine/);
  await page.getByRole("button", { name: "下移" }).first().click();
  await see("操作失败，请重试。");
  // Seen in its old place, the item would be moved once more.
  assert.deepEqual(await titles(page), [second, first, third]);
  assert.deepEqual(order(), ["epi_own1", "epi_s8n2", "epi_s10n4"]);

  await press(/^Ledger Line/);
  // nth counts from 0, so this waits until fewer than two rows are left: the playlist has opened
  // and shows its single item, which the next press removes.
  await page.getByRole("checkbox").nth(1).waitFor({ state: "detached" });
  await press(/^移除$/);
  await press("确认移除");
  // With its only item the playlist is gone, and the rest shows.
  await page.getByRole("checkbox").nth(1).waitFor();
  await page.getByRole("checkbox", { name: third }).waitFor({ state: "detached" });
  assert.deepEqual(await titles(page), [second, first]);

  const search = page.getByPlaceholder("搜索内容");
  await search.fill(first);
  await page.getByRole("checkbox", { name: second }).waitFor({ state: "detached" });
  await press("完成");
  assert.equal(await search.inputValue(), first);
});

flow("shelf: somebody far down a list sees that it failed", withLosses, async (tools) => {
  const { open, page, see, server, leaveAndReturn, picture } = tools;
  const { episodes } = server.world.ownMaterial;
  const [own] = episodes;
  assert(own);
  for (let number = 1; number <= 15; number++)
    episodes.push({ ...own, id: `epi_more${number}`, name: `Recording ${number}` });
  const notice = page.getByRole("alert").filter({ hasText: "内容刷新失败" });
  for (const { path, row, request } of [
    { path: "/managed-content", row: "Recording 1", request: "**/*episodes.listMine*" },
    { path: "/history", row: "The Island with One Bus", request: "**/*libraryHistory.list*" },
  ]) {
    await open(path);
    await see(row);
    await page.route(request, (route) => route.abort());
    await leaveAndReturn();
    await see("内容刷新失败");
    await page.mouse.move(200, 500);
    await page.mouse.wheel(0, 800);
    await notice.waitFor();
    // boundingBox gives null for an element that is not visible; the default of -1 then fails the
    // range check instead of throwing on the destructuring. A top edge of 0 or less, or of 800 or
    // more, counts as out of sight.
    const { y = -1 } = (await notice.boundingBox()) ?? {};
    assert(y > 0 && y < 800, `The notice stands at ${y}`);
    await picture(path);
    // The route has to go before the retry, or the retry would be aborted as well.
    await page.unroute(request);
    await notice.locator("..").getByRole("button", { name: "重试" }).click();
    await notice.waitFor({ state: "detached" });
    assert.equal(await page.getByText("内容刷新失败").count(), 0);
  }
});

// The second page is asked for twice. First it fails, and 上一页 must still lead back to page 1; then
// it loads, and its first row must be in view.
flow("shelf: the next page of a list shows from its beginning, or leads back", withLosses, async (tools) => {
  const { open, page, press, see } = tools;
  await open("/material-search?q=the&type=video");
  await see(/^1 \/ /);
  await page.route("**/search.materials*", (route) => route.abort());
  await press("下一页");
  await see("搜索失败");
  await page.unroute("**/search.materials*");
  await press("上一页");
  await see(/^1 \/ /);
  await press("下一页");
  await see(/^2 \/ /);
  // Links may be in the document without being shown, hence the check for visibility. A top edge
  // greater than 0 means that the row is not scrolled off upwards; while no link is visible the
  // result is undefined and the polling goes on.
  await page.waitForFunction(() => {
    const firstRow = [...document.querySelectorAll("a")].find((link) => link.checkVisibility());
    return firstRow && firstRow.getBoundingClientRect().top > 0;
  });
});

// Follows epi_own1 from download through editing and search to deletion, and then deletes a
// document. Both are downloaded first because the end checks that deleting them also empties the
// downloads.
flow("shelf: an item is edited, found by its new words and deleted", withLosses, async (tools) => {
  const { open, page, press, see, server } = tools;
  const item = () => server.world.ownMaterial.episodes.find(({ id }) => id === "epi_own1");
  for (const [address, settings] of [
    ["/playback?id=epi_own1", "更多"],
    ["/reader?id=doc_own1", "阅读设置"],
  ] as const) {
    await open(address);
    await press(settings);
    await press("下载供离线使用");
    await see("已下载");
  }
  await open("/library");
  await press("上传");
  await press("更多上传操作");
  await press("内容管理");
  await page.getByRole("button", { name: "编辑", exact: true }).nth(1).click();
  await page.getByPlaceholder("内容标题").fill(" ");
  await press("保存全部信息");
  await see("请填写内容标题。");
  await page.getByPlaceholder("内容标题").fill("Tuesday stand-up");
  await press("预设封面");
  // Names match by substring unless exact is set, so 7 would also find a name such as 预设封面 70. The
  // choice shows up later as a cover path ending in 007.jpg.
  await page.getByRole("radio", { name: "预设封面 7", exact: true }).click();
  await press("C1");
  await press("科技");
  // Meanwhile the item leaves its collection by the other way, which the form must not undo.
  await page.getByRole("button", { name: "加入合集" }).nth(1).click();
  const collections = page.getByRole("dialog");
  // The item is in this collection, so the click unticks it, and with no box left ticked the
  // dialog announces that the item leaves all collections.
  await collections.getByRole("checkbox", { name: "通勤路上" }).click();
  await collections.getByText("保存后将从所有个人合集中移除该内容。").waitFor();
  await collections.getByRole("button", { name: "保存", exact: true }).dblclick();
  await collections.waitFor({ state: "detached" });
  await press("保存全部信息");
  await page.getByPlaceholder("内容标题").waitFor({ state: "detached" });
  assert.deepEqual(
    [item()?.name, item()?.level, item()?.tags, item()?.cover?.slice(-7)],
    ["Tuesday stand-up", "C1", ["technology"], "007.jpg"],
  );

  assert(!server.world.collections.some(({ materialIds }) => materialIds.includes("epi_own1")));

  // The list behind has heard of it.
  await press("返回上一页");
  await see("Tuesday stand-up");
  const search = page.getByPlaceholder("搜索我的内容").filter({ visible: true });
  await search.fill("stand");
  await press("搜索全部资料");
  // The list behind shows such a row, too.
  await page.waitForURL(/\/material-search\?/);
  await page
    .getByRole("link", { name: /Tuesday stand-up/ })
    .filter({ visible: true })
    .waitFor();
  await page.goBack();
  await search.fill("");
  // The rows move as the whole list comes back.
  await page.getByRole("link", { name: /Notes on the Lisbon trip/ }).waitFor();

  await page.getByRole("button", { name: "Tuesday stand-up的更多操作" }).click();
  await press("删除媒体");
  // Another device is quicker, or an answer was lost.
  server.world.ownMaterial.episodes = server.world.ownMaterial.episodes.filter((one) => one !== item());
  // Used for both deletions, since the locator is looked up again at each use. In the first one
  // the server no longer has the item, so the row must go although there is nothing left to
  // delete.
  const confirm = page.getByRole("alertdialog").getByRole("button", { name: "删除", exact: true });
  await confirm.dblclick();
  await page.getByRole("link", { name: /Tuesday stand-up/ }).waitFor({ state: "detached" });
  await page.getByRole("alertdialog").waitFor({ state: "detached" });

  await page.getByRole("button", { name: "Notes on the Lisbon trip的更多操作" }).click();
  await press("删除文档");
  await confirm.dblclick();
  await see("Lecture 4: Rivers and Deltas");
  await page.getByRole("link", { name: /Notes on the Lisbon trip/ }).waitFor({ state: "detached" });
  assert.deepEqual(server.world.ownMaterial.documents, []);
  await press("离线下载");
  await see("暂无下载内容");
});

flow("shelf: what was typed goes only when the learner says so", withLosses, async (tools) => {
  const { open, page, press, see, server, leaveAndReturn } = tools;
  const description = page.getByPlaceholder("内容简介").filter({ visible: true });
  const question = page.getByRole("alertdialog");
  // The first item is still being processed.
  const edit = page.getByRole("button", { name: "编辑", exact: true }).nth(1);
  await open("/managed-content");
  await edit.click();
  await description.fill("Notes of an evening.");
  // Another item is opened, the form is closed, the screen is left.
  for (const drop of [() => edit.click(), () => press("取消"), () => press("返回上一页")]) {
    // Each attempt raises the question, and 继续编辑 has to bring back the same form with its text, so
    // the next attempt starts from the same state.
    await drop();
    await question.getByRole("button", { name: "继续编辑" }).click();
    assert.equal(await description.inputValue(), "Notes of an evening.");
  }
  server.world.ownMaterial.episodes = [];
  server.world.ownMaterial.documents = [];
  // Read anew, the list would take the form with it.
  await leaveAndReturn();
  await press("保存全部信息");
  await see(/^这个内容已在别处被删除/);
  assert.equal(await description.inputValue(), "Notes of an evening.");
  await press("取消");
  await question.getByRole("button", { name: "离开" }).click();
  await see("还没有导入内容");

  await press("手动创建媒体");
  await description.fill("Notes of another evening.");
  await page.getByRole("button", { name: "取消" }).dblclick();
  await question.getByRole("button", { name: "离开" }).click();
  await see("还没有导入内容");
  // The second half of the double press must not have raised another question that is still open
  // after the first was answered.
  assert.equal(await question.count(), 0);
});

flow("shelf: who goes back while an edit is being saved keeps it", learner, async (tools) => {
  const { open, page, press, server } = tools;
  const description = page.getByPlaceholder("内容简介").filter({ visible: true });
  await open("/managed-content");
  await page.getByRole("button", { name: "编辑", exact: true }).nth(1).click();
  await description.fill("Notes of an evening.");
  // The save cannot finish while episodes.get is held, so pressing back is sure to fall in the
  // middle of it. After release the form closes by itself, and the description must have reached
  // the server.
  server.control.trouble({ at: "episodes.get", kind: "hold" });
  await press("保存全部信息");
  await press("返回上一页");
  await press("继续编辑");
  assert.equal(await description.inputValue(), "Notes of an evening.");
  server.control.release({});
  await description.waitFor({ state: "detached" });
  const item = server.world.ownMaterial.episodes.find(({ id }) => id === "epi_own1");
  assert.equal(item?.description, "Notes of an evening.");
});

// The second half of a double press comes as soon as the next row stands there and can be pressed. Text, because the
// compiler adds helpers to functions that the page does not have.
const pressNextRow = `new Promise((done) => {
  const firstButton = () => [...document.querySelectorAll("button")].find((one) => one.textContent === "取消收藏");
  const pressed = firstButton();
  const timer = setInterval(() => {
    const next = firstButton();
    if (next === pressed || next.disabled) return;
    clearInterval(timer);
    const { x, y } = next.getBoundingClientRect();
    document.elementFromPoint(x + 20, y + 10).click();
    done();
  }, 5);
})`;

flow("shelf: a double press takes one favorite off the list", learner, async ({ open, page, server }) => {
  fillTwoPages(server);
  await open("/favorites");
  const remove = page.getByRole("button", { name: "取消收藏" });
  await remove.first().waitFor();
  // Not awaited yet: the script has to note the first button before the real click comes, and then
  // waits for a row that only this click brings up. Awaiting it here would never end.
  const second = page.evaluate(pressNextRow);
  await remove.first().click();
  await second;
  // Gives a second removal the time to reach the server before the count: 21 favorites less one is
  // 20, and 19 would mean that both presses counted.
  await page.waitForTimeout(500);
  assert.equal(server.world.favorites.usr_learner?.length, 20);
  await remove.first().click();
  await eventually(() => server.world.favorites.usr_learner?.length === 19, "The list stays shut");
});

// Two forms stay open while what they were opened from disappears: first the card that offers
// 加入合集, then the collection itself. Typed titles must remain, and saving the second form must
// report that the collection is gone.
flow("shelf: a form outlives the card or the page that it was opened from", withLosses, async (tools) => {
  const { open, page, press, see, server, leaveAndReturn } = tools;
  const title = page.getByPlaceholder("合集名称", { exact: true });
  await open("/managed-content");
  await press("加入合集");
  await page.getByRole("dialog").getByRole("button", { name: "新建合集" }).click();
  await title.fill("Sunday walks");
  // A long import would push the card off the first page just the same.
  Object.assign(server.world.ownMaterial, { episodes: [], documents: [] });
  await leaveAndReturn();
  await see("还没有导入内容");
  assert.equal(await title.inputValue(), "Sunday walks");

  await open("/collection-detail?id=col_own2");
  await press("编辑合集");
  await title.fill("Monday walks");
  server.world.collections = server.world.collections.filter(({ id }) => id !== "col_own2");
  await leaveAndReturn();
  await see("合集不存在或无权访问");
  await press("保存");
  await see(/^这个合集已在别处被删除/);
  assert.equal(await title.inputValue(), "Monday walks");
});

// Two pages of one browser context share the sign-in and act as two devices. Both open the form
// for the same item before either saves, so the later save comes from a form with old values.
flow("shelf: what two devices change about one item all holds", learner, async (tools) => {
  const { open, page: phone, context, server } = tools;
  const item = () => server.world.ownMaterial.episodes.find(({ id }) => id === "epi_own1");
  const tablet = await context.newPage();
  await open("/managed-content");
  await tablet.goto(`${server.baseURL}/managed-content`);
  await tablet.getByRole("button", { name: "编辑", exact: true }).nth(1).click();
  // The phone shows it by a word that its new title lacks.
  await phone.getByPlaceholder("搜索我的内容").fill("team");
  await phone.getByText("Lecture 4: Rivers and Deltas").waitFor({ state: "detached" });
  await phone.getByRole("button", { name: "编辑", exact: true }).click();

  await tablet.getByPlaceholder("内容标题").fill("Tuesday stand-up");
  await tablet.getByPlaceholder("内容简介").fill("Who does what this week");
  await tablet.getByRole("button", { name: "通勤路上" }).click();
  await tablet.getByRole("button", { name: "保存全部信息" }).click();
  await tablet.getByPlaceholder("内容标题").waitFor({ state: "detached" });
  // Browsers let a page behind another one wait.
  await tablet.close();
  // Only the level is touched on the phone. Title, description and collections in its form date
  // from before the tablet's save and must not overwrite it.
  await phone.getByRole("button", { name: "C1", exact: true }).click();
  await phone.getByRole("button", { name: "保存全部信息" }).click();
  await phone.getByPlaceholder("内容标题").waitFor({ state: "detached" });

  assert.deepEqual(
    [item()?.name, item()?.description, item()?.level],
    ["Tuesday stand-up", "Who does what this week", "C1"],
  );
  const commute = server.world.collections.find(({ id }) => id === "col_own2");
  assert.equal(commute?.materialIds.includes("epi_own1"), false);

  const [text] = server.world.ownMaterial.documents;
  assert(text);
  await phone.getByPlaceholder("搜索我的内容").fill("lisbon");
  await phone.getByText("Notes on the Lisbon trip").waitFor();
  await phone.getByRole("button", { name: "编辑", exact: true }).click();
  // Changes the server's own object in place, as another device would after the form was opened.
  // The later checks read the same object, so they see both this change and the level from the
  // form.
  Object.assign(text, { title: "Four days by the Tejo", author: "Ada", description: "Trams and tiles" });
  await phone.getByRole("button", { name: "C1", exact: true }).click();
  await phone.getByRole("button", { name: "保存全部信息" }).click();
  await phone.getByPlaceholder("内容标题").waitFor({ state: "detached" });
  assert.deepEqual(
    [text.title, text.author, text.description, text.level],
    ["Four days by the Tejo", "Ada", "Trams and tiles", "C1"],
  );
});

/** Gives the learner so many favorites that the last one stands on a page of its own. */
function fillTwoPages({ world }: FlowTools["server"]) {
  // Pages hold 20 rows, so 21 videos fill one page and leave one over. A catalogue with fewer than
  // 21 videos would break the flows that count on this.
  const videos = world.catalogue.episodes.filter(({ type }) => type === "video").slice(0, 21);
  // The index serves as the minutes, so the timestamps run from 00:00 to 00:20 on the first day of
  // the year and no two are equal.
  world.favorites.usr_learner = videos.map(({ id }, index) => ({
    kind: "episode",
    id,
    createdAt: new Date(Date.UTC(2026, 0, 1, 0, index)).toISOString(),
  }));
  return videos;
}

flow("shelf: a search asks once the typing pauses, for its first page", learner, async (tools) => {
  const { open, page, press, see, server } = tools;
  const found = fillTwoPages(server).at(-1)?.name ?? "";
  const asked: string[] = [];
  page.on("request", (request) => {
    if (request.url().includes("favorites.listEpisodes")) asked.push(request.url());
  });
  // The page's timers come under control only if the clock is installed before the page sets them,
  // hence before open.
  await page.clock.install();
  await open("/library");
  await press("下一页");
  await see("2 / 2");
  // pauseAt can only go forward, so the target lies a minute ahead. While the clock stands still
  // the pause after typing cannot run out, so no request may go out, however long the typing
  // takes.
  await page.clock.pauseAt(Date.now() + 60_000);
  const before = asked.length;
  // A phone's keyboard puts a blank behind a word that it completes.
  await page.getByPlaceholder("搜索收藏").pressSequentially(`${found} `);
  assert.equal(asked.length, before);
  await page.clock.resume();
  await page.getByText("2 / 2").waitFor({ state: "detached" });
  await page.getByRole("link", { name: found }).waitFor();
  // One more request and no second: neither the blank at the end nor the change from page 2 to
  // page 1 may ask separately.
  assert.equal(asked.length, before + 1);
});

flow(
  "shelf: when the last favorite of the last page goes, the page before it shows",
  withLosses,
  async ({ open, page, press, see, server, picture }) => {
    fillTwoPages(server);
    await open("/library");
    await press("下一页");
    await see("2 / 2");
    await page
      .getByRole("button", { name: /的更多操作$/ })
      .first()
      .click();
    server.control.trouble({ at: "favorites.toggleEpisode", kind: "fail" });
    await press("取消收藏");
    await see("操作失败，请重试。");
    await press("重试");
    await eventually(() => server.world.favorites.usr_learner?.length === 20, "The favorite is still there");
    // nth(19) is the twentieth row, so the full first page is on screen, and the page counter is
    // gone because there is only one page now.
    await page
      .getByRole("button", { name: /的更多操作$/ })
      .nth(19)
      .waitFor();
    assert.equal(await page.getByText("2 / 2").count(), 0);
    await picture("favorites");
  },
);

flow("shelf: media at an address become an episode", { ...learner, language: "en-US" }, async (tools) => {
  const { open, page, press, see, server } = tools;
  await open("/managed-content");
  await press("Create media manually");
  await page.getByRole("button", { name: "Create media", exact: true }).click();
  await see("Enter a title.");
  await page.getByPlaceholder("Title", { exact: true }).fill("Harbour sounds");
  await page.getByPlaceholder("Media address").fill("https://media.example.com/harbour.mp3");
  await page.getByPlaceholder("Length (seconds)").fill("90");
  await press("Audio");
  await press("通勤路上");
  // Holds the creation so that the double press and the press on Back both happen before the
  // answer. One episode must result, and the chosen collection must hold its id.
  server.control.trouble({ at: "episodes.createMine", kind: "hold" });
  await page.getByRole("button", { name: "Create media", exact: true }).dblclick();
  // The save may yet fail. Once it is done the form closes by itself, and the answer comes too late.
  await press("Back");
  await see("Keep editing");
  server.control.release({});
  await page.waitForURL("**/managed-content");
  await press("Leave");
  await see("Harbour sounds");
  const made = server.world.ownMaterial.episodes.filter(({ name }) => name === "Harbour sounds");
  assert.equal(made.length, 1);
  const collection = server.world.collections.find(({ id }) => id === "col_own2");
  assert(collection?.materialIds.includes(made[0]?.id ?? ""));
  // The list has not been opened a second time over the first.
  await press("Back");
  await page.waitForURL("**/mine");
});

flow("shelf: an import becomes an upload before the learner's eyes", withLosses, async (tools) => {
  const { open, page, press, see, server, picture } = tools;
  const { ownMaterial, imports } = server.world;
  const [running, broken] = imports.tasks;
  const lecture = ownMaterial.episodes.find(({ name }) => name === running?.title);
  assert(running && broken && lecture);
  broken.source = { url: "https://youtu.be/dQw4w9WgXcQ" };
  await open("/library");
  await press("上传");
  const heading = page.getByRole("heading", { name: "导入任务" });
  await heading.waitFor();
  await picture("imports");
  const upload = page.getByRole("link", { name: /Rivers and Deltas/ });
  assert.equal(await upload.count(), 0);

  // The imports are out of sight here: the list itself looks again.
  await press("视频");
  await see("35%");
  // Task and episode change together, as a finished import would leave them. Nothing reloads the
  // page, so the link can appear only if the list asks the server again.
  Object.assign(running, { status: "succeeded", resourceId: lecture.id });
  Object.assign(lecture, { status: "ready", processingWorkflow: null });
  await upload.waitFor();
  await press("全部");
  await page.getByRole("progressbar").filter({ visible: true }).waitFor({ state: "detached" });

  // times: 1 lets the route catch one request and then drop out, so the next retry reaches the
  // server and meets the refusal set below, and the one after that goes through.
  await page.route("**/*documentImports.retryMine*", (route) => route.abort(), { times: 1 });
  await press("重试");
  await see("检查网络后重试。");
  server.control.trouble({ at: "documentImports.retryMine", kind: "fail", message: "稍后再试。" });
  await press("重试操作");
  await see("稍后再试。");
  await press("重试操作");
  await page.getByText("稍后再试。").waitFor({ state: "detached" });
  await press("删除记录");
  const confirm = page.getByRole("alertdialog").getByRole("button", { name: "删除记录" });
  // The task is deleted on the server while the answer gets lost, so the section must vanish
  // without a confirmation having arrived.
  await tools.loseAnswer(/documentImports\.deleteMine/);
  await confirm.dblclick();
  await heading.waitFor({ state: "detached" });
  assert.deepEqual(
    imports.tasks.filter(({ status }) => status !== "succeeded"),
    [],
  );
});
