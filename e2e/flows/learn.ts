/*
 * Checks the learner's notebook and statistics in a browser, with the learner signed in. The
 * notebook flows reach into the server's data through `server.world`: one picks a word from it to
 * search for, the others add copies of a word and watch what the page does with them. The search
 * and the statistics run the same steps in a phone and in a wide window. Where positions or counts
 * of requests are compared, the page first gets time to come to rest.
 */
import assert from "node:assert/strict";
import { flow } from "../harness";

const signedInAs = "learner@example.com";

for (const look of [
  {
    name: "phone",
    language: "zh-CN",
    search: "搜索单词",
    filter: "筛选笔记",
    due: "仅待复习",
    sentences: "句子",
  },
  {
    name: "wide",
    language: "en-US",
    search: "Search words",
    filter: "Filter notes",
    due: "Due for review only",
    sentences: "Sentences",
  },
] as const)
  flow(
    `learn: the notebook is searched and filtered (${look.name})`,
    {
      signedInAs,
      language: look.language,
      window: look.name,
      theme: look.name === "wide" ? "dark" : "light",
    },
    async ({ page, server, open, press, see, picture }) => {
      const words = server.world.notes.usr_learner?.words ?? [];
      const [word] = words.filter(({ learningStatus }) => learningStatus === "learning");
      assert(word);
      await open("/learn");
      await see(word.word);
      await picture("tab");
      await press(look.filter);
      await page.getByPlaceholder(look.search).fill(word.word);
      await see(word.word);
      await picture("filters");
      await press(look.due);
      await press(look.sentences);
      await see(server.world.notes.usr_learner?.sentences[0]?.text ?? "");
    },
  );

flow("learn: words saved elsewhere leave the plan in view", { signedInAs }, async (tools) => {
  const { page, server, open, see, leaveAndReturn } = tools;
  // The array itself, not a copy: what is put into it later is what the server answers with. The
  // fallback for a missing record ends at `assert(word)`.
  const words = server.world.notes.usr_learner?.words ?? [];
  const [word] = words;
  assert(word);
  await open("/learn");
  await page.waitForLoadState("networkidle");
  const plan = page.getByText("开始学习");
  const place = await plan.boundingBox();
  // Ids of their own keep the three copies apart from the word they are made of.
  words.unshift(...["tram", "quay", "gull"].map((name) => ({ ...word, id: `voc_${name}`, word: name })));
  await leaveAndReturn();
  await see("tram");
  assert.deepEqual(await plan.boundingBox(), place);
});

flow("learn: of a long notebook only what is in view is read anew", { signedInAs }, async (tools) => {
  const { page, server, open, press, see } = tools;
  const words = server.world.notes.usr_learner?.words ?? [];
  const [word] = words;
  assert(word);
  words.push(
    ...Array.from({ length: 400 }, (_, at) => ({ ...word, id: `voc_many_${at}`, word: `many${at}` })),
  );
  let asked = 0;
  page.on("request", (request) => {
    if (request.url().includes("vocabulary.list")) asked += 1;
  });
  await open("/learn");
  await see(/^many/);
  // Fewer letters bring more words. The list stays at its top, and the field takes the next letters.
  await press("筛选笔记");
  const search = page.getByPlaceholder("搜索单词");
  const topWord = page.getByText("many0", { exact: true });
  // Matches many15 and many150 to many159, so many0 has to go; the shorter text below brings it
  // back.
  await search.fill("many15");
  await topWord.waitFor({ state: "detached" });
  await search.fill("man");
  await topWord.waitFor();
  await page.keyboard.type("y");
  assert.equal(await search.inputValue(), "many");
  await page.mouse.move(200, 600);
  for (const _ of Array(12)) {
    await page.mouse.wheel(0, 3000);
    await page.waitForTimeout(200);
  }
  // Settled once the count stands still for half a second: at 11 requests the loop notes 11 and
  // waits, and goes round again if there are 12 by then.
  let scrolled = 0;
  // A busy machine brings the last page late.
  for (; scrolled < asked; await page.waitForTimeout(500)) scrolled = asked;
  assert(scrolled > 9);
  const row = page.getByRole("button", { name: /^many/ }).first();
  const [name = ""] = /^many\d+/.exec((await row.textContent()) ?? "") ?? [];
  await row.click();
  await see("核心释义");
  await press("标记为已掌握");
  await see("重新学习");
  await page.waitForTimeout(1000);
  // Opening a word and marking it must not read any page of the list.
  assert.equal(asked, scrolled);
  await page.goBack();
  await see(name);
  await page.waitForTimeout(1000);
  // In a browser a list that was hidden shows its beginning first.
  assert(asked > scrolled && asked <= scrolled + 4, `${asked - scrolled} pages were read anew`);
});

for (const [name, language, theme] of [
  ["phone", "zh-CN", "light"],
  ["wide", "de-DE", "dark"],
] as const)
  flow(
    `statistics: every figure has its place (${name})`,
    { signedInAs, language, theme, window: name },
    async ({ page, open, picture }) => {
      await open("/statistics");
      const charts = page.getByRole("img", { name: /^\d{4}-\d{2}-\d{2}: \d/ });
      await charts.first().waitFor();
      await picture("top");
      // A screen may scroll inside an element of its own, so the tallest content of any node
      // counts, not just the document's. The window is then made 50 pixels taller, with 5000 as
      // the limit: 1800 becomes 1850, 6200 becomes 5000.
      const { height } = await page.evaluate<{ height: number }>(
        `({ height: Math.max(...[...document.querySelectorAll("*")].map((node) => node.scrollHeight)) })`,
      );
      await page.setViewportSize({
        width: name === "phone" ? 390 : 1024,
        height: Math.min(height + 50, 5000),
      });
      await picture("all");
    },
  );
