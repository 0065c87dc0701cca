// Words and phrases in subtitles, and the controls of what is marked and how it looks.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { eventually, flow } from "../harness";

const options = { webRoot: "dist/pages", signedInAs: "learner@example.com" };

/**
 * Without the exact match a short word such as "on" would also find buttons that merely contain
 * those letters.
 */
const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
/**
 * Polls the page until at least one span with this text has the wanted decoration. It reads the
 * computed style, so it sees what is drawn, whatever rule draws it. With marked set to false it
 * waits for the underline to be gone.
 */
const isMarked = (page: Page, word: string, marked = true) =>
  page.waitForFunction(
    ([text, line]) =>
      [...document.querySelectorAll("span[role=button]")].some(
        (part) => part.textContent === text && getComputedStyle(part).textDecorationLine === line,
      ),
    [word, marked ? "underline" : "none"],
  );

flow("subtitles: a held word begins a phrase, a key opens a word", options, async (tools) => {
  const { page, open, see, press, picture } = tools;
  await open("/subtitles");
  await isMarked(page, "keeps");
  // The delay lies between pressing and letting go, which makes this a hold of 700 ms and not a
  // tap.
  await button(page, "keeps").click({ delay: 700 });
  await see("选择短语：keeps");
  // Holding the word must start a selection without also opening its card.
  assert.equal(await page.getByRole("dialog").count(), 0);
  await button(page, "on").last().click();
  await see("选择短语：keeps an eye on");
  await picture("range");
  await press("查选区");
  await page.getByRole("dialog", { name: "keeps an eye on" }).waitFor();
  await page.keyboard.press("Escape");

  await button(page, "ferry").press("Enter");
  await page.getByRole("dialog", { name: "ferry" }).waitFor();
  await picture("by keyboard");
  await page.keyboard.press("Escape");
  // Closing the card has to hand the focus back to the word that opened it, or a keyboard user
  // would lose their place.
  await page.waitForFunction("document.activeElement.textContent === 'ferry'");
});

flow(
  "subtitles: marks and format change once they are saved",
  { ...options, theme: "dark", language: "de-DE", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, see, press, picture }) => {
    const words = page.getByRole("switch", { name: "Wörter, die du lernst" });
    await open("/subtitles");
    await isMarked(page, "ferry");
    await picture("marks");
    // Meets the first save only. The mark must survive that failure, and the second click, which
    // is saved, must remove it.
    server.control.trouble({ at: "clientSettings.patch", kind: "fail", message: "The server is busy" });
    await words.click();
    await see("Speichern fehlgeschlagen. Versuche es erneut.");
    await isMarked(page, "ferry");
    await words.click();
    await isMarked(page, "ferry", false);
    await press("Untertitel vergrößern");
    const saved = () => server.world.clientSettings.usr_learner?.settings;
    // The press returns before the server has stored anything, so the size is polled. The
    // assertion after it shows that saving the format kept the earlier change to the marks.
    await eventually(() => saved()?.transcriptFormat.fontSize === 17, "The size is not saved");
    assert.equal(saved()?.subtitleHighlights.learningWord, false);
  },
);

flow("subtitles: the speed follows the slider and goes back to normal", options, async (tools) => {
  const { page, open, see, press, picture } = tools;
  await open("/subtitles");
  await press("播放速度");
  // One key press is one step of the slider, from 1 to 1.1.
  await page.getByRole("slider").press("ArrowRight");
  await see("播放速度 · 1.1×");
  await picture("panel");
  await press("1×");
  await see("播放速度 · 1×");
  await press("完成");
  assert.equal(await page.getByRole("slider").count(), 0);
});
