// What the learner allows the assistant, how it speaks, and what it remembers.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";

const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

flow(
  "assistant settings: a tool that is switched off is not used, and a refused change is told",
  { ...learner, expectedErrors: [/status of 500/] },
  async ({ page, server, open, press, see, picture }) => {
    // The settings flow ends in the chat because a stored switch proves little by itself. The
    // assistant has to obey it and tell the learner where the tool was turned off.
    await open("/settings-zav");
    const dictionary = page.getByRole("switch", { name: "查词典" });
    await dictionary.waitFor();
    assert(await page.getByRole("switch", { name: "搜索 Gmail" }).isDisabled());
    // The order fails one save only. After the first click the switch has to stand where it was,
    // since nothing was stored; the second click sends the same change again and gets through.
    server.control.trouble({ at: "clientSettings.patch", kind: "fail" });
    await dictionary.click();
    await see("保存失败，设置未生效。请重试。");
    assert(await dictionary.isChecked());
    await dictionary.click();
    await see("已同步到账号。");
    await press("毒舌朋友");
    await see("嘴上精准拆台，学问给你讲透。");
    await picture("persona");

    // The dictionary is off by now, so a question about a word's meaning has to be answered with a
    // pointer to the settings.
    await open("/zav");
    await page.getByRole("textbox").last().fill("“harbour” 是什么意思？");
    await press("发送");
    await see(/在 Zav 设置中关闭了/);
  },
);

flow(
  "assistant settings: a voice is heard and chosen",
  learner,
  async ({ page, server, open, press, see }) => {
    // Chosen in an app that is newer than this one.
    Object.assign(server.world.clientSettings.usr_learner?.settings ?? {}, { episodeChatPersona: "pirate" });
    // The unknown persona has to be in the server's world before the page loads. The page must
    // still open and let a voice be chosen.
    await open("/settings-zav");
    // The wait starts before the press, because a quick response would otherwise be over before
    // anybody listened for it.
    const sample = page.waitForResponse(/voice-samples\/longyingtao_v3/);
    await press("免费试听 · 静语");
    assert((await sample).ok());
    // It ends by itself.
    await press("停止试听 · 静语");
    await press("免费试听 · 静语");
    await press("静语");
    await page.getByRole("button", { name: "静语", exact: true, pressed: true }).waitFor();
    // Opening the page again shows that the choice was stored, not just marked on the screen.
    await open("/settings-zav");
    await page.getByRole("button", { name: "静语", exact: true, pressed: true }).waitFor();
    await see("语音音色");
  },
);

flow(
  "assistant settings: memories are looked into, corrected and forgotten",
  { ...learner, expectedErrors: [/status of 500/] },
  async ({ page, server, open, press, see, picture }) => {
    // A function, so that each look reads the server's present state and not an object that may
    // have been replaced.
    const memory = () => server.world.zavMemory.usr_learner;
    await open("/settings-zav");
    const isOn = page.getByRole("switch", { name: "Zav 记忆" });
    await isOn.click();
    await eventually(() => memory()?.enabled === false, "memory is still on");
    await see("已关闭");
    await press("管理记忆");
    await press("停用");
    await eventually(() => memory()?.claims[0]?.status === "invalid", "the goal is still in use");
    await press("查看依据");
    await see("保存时的对话片段");

    // The label stops counting at 10, though the server holds 25 summaries: 24 are left once a
    // single one is forgotten.
    await page.getByRole("radio", { name: "讨论摘要 · 10+" }).click();
    server.control.trouble({ at: "zavMemory.forgetEvent", kind: "fail" });
    await press("删除");
    await press("确认删除");
    await see("操作失败，请重试。");
    // The failed deletion leaves its question open, so the same button tries again without a new
    // press on the first one.
    await press("确认删除");
    await eventually(() => memory()?.events.length === 24, "the summary is still there");
    await picture("forgotten");
    await press("清空全部记忆");
    await press("确认删除");
    await see("还没有讨论摘要");
    // Clearing takes the claims too, although the summaries are what the page shows at this
    // moment. The claim that was put out of use above was still stored until here.
    assert.deepEqual([memory()?.claims, memory()?.events], [[], []]);
  },
);
