// A book read aloud: from paragraph to paragraph, on where it stopped, and a chapter more for its price.
import assert from "node:assert/strict";
import { storedBook } from "../../local-server/reader/stored-books";
import { eventually, flow } from "../harness";
import { book } from "../material";

flow(
  "narration: listening on where it stopped, and a chapter narrated and paid for once",
  { signedInAs: "learner@example.com", language: "en-US", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, press, see, leaveAndReturn, picture }) => {
    // An unknown book leaves made undefined, and the address would then carry the text "undefined"
    // as its checksum. The chapter counts from zero there: 7 is what ends this flow as "Chapter
    // 8".
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    const made = document && (await storedBook(document));
    const address = `/ebook-audio?id=${book}&checksum=${made?.contentChecksum}&chapter=7&title=The+Green+Umbrella`;
    // Looked up anew at each call, because the learner has no place at all until the first one is
    // saved.
    const place = () => server.world.narrations.places.usr_learner?.[0];
    // Resolves once a pressed button bears exactly this text. Without the anchors "Part 2" would
    // also match "Part 20".
    const chosen = (name: string) =>
      page.locator("[aria-pressed=true]", { hasText: new RegExp(`^${name}$`) }).waitFor();

    await open(address);
    await press(/^Play$/);
    // The heading is soon over.
    await chosen("Chapter 2 · Part 2");
    server.control.expireAddresses({});
    // The addresses have expired by now, so the voice must get past that for the place to grow. A
    // missing place counts as 0 and keeps the wait going.
    await eventually(() => (place()?.seconds ?? 0) >= 5, "The place is not saved on the way");
    await press(/^Pause$/);
    await picture("listening");
    await open(address);
    await press("Resume");
    const position = page.getByRole("slider", { name: "Listening position" });
    // The page was opened anew, so these seconds can only come from a kept place, not from the
    // player that was paused.
    assert.ok(Number(await position.inputValue()) >= 5);
    await press("Chapter 2 · Part 3");
    await chosen("Chapter 2 · Part 3");

    await press("Check credit cost");
    await see(/Credits for this request [1-9]/);
    await picture("price");
    // The state of the credits, no longer the refusal itself.
    const pause = page.getByRole("alert").filter({ hasText: "AI generation is paused for now" });
    server.world.credits.mode = "paused";
    await press("Confirm generation");
    await pause.waitFor();
    // The credits work again before the learner returns. The notice has to vanish by that return
    // alone, with no new order.
    server.world.credits.mode = "credits";
    await leaveAndReturn();
    await pause.waitFor({ state: "detached" });
    await press("Check credit cost");
    await see(/Credits for this request [1-9]/);
    // Browsers try several times by themselves.
    server.control.trouble({ at: "ebookAudio.generate", kind: "lose", times: 9 });
    await press("Confirm generation");
    await see("Audio added to the generation queue.");
    await press("Check credit cost");
    // What has been ordered costs nothing more, although the page was denied answers to its order.
    // The digit is anchored, so a price such as 10 does not pass.
    await see(/Credits for this request 0$/);
    const { operations } = server.world.credits.accounts.usr_learner ?? { operations: [] };
    // Repeated requests must add up to one charge. Without an account the list is empty, and the
    // count fails as 0 instead of throwing.
    assert.equal(operations.filter(({ label }) => label.startsWith("Narration")).length, 1);
    await press("Andy");
    await see("Chapter 8 · Part 1");
    await picture("two voices");
  },
);

flow(
  "narration: a chapter for more credits than are left leads to today's free ones and back",
  { signedInAs: "second@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, press, see }) => {
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    const made = document && (await storedBook(document));
    const account = server.world.credits.accounts.usr_second;
    for (const batch of account?.batches ?? []) batch.remaining = 1_000_000;
    // Run twice: the first order meets too few credits, the second comes after the free ones were
    // claimed.
    const order = async () => {
      await press("查看所需积分");
      await press("确认生成");
    };
    await open(`/ebook-audio?id=${book}&checksum=${made?.contentChecksum}&chapter=7`);
    await order();
    await press("免费领取今天的 50 积分");
    await press("立即领取");
    await see("今日已领取");
    await press("返回上一页");
    await see("查看所需积分");
    // The old refusal must be gone before ordering again, or it could be taken for the answer to
    // the second order.
    await page.getByText("积分不足").waitFor({ state: "detached" });
    await order();
    await see("音频已加入生成队列。");
    // Neither the refused order nor the claim may leave an operation; the one counted belongs to
    // the order that went through.
    assert.equal(account?.operations.length, 1);
  },
);

flow(
  "narration: behind a locked screen paragraphs follow that were still being spoken",
  { signedInAs: "learner@example.com" },
  async ({ page, server, open, press, see }) => {
    const document = server.world.catalogue.documents.find(({ id }) => id === book);
    const made = document && (await storedBook(document));
    // How many paragraphs, from index 0 on, the page may take as finished. The route reads it at
    // each request, so raising it shows up in the next listing.
    let spoken = 1;
    await page.route(/ebookAudio\.list/, async (route) => {
      const response = await route.fetch();
      const listing = await response.text();
      // With spoken at 1, index 0 passes untouched, while index 1 turns active and its "url" key
      // gets another name, so the page finds no address. The captured index is text, but comparing
      // it with a number makes it one.
      const body = listing.replace(/"index":(\d+),"active":false,"url"/g, (paragraph, index) =>
        index < spoken ? paragraph : `"index":${index},"active":true,"to come"`,
      );
      await route.fulfill({ response, body });
    });
    const chosen = (name: string) => page.locator("[aria-pressed=true]", { hasText: name }).waitFor();
    await open(`/ebook-audio?id=${book}&checksum=${made?.contentChecksum}`);
    await press("开始播放");
    // The property on the document itself hides the browser's own, and the event is what tells the
    // page to look at it.
    await page.evaluate(`Object.defineProperty(document, "visibilityState", { value: "hidden" });
      document.dispatchEvent(new Event("visibilitychange"));`);
    await see("下一段正在生成，完成后会自动继续。");
    // Raised only after the waiting message was seen, so that the second paragraph really follows
    // from a wait.
    spoken = 2;
    await chosen("第 2 章 · 第 2 段");

    // Android runs no timer there, and lets no player begin that has fallen silent.
    await page.evaluate(`for (let timer = setTimeout(() => {}); timer > 0; timer--) clearTimeout(timer);
      window.setTimeout = window.setInterval = () => 0;`);
    spoken = 3;
    // With the timers dead, something else has to ask for the listing again.
    await page.waitForRequest(/ebookAudio\.list/);
    // While the third paragraph is awaited some player must still be running, since one that had
    // fallen silent could not start again.
    assert(await page.evaluate("[...document.querySelectorAll('video')].some(({ paused }) => !paused)"));
    await chosen("第 2 章 · 第 3 段");
    // The listing may be on its way once more.
    await page.unrouteAll({ behavior: "ignoreErrors" });
  },
);
