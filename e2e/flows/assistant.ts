// The ways into the assistant: none in the ordinary build, all of them in the build that shows it.
import assert from "node:assert/strict";
import { flow } from "../harness";
import { article, book, film } from "../material";

/**
 * No web root is named here, so the first flow gets the default build; the second one names the
 * build with the assistant.
 */
const learner = { signedInAs: "learner@example.com" };

flow(
  "assistant: the ordinary build has no door to it",
  learner,
  async ({ page, server, open, press, see }) => {
    const noDoor = async (place: string) => {
      // Looks at visible words and at labels, so that a button with just an icon is found too. It
      // does not wait, which is why the screens are first given time to show something of their
      // own.
      const doors = page.getByText(/Zav|[问与] ?AI/).or(page.getByLabel(/Zav|[问与] ?AI/));
      // Comparing the texts with an empty list, and not their number with zero, makes a failure
      // show what was found and where.
      assert.deepEqual(await doors.allTextContents(), [], place);
    };
    await open();
    await see("接着上次的");
    await noDoor("home");
    await press("我的");
    await see("外部服务");
    await noDoor("the learner's tab");
    await open(`/playback?id=${film}`);
    await press("更多");
    await see("加入合集");
    await noDoor("the player");
    await open(`/reader?id=${article}`);
    await press("阅读设置");
    await see("中文译文");
    await noDoor("the reader");
    await open(`/reader?id=${book}&readerMode=original`);
    await see(/原书/);
    await noDoor("a book in its own layout");
    const sentence = server.world.notes.usr_learner?.sentences[0]?.id;
    await open(`/note-detail?type=sentence&id=${sentence}`);
    await see("编辑");
    await noDoor("a saved sentence");
    // Knowing the address must not help either: each of them ends on the home screen, with nothing
    // of it left in the address bar.
    for (const address of ["/zav", "/settings-zav", "/settings-zav-memory"]) {
      await open(address);
      await see("接着上次的");
      assert(!page.url().includes("zav"), address);
    }
  },
);

flow(
  "assistant: the build that shows it leads there",
  { ...learner, webRoot: "dist/zav" },
  async ({ page, open, press }) => {
    await open();
    await press("Zav AI");
    await page.waitForURL(/\/zav$/);
    await open("/mine");
    await press(/Zav 设置/);
    await page.waitForURL(/\/settings-zav$/);
  },
);

flow(
  "assistant: the summary of a sentence shows what is known of it",
  { webRoot: "dist/pages" },
  async ({ page, open, picture, see }) => {
    await open("/assistant/sentence-summary");
    await see("被动语态");
    await picture("summary");
    const scores = await page.getByRole("meter", { name: "复杂度：" }).all();
    // The attribute is text, so the scores are compared as strings, in the order of the page.
    assert.deepEqual(await Promise.all(scores.map((score) => score.getAttribute("aria-valuenow"))), [
      "7.2",
      "10",
    ]);
    // Two sentences have scores but just one shows a grammar frame, and one more is still being
    // worked on. Counting does not wait; the page has settled by the first picture.
    assert.equal(await page.getByRole("heading", { name: "语法框架" }).count(), 1);
    assert.equal(await page.getByText("从句类型").count(), 0);
    assert.equal(await page.getByText("正在分析句子…").count(), 1);
    await page.setViewportSize({ width: 1024, height: 768 });
    await picture("wide");
  },
);
