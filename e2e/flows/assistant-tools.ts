// What a tool's card shows and leads to: places in the app, the next question, and imports from the learner's drive.
import assert from "node:assert/strict";
import { type FlowTools, flow } from "../harness";

const learner = { signedInAs: "second@example.com", webRoot: "dist/zav" };

/** Asks in the composer; the reply has ended when it says so. */
async function ask({ page, press, see }: FlowTools, question: string, end: string | RegExp) {
  await page.getByRole("textbox").last().fill(question);
  // Sooner after the last question it would count as the second half of a double press.
  await page.waitForTimeout(500);
  await press("发送");
  await see(end);
}

flow("assistant tools: a result leads on", learner, async (tools) => {
  const { page, open, press, see, picture } = tools;
  await open("/zav");
  await ask(tools, "!tool searchSourceText output-available", "That was searchSourceText.");
  await picture("results");
  await press("The Island with One Bus");
  await page.waitForURL(/\/playback\?.*t=/);
  await page.goBack();

  await ask(tools, "!tool searchGoogleDrive output-available", "That was searchGoogleDrive.");
  await press("更多结果");
  await press("读取 Letters");
  await see("读取 Google Drive");

  // The server goes on from the very card.
  await ask(tools, "!tool searchNotionPages output-available", "That was searchNotionPages.");
  await press("读取 English notes");
  await press("预览内容");
  await press(/^展开/);
  await see("当前为部分内容。");
  await picture("follow-ups");
});

flow("assistant tools: a file of the drive is imported once and opened", learner, async (tools) => {
  const { page, server, open, press, see, picture } = tools;
  await open("/zav");
  await ask(tools, "!tool listBaiduNetdiskFiles output-available", "That was listBaiduNetdiskFiles.");
  await press("选择 Small talk.mp3");
  await page.getByRole("button", { name: "导入所选 1 个文件" }).dblclick();
  await see("已提交导入，请查看进度");
  await picture("importing");
  await press(/^打开材料/);
  await page.waitForURL(/\/playback/);
  assert.equal(server.world.imports.cards.length, 1);
});

flow(
  "assistant tools: a card's question leaves one that never got through in the composer",
  { ...learner, expectedErrors: [/ERR_FAILED/] },
  async (tools) => {
    const { page, open, press, see } = tools;
    await open("/zav");
    await ask(tools, "!tool listBaiduNetdiskFiles output-available", "That was listBaiduNetdiskFiles.");
    await page.route(/zav\.startRun/, (route) => route.abort(), { times: 1 });
    await ask(tools, "What does harbour mean?", "重试回答");
    await press("打开目录 Voice notes");
    await see("Note 001.mp3");
    assert.equal(await page.getByLabel("Zav 问题").inputValue(), "What does harbour mean?");
  },
);
