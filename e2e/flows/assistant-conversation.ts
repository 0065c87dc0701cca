// One conversation on screen: where it opens, what stays in sight, and what the learner chooses for the next question.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";

/**
 * Shared by the flows here, some of which add expected errors or a microphone. The pages come from
 * the build in dist/zav.
 */
const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

flow(
  "assistant conversation: a note leads to its message, however far up that stands",
  learner,
  async ({ page, server, open, press, see, picture }) => {
    const [sentence] = server.world.notes.usr_learner?.sentences ?? [];
    const source = sentence?.sources.find(({ zavSessionId }) => zavSessionId);
    assert(sentence && source);
    // Changes the server's own record, so it has to happen before the note is opened. The source
    // now points to a message in the long conversation.
    Object.assign(source, { zavSessionId: "chs_long", chatMessageId: "msg_long60", text: "My own words" });
    await open(`/note-detail?type=sentence&id=${sentence.id}`);
    await press("打开来源位置");
    await see("My own words");
    // The place is read again and again, as the list may still be scrolling. A message without a
    // box counts as y = 0, which is outside the range, so the wait goes on.
    await eventually(async () => {
      const { y = 0 } = (await page.getByText("My own words").last().boundingBox()) ?? {};
      return y > 40 && y < 140;
    }, "the message stands at the top");
    await picture("message");

    // A question takes the learner to the end, where its reply comes.
    await page.getByLabel("Zav 问题").fill("!slow");
    await press("发送");
    const reply = page.getByText("The ferry").last();
    await reply.waitFor();
    // The range is wider than before: the reply need not be at the top, just within sight.
    await eventually(async () => {
      const { y = 0 } = (await reply.boundingBox()) ?? {};
      return y > 40 && y < 700;
    }, "the reply is in sight");
  },
);

flow(
  "assistant conversation: the model and the search of the web are the learner's choice",
  { ...learner, expectedErrors: [/status of 500/] },
  async ({ page, server, open, press, see, picture }) => {
    // A function, so that each call reads the present setting. While nothing is stored it gives
    // undefined, which the strict comparison with false below does not accept.
    const searches = () => server.world.clientSettings.usr_learner?.settings.zavTools.searchWeb;
    server.control.trouble({ at: "chatSessions.get", kind: "hold" });
    await open("/zav?sessionId=chs_pinned");
    // A choice would give way to the model of the last reply.
    await page.getByRole("button", { name: "DeepSeek V4.1 Flash", disabled: true }).waitFor();
    // Until this release the button for the model had to be disabled; now the choice is open.
    server.control.release({});
    await press("DeepSeek V4.1 Flash");
    await see(/不可用/);
    await picture("models");
    // Below stands the button for another conversation.
    const row = page.getByRole("button", { name: /^Qwen3.8 Flash/ });
    // The second click comes when the list may have closed already, and then it hits what lies
    // beneath.
    await row.dblclick({ position: { x: 310, y: 14 } });
    await row.waitFor();
    // The old question is still there, so the second click did not begin another conversation.
    await see("How do I order coffee politely?");
    await press("联网搜索");
    await page.getByRole("button", { name: "联网搜索", pressed: false }).waitFor();
    assert.equal(searches(), false);
    await open("/zav");
    // Opened anew and without a conversation, the page must still offer the chosen model.
    await page.getByRole("button", { name: "Qwen3.8 Flash" }).waitFor();
    await page.getByLabel("Zav 问题").fill("Hello");
    await press("发送");
    // The button shows what the page believes; the last run on the server shows which model was
    // really asked.
    await eventually(
      () => server.world.conversations.runs.at(-1)?.model === "qwen3.8-flash",
      "the chosen model answers",
    );
  },
);

flow(
  "assistant conversation: one press reads again all that failed together",
  { ...learner, expectedErrors: [/ERR_FAILED/] },
  async ({ page, server, open, press, see }) => {
    // They travel in one request or in several, as it happens.
    const questions = /zav\.getModels|zav\.sessionRun|billing\.wallet/;
    // When several questions share one request, a single name in its address is enough to stop
    // them together.
    await page.route(questions, (route) => route.abort());
    await open("/zav?sessionId=chs_pinned");
    await see("检查网络后重试。");
    await see("重新读取积分");
    await page.unroute(questions);
    // The network is back before this press. It must bring back the conversation, the voice button
    // and a working answer, without a second press for the balance or the models.
    await press("重新加载对话");
    await see("How do I order coffee politely?");
    await page.getByRole("button", { name: "语音输入" }).waitFor();
    await page.getByLabel("Zav 问题").fill("Hello");
    await press("发送");
    await see(/Where shall we begin/);

    // Nothing has been said about this sentence yet.
    const sentences = server.world.notes.usr_learner?.sentences ?? [];
    const { sessions } = server.world.conversations;
    // Picks a sentence to which no conversation refers, so the page has to start from nothing
    // instead of showing an earlier talk.
    const quiet = sentences.find(({ id }) => sessions.every(({ sentenceId }) => sentenceId !== id));
    await page.route(/chatSessions/, (route) => route.abort());
    await open(`/zav?sentenceId=${quiet?.id}`);
    await see("检查网络后重试。");
    await page.unroute(/chatSessions/);
    await press("重新加载对话");
    await page.getByRole("alert").waitFor({ state: "detached" });
    // With no earlier talk to show, the page offers a first question about the sentence.
    await see("解释这个句子的含义。");
  },
);

flow(
  "assistant conversation: a question to a deleted conversation begins a new one",
  { ...learner, microphone: true, expectedErrors: [/status of 404/] },
  async ({ page, server, open, press, see }) => {
    const { sessions } = server.world.conversations;
    await open("/zav?sessionId=chs_pinned");
    await see("How do I order coffee politely?");
    // The conversation vanishes on the server while the page still shows it. It was seen just
    // before, so its index is found; with -1, splice would take away the last one instead.
    sessions.splice(
      sessions.findIndex(({ id }) => id === "chs_pinned"),
      1,
    );
    await press("语音通话");
    await see("对话已不存在。");
    await page.getByLabel("Zav 问题").fill("What does harbour mean?");
    // Sooner it would count as a late press on the button that hangs up.
    await page.waitForTimeout(500);
    await press("发送");
    await see("对话已不存在。");
    await page.getByLabel("Zav 问题").fill("And pier?");
    await page.getByText("新对话").click();
    await see("有什么想学的？");
    // Neither question was answered, so both move to the new conversation, the refused one first
    // and the one typed after it on a line of its own.
    assert.equal(await page.getByLabel("Zav 问题").inputValue(), "What does harbour mean?\nAnd pier?");
  },
);

flow(
  "assistant conversation: what was said on another device is there when the learner comes back",
  learner,
  async ({ server, open, see, leaveAndReturn }) => {
    const conversation = server.world.conversations.sessions.find(({ id }) => id === "chs_pinned");
    const [question] = conversation?.messages ?? [];
    assert(conversation && question);
    await open("/zav?sessionId=chs_pinned");
    await see("Say “Could I have a coffee, please?”");
    const parts = [{ type: "text", text: "And a tea?" }];
    // The copy keeps the other fields of an earlier question, and just its id and words are new.
    // The page is not told of it.
    conversation.messages.push({ ...question, id: "msg_tablet", parts });
    // Coming back has to be reason enough to read the conversation again.
    await leaveAndReturn();
    await see("And a tea?");
  },
);

flow(
  "assistant conversation: a question that the tablet asks while the phone reads the conversation is followed",
  learner,
  async ({ page, context, server, open }) => {
    // Both pages belong to one browser context, so they share the sign-in and count as two devices
    // of one learner.
    const tablet = await context.newPage();
    await tablet.goto(`${server.baseURL}/zav?sessionId=chs_pinned`);
    await tablet.getByText("How do I order coffee politely?").waitFor();
    // The phone knows the latest run by now.
    await page.route(
      /chatSessions\.get/,
      async (route) => {
        // The phone's request waits in this handler while the tablet asks and its reply begins.
        // Once let go, the phone reads a conversation whose newest reply is half written. This
        // happens for one request; later ones pass untouched.
        await tablet.getByLabel("Zav 问题").fill("!slow");
        await tablet.getByRole("button", { name: "发送" }).click();
        await tablet.getByText("The ferry").waitFor();
        await route.continue();
      },
      { times: 1 },
    );
    await open("/zav?sessionId=chs_pinned");
    const reply = page.getByText("The ferry");
    const half = await reply.textContent();
    // The text must differ from what was there at first sight, which shows that the phone follows
    // the running reply instead of stopping at the half that it read.
    await eventually(async () => (await reply.textContent()) !== half, "the reply goes on");
  },
);
