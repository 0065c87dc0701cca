// Replies that do not go as they should: lost, cut off, stopped, or left for another account.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";

const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

flow(
  "assistant replies: none is lost, and none is asked for twice",
  { ...learner, expectedErrors: [/ERR_FAILED|ERR_INCOMPLETE_CHUNKED_ENCODING/] },
  async ({ page, server, open, press, see, loseAnswer, picture }) => {
    const { conversations } = server.world;
    const before = conversations.runs.length;
    // Runs that were there before the flow don't count. The slice is taken at each call, so it
    // includes those added since.
    const newRuns = () => conversations.runs.slice(before);
    const ask = async (question: string) => {
      await page.getByPlaceholder("输入你的问题").fill(question);
      // Sooner after the last question it would count as the second half of a double press.
      await page.waitForTimeout(500);
      // The button that stops the reply comes in its place.
      await page.getByRole("button", { name: "发送" }).dblclick();
    };
    await open("/zav");
    await see("有什么想学的？");

    // The server stores the question, and the app hears nothing of it.
    await loseAnswer(/zav\.startRun/);
    await ask("What does harbour mean?");
    await see("检查网络后重试。");
    await picture("no answer");
    await press("重试回答");
    await see("/ˈhɑːbə/");
    await page.getByRole("alert").waitFor({ state: "detached" });
    // The question was already stored when the answer got lost, so trying again must pick up that
    // run and not start another.
    assert.equal(newRuns().length, 1);
    assert.equal(await page.getByText("What does harbour mean?").count(), 1);

    // The line breaks after ten words.
    await ask("!cut");
    await see("检查网络后重试。");
    await page.getByRole("alert").waitFor({ state: "detached" });
    // The alert goes by itself, without a press, and the reply must then reach its last word. Had
    // it stayed cut, it would not end like this.
    assert.match((await page.getByText("The ferry leaves").last().textContent()) ?? "", /quay\.$/);

    await ask("!slow");
    // The reply before it says the same.
    await page.getByText("The ferry").nth(1).waitFor();
    await press("停止");
    await see("回答已停止。");
    await picture("stopped");
    await press("重试回答");
    // The four are the question about harbour, "!cut", "!slow" and its repetition. After a stop,
    // trying again does start a new run, unlike after a lost answer.
    await eventually(
      () => newRuns().length === 4 && newRuns().at(-1)?.status === "running",
      "it is asked again",
    );
  },
);

flow(
  "assistant replies: the next account sees nothing of a reply that is under way",
  { ...learner, language: "en-US" },
  async ({ page, server, open, press, see, picture }) => {
    await open();
    await press("Zav AI");
    await page.getByPlaceholder("Ask a question").fill("!slow");
    await press("Send");
    await see("The ferry");
    // Kept before the account changes, so that the same run can be looked at in the end.
    const run = server.world.conversations.runs.at(-1);
    await press("Back");
    await press("Mine");
    await press(/^Account/);
    await press("Sign out");
    await page.getByLabel("Phone number or email", { exact: true }).fill("second@example.com");
    await page.getByLabel("Password", { exact: true }).fill("brimvex-learner");
    await press("Sign in");
    await press("Zav AI");
    await see("What would you like to learn?");
    await press("History");
    // The history is checked as well as the open page, since a conversation of the first account
    // could show in either.
    await see("No conversations yet");
    await picture("second account");
    // The reply was still under way all the time. Had it ended earlier, the flow would not have
    // shown what it is meant to.
    assert.equal(run?.status, "running");
  },
);

flow(
  "assistant replies: a question refused for want of credits waits until some are claimed, and for the learner",
  { ...learner, signedInAs: "second@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, press, see }) => {
    // Only runs of this account count, so others on the server don't disturb the numbers.
    const asked = () => server.world.conversations.runs.filter(({ ownerId }) => ownerId === "usr_second");
    await open("/zav");
    await page.getByPlaceholder("输入你的问题").fill("What does harbour mean?");
    // Waits until the app is ready to send, and only then are the credits taken away. The refusal
    // thus comes from the server.
    await page.getByRole("button", { name: "发送", disabled: false }).waitFor();
    // Another device spends the rest.
    for (const batch of server.world.credits.accounts.usr_second?.batches ?? []) batch.remaining = 0;
    await press("发送");
    await press("免费领取今天的 50 积分");
    await press("立即领取");
    await see("今日已领取");
    await press("返回上一页");
    await page.getByRole("button", { name: "重试回答", disabled: false }).waitFor();
    // Only visible text counts, as a page that was left may still be in the document.
    assert.equal(await page.getByText("积分不足").filter({ visible: true }).count(), 0);
    // Claiming credits must not send the question by itself. It waits until the learner presses
    // the button.
    assert.equal(asked().length, 0);
    await press("重试回答");
    await see("/ˈhɑːbə/");
  },
);
