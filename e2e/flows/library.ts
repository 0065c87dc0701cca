// Finding material: the home tab, the catalogue and the history.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { eventually, flow } from "../harness";

const refused = /Failed to load resource/;
const learner = { signedInAs: "learner@example.com" };

/** Titles of the links in the window, from top to bottom. Text, because the page lacks the compiler's helpers. */
const titles = `[...document.querySelectorAll("a[href*='playback?'], a[href*='reader?']")]
  .map((link) => ({ top: link.getBoundingClientRect().top, title: link.innerText.split("\\n")[0] }))
  .filter(({ top }) => top > 0 && top < innerHeight - 80)
  .sort((a, b) => a.top - b.top).map(({ title }) => title)`;
const titlesInView = (page: Page) => page.evaluate<string[]>(titles);

async function scrollDown(page: Page, times: number) {
  await page.mouse.move(190, 500);
  for (let step = 0; step < times; step++) {
    await page.mouse.wheel(0, 900);
    await page.waitForTimeout(150);
  }
}

flow(
  "library: from home to the catalogue, narrowed by type, level, tag and words",
  { ...learner, language: "en-US" },
  async ({ page, open, press, see, picture }) => {
    await open("/");
    await see("The Island with One Bus");
    await see("For you");
    await picture("home");
    await page.getByRole("link", { name: "View all" }).nth(2).click();
    await page.waitForURL("**/discover?filter=book");
    await press("Open filters");
    await page.getByRole("button", { name: "Video", exact: true }).click();
    await page.getByRole("radio", { name: "B1-B2" }).click();
    await page.getByRole("button", { name: "Travel", exact: true }).click();
    await picture("filters");
    await press("Apply filters");
    await see("The Island with One Bus");
    assert.equal(await page.locator("a[href*='reader?']").filter({ visible: true }).count(), 0);
    await page.getByRole("textbox", { name: "Search content" }).fill(" one bus ");
    await page.waitForFunction(`(${titles}).join() === "The Island with One Bus"`);
    await page.getByRole("textbox", { name: "Search content" }).fill("nothing is called this");
    await see("Nothing here yet");
    await press("Clear search");
    await page.waitForFunction(`(${titles}).length > 3`);
  },
);

flow("library: the list is where it was, after an item and after a turn", learner, async (tools) => {
  const { page, open, see, press } = tools;
  await open("/discover");
  await see("The Island with One Bus");
  await scrollDown(page, 8);
  const [, , opened = ""] = await titlesInView(page);
  await page.getByRole("link", { name: opened }).filter({ visible: true }).first().click();
  await page.waitForURL(/playback|reader/);
  await press("返回");
  await page.getByRole("textbox", { name: "搜索内容" }).or(page.getByText(opened).first()).first().waitFor();
  await page.waitForTimeout(500);
  assert((await titlesInView(page)).includes(opened), `${opened} is out of view`);

  const before = await titlesInView(page);
  await page.setViewportSize({ width: 844, height: 700 });
  await page.waitForTimeout(800);
  const turned = await titlesInView(page);
  assert(
    turned.some((title) => before.includes(title)),
    `The turn lost the place: ${before} became ${turned}`,
  );
});

flow(
  "library: a bookmark is kept, and one that fails says so",
  { ...learner, expectedErrors: [refused] },
  async (tools) => {
    const { page, server, open, see } = tools;
    const marks = () => JSON.stringify(server.world.favorites.usr_learner ?? []);
    await open("/discover");
    await see("The Island with One Bus");
    server.control.trouble({ at: "favorites.toggleEpisode", kind: "fail" });
    const before = marks();
    await page.getByRole("button", { name: "收藏", exact: true }).first().click();
    await see("保存失败，请重试");
    assert.equal(marks(), before);
    await page.getByRole("button", { name: "好" }).click();
    const marked = page.getByRole("button", { name: "取消收藏" });
    const count = await marked.count();
    await page.getByRole("button", { name: "收藏", exact: true }).first().click();
    await eventually(() => marks() !== before, "The bookmark is not saved");
    await marked.nth(count).waitFor();
  },
);

flow(
  "library: what was opened is in the history; a failed refresh hides nothing",
  { ...learner, expectedErrors: [refused] },
  async ({ page, server, open, press, see, leaveAndReturn, picture }) => {
    await open("/");
    await see("接着上次的");
    server.control.trouble({ at: "recommendations.list", kind: "fail", times: 2 });
    await leaveAndReturn();
    await see("推荐暂时无法加载");
    await see("The Island with One Bus");
    await press("重试");
    await page.getByText("推荐暂时无法加载").waitFor({ state: "detached" });
    await press("全部历史");
    await page.waitForURL("**/history");
    await press("文档");
    await see(/已阅读 \d+%/);
    await picture("history");
  },
);

flow(
  "library: a new learner is told what to do",
  { signedInAs: "second@example.com" },
  async ({ open, see, press, picture }) => {
    await open("/");
    await see("从喜欢的内容开始，学习进度会保存在这里。");
    await picture("home");
    await press("全部历史");
    await see("这里还没有内容");
  },
);
