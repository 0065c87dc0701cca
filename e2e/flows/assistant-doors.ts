// The ways from the material to the assistant: each leads to a question about exactly that place.
import assert from "node:assert/strict";
import { eventually, type FlowTools, flow } from "../harness";
import { article, book, film } from "../material";

/**
 * Flows that need another window, language, theme or account spread this and override it, so a
 * change here reaches all of them.
 */
const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

/** Asks, and tells where in the material the server was told that the learner is. */
async function askAbout({ page, server, press }: FlowTools, question = "What does this mean?") {
  // The same array is read before and after the question, so the wait below relies on the server
  // adding runs to it in place.
  const { runs } = server.world.conversations;
  // With two runs already there, the wait needs a third one that is complete. Without this count,
  // the finished run of an earlier question would end the wait at once.
  const before = runs.length;
  const composer = page.getByLabel("Zav 问题");
  // An empty question leaves the composer alone, so what already stands there is sent. The saved
  // sentence further down relies on this after a suggestion was pressed.
  if (question) await composer.fill(question);
  await press("发送");
  await eventually(
    () => runs.length > before && runs.at(-1)?.status === "completed",
    "the reply is complete",
  );
  // This is undefined when the run carries no position. Callers read it with a fallback, so a
  // missing position fails their comparison instead of throwing on the way to it.
  return runs.at(-1)?.asked.position;
}

flow(
  "assistant doors: a line that is asked about waits in the composer, never over the learner's own words",
  learner,
  async (tools) => {
    const { page, server, open, press, see, picture } = tools;
    const composer = page.getByLabel("Zav 问题");
    const askAi = async (line: string) => {
      // Climbs from the line to the nearest element around it that also holds a button of this
      // name. The ancestor axis counts outwards, so [1] is the innermost one; an outer one could
      // hold the buttons of several lines.
      const card = page.getByText(line).locator("xpath=ancestor::*[.//*[@aria-label='问 AI']][1]");
      await card.getByRole("button", { name: "问 AI" }).click();
    };
    await open(`/playback?id=${film}&t=8`);
    await askAi("There is only one bus on the island");
    await composer.waitFor();
    assert.match(await composer.inputValue(), /^请解析这句话：There is only one bus/);
    await picture("asked");
    await page.keyboard.press("Escape");
    // The first line's words were not edited, so a second line may replace them. After the fill
    // below, the words are the learner's own, and a third line has to leave them as they are.
    await askAi("At ten to six");
    assert.match(await composer.inputValue(), /^请解析这句话：At ten to six/);
    await composer.fill("Who is Moira?");
    await press("关闭面板");
    await askAi("There is only one bus on the island");
    assert.equal(await composer.inputValue(), "Who is Moira?");

    // The last line pressed did not change the composer, yet its place must still go along: the
    // excerpt has to be that line, although the text sent is a search for something else.
    const position = await askAbout(tools, '查找 "clouds break up"');
    assert.match(position?.excerpt ?? "", /There is only one bus/);
    const { runs, sessions } = server.world.conversations;
    // Goes from the newest run to its session by id, so the check doesn't depend on the order in
    // which sessions are stored.
    const conversation = sessions.find(({ id }) => id === runs.at(-1)?.sessionId);
    assert.deepEqual(conversation?.references, [{ type: "episode", id: film }]);
    await picture("answered");

    // What a reply found leads back to its place, and the conversation waits behind it.
    await press("The Island with One Bus");
    // Accepts any second from 90 to 99. The player shows these as 1:30 to 1:39, which is why only
    // "1:3" is looked for next.
    await page.waitForURL(/t=9\d/);
    await see("1:3");
    await picture("found");
    await press("返回");
    await composer.waitFor();
  },
);

flow(
  "assistant doors: beside an episode the pane takes the place of the subtitles, and gives it back",
  { ...learner, window: "wide", language: "en-US", theme: "dark" },
  async ({ page, open, press, picture }) => {
    await open(`/playback?id=${film}`);
    // Suggestions in the pane quote it.
    const line = page.getByText("That is the whole school.", { exact: true });
    // The line has to be there first. An element that is absent also counts as hidden, so the
    // later wait could otherwise pass before the subtitles had loaded.
    await line.waitFor();
    await press("More");
    await press("Ask Zav");
    await page.getByPlaceholder("Ask a question").waitFor();
    await line.waitFor({ state: "hidden" });
    await picture("pane");
    await press("Close panel");
    await line.waitFor();
    // This looks once and does not wait, so it comes after the line is back.
    assert.equal(await page.getByPlaceholder("Ask a question").isVisible(), false);
  },
);

flow(
  "assistant doors: when the phone is turned, the sheet becomes a pane and back, and keeps its conversation",
  learner,
  async ({ page, open, press }) => {
    await open(`/playback?id=${film}`);
    await press("更多");
    await press("问 Zav");
    const composer = page.getByLabel("Zav 问题");
    await composer.fill("My own words");
    for (const [width, height] of [
      [844, 390],
      [390, 844],
    ] as const) {
      await page.setViewportSize({ width, height });
      await eventually(async () => {
        // There is no box while the composer isn't shown. The zeros then make the distance the
        // whole window height, 390 or 844, which is out of range, so the check is tried again.
        const { y = 0, height: lines = 0 } = (await composer.boundingBox()) ?? {};
        // The space under the composer: in a window 390 high, a composer at 290 that is 40 high
        // leaves 60, which is within the limits.
        const below = height - y - lines;
        return below > 40 && below < 90;
      }, `the composer stands at the lower edge of ${width} × ${height}`);
      assert.equal(await composer.inputValue(), "My own words");
    }
  },
);

flow(
  "assistant doors: held sideways, the phone's camera covers nothing of the sheet",
  { ...learner, window: "sideways", insets: { left: 59, right: 59, bottom: 21 } },
  async ({ page, open, press }) => {
    await open(`/playback?id=${film}`);
    await press("更多");
    await press("问 Zav");
    const title = await page.getByRole("heading", { name: "Zav" }).boundingBox();
    const wayOut = await page.getByRole("button", { name: "关闭面板" }).boundingBox();
    // Either box is null if its element isn't visible. This stops there and lets the next line use
    // both without further checks.
    assert(title && wayOut);
    // With 59 covered on each side of a window 844 wide, the title may start at 59 at the earliest
    // and the button must end by 785.
    assert(title.x >= 59 && wayOut.x + wayOut.width <= 844 - 59);
  },
);

flow(
  "assistant doors: the assistant and a looked-up word give way to each other beside a text",
  { ...learner, window: "wide" },
  async ({ page, open, press, picture }) => {
    const composer = page.getByLabel("Zav 问题");
    const meaning = page.getByRole("button", { name: "关闭查词" });
    // The exact name keeps out buttons that merely contain the word. The first one is taken
    // because a click fails when several elements match.
    const lookUp = () => page.getByRole("button", { name: "confession", exact: true }).first().click();
    await open(`/reader?id=${article}`);
    await lookUp();
    // Seen before the assistant opens, so that its disappearance afterwards is a real change.
    await meaning.waitFor();
    await press("阅读设置");
    await press("问 Zav");
    await composer.waitFor();
    await meaning.waitFor({ state: "hidden" });
    await picture("assistant");
    await lookUp();
    await meaning.waitFor();
    await composer.waitFor({ state: "hidden" });
    await picture("word");
  },
);

flow(
  "assistant doors: questions belong to the page, the passage or the saved sentence that they were asked from",
  learner,
  async (tools) => {
    const { page, server, open, press, see, picture } = tools;
    const composer = page.getByLabel("Zav 问题");
    await open(`/reader?id=${article}`);
    const passage = page.getByText("On the phone there are no faces.");
    await passage.waitFor();
    await press("阅读设置");
    await press("问 Zav");
    await see(/^解释“Let me start with a confession/);
    await picture("page");
    const onPage = await askAbout(tools);
    // The dot does not match a line break, so the excerpt must reach from the first words to the
    // last ones and also come as a single line.
    assert.match(onPage?.excerpt ?? "", /^Let me start with a confession.*gave up\.$/);
    await press("关闭面板");

    await press("阅读设置");
    await page.getByRole("radio", { name: "中文译文" }).click();
    await press("完成");
    await press("查看本页译文");
    await see("查看本页原文");
    await press("阅读设置");
    await press("问 Zav");
    // The page shows its translation now, but the server must still be told the original text,
    // exactly as for the first question.
    assert.equal((await askAbout(tools))?.excerpt, onPage?.excerpt);
    await press("关闭面板");
    await press("查看本页原文");

    // The delay lies between pressing and letting go, which makes this a long press on the passage
    // and not a tap.
    await passage.click({ delay: 800 });
    await press("问 Zav");
    await composer.waitFor();
    const held = await askAbout(tools);
    assert.match(held?.excerpt ?? "", /^On the phone there are no faces/);
    assert.equal(held?.sourceRef, `reference:document:${article}`);

    await open(`/reader?id=${book}&readerMode=original`);
    await press("下一页");
    // Waits until the second page is there. Asked sooner, the question could still carry the place
    // of the first.
    await see(/原书模式 · 2/);
    await press("问 Zav");
    await composer.waitFor();
    const inBook = await askAbout(tools);
    // One page was turned: the header reads 2 and the index is 1. The locator is checked only for
    // its form, as the rest depends on the book's markup.
    assert.equal(inBook?.sectionIndex, 1);
    assert.match(inBook?.ebookLocator?.cfi ?? "", /^epubcfi/);
    await picture("book");
    // The choice of the model comes up where the button was.
    await press("关闭面板");
    await page.getByRole("button", { name: "问 Zav" }).dblclick();
    await composer.waitFor();
    // Counting does not wait, so the composer has to be there first.
    assert.equal(await page.getByText("不可用").count(), 0);

    const { sentences = [] } = server.world.notes.usr_learner ?? {};
    await open(`/note-detail?type=sentence&id=${sentences[1]?.id}`);
    await press("与 AI 继续学习");
    await see("解释这个句子的含义。");
    await press("解释这个句子的含义。");
    // The suggestion that was just pressed is the question, so nothing is typed over it.
    await askAbout(tools, "");
    const { sessions, runs } = server.world.conversations;
    assert.equal(sessions.find(({ id }) => id === runs.at(-1)?.sessionId)?.sentenceId, sentences[1]?.id);
  },
);

flow(
  "assistant doors: a closed conversation asks for nothing, and has what is new when it opens",
  learner,
  async (tools) => {
    const { page, server, open, press, see } = tools;
    let asked = 0;
    page.on("request", (request) => {
      // Counts requests from the start, but only those after the reset further down matter.
      if (/billing\./.test(request.url())) asked += 1;
    });
    // Comes before the page is opened, so that its timers run on this clock from the beginning.
    await page.clock.install();
    await open(`/playback?id=${film}&t=8`);
    // The wait starts before the press; a quick response would otherwise be missed.
    const opened = page.waitForResponse(/zav\.getConversationReferences/);
    await press("问 AI");
    await page.getByLabel("Zav 问题").waitFor();
    // The clock would run over its time limit.
    await opened;
    // Shows that an open conversation does ask for the balance within 31 seconds. Without this,
    // the zero further down would prove nothing.
    const balance = page.waitForRequest(/billing\.wallet/);
    await page.clock.runFor(31_000);
    await balance;
    await press("关闭面板");
    // Requests made while the conversation was open don't count.
    asked = 0;
    // Three times as long as the span in which the open conversation asked, and a little more.
    await page.clock.runFor(95_000);
    assert.equal(asked, 0);
    const parts = [{ type: "text", text: "From the tablet" }];
    const createdAt = new Date().toISOString();
    // The message goes straight into the server's store, so the page can learn of it only by
    // asking again when the conversation opens.
    server.world.conversations.sessions
      .at(-1)
      ?.messages.push({ id: "msg_tablet", role: "user", metadata: null, parts, createdAt });
    await press("问 AI");
    await see("From the tablet");
  },
);
