// The page of a saved word, and the dictionary by itself.
import assert from "node:assert/strict";
import { type FlowTools, flow } from "../harness";

const signedIn = { signedInAs: "learner@example.com" };
const refused = /Failed to load resource/;

/**
 * Hands out the server's own object, not a copy: the flows read from it what a save has stored,
 * and write to it to play another device. It throws when the word is missing.
 */
const wordOf = ({ server }: FlowTools) => {
  const word = server.world.notes.usr_learner?.words.find(({ id }) => id === "voc_1");
  assert(word);
  return word;
};

flow(
  "notes: what the learner types outlives a save, another device and a failed refresh",
  { ...signedIn, expectedErrors: [refused] },
  async (tools) => {
    const { page, server, open, press, see, leaveAndReturn, picture } = tools;
    const word = wordOf(tools);
    await open("/note-detail?type=vocabulary&id=voc_1");
    await press("编辑");
    const editor = page.getByRole("textbox");
    // Reads the field once and does not wait, so whatever could change the text must have happened
    // before the call.
    const holds = async (text: string) => assert.equal(await editor.inputValue(), text);

    // The save stays unanswered until release, which leaves time to type on while it is under way.
    server.control.trouble({ at: "vocabulary.update", kind: "hold" });
    await editor.fill("fe");
    await editor.press("Home");
    // Typed key by key in front of "fe", this gives "safe" only if the caret stays put. Were it to
    // jump to the end after the first letter, the field would hold "sfea".
    await editor.pressSequentially("sa");
    await press("保存笔记");
    await see("正在保存...");
    await editor.fill("safe place");
    server.control.release({});
    await page.getByText("正在保存...").waitFor({ state: "detached" });
    await holds("safe place");
    // The server got the text as it was when the button was pressed. The words typed since then
    // live in the field alone.
    assert.equal(word.notes, "safe");

    word.notes = "from another device";
    // Set up before leaving, since the answer could otherwise pass unnoticed. Only after it does a
    // look at the field prove that the other device's text did not replace what was typed.
    const readAgain = page.waitForResponse(/vocabulary\.get/);
    await leaveAndReturn();
    await readAgain;
    await see("保存笔记");
    await holds("safe place");

    // Now the reading itself fails. The error appears, yet the editor must keep its text both
    // beside the error and after the retry.
    server.control.trouble({ at: "vocabulary.get", kind: "fail", times: 2 });
    await leaveAndReturn();
    await see("笔记加载失败");
    await holds("safe place");
    await press("重试");
    await see("保存笔记");
    await holds("safe place");

    server.control.trouble({ at: "vocabulary.update", kind: "fail" });
    await press("保存笔记");
    await see("保存失败，请稍后重试。");
    // The trouble covered a single request, so the same button works the second time, with the
    // text still in place.
    await press("保存笔记");
    await see("已保存。");
    await holds("safe place");
    assert.equal(word.notes, "safe place");

    // The save fails after the learner has left, and the app ends.
    server.control.trouble({ at: "vocabulary.update", kind: "fail" });
    await editor.fill("a calm place");
    // The reload must come after the refusal has arrived. Earlier, it would cut off the request,
    // and the flow would test something else.
    const refusal = page.waitForResponse(/vocabulary\.update/);
    await press("保存笔记");
    await refusal;
    await page.reload();
    await see("你写的内容还没有保存。");
    await press("继续编辑");
    await holds("a calm place");
    // The tablet writes while the draft lies unsaved. The first save must therefore store nothing
    // and show the other text; only the second, made with both in view, replaces it.
    word.notes = "written on the tablet";
    await press("保存笔记");
    await see("written on the tablet");
    assert.equal(word.notes, "written on the tablet");
    await picture("both");
    await press("保存笔记");
    await see("已保存。");
    assert.equal(word.notes, "a calm place");
    // A letter typed and deleted is no edit.
    await editor.fill("a calm place!");
    await editor.fill("a calm place");
    // Waits for the text, unlike holds, because here the field is expected to change once the page
    // has read the word again.
    const shows = (text: string) =>
      page.waitForFunction((shown) => document.querySelector("textarea")?.value === shown, text);
    word.notes = "newer";
    // The field equals what was saved last, so nothing is lost by replacing it, and the newer text
    // has to come in.
    await leaveAndReturn();
    await shows("newer");
    // Nor is a text that the server has, although its answer got lost.
    await tools.loseAnswer(/vocabulary\.update/);
    // The server stores "arrived" while the page reports a failure. On return it finds its own
    // text there, drops the failure and counts the field as unedited, which lets "newest" in
    // afterwards.
    await editor.fill("arrived");
    await press("保存笔记");
    const failure = page.getByText("保存失败，请稍后重试。");
    await failure.waitFor();
    await leaveAndReturn();
    await failure.waitFor({ state: "detached" });
    word.notes = "newest";
    await leaveAndReturn();
    await shows("newest");
    // Another device deletes the word. What was written about it can still be taken elsewhere.
    await editor.fill("a place for ships");
    // Empties the list in place, so the server no longer finds the word when the save comes in.
    server.world.notes.usr_learner?.words.splice(0);
    await press("保存笔记");
    await see(/^这个内容已在别处被删除/);
    await see("a place for ships");
    await press("复制");
  },
);

flow(
  "notes: a word leads back to its places, and loses them one by one",
  { ...signedIn, expectedErrors: [refused] },
  async (tools) => {
    const { page, context, server, open, press, see, picture } = tools;
    const documentSource = { documentId: "doc_s16n2", documentSectionId: "sec_1" };
    const sourceSentence = "The harbour is quiet at noon.";
    // The context's requests share the cookies of its pages, so this saves as the signed-in
    // learner. The word exists already and gains a second source instead of a second entry.
    const saved = await context.request.post(`${server.baseURL}/api/trpc/vocabulary.saveDictionaryEntry`, {
      data: { dictionaryEntryId: "dic_harbour", documentSource, sourceSentence },
    });
    assert(saved.ok(), await saved.text());
    const word = wordOf(tools);
    assert.equal(word.sources.length, 2);
    // One note with bold text, a line break, something that looks like a tag, bare comparison
    // signs and a link within the app. The checks below take them one after another.
    word.notes = "**calm**\nwater <img src=x onerror=alert(1)>, if a<b then b>a\n[due](/review)";

    await open("/learn");
    await press("筛选笔记");
    await page.getByPlaceholder("搜索单词").fill("harb");
    // The filter must have worked before the click, or the row could move away beneath it.
    await page.getByRole("button", { name: /^ferry/ }).waitFor({ state: "detached" });
    // Its status is a part of the row.
    await page
      .getByRole("button", { name: /^harbour/ })
      .getByText("学习中")
      .click();
    // The link of the source and the arrow of the example must both lead to the same section and
    // sentence. Going back each time returns to the word for the next round.
    for (const link of ["打开来源位置", / →$/]) {
      await press(link);
      await page.waitForURL(/\/reader\?/);
      const { searchParams } = new URL(page.url());
      assert.equal(searchParams.get("sectionId"), documentSource.documentSectionId);
      assert.equal(searchParams.get("sourceText"), sourceSentence);
      await page.goBack();
    }
    await see(/^calm$/);
    // A count does not wait, so it stands after the note was seen. The tag must show up as plain
    // letters and create no element.
    assert.equal(await page.locator("img").count(), 0);
    await see("water <img src=x onerror=alert(1)>, if a<b then b>a");
    await press("due");
    await page.waitForURL(/\/review$/);
    await page.goBack();
    await press("查看关联例句");
    await picture("page");

    await press("编辑");
    await press("移除例句");
    await page.getByRole("alertdialog").getByRole("button", { name: "移除" }).click();
    await page.getByRole("alertdialog").waitFor({ state: "detached" });
    // Removing the example takes one of the two sources with it.
    assert.deepEqual([word.sources.length, word.examples.length], [1, 1]);
    await press("移除此条语境");
    // Another device was faster.
    word.sources = [];
    // The source vanished while the dialog was open. Confirming must still end in the empty state,
    // and the remaining example must stay.
    await page.getByRole("alertdialog").getByRole("button", { name: "移除" }).click();
    await see("暂无保存的来源语境。");
    assert.deepEqual([word.sources.length, word.examples.length], [0, 1]);

    await press("标记为已掌握");
    await see("重新学习");
    await press("删除笔记");
    // With the reading of the list held back, the row can only disappear because the page itself
    // takes the word out. The search for "harb" is still set, hence the message about no matches.
    server.control.trouble({ at: "vocabulary.list", kind: "hold" });
    await page.getByRole("alertdialog").getByRole("button", { name: "删除" }).click();
    // Back in the list that the word was opened from, which has not been read anew.
    await see("没有匹配的笔记");
    server.control.release({});
    assert(!server.world.notes.usr_learner?.words.includes(word));
  },
);

flow("notes: what was changed meanwhile shows when a page or a film opens again", signedIn, async (tools) => {
  const { page, server, open, press, see } = tools;
  const notes = server.world.notes.usr_learner;
  const [sentence] = notes?.sentences ?? [];
  assert(notes && sentence);
  // One sentence is left, so that the film later has no other saved one to show.
  notes.sentences = [sentence];
  const saved = page.getByRole("button", { name: "已保存", exact: true });
  const openWord = () => page.getByRole("button", { name: /^harbour/ }).click();

  await open("/learn");
  await openWord();
  await see("学习状态：学习中");
  await press(/ →$/);
  await saved.waitFor();
  // Two steps back: from the film to the word, then from the word to the list.
  await page.goBack();
  await page.goBack();

  await press(/^开始学习/);
  await press("标记掌握");
  // Going back sooner could leave before the word was marked as mastered.
  await page.getByRole("heading", { name: "harbour", exact: true }).waitFor({ state: "detached" });
  await page.goBack();
  await press("句子");
  await press(new RegExp(`^${sentence.text}`));
  await press("编辑");
  await press("删除笔记");
  await page.getByRole("alertdialog").getByRole("button", { name: "删除" }).click();

  await press("单词");
  await openWord();
  // The word was opened before as still being learned. The page must not show that remembered
  // state again.
  await see("学习状态：已掌握");
  await press(/ →$/);
  await see(sentence.text);
  // The sentence is on the screen first; only then does a missing mark mean that its deletion has
  // reached the film.
  await saved.waitFor({ state: "detached" });
});

flow("dictionary: words are browsed, looked up and saved once", signedIn, async (tools) => {
  const { page, server, open, press, see, picture } = tools;
  await open("/dictionary");
  await see("第 1 页");
  await press("下一页");
  await see("第 2 页");
  await press("习语");
  // Choosing another type starts again from the first page instead of staying on the second.
  await see("第 1 页");
  await page.getByRole("textbox").fill("  piece   of ");
  await press("搜索前缀");
  await see("没有符合条件的词条");
  await press("全部类型");
  await page.getByRole("textbox").fill("harbo");
  await page.keyboard.press("Enter");
  await press("harbour");
  await see("港口，海港");
  await press("加入生词本");
  await see("已收藏");
  // The word was in the list already. Saving it from here must leave its learning status as it is.
  assert.equal(wordOf(tools).learningStatus, "learning");

  await page.getByRole("textbox").fill("“tsunami,”");
  await press("查词");
  await see(/^AI 生成/);
  await picture("written");
  await press("加入生词本");
  await see("已收藏");
  // The quotation marks and the comma around the word are gone in what was saved: “tsunami,”
  // became tsunami.
  assert.equal(server.world.notes.usr_learner?.words.at(-1)?.word, "tsunami");
  // The request is awaited from before the press. Another language needs another explanation, so
  // the word is looked up again.
  const askedAgain = page.waitForRequest(/dictionary\.lookup/);
  await press("English");
  await askedAgain;
});
