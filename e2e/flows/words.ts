// The tap-a-word layer over a few sentences.
import assert from "node:assert/strict";
import type { Page, Route } from "playwright-core";
import { eventually, flow, tooFewCredits } from "../harness";
import { film } from "../material";

const options = { webRoot: "dist/pages", signedInAs: "learner@example.com" };
const refused = /Failed to load resource/;

/**
 * Serves for the words of the text and for the controls of the card alike. The full name has to
 * match, so 新加入 does not pick a button whose name only contains it.
 */
const word = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
/**
 * Finds the control by its aria-label attribute and waits until aria-pressed is "true"; a missing
 * element counts as not pressed yet.
 */
const isPressed = (page: Page, name: string) =>
  page.waitForFunction(
    (label) => document.querySelector(`[aria-label="${label}"]`)?.getAttribute("aria-pressed") === "true",
    name,
  );

/** Counts the calls of a procedure, also those that travel in a batch. */
function countCalls(page: Page, procedure: string) {
  let calls = 0;
  page.on("request", (request) => {
    // Looks at the path only, where a batch lists its procedures, so the same name in a query does
    // not count. A request counts once, even if the procedure stands in it twice.
    if (new URL(request.url()).pathname.includes(procedure)) calls += 1;
  });
  // Hands out a function and not the number, so that each caller reads the count as it is at that
  // moment.
  return () => calls;
}

flow("words: a tapped word is explained and saved with its place", options, async (tools) => {
  const { page, server, open, see, picture } = tools;
  await open("/words");
  await word(page, "turns").click();
  await see("转弯，转动，转");
  await see(/本次实际消耗/);
  await word(page, "新加入").click();
  await isPressed(page, "新加入");
  await see("新加入 (14)");
  // The saved meaning is read for nothing, but this one did cost something.
  await see(/本次实际消耗/);
  await picture("saved");
  // This is the server's own record and not a copy, so the last assertion sees the status that the
  // second press wrote into it.
  const note = server.world.notes.usr_learner?.words.find((saved) => saved.word === "turns");
  assert.equal(note?.learningStatus, "new");
  assert.equal(note?.sources[0]?.startTime, 5);
  await word(page, "已掌握").click();
  await isPressed(page, "已掌握");
  assert.equal(note?.learningStatus, "mastered");
});

flow(
  "words: a meaning that could not be written is asked for again by the learner alone",
  { ...options, expectedErrors: [refused] },
  async ({ page, server, open, see, press, leaveAndReturn, loseAnswer, context }) => {
    // Has to listen before the page opens, or the first request would go uncounted.
    const generations = countCalls(page, "skills.translateWord");
    server.control.trouble({ at: "skills.translateWord", kind: "fail", message: "The model is busy" });
    await open("/words");
    await word(page, "turns").click();
    await see("暂时无法加载，请稍后重试。");
    await word(page, "新加入").click();
    await isPressed(page, "新加入");
    // Returning to the app and regaining the network are the usual triggers for asking again.
    // Neither may start another generation after a failure.
    await leaveAndReturn();
    await context.setOffline(true);
    await context.setOffline(false);
    // Gives an unwanted request time to leave before the count is read.
    await page.waitForTimeout(500);
    assert.equal(generations(), 1);
    server.control.trouble({ at: "skills.translateWord", kind: "fail" });
    // The failure before it says the same.
    const answer = page.waitForResponse(/skills\.translateWord/);
    await press("重试语境释义");
    // A phone that changes its network sends the request again by itself: this is what tells the server.
    assert.match((await answer).request().postData() ?? "", /"requestId":/);
    await see("暂时无法加载，请稍后重试。");
    await page.keyboard.press("Escape");
    await word(page, "turns").click();
    await see(/本次实际消耗/);
    // The three are the first failure, the failed retry, and the reopening of the card that
    // brought the meaning.
    assert.equal(generations(), 3);

    // It has been written and paid for.
    await page.keyboard.press("Escape");
    await loseAnswer(/skills\.translateWord/);
    await word(page, "passenger").click();
    // The dictionary may say the same, and sooner.
    await eventually(() => generations() === 4, "The meaning in context was not asked for once");
    await see("乘客");
  },
);

// Moving to another word must leave the running generation alone, while closing the card must
// cancel it. The answer is held on the server so that both can happen while the work is still
// open.
flow("words: a meaning is written to its end unless its card is closed", options, async (tools) => {
  const { page, server, open, see, press } = tools;
  const generations = countCalls(page, "skills.translateWord");
  // Holds one call each time it is used, so it has to be called before the tap that it is meant
  // for.
  const holdNext = () => server.control.trouble({ at: "skills.translateWord", kind: "hold" });
  holdNext();
  await open("/words?docked=1");
  await word(page, "turns").click();
  await see("正在加载上下文释义…");
  await word(page, "ferry").click();
  await see("渡轮");
  await word(page, "turns").click();
  await see("正在加载上下文释义…");
  server.control.release({});
  await see(/本次实际消耗/);
  await word(page, "ferry").click();
  await see("渡轮");
  await word(page, "turns").click();
  await see("转弯，转动，转");
  // The cost was shown when the answer arrived; a meaning that is merely shown again must not look
  // as if it were charged again.
  assert.equal(await page.getByText(/实际消耗/).count(), 0);
  // Three visits to the same word, one of them during the wait, share a single generation.
  assert.equal(generations(), 1);

  holdNext();
  await word(page, "clouds").click();
  await see("正在加载上下文释义…");
  // The waiter comes before the press, because closing the panel may cancel the request at once.
  const givenUp = page.waitForEvent("requestfailed");
  await press("关闭查词");
  await givenUp;
});

flow(
  "words: an entry that the dictionary lacks is written",
  { ...options, expectedErrors: [refused] },
  async (tools) => {
    const { page, server, open, see, press, loseAnswer } = tools;
    server.control.trouble({ at: "dictionary.generateMissing", ...tooFewCredits });
    await open("/words");
    await word(page, "tsunami").click();
    await see("积分不足，已有内容仍可免费查看");
    await see("免费领取今天的 50 积分");
    // Set up before the retry, so the entry is written on the server but its first answer never
    // reaches the page. The text still has to show.
    await loseAnswer(/dictionary\.generateMissing/);
    await press("词典释义生成失败 · 重试");
    await see("AI 生成 · zav-standard");
    await see("noun 海啸");
    await page.keyboard.press("Escape");
    await word(page, "blorptastic").click();
    await see("未生成语境释义，请重试。");
    // A count does not wait, so it is only meaningful after the message above has shown that the
    // card is settled. A word without a meaning offers no way to save it.
    assert.equal(await word(page, "新加入").count(), 0);
    await open("/words?order=context");
    await word(page, "blorptastic").click();
    await press("查看完整释义");
    await see("暂无释义");
  },
);

flow(
  "words: without credits the card says so, and waits while some are claimed",
  { signedInAs: "spent@example.com", expectedErrors: [refused] },
  async ({ page, server, open, see, press, leaveAndReturn, picture }) => {
    const written = countCalls(page, "skills.translateWord");
    const { accounts } = server.world.credits;
    // A deep copy, since claiming changes the account on the server. It is put back later to make
    // the credits disappear again.
    const spent = structuredClone(accounts.usr_spent);
    await open(`/playback?id=${film}&t=102`);
    await word(page, "turns").click();
    await see("积分不足，已有内容仍可免费查看");
    await picture("spent");
    await page.getByRole("link", { name: "免费领取今天的 50 积分" }).click();
    await press("立即领取");
    await see("今日已领取");
    assert.equal(await page.getByRole("dialog").count(), 0);
    await press("返回");
    await see("重试语境释义");
    await picture("claimed");
    const refusal = page.getByText("积分不足");
    assert.equal(await refusal.count(), 0);
    // Claiming credits takes the refusal away but does not start the work; that is left to the
    // learner's press.
    assert.equal(written(), 1);

    // The same on another device.
    const claimed = accounts.usr_spent;
    // Puts the empty account back on the server while the page still believes in the claimed
    // credits, so the next attempt is refused.
    Object.assign(accounts, { usr_spent: spent });
    const balance = page.waitForResponse(/billing\.wallet/);
    await press("重试语境释义");
    await refusal.waitFor();
    // Only what comes after the refusal's own balance counts as more.
    await balance;
    Object.assign(accounts, { usr_spent: claimed });
    // The return makes the page read the balance again, and the larger one has to clear the
    // refusal.
    await leaveAndReturn();
    await refusal.waitFor({ state: "detached" });

    // Some are left, but fewer than the work needs.
    server.control.trouble({ at: "skills.translateWord", ...tooFewCredits });
    await press("重试语境释义");
    await refusal.waitFor();
    await leaveAndReturn();
    // The balance did not grow this time, so the refusal stays, and the way out is now to buy
    // credits. Waiting for the link first makes sure that the count below is read after the card
    // has changed.
    await page.getByRole("link", { name: "充值积分" }).waitFor();
    assert.equal(await refusal.count(), 1);
    await picture("a few left");
  },
);

flow(
  "words: counts and a look-up that failed are retried, and a word that could not be saved is named",
  { ...options, expectedErrors: [refused] },
  async ({ page, server, open, see, press }) => {
    server.control.trouble({ at: "skills.wordContext", kind: "fail", times: 2 });
    server.control.trouble({ at: "vocabulary.statistics", kind: "fail", times: 2 });
    await open("/words");
    await press("重试统计");
    await see("新加入 (13)");
    await word(page, "ferry").click();
    await press("释义加载失败，轻点重试");
    await see("渡轮");
    // Closes the card while the save is still under way and only then lets it fail. With no card
    // left to show the error, a dialog has to name the word.
    const closeAndFail = async (route: Route) => {
      await page.keyboard.press("Escape");
      await route.abort();
    };
    await page.route(/vocabulary\.create/, closeAndFail, { times: 1 });
    await word(page, "新加入").click();
    await page.getByRole("alertdialog").getByText("ferry").waitFor();
  },
);

flow("words: one pronunciation is heard at a time", options, async ({ page, open, press }) => {
  await open("/words");
  await word(page, "passenger").click();
  await press("播放英式发音");
  await press("暂停发音");
  await press("播放英式发音");
  await press("播放美式发音");
  // A playing clip shows a pause button, so two of them would mean that the British clip went on
  // beside the American one.
  assert.equal(await word(page, "暂停发音").count(), 1);
  // The clip comes to its end by itself.
  await word(page, "播放美式发音").waitFor();
});

flow("words: the keyboard opens and leaves card, sheet and panel", options, async ({ page, open }) => {
  // Compares the text of the focused element, which shows that focus came back to the very word
  // and not just to the page.
  const focusIsOn = (name: string) =>
    page.waitForFunction((text) => document.activeElement?.textContent === text, name);
  await open("/words?order=context");
  await word(page, "ferry").press("Enter");
  await page.getByRole("dialog", { name: "ferry" }).waitFor();
  await word(page, "查看完整释义").press("Enter");
  await page.getByText("释义来源 · WordNet · 3.1").waitFor();
  await page.keyboard.press("Escape");
  // Waits until the card is back in view, so that the second Escape closes the card and is not
  // spent on the sheet.
  await word(page, "查看完整释义").waitFor();
  await page.keyboard.press("Escape");
  await focusIsOn("ferry");

  await open("/words?docked=1");
  await word(page, "ferry").press("Enter");
  await page.getByRole("region", { name: "ferry" }).waitFor();
  // Moves the focus on before Escape, so that its return to the word has to be the panel's doing.
  await page.keyboard.press("Tab");
  await page.keyboard.press("Escape");
  await focusIsOn("ferry");
});
