// The screens for finding material: home, the catalogue and the learning history.
import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { eventually, flow } from "../harness";

const learner = { signedInAs: "learner@example.com" };
/**
 * The browser logs this for a request that fails; flows that provoke failures list it as expected.
 */
const refused = /Failed to load resource/;

/**
 * Links to playback or reader stand for the items. Hidden ones don't count, as a screen behind the
 * present one may still hold its list. Without a title the text isn't filtered.
 */
const material = (page: Page, title?: string) =>
  page.locator('a[href^="/playback"], a[href^="/reader"]').filter({ hasText: title, visible: true });

/** Does not wait for the item as `boundingBox` would: a busy page could then look like an empty one. */
const isInView = (item: Locator) =>
  item.evaluateAll((found) =>
    found.some((element) => {
      // Partly in view is enough: top -40 with bottom 20 counts, bottom 0 doesn't. If no element
      // is found, the result is false.
      const { top, bottom } = element.getBoundingClientRect();
      return bottom > 0 && top < innerHeight;
    }),
  );

/** Waits until the item stays in view; `meanwhile` may help it there. */
async function waitForView(page: Page, item: Locator, meanwhile?: () => Promise<void>) {
  // A list on its way to another place may pass the item by.
  for (let wait = 0, seen = 0; seen < 4; wait++) {
    assert(wait < 100, `${item} is out of view`);
    // Four sightings in a row are needed, with 60 milliseconds between them; a single miss starts
    // the count anew. `meanwhile` runs just after a miss, so scrolling stops as soon as the item
    // shows. The assertion above ends the wait after a hundred rounds.
    seen = (await isInView(item)) ? seen + 1 : 0;
    if (seen === 0) await meanwhile?.();
    await page.waitForTimeout(60);
  }
}

/**
 * Evaluated as text in the page. `toJSON` is needed because spreading a `DOMRect` copies none of
 * its fields. Links above the edge or without width drop out; of those at the same height the
 * leftmost wins. At least one must remain, or reading `href` throws.
 */
const uppermost = `[...document.querySelectorAll('a[href^="/playback"], a[href^="/reader"]')]
  .map((link) => ({ href: link.getAttribute("href"), ...link.getBoundingClientRect().toJSON() }))
  .filter(({ top, width }) => top >= 0 && width > 0)
  .sort((a, b) => a.top - b.top || a.left - b.left)[0].href`;

/** The address of the first item that is wholly in view, once the list has come to rest. */
async function firstInView(page: Page) {
  for (let last = ""; ; await page.waitForTimeout(200)) {
    // At rest means that two readings, 200 milliseconds apart, name the same link.
    const first = await page.evaluate<string>(uppermost);
    if (first === last) return first;
    last = first;
  }
}

/** What the catalogue was asked for, request by request. */
function noteSearches(page: Page) {
  // The caller gets this very array and the listener goes on filling it, so it must be emptied in
  // place, as `searches.length = 0` does, and not replaced.
  const searches: string[] = [];
  page.on("request", (request) => {
    const { pathname, searchParams } = new URL(request.url());
    if (!/episodes\.list|documents\.listVisible/.test(pathname)) return;
    // The search text sits in the JSON of the `input` parameter. A request without one is noted
    // too, so the length tells how many requests there were.
    searches.push(/"query":"([^"]*)"/.exec(searchParams.get("input") ?? "")?.[1] ?? "");
  });
  return searches;
}

flow("library: home leads on to what was begun and to each kind of material", learner, async (tools) => {
  const { open, page, press, see, server, picture } = tools;
  const preferences = server.world.learningPreferences.usr_learner;
  if (preferences) preferences.onboardingStatus = "deferred";
  await open();
  await see("完善学习资料，让 Brimvex 更了解你 →");
  await see("今日学习");
  await see("已播放 42%");
  await picture("home");
  await press("全部历史");
  await page.waitForURL("**/history");
  await press("返回");
  await page.getByRole("link", { name: "查看全部" }).nth(2).click();
  await page.waitForURL("**/discover?filter=book");
  await press("打开筛选");
  await page.getByRole("button", { name: "书籍", pressed: true }).waitFor();
});

flow("library: home stands still when the day's plan comes", learner, async ({ open, page, see }) => {
  // The promise's function runs at once, so `deliver` is the real one before the route can need
  // it. The plan's request then hangs until the position has been measured.
  let deliver = () => {};
  const delivery = new Promise<void>((resolve) => {
    deliver = resolve;
  });
  await page.route(/review\.queue/, async (route) => {
    await delivery;
    await route.continue();
  });
  await open();
  const below = page.getByText("接着上次的");
  await below.waitFor();
  const before = await below.boundingBox();
  deliver();
  await see("开始学习 →");
  assert.deepEqual(await below.boundingBox(), before);
});

flow("library: home begins with what was just played, whatever answer is overdue", learner, async (tools) => {
  const { open, page, press, see } = tools;
  const title = "Small Talk: Moving House";
  await open();
  await see(title);
  // A handler that does nothing leaves the request without an answer. `times: 1` confines this to
  // the first one; later requests go through.
  await page.route(/libraryHistory\.list/, () => {}, { times: 1 });
  // Waiting begins before the presses that cause the request, or it could be over before anyone
  // looks.
  const overdue = page.waitForRequest(/libraryHistory\.list/);
  await press("知识库");
  await press("推荐");
  await overdue;
  await press(new RegExp(title));
  await press(/^播放$/);
  const saved = page.waitForResponse(/updateProgress/);
  await press(/^暂停$/);
  // Leaving before the progress is saved could let the home screen load the old order.
  await saved;
  await press("返回");
  await eventually(
    async () => (await material(page).first().textContent())?.includes(title),
    "What was played last does not come first",
  );
});

flow("library: the catalogue is narrowed by type, level, tag and words", learner, async (tools) => {
  const { open, page, press, see, picture } = tools;
  const searches = noteSearches(page);
  await open("/discover?filter=video");
  await material(page, "Why We Love Sad Songs").waitFor();
  await press("打开筛选");
  const filters = page.getByRole("dialog", { name: "筛选" });
  await filters.getByRole("button", { name: "书籍" }).click();
  await filters.getByRole("radio", { name: "B1-B2" }).click();
  await filters.getByRole("button", { name: "美食" }).click();
  await picture("filters");
  await press("应用筛选");
  // The filters are still on their way down.
  const search = page.getByRole("textbox", { name: "搜索内容" });
  // Typed key by key, since a redraw or a closing sheet that took the focus would swallow letters;
  // `fill` wouldn't show that.
  await search.pressSequentially("butter", { delay: 80 });
  assert.equal(await search.inputValue(), "butter");
  await material(page, "Bread, Butter, Thunder").waitFor();
  await search.fill("");
  await material(page, "The Long Way to Lunch").waitFor();
  await material(page, "Why We Love Sad Songs").waitFor({ state: "detached" });
  // `count` doesn't wait, so the lines above first make sure that the narrowed list is showing.
  assert.equal(
    await material(page)
      .filter({ hasText: /A1|A2|C1|C2/ })
      .count(),
    0,
  );

  searches.length = 0;
  await search.pressSequentially(" lunch ", { delay: 30 });
  await material(page, "Bread, Butter, Thunder").waitFor({ state: "detached" });
  await material(page, "The Long Way to Lunch").waitFor();
  // Seven keystrokes, 30 milliseconds apart, lead to one request: the typing is waited out and the
  // spaces are cut off.
  assert.deepEqual(searches, ["lunch"]);
  await search.fill("no such words");
  await see("这里还没有内容");
  await press("清除搜索");
  await material(page, "Bread, Butter, Thunder").waitFor();
});

flow(
  "library: a bookmark is set in its place, once",
  { ...learner, expectedErrors: [refused] },
  async ({ open, page, press, see, server }) => {
    await open("/discover");
    // Each enclosing `div` matches; of nested ones the last in document order is the innermost,
    // the item's own row.
    const row = page.locator("div", { has: material(page, "The Island with One Bus") }).last();
    // `exact` matters: the name for taking a bookmark away contains this one.
    const bookmark = row.getByRole("button", { name: "收藏", exact: true });
    server.control.trouble({ at: "favorites.toggleEpisode", kind: "fail" });
    await bookmark.click();
    await see("保存失败，请重试");
    await press("好");

    const toggles: string[] = [];
    page.on("request", (request) => {
      if (request.url().includes("favorites.toggle")) toggles.push(request.postData() ?? "");
    });
    // Answers are held back, so the marks that show from here on are set before the server has
    // replied.
    server.control.trouble({ at: "favorites.toggleEpisode", kind: "hold" });
    await bookmark.dblclick();
    await row.getByRole("button", { name: "取消收藏" }).waitFor();
    // The next one does not have to wait for the answer.
    const marked = page.getByRole("button", { name: "取消收藏" });
    const before = await marked.count();
    await page.getByRole("button", { name: "收藏", exact: true }).first().click();
    await eventually(async () => (await marked.count()) === before + 1, "The next mark waits for an answer");
    server.control.release({});
    // One request from the double click and one from the next item: more would mean that the
    // second click counted, fewer that a mark was lost.
    await eventually(() => toggles.length === 2, "Not every mark is saved once");
    const isSaved = (toggle: string) =>
      server.world.favorites.usr_learner?.some(({ id }) => toggle.includes(id));
    await eventually(() => toggles.every(isSaved), "A mark is not saved");
  },
);

for (const window of ["phone", "wide"] as const)
  flow(`library: the way back leads to the same spot (${window})`, { ...learner, window }, async (tools) => {
    const { open, page, press } = tools;
    await open("/discover");
    // From the second page of the catalogue, which a list that starts anew would not show.
    const item = material(page, "Learning to Read Maps").first();
    await page.mouse.move(200, 400);
    await waitForView(page, item, () => page.mouse.wheel(0, 500));
    await item.click();
    await page.waitForURL(/playback|reader/);
    await page.goBack();
    // No helper this time: the list must come back to the spot without being scrolled.
    await waitForView(page, item);

    // Another number of columns builds the list anew.
    const first = page.locator(`a[href="${await firstInView(page)}"]`);
    const size = page.viewportSize();
    await page.setViewportSize({ width: 700, height: 900 });
    // Found by its address, as its place changes with the columns.
    await waitForView(page, first);
    if (size) await page.setViewportSize(size);
    await waitForView(page, first);

    // Who empties a search is at the top of the list, and not where its result stands.
    const search = page.getByRole("textbox", { name: "搜索内容" });
    await waitForView(page, search, () => page.mouse.wheel(0, -2_000));
    const top = material(page, "The Island with One Bus");
    await search.fill("maps");
    // Makes sure that the search has taken hold before it is cleared; otherwise there would be
    // nothing to come back from.
    await top.waitFor({ state: "detached" });
    await press("清除搜索");
    // Item and search field must both be in view, which shows that the list stands at its top.
    await waitForView(page, top);
    await waitForView(page, search);
  });

flow("library: the history is parted by type and searched", learner, async ({ open, page, press, see }) => {
  await open("/history");
  await see("已播放 42%");
  await press("文档");
  await material(page, "A Short History of Queueing").waitFor();
  await material(page, "The Island with One Bus").waitFor({ state: "detached" });
  await press("全部");
  await page.getByRole("textbox", { name: "搜索学习历史" }).fill("island");
  await material(page, "A Short History of Queueing").waitFor({ state: "detached" });
  await material(page, "The Island with One Bus").waitFor();
});

flow("library: a new learner is told where to begin", { ...learner, world: "empty" }, async (tools) => {
  const { open, see, picture } = tools;
  await open();
  await see("从喜欢的内容开始，学习进度会保存在这里。");
  await see("当前类别暂无推荐内容。");
  await picture("home");
  await open("/discover");
  await see("这里还没有内容");
  await open("/history");
  await see("这里还没有内容");
  await picture("history");
});

flow(
  "library: what fails to load is loaded on a retry, and what is loaded stays",
  { ...learner, expectedErrors: [refused] },
  async ({ open, page, context, press, see, server, leaveAndReturn, picture }) => {
    // The cache asks a second time by itself.
    const fail = (at: string) => server.control.trouble({ at, kind: "fail", times: 2 });
    // The start asks ahead of the tab, and would use up failures that are counted.
    const home = /recommendations\.list/;
    await page.route(home, (route) => route.abort());
    await open();
    await see("推荐暂时无法加载");
    // The block must go before the retry, or that would fail too.
    await page.unroute(home);
    await press("重试");
    await see("已播放 42%");
    fail("recommendations.list");
    await leaveAndReturn();
    await see("推荐暂时无法加载");
    // The message and the earlier content must show together: a failed refresh takes nothing away.
    await see("已播放 42%");
    await picture("home");

    await context.setOffline(true);
    await press("搜索内容");
    await see("资料加载失败");
    // No retry is pressed here: the catalogue loads by itself once the connection is back.
    await context.setOffline(false);
    await material(page, "Why We Love Sad Songs").waitFor();

    fail("documents.listVisible");
    await open("/discover");
    await see("资料加载失败");
    await picture("catalogue");
    await press("重试");
    await material(page, "The Island with One Bus").waitFor();
    // Set after the first page is there, so that the failures fall on the next one.
    fail("documents.listVisible");
    await page.mouse.move(200, 400);
    for (let step = 0; step < 12; step++) await page.mouse.wheel(0, 1_000);
    await press("加载失败，重试");
    // Coming near it loads the next page: it may be gone before it can be pressed.
    await page.getByRole("button", { name: "加载更多" }).waitFor();
  },
);
