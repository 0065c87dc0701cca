/*
 * Leads new learners through their first setup in a real browser against the local server: putting
 * it off, finishing it by test or by hand, and taking it up again. The flows share the address
 * that a learner wanted before being sent to the setup, and check that they end up there or at
 * home. On the way the network goes away, answers come late or get lost, and a second page moves
 * ahead. What must survive all that is the learner's answers and the step reached.
 */
import assert from "node:assert/strict";
import type { Page, Route } from "playwright-core";
import { flow } from "../harness";

/**
 * The search is "R&B%25" in coded form. Decoded once too often on the way through the setup, it
 * would break at the & or lose its 25, so only an address carried along intact comes back the
 * same.
 */
const asked = "/material-search?q=R%26B%2525&type=book";

flow(
  "onboarding: put off without a network, then with one",
  { signedInAs: "new@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ context, open, page, picture, press, see }) => {
    await open(asked);
    await page.waitForURL("**/onboarding?**");
    await see("稍后设置");
    // The refusal has to leave the learner in the setup, with the button still working once the
    // network returns.
    await context.setOffline(true);
    await press("稍后设置");
    // The button stands at the top of a long step, and so does the answer.
    const notice = await page.getByText("没有保存成功，请重试。").boundingBox();
    // Near the upper edge of the window, so it can be seen without scrolling. A notice that is not
    // visible has no box and fails as well.
    assert(notice && notice.y < 200);
    await picture("offline");
    await context.setOffline(false);
    await press("稍后设置");
    await page.waitForURL(`**${asked}`);
  },
);

flow("onboarding: a share waits until it is over", { signedInAs: "new@example.com" }, async (tools) => {
  const { open, page, press, see } = tools;
  await open("/import?shareNonce=1");
  await press("稍后设置");
  // The share must still be in the address after the setup was put off.
  await page.waitForURL("**/import?shareNonce=1");
  // There is none in a browser, and the screen says so once it takes it.
  await see("无法读取分享的文件。");
});

flow("onboarding: a late answer does not lead back", { signedInAs: "new@example.com" }, async (tools) => {
  const { context, open, page, press, see } = tools;
  const home = (url: URL) => url.pathname === "/";
  await open("/onboarding");
  await see("你的学习目标");
  // Fetches the answer at once but delivers it only when the page is at home, and resolves after
  // that. Only one request is held; later ones pass as usual.
  const late = new Promise<void>((arrived) => {
    const hold = async (route: Route) => {
      const response = await route.fetch();
      await page.waitForURL(home);
      await route.fulfill({ response });
      arrived();
    };
    void page.route(/wordbooks\.learningPreferences/, hold, { times: 1 });
  });
  // A minute later the network is back after a break, and the app reads again what it shows.
  await page.evaluate("{ const { now } = Date; Date.now = () => now() + 60000; }");
  // Awaited from before the break, because the request may leave as soon as the browser is online.
  const asked = page.waitForRequest(/wordbooks\.learningPreferences/);
  await context.setOffline(true);
  await context.setOffline(false);
  await asked;
  // The press has to come before waiting for the late answer: that answer waits for the home page,
  // so the other order would never end.
  await press("稍后设置");
  await late;
  // A wrong step back would come shortly after the answer. There is nothing to wait for when it
  // stays away, hence a fixed pause.
  await page.waitForTimeout(300);
  assert(home(new URL(page.url())));
});

/** The first step, answered: what for, and what is hard. */
async function answerInterests(page: Page, goal: string, difficulty: string) {
  // The goal is one choice out of several, the difficulty one of many that may be ticked together.
  // Both are found by their label, so callers name them in the language of the page.
  await page.getByRole("radio", { name: goal }).click();
  await page.getByRole("checkbox", { name: difficulty }).click();
}

flow(
  "onboarding: the whole way by test, over a lost reply and a reload",
  { signedInAs: "new@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ open, page, picture, press, see, server }) => {
    await open(asked);
    await answerInterests(page, "工作需要", "单词记不住");
    await page.getByRole("checkbox", { name: "科技" }).click();
    await picture("goals");
    // The reply to the first step is lost. The learner should reach the second step anyway and see
    // no error.
    server.control.trouble({ at: "onboarding.advance", kind: "lose" });
    await press("继续");
    await see("第 2 步，共 3 步");
    assert.equal(await page.getByRole("alert").count(), 0);

    await page.reload();
    // Found directly after the reload, so the setup resumes at the second step.
    await page.getByRole("radio", { name: "15 分钟" }).click();
    // Not a number, so the step cannot be finished until the button for 50 puts a valid one in its
    // place.
    await page.getByLabel("每日复习卡片").fill("12a");
    assert(await page.getByRole("button", { name: "继续" }).isDisabled());
    await press("50");
    await picture("time");
    await press("继续");
    await press("开始测评");
    await press("B1");
    await press(/^B1-2/);
    await page.getByRole("switch").click();
    await press("开始阅读测评");
    await press("turn up");
    await page.getByRole("dialog", { name: "turn up" }).waitFor();
    await see("积分不足，已有内容仍可免费查看");
    await picture("reading");
    await press("免费领取今天的 50 积分");
    await see("套餐与积分");
    // The way to the free credits leaves the test. Coming back must restore it, with the
    // explanation of the phrase still open.
    await press("返回上一页");
    await page.getByRole("dialog", { name: "turn up" }).waitFor();
    await page.keyboard.press("Escape");
    await press("能理解大意");
    await press("查看学习建议");
    await see("推荐材料等级：B1 · B2");
    await page.getByText("CEFR B1", { exact: true }).waitFor();
    await picture("result");
    // The card goes by the answer: the list behind it takes its time.
    server.control.trouble({ at: "wordbooks.selection", kind: "hold" });
    await press("选择词书");
    await press(/^CEFR C1/);
    // Seen while the list is still held, so the card cannot have waited for it.
    await page.getByText("CEFR C1", { exact: true }).waitFor();
    server.control.release({ at: "wordbooks.selection" });
    // Choosing another book must not have turned the switch off.
    assert(await page.getByRole("switch").isChecked());
    await press("完成并开始学习");
    // The address from the very start, kept through the reload, the test and the visit to the
    // credits.
    await page.waitForURL(`**${asked}`);
  },
);

flow(
  "onboarding: by hand, while another device moves on",
  {
    signedInAs: "new@example.com",
    window: "wide",
    theme: "dark",
    language: "en-US",
    expectedErrors: [/409 \(Conflict\)/],
  },
  async ({ context, open, page, picture, press, see, server }) => {
    await open("/onboarding");
    await answerInterests(page, "Work", "Unfamiliar words");
    // A page in the same context shares the sign-in, which makes it the learner's second device.
    // Both now stand at the first step with different goals.
    const other = await context.newPage();
    await other.goto(`${server.baseURL}/onboarding`);
    await answerInterests(other, "Exams and education", "Unfamiliar words");
    await other.getByRole("button", { name: "Continue" }).click();
    await other.getByText("Step 2 of 3").waitFor();
    // Browsers let a page behind another one wait.
    await other.close();

    // The step was already taken elsewhere, so the server answers with the expected 409. The page
    // has to follow to the second step and say that its own answers were not saved.
    await press("Continue");
    await see("Step 2 of 3");
    await see("Could not save. Please try again.");
    await page.getByRole("radio", { name: "Flexible" }).click();
    await press("Continue");
    await press("Choose my level");
    await page.getByRole("radio", { name: "B2" }).click();
    await picture("level");
    await press("About CEFR levels ↗");
    await see("Upper intermediate");
    await press("Back");
    // Reading about the levels leaves the setup for a moment, and the choice must be there on
    // return.
    assert(await page.getByRole("radio", { name: "B2" }).isChecked());
    await press("Finish and start learning");
    await page.waitForURL((url) => url.pathname === "/");

    await open("/settings-learning-goals");
    // The goal of the other device won. "Work", which was refused here, must not have been stored
    // later.
    assert(await page.getByRole("radio", { name: "Exams and education" }).isChecked());
    await page.getByRole("radio", { name: "Living abroad / travel" }).click();
    await press("Save learning profile");
    await see("Learning profile saved.");
    await page.reload();
    // After a reload the choice can only come from what was saved.
    await page.getByRole("radio", { name: "Living abroad / travel", checked: true }).waitFor();
  },
);

flow(
  "onboarding: put off, resumed, and begun again without being locked in",
  { signedInAs: "deferred@example.com", theme: "dark", language: "de-DE" },
  async ({ open, page, picture, press, see, server }) => {
    await open();
    await press(/Vervollständige dein Lernprofil/);
    await answerInterests(page, "Beruf", "Dranbleiben");
    // What else follows the answer takes its time.
    server.control.trouble({ at: "wordbooks.learningPreferences", kind: "hold" });
    await press("Weiter");
    // Reached while the preferences are still held back: the next step may not depend on them.
    await see("Schritt 2 von 3");
    await page.getByRole("radio", { name: "60 Min." }).click();
    // Let go after a time was chosen, so the late answer arrives on a page already in use.
    server.control.release({ at: "wordbooks.learningPreferences" });
    await picture("time");
    await press("Später einrichten");
    await press(/Vervollständige dein Lernprofil/);
    // The invitation leads straight to the second step, where the learner had put it off, not to
    // the beginning.
    await page.getByRole("radio", { name: "30 Min." }).click();
    await press("Weiter");
    await press("Niveau selbst wählen");
    await page.getByRole("radio", { name: "Ich weiß es noch nicht" }).click();
    await press("Fertig und loslernen");
    await page.waitForURL((url) => url.pathname === "/");

    // The setup is finished by now, so opening it offers to begin again.
    await open("/onboarding?returnTo=/cefr-levels");
    await press("Neu beginnen");
    await see("Schritt 1 von 3");
    await open();
    await see("Heute lernen");
    // Beginning again and walking away must neither force the learner back nor bring up the
    // invitation. The count does not wait, so the home page has to be seen first.
    assert.equal(await page.getByText(/Vervollständige dein Lernprofil/).count(), 0);
  },
);
