// Earlier conversations, and the way to a question within one.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";

const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

flow(
  "assistant history: a conversation is found, renamed and deleted, also when the answer is lost",
  { ...learner, expectedErrors: [/ERR_FAILED|status of 404/] },
  async ({ page, server, open, press, see, loseAnswer, picture }) => {
    // Searches anew at each call, so a deleted conversation gives undefined and not an object that
    // was kept from before.
    const stored = (id: string) => server.world.conversations.sessions.find((each) => each.id === id);
    await open("/zav?sessionId=chs_parts");
    await see("An island with one bus.");
    await press("历史对话");
    // The spaces around the word must not keep the search from finding the conversation.
    await page.getByPlaceholder("搜索历史会话").fill(" politely ");
    await page.keyboard.press("Enter");
    // Once this other conversation has left the list, the search has taken effect, and the buttons
    // pressed next belong to the one that was searched for.
    await page.getByText("每种内容各一份").waitFor({ state: "detached" });
    // The two presses undo each other, so the conversation must still be pinned when the store is
    // compared below.
    await press("取消置顶");
    await press("置顶");
    await press("改名");
    await page.getByLabel("对话名称").fill("Coffee");
    await press("确认");
    await press("★ Coffee");
    await see("How do I order coffee politely?");
    assert.deepEqual([stored("chs_pinned")?.title, stored("chs_pinned")?.pinned], ["Coffee", true]);

    // What was typed is still there. The server deletes, and the app hears nothing of it.
    await press("历史对话");
    await loseAnswer(/zav\.delete/);
    await press("删除");
    await press("确认");
    await see("检查网络后重试。");
    await picture("no answer");
    // The app reports a failure, but the deletion has already happened.
    assert.equal(stored("chs_pinned"), undefined);
    // The second try asks to delete what is no longer there. The 404 this may bring is among the
    // expected errors, and the app has to take it as done.
    await press("确认");
    await see("没有匹配的对话");
    await press("关闭");
    // The deleted conversation was the open one, so closing the list must lead to an empty start.
    await see("有什么想学的？");
  },
);

flow(
  "assistant history: the outline leads to a question and keeps what is marked",
  { ...learner, language: "de-DE", theme: "dark" },
  async ({ page, server, open, press, picture }) => {
    const conversation = server.world.conversations.sessions.find(({ id }) => id === "chs_long");
    await open("/zav?sessionId=chs_long");
    await press("Übersicht");
    // Only a marked question has a button of this name, so the number of matches is the number of
    // marks, and nth(2) stands for a third.
    const marked = page.getByRole("button", { name: "Lesezeichen entfernen" });
    await marked.waitFor();
    await press("Lesezeichen setzen");
    await page.getByRole("radio", { name: "Lesezeichen" }).click();
    await marked.nth(2).waitFor();
    // The new mark is added at the end: the order is that of marking, not of the place in the
    // conversation, where 3 comes before 41.
    assert.deepEqual(conversation?.bookmarks, ["msg_long1", "msg_long41", "msg_long3"]);
    await picture("marked");
    // Three marks become two, then one. Each wait is for the place that falls empty, so the next
    // press does not meet a list that is still changing.
    await marked.nth(1).click();
    await marked.nth(2).waitFor({ state: "detached" });
    await marked.first().click();
    await marked.nth(1).waitFor({ state: "detached" });
    // All questions show from the first one on, which is far from the marked one.
    await page.getByRole("radio", { name: "Alle Fragen" }).click();
    await marked.waitFor({ state: "detached" });
    await page.getByRole("radio", { name: "Lesezeichen" }).click();
    await page.getByRole("button", { name: "Zur Frage springen" }).last().click();
    const question = page.getByText("In the evening the clouds break up").first();
    await eventually(async () => {
      // Without a box, y is 0, which is outside the range, so the check goes on until the question
      // has been scrolled to between 40 and 100.
      const { y = 0 } = (await question.boundingBox()) ?? {};
      return y > 40 && y < 100;
    }, "the question stands at the top");
  },
);

flow(
  "assistant history: a conversation about a sentence leads to another one, and back",
  learner,
  async ({ page, server, open, press, see }) => {
    await open(`/zav?sentenceId=${server.world.notes.usr_learner?.sentences[0]?.id}`);
    await see("请解析这句话。");
    // The question names a word from another conversation, and the reply must offer that one under
    // its title.
    await page.getByLabel("Zav 问题").fill("我们之前聊过 “coffee” 吗？");
    await press("发送");
    // As long as it grows, its rows move away under a press.
    await page.getByText("Zav 正在回答…").waitFor({ state: "detached" });
    await press("怎样点咖啡");
    await see("Say “Could I have a coffee, please?”");
    await press("返回");
    // Going back must lead to the conversation about the sentence, with the question just asked
    // still in it.
    await see(/^我们之前聊过/);
  },
);
