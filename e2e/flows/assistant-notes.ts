// What a learner does with the words of a message: choose from them, look them up, quote them, keep them.
import assert from "node:assert/strict";
import { flow } from "../harness";

const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

/** What a reply may repeat of a page that somebody else has written. */
const hostile = `The ferry <b onclick="top.stolen = 1">leaves</b> at nine.

<script>top.stolen = 1; parent.postMessage("stolen", "*")</script>
<img src="https://outside.example/a.png" onerror="top.stolen = 1">
<meta http-equiv="refresh" content="0; url=https://outside.example/">
<iframe src="https://outside.example/"></iframe>

![bell <img src=x onerror=top.stolen=1>](https://outside.example/b.png) and [harbour](javascript:top.stolen=1)

\`\`\`"><script>top.stolen=1</script>
</code></pre><script>top.stolen = 1</script>
\`\`\`

<svg onload="top.stolen = 1"> ends here.`;

flow(
  "assistant notes: nothing runs on the page that text is selected from, and nothing leaves it",
  { ...learner, expectedErrors: [/Content Security Policy|sandboxed/] },
  async ({ page, server, open, press, see }) => {
    const reply = server.world.conversations.sessions.find(({ id }) => id === "chs_pinned")?.messages.at(-1);
    assert(reply);
    // Replaced in the server's store before the page opens, so the text takes the same way to the
    // app as any stored reply.
    reply.parts = [{ type: "text", text: hostile }];
    const left: string[] = [];
    // Listens before the page opens, so that requests made while the message is first drawn are
    // noted too.
    page.on("request", (request) => {
      if (!request.url().startsWith(server.baseURL)) left.push(request.url());
    });
    await open("/zav?sessionId=chs_pinned");
    await see("ends here.");
    await page.getByRole("button", { name: "选择文字" }).last().click();
    const text = page.frameLocator("iframe").locator("body");
    // These are the last words of the message. Once they are there, everything before them has
    // been drawn and can be checked.
    await text.getByText("ends here.").waitFor();
    const shown = await text.innerText();
    // Tags must stand there as plain text. Of the link only its word is left, hence "and harbour",
    // and of the picture only its description, which itself contains a tag.
    for (const words of [
      '<b onclick="top.stolen = 1">leaves</b>',
      "<meta http-equiv",
      "and harbour",
      "bell <img",
    ])
      assert(shown.includes(words), words);
    assert.equal(await text.locator("a, img, iframe, svg, meta, script[src]").count(), 0);

    // If code of the text did run after all, it would reach nothing of the app.
    const [, frame] = page.frames();
    // Runs inside the frame. Each attempt is wrapped in an async function, so an error thrown at
    // once and a promise that fails later end the same way: the name is left out. Only what
    // succeeds is listed.
    const reached = await frame?.evaluate(`(async () => {
      const tries = {
        page: () => parent.document.title,
        storage: () => localStorage.length,
        cookies: () => document.cookie,
        server: () => fetch("${server.baseURL}/api/auth/get-session", { credentials: "include" }),
        windows: () => open("https://outside.example/").location,
      };
      const reached = [];
      for (const [name, attempt] of Object.entries(tries))
        await (async () => attempt())().then(() => reached.push(name), () => {});
      return reached;
    })()`);
    // If there were no frame, this would be undefined and not an empty list, so the check cannot
    // pass without having run.
    assert.deepEqual(reached, []);
    // The page is the top window of the frame, so a script that had run anywhere in the message
    // would have left its mark here.
    assert.equal(await page.evaluate("window.stolen"), undefined);
    assert.deepEqual(left, []);
    // Nothing has been selected in this flow, so there is nothing to quote.
    assert(await page.getByRole("button", { name: "引用追问" }).isDisabled());
    await press("关闭选区");
  },
);

flow(
  "assistant notes: selected words are looked up, quoted and kept with their message",
  { ...learner, expectedErrors: [/ERR_FAILED/] },
  async ({ page, server, open, press, see, loseAnswer, picture }) => {
    await open("/zav?sessionId=chs_pinned");
    await see("How do I order coffee politely?");
    const choose = async (words: string) => {
      await page.getByRole("button", { name: "选择文字" }).last().click();
      // Selects the whole text of the element that contains the words, which may be more than the
      // words themselves. The saved sentence is therefore searched for by what it contains.
      await page.frameLocator("iframe").getByText(words).selectText();
    };
    await choose("Could I have a coffee");
    await press("查词");
    await see("上下文释义");
    await picture("looked up");
    await press("关闭查词");
    await press("引用追问");
    await see("移除引用");

    // The answer to the first try is lost: the second keeps the same note.
    await choose("Could I have a coffee");
    await page.getByRole("button", { name: "保存词句" }).last().click();
    await loseAnswer(/sentences\.create/);
    await press("保存为句子");
    await see("检查网络后重试。");
    await picture("not saved");
    // Holds the second answer back, so that the state while saving lasts long enough to be seen.
    server.control.trouble({ at: "sentences.create", kind: "hold" });
    await press("保存为句子");
    // While the note is being saved, the form can't be cancelled. The release must come after
    // this, and the form closes only then.
    await page.getByRole("button", { name: "取消", disabled: true }).waitFor();
    server.control.release({ at: "sentences.create" });
    await page.getByLabel("要保存的文本").waitFor({ state: "detached" });
    const notes = server.world.notes.usr_learner;
    // Two tries must leave one note with one source. A second note would add another entry to the
    // outer list, a second source another pair to the inner one.
    const kept = notes?.sentences.filter(({ text }) => text.includes("Could I have a coffee"));
    assert.deepEqual(
      kept?.map(({ sources }) => sources.map((source) => [source.zavSessionId, source.chatMessageId])),
      [[["chs_pinned", "msg_pinned2"]]],
    );

    await page.getByRole("button", { name: "保存词句" }).last().click();
    // Out of mixed text with quotation marks, a single word must be offered without the marks.
    await page.getByLabel("要保存的文本").fill("咖啡 'politely' ordered");
    await press("保存单词 politely");
    await page.getByLabel("要保存的文本").waitFor({ state: "detached" });
    // If the word was not kept, the empty list leaves the source undefined, and the comparison
    // below fails plainly.
    const [source] = notes?.words.find(({ word }) => word === "politely")?.sources ?? [];
    assert.equal(source?.chatMessageId, "msg_pinned2");
  },
);
