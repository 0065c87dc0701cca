import assert from "node:assert/strict";
import type { Locator } from "playwright-core";
import { eventually, type FlowTools, flow } from "../harness";
import { film } from "../material";

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/** Saves a word with the line that it was heard in. */
async function saveWord({ context, server }: FlowTools, word: string) {
  const response = await context.request.post(`${server.baseURL}/api/trpc/vocabulary.saveDictionaryEntry`, {
    data: {
      dictionaryEntryId: `dic_${word}`,
      episodeSource: { episodeId: film, episodeStartTime: 101.5 },
      sourceSentence: "In the evening the clouds break up, and the sea turns gold.",
    },
  });
  assert(response.ok(), await response.text());
}

const card = ({ page }: FlowTools, word: string) => page.getByRole("heading", { name: word, exact: true });

flow(
  "review: a saved word comes back as a card, after minutes and on its next day",
  { signedInAs: "second@example.com", language: "en-US" },
  async (tools) => {
    const { open, page, server, picture, press, see } = tools;
    // The scheduler counts calendar days: a step over midnight would pass for a night's sleep.
    if (day - (Date.now() % day) < 15 * minute) server.control.clock({ milliseconds: 15 * minute });
    await saveWord(tools, "gold");
    await open("/learn");
    await press(/^Start studying/);
    await card(tools, "gold").waitFor();
    await picture("front");
    // The second press of a double one lands where "Remembered" has come up.
    await page.getByRole("button", { name: "Show answer" }).dblclick({ position: { x: 300, y: 20 } });
    await see("Dictionary meaning");
    await page.locator("[lang=en]", { hasText: "the clouds break up" }).waitFor();
    await press("Sources and contexts");
    await press("Play source clip");
    await page.waitForURL("**/playback?*t=101.5*");
    await page.goBack();
    await picture("back");
    await press(/^Remembered 10 minutes/);
    await see("Waiting for the next step");
    await tools.page.getByLabel("New cards studied: 1").waitFor();
    await picture("summary");

    server.control.clock({ milliseconds: 10 * minute });
    await open("/learn");
    await press(/^Start studying/);
    await press("Show answer");
    await press(/^Remembered 2 days/);
    await see("Round complete");

    // The summary stays open until the card is due.
    const returnLater = async (later: number) => {
      server.control.clock({ milliseconds: later });
      await page.evaluate((milliseconds) => {
        const { now } = Date;
        Date.now = () => now() + milliseconds;
      }, later);
      await tools.leaveAndReturn();
    };
    // An hour more: the clocks may go back meanwhile.
    await returnLater(2 * day + hour);
    await card(tools, "gold").waitFor();

    // A round that goes on over midnight is finished first.
    await returnLater(day + hour);
    await press("Show answer");
    await press(/^Remembered \d+ days/);
    await see("Round complete");
    await saveWord(tools, "water");
    await tools.leaveAndReturn();
    await card(tools, "water").waitFor();
  },
);

flow(
  "review: from the keyboard, with a lost reply, an answer counts once",
  { signedInAs: "learner@example.com", expectedErrors: [/Failed to load resource/] },
  async (tools) => {
    const { open, page, server, picture, press, see, leaveAndReturn } = tools;
    const counted = () => server.world.review.usr_learner?.answers.length ?? 0;
    const before = counted();
    await page.clock.install();
    await open("/learn-card");
    await see("显示答案");
    const heading = page.getByRole("heading", { level: 1 }).last();
    const first = (await heading.textContent()) ?? "";
    await page.keyboard.press("Space");
    await see("词典释义");
    // The server gets the answer, the app no reply. The app waits for it less long than for other changes.
    const submit = "**/review.submit*";
    await page.route(submit, async (route) => void (await route.fetch()));
    await page.keyboard.press("2");
    await eventually(() => counted() === before + 1, "The answer never arrived");
    server.control.clock({ milliseconds: 20_000 });
    await page.clock.fastForward(20_000);
    await see("服务器没有及时回应。");
    await page.keyboard.press("1");
    await picture("lost");
    // The network's return, with which the wordbook is read again, must not take the card away before its answer is settled.
    await page.clock.fastForward(minute);
    const unread = page.waitForEvent("requestfailed");
    await page.context().setOffline(true);
    await leaveAndReturn();
    await unread;
    await card(tools, first).waitFor();
    const queueRead = page.waitForRequest(/review\.queue/, { timeout: 1000 }).then(
      () => true,
      () => false,
    );
    await page.context().setOffline(false);
    assert.equal(await queueRead, false);
    await page.unroute(submit);
    await press("重试同一次评分");
    await card(tools, first).waitFor({ state: "detached" });
    assert.equal(counted(), before + 1);
    assert.equal(server.world.review.usr_learner?.answers.at(-1)?.rating, 3);

    const forgotten = (await heading.textContent()) ?? "";
    await page.keyboard.press("Space");
    await page.keyboard.press("1");
    await card(tools, forgotten).waitFor({ state: "detached" });
    assert.equal(counted(), before + 2);

    // Both come due while the next card is on screen, and follow that card: the forgotten one leads.
    const next = (await heading.textContent()) ?? "";
    server.control.clock({ milliseconds: 10 * minute });
    await page.clock.fastForward(10 * minute);
    await see(/巩固 2/);
    await card(tools, next).waitFor();
    await page.keyboard.press("Space");
    await page.keyboard.press("2");
    await card(tools, forgotten).waitFor();
    await page.keyboard.press("Space");
    await page.getByRole("button", { name: /^忘记了 ?\d+分钟/ }).waitFor();
  },
);

/**
 * Presses the button of a card, and once more as soon as the next card has the same one. The page does it by itself: a
 * press from outside may come too late.
 */
const pressTwice = (button: Locator) =>
  button.evaluate(
    (first: HTMLElement) =>
      new Promise<void>((done) => {
        new MutationObserver((_, watcher) => {
          const buttons = [...document.querySelectorAll("button")];
          const next = buttons.find(({ textContent }) => textContent === first.textContent);
          if (!next || next === first || next.disabled) return;
          watcher.disconnect();
          const { left, top } = next.getBoundingClientRect();
          const met = document.elementFromPoint(left + 20, top + 20) as HTMLElement;
          met.click();
          done();
        }).observe(document, { subtree: true, childList: true, attributes: true });
        first.click();
      }),
  );

flow(
  "review: a wordbook's word becomes a note, a mastered note is learnt anew",
  { signedInAs: "learner@example.com" },
  async ({ open, page, server, press, see }) => {
    const words = () => server.world.notes.usr_learner?.words ?? [];
    const before = words().length;
    const countMastered = () => words().filter(({ learningStatus }) => learningStatus === "mastered").length;
    const masteredBefore = countMastered();
    await open("/learn-card");
    await see("背单词");
    await pressTwice(page.getByRole("button", { name: "标记掌握" }));
    while (words().length === before) {
      await press("显示答案");
      await press(/^记得/);
      await page.getByRole("button", { name: /^记得/ }).waitFor({ state: "detached" });
    }
    assert.equal(words().at(-1)?.learningStatus, "learning");
    assert.equal(countMastered(), masteredBefore + 1);

    const mastered = words().find(({ learningStatus }) => learningStatus === "mastered");
    await open(`/review?type=vocabulary&id=${mastered?.id}`);
    await press("显示答案");
    await press(/^忘记了/);
    await page.getByLabel("复习卡片: 1").waitFor();
    assert.equal(mastered?.learningStatus, "learning");

    await open("/review?type=note&id=1");
    await see("卡片参数无效");
  },
);

flow(
  "review: a day without cards begins with the wordbook that is chosen on it",
  { signedInAs: "second@example.com", language: "en-US" },
  async ({ open, page, press, see }) => {
    await open("/review");
    await see("No cards to study right now");
    await press("Find material");
    await see("The Island with One Bus");
    await page.goBack();
    await press("Choose a wordbook");
    await press("Select CEFR A2");
    await page.getByRole("button", { name: "Select CEFR A2" }).waitFor({ state: "detached" });
    await page.goBack();
    await press("Show answer");
  },
);
