// Speaking to the assistant and being spoken to.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { flow } from "../harness";
import { film } from "../material";

const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };

/** Means one button and meets the other, which has just taken its place, on a phone that is too busy to hear of it at once. */
const pressTooLate = (page: Page, meant: string, met: string) =>
  page.evaluate(
    ([meant, met]) =>
      new Promise<void>((done) => {
        // The meant button may not exist yet when the watch begins, as in the dictation flow,
        // where it comes with the next press. Its first absence therefore must not count as its
        // going.
        let wasThere = document.querySelector(`[aria-label="${meant}"]`) !== null;
        new MutationObserver((_, watcher) => {
          const isThere = document.querySelector(`[aria-label="${meant}"]`) !== null;
          const hasGone = wasThere && !isThere;
          wasThere = isThere;
          if (!hasGone) return;
          // The watch ends before the click, since the click changes the page as well and must not
          // set it off again.
          watcher.disconnect();
          // The empty loop keeps the page's only thread busy for a second. Observers are called
          // before the page's next task, so no timer, event or drawing gets in between, and the
          // click lands on whatever button has just taken the place.
          const heardAt = performance.now() + 1000;
          while (performance.now() < heardAt);
          document.querySelector<HTMLElement>(`[aria-label="${met}"]`)?.click();
          done();
        }).observe(document, { subtree: true, childList: true, attributes: true });
      }),
    [meant, met],
  );

flow(
  "assistant: a question is dictated in two turns, and a broken line says so",
  { ...learner, microphone: true },
  async ({ page, server, open, press, see, picture }) => {
    await open("/zav");
    const question = page.getByRole("textbox");
    await question.fill("Two things:");
    await press("语音输入");
    await see(/harbour\?/);
    await picture("dictating");
    // The second press meets the button that begins the next dictation.
    await page.getByRole("button", { name: "完成转写" }).dblclick({ delay: 100 });
    // What was typed stays first, and each of the two dictated turns gets a line of its own below
    // it.
    const lines = ["Two things:", "What does “under the weather” mean?", "Can you explain the word harbour?"];
    // The send button is back only when the dictation has ended, so the text is not read while
    // words are still coming in.
    await page.getByRole("button", { name: "发送" }).waitFor();
    assert.equal(await question.inputValue(), lines.join("\n"));

    await page.waitForTimeout(500);
    server.control.trouble({ at: "zav.voice", kind: "cut" });
    // Not awaited here: the promise ends only when the cancel button has come and gone, and the
    // next press is what brings it. The watch has to be in place before that.
    const pressed = pressTooLate(page, "取消语音输入", "发送");
    await press("语音输入");
    await see("语音连接中断，请检查网络后重试。");
    await pressed;
    // Had the late press sent the question, the composer would be empty by the end of this pause.
    await page.waitForTimeout(500);
    assert.equal(await question.inputValue(), lines.join("\n"));
  },
);

flow(
  "assistant: a long dictation leaves its buttons in sight",
  { ...learner, microphone: true },
  async ({ page, open, press, see }) => {
    // Everything that the learner says arrives thirty times.
    await page.routeWebSocket(/\/zav\/voice$/, (line) => {
      // The local server still answers. Listening to its side stops the automatic passing on of
      // its messages, so each one has to be sent to the page by hand; what the page says goes
      // through by itself.
      line.connectToServer().onMessage((message) => {
        // Binary messages are not JSON. The empty object has no type, so they are passed on as
        // they came.
        const event = typeof message === "string" ? JSON.parse(message) : {};
        const isWords = event.type === "transcript";
        // The copies are joined by a space, so the end of one meets the start of the next: "mean?
        // What does" is how the flow knows that the long text has arrived.
        line.send(isWords ? JSON.stringify({ ...event, text: `${event.text} `.repeat(30) }) : message);
      });
    });
    await open("/zav");
    await press("语音输入");
    await see(/mean\? What does/);
    const place = await page.getByRole("button", { name: "完成转写" }).boundingBox();
    // A button that is not shown has no box and fails as well. The lower edge counts: at 800 with
    // a height of 44 it just fits.
    assert(place && place.y + place.height <= 844);
  },
);

flow(
  "assistant: a call over a film takes turns, can be interrupted, and ends when the film goes on",
  { ...learner, microphone: true, window: "wide", theme: "dark" },
  async ({ page, open, press, see, picture }) => {
    // Without a video the comparison is with undefined and gives false, so a missing player never
    // passes for a playing one.
    const isPlaying = () => page.evaluate(() => document.querySelector("video")?.paused === false);
    await open(`/playback?id=${film}`);
    await press("播放");
    await press("更多");
    await press("问 Zav");
    // Opening the assistant alone must not stop the film; only the call does, as the check after
    // the first words shows.
    assert(await isPlaying());
    const asked = page.waitForRequest(/zav\.createVoiceSession/);
    await press("语音通话");
    // A request without a body becomes an empty text, which fails the match just as an empty time
    // zone does.
    assert.match((await asked).postData() ?? "", /"timeZone":"\w/);
    await see(/Moira Kerr starts the engine/);
    assert(!(await isPlaying()));
    // The learner goes on speaking, so the first reply ends early.
    await see(/There is only one bus/);
    await see("Zav 正在说话…");
    await picture("speaking");
    await press("打断回答");
    await see("正在聆听…");
    // Going on with the film ends the call, and the button that begins one takes the place of the
    // button that ends it. The watch starts first, and its late press must not begin another call.
    const pressed = pressTooLate(page, "结束通话", "语音通话");
    await press("播放");
    await page.getByRole("button", { name: "结束通话" }).waitFor({ state: "detached" });
    await pressed;
    await page.waitForTimeout(500);
    // A call begun by mistake would have replaced this button and paused the film again within the
    // half second.
    await page.getByRole("button", { name: "语音通话" }).waitFor();
    assert(await isPlaying());
    await picture("ended");
  },
);

// This flow asks for no microphone, unlike the others that speak, so the call meets a refusal.
flow("assistant: a refused microphone says what to do", learner, async ({ open, press, see }) => {
  await open("/zav");
  await press("语音通话");
  await see("在系统设置中允许使用麦克风后重试。");
});

flow("assistant: a reply is read aloud, the second time for nothing", learner, async ({ page, open }) => {
  const paid: string[] = [];
  page.on("request", (request) => {
    if (request.url().endsWith("/speech")) paid.push(request.url());
  });
  await open("/zav?sessionId=chs_pinned");
  // Both rounds wait until the reading ends by itself. The first asks for the speech once and the
  // second has to do without, which leaves one request in the list.
  for (let time = 0; time < 2; time++) {
    // The button that stops it comes in its place.
    await page.getByRole("button", { name: "朗读" }).dblclick();
    await page.getByRole("button", { name: "停止朗读" }).waitFor();
    await page.getByRole("button", { name: "停止朗读" }).waitFor({ state: "detached" });
  }
  assert.equal(paid.length, 1);
});
