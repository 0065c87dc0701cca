// The translation and the analysis of a whole sentence.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { flow, tooFewCredits } from "../harness";
import { article } from "../material";

/**
 * Later flows spread these and override single entries, such as the account. The last flow opens
 * the reader and goes without this web root.
 */
const options = { webRoot: "dist/pages", signedInAs: "learner@example.com" };
const refused = /Failed to load resource/;
const generate = "生成翻译与解析";
/**
 * Differs from the track's "云散了。" even as a substring, because a comma follows those words here.
 * The checks can therefore tell which of the two is shown.
 */
const translation = "傍晚，云散了，海面变成一片金色。";

/** Collects the calls of procedures about sentences, also those that travel in a batch. */
function sentenceCalls(page: Page) {
  // The listener goes on filling this array after it is returned, so a flow calls this before its
  // first `open` and reads the array whenever it needs to.
  const calls: string[] = [];
  page.on("request", (request) => {
    // A batch joins its procedures with commas in the last part of the path: "/api/trpc/a,b" gives
    // "a" and "b".
    const paths = new URL(request.url()).pathname.split("/").at(-1)?.split(",") ?? [];
    calls.push(...paths.filter((path) => /SentenceAnalysis$/i.test(path)));
  });
  return calls;
}

flow("sentences: what the track says costs nothing; what is written is paid once", options, async (tools) => {
  const { page, server, open, see, press, picture } = tools;
  const calls = sentenceCalls(page);
  await open(`/words/sentence?translation=${encodeURIComponent("云散了。")}`);
  await press("翻译这一句");
  await see("云散了。");
  assert.deepEqual(calls, []);
  await page.keyboard.press("Escape");

  // A translation of one space counts as none, so the stored analysis is asked for.
  await open("/words/sentence?translation=%20");
  await press("翻译这一句");
  await see("暂无上下文释义");
  await press("查看完整释义");
  // The second press of the double one must not pay again, which the list of calls below proves
  // with a single generation.
  await page.getByRole("button", { name: generate }).dblclick();
  await see(/本次实际消耗/);
  await see(translation);
  // Its lists are drawn as such.
  await see("•");
  await picture("analysis");
  // The button that had the focus is gone.
  assert.equal(await page.getByRole("button", { name: generate }).count(), 0);
  await page.keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await press("翻译这一句");
  await see(translation);
  await picture("translation");
  // One read and one generation cover everything since the start. Opening the sentence again added
  // no call.
  assert.deepEqual(calls, ["skills.sentenceAnalysis", "skills.generateSentenceAnalysis"]);
  assert.equal(server.world.aiTexts.analyses.length, 1);
  await press("查看完整释义");
  await see("•");
  // The cost belongs to the moment of generating and is not repeated when the analysis is opened
  // later.
  assert.equal(await page.getByText(/实际消耗/).count(), 0);
});

flow(
  "sentences: what failed is asked for again by the learner alone; what was paid for is found again",
  { ...options, theme: "dark", expectedErrors: [refused] },
  async ({ page, server, context, open, see, press, picture }) => {
    const calls = sentenceCalls(page);
    const { trouble } = server.control;
    trouble({ at: "skills.sentenceAnalysis", kind: "fail", times: 2 });
    await open("/words/sentence");
    await press("翻译这一句");
    await see("上下文释义加载失败，重试");
    await picture("unread");
    await press("查看完整释义");
    await press("已有解析加载失败，轻点重试");

    const at = "skills.generateSentenceAnalysis";
    // An existing operation lends its id to the failure, so the app can show what was used
    // although no text came.
    const [charged] = server.world.credits.accounts.usr_learner?.operations ?? [];
    trouble({ at, kind: "fail", message: "The model is busy", creditOperationId: charged?.id });
    await press(generate);
    await see("生成失败，请重试");
    await see(/本次实际消耗/);
    await picture("failed generation");
    trouble({ at, ...tooFewCredits });
    await press(generate);
    await see("积分不足，已有内容仍可免费查看");
    await see("免费领取今天的 50 积分");
    // The return of the network must not repeat the refused generation. The count at the end would
    // show a fourth call.
    await context.setOffline(true);
    await context.setOffline(false);

    // The held reply keeps the generation running while the panel is closed and reopened, and the
    // panel must pick it up instead of offering the button again.
    trouble({ at, kind: "hold" });
    await press(generate);
    await see("正在生成…");
    await press("关闭面板");
    await press("解析这一句");
    await see("正在生成…");
    await press("关闭面板");
    // The wait is set up before the release, since the response could otherwise pass unseen.
    const written = page.waitForResponse(/skills\.generateSentenceAnalysis/);
    server.control.release({});
    await written;
    const balance = page.waitForRequest(/billing\.wallet/);
    await press("解析这一句");
    await balance;
    await see(translation);
    // The three are the failed, the refused and the held generation, each started by a press.
    assert.equal(calls.filter((call) => call === at).length, 3);
  },
);

flow(
  "sentences: an analysis that took the last credits is there although its answer was lost",
  { ...options, signedInAs: "second@example.com", expectedErrors: [refused] },
  async ({ page, context, server, open, see, press }) => {
    await open("/words/sentence");
    await press("解析这一句");
    // With `disabled: false` the locator matches only once the button can be pressed.
    const button = page.getByRole("button", { name: generate, disabled: false });
    await button.waitFor();
    for (const batch of server.world.credits.accounts.usr_second?.batches ?? []) batch.remaining = 1;
    // The server does the work, but its answer is dropped. Going offline before the abort means
    // the app learns of the failure when it cannot ask again yet.
    await page.route(/generateSentenceAnalysis/, async (route) => {
      await route.fetch();
      await context.setOffline(true);
      await route.abort();
    });
    await button.click();
    await see("检查网络后重试。");
    await context.setOffline(false);
    // No press comes between the network's return and this text: the app has to find the stored
    // analysis by itself.
    await see(translation);
    assert.equal(await page.getByText("检查网络后重试。").count(), 0);
  },
);

flow(
  "sentences: without credits only what is stored can be read",
  { ...options, signedInAs: "spent@example.com", language: "de-DE" },
  async ({ page, open, see, picture }) => {
    await open("/words/sentence?translation=Die%20Wolken%20rei%C3%9Fen%20auf.");
    await page.getByRole("button").last().click();
    await see("Die Wolken reißen auf.");
    const button = page.getByRole("button", { name: "Übersetzen und erklären" });
    await button.waitFor();
    await picture("spent");
    assert(await button.isDisabled());
  },
);

flow(
  "sentences: the next one of a passage is not taken for the one before",
  { signedInAs: "learner@example.com", expectedErrors: [refused] },
  async ({ page, open, press }) => {
    await open(`/reader?id=${article}`);
    const phone = page.getByTestId("reader-pages").getByRole("button", { name: "phone", exact: true });
    await phone.first().click({ button: "right" });
    const analyse = page.getByRole("button", { name: generate });
    await analyse.waitFor();
    const hint = await page.getByText(/^从下方选择一个句子/).boundingBox();
    // The vertical position grows downwards, so the hint has to begin below the button.
    assert((hint?.y ?? 0) > ((await analyse.boundingBox())?.y ?? 0), "The hint hides the buttons");
    const paid = page.waitForRequest(/generateSentenceAnalysis/);
    await press(/^I could write emails/);
    // A click would wait until the button rests.
    await analyse.dispatchEvent("click");
    assert.match((await paid).postData() ?? "", /"I could write emails\."/);

    // Holds the next save request, chooses another sentence meanwhile, and only then lets the
    // request go or fail. It applies once, so each save needs its own call beforehand.
    const chooseBeforeAnswer = (next: RegExp, answer: "continue" | "abort") =>
      page.route(
        /sentences\.create/,
        async (route) => {
          await press(next);
          await route[answer]();
        },
        { times: 1 },
      );
    await chooseBeforeAnswer(/^I could chat/, "abort");
    await press("保存句子");
    await page.getByRole("alertdialog").getByText("I could write emails.").waitFor();
    await press("好");
    await chooseBeforeAnswer(/^Until last year/, "continue");
    const saved = page.waitForResponse(/sentences\.create/);
    await press("保存句子");
    await saved;
    // An absence cannot be waited for, so a late confirmation gets 300 ms to appear. It would be
    // wrong here, as it concerns the sentence chosen before.
    await page.waitForTimeout(300);
    assert.equal(await page.getByText("已保存到句子笔记。").count(), 0);
  },
);
