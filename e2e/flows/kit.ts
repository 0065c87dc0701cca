// How the kit's widgets answer to keyboard and mouse in a browser.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { flow } from "../harness";

const options = { webRoot: "dist/pages", language: "en-US" };
const log = (page: Page) => page.getByTestId("last").textContent();
/**
 * Polls inside the page until the focused element bears exactly this name. An `aria-label` goes
 * before the text. The name is handed over as an argument because the callback runs in the browser
 * and can't reach the variables here.
 */
const focusIsOn = (page: Page, name: string) =>
  page.waitForFunction(
    (expected) =>
      (document.activeElement?.getAttribute("aria-label") ?? document.activeElement?.textContent) ===
      expected,
    name,
  );

flow("kit: groups and switches follow the keyboard", options, async ({ page, open }) => {
  await open("/kit/choices");
  // `press` focuses the element before it sends the key, so no click is needed first. The
  // assertions read the state once and don't wait for it to change.
  await page.getByRole("radio", { name: "Video" }).first().press("ArrowRight");
  assert(await page.getByRole("radio", { name: "Audio" }).first().isChecked());
  await page.getByRole("radio", { name: "Reading" }).first().press("Space");
  assert(await page.getByRole("radio", { name: "Reading" }).first().isChecked());

  await page.getByRole("tab", { name: "Reading" }).press("ArrowLeft");
  assert.equal(await page.getByRole("tabpanel").textContent(), "Audio");

  await page.getByRole("checkbox").press("Space");
  const reminder = page.getByRole("switch", { name: "Reminder", exact: true });
  assert.equal(await reminder.isChecked(), false);
  await reminder.press("Space");
  assert(await page.getByRole("checkbox").isChecked());
});

flow("kit: a confirmation takes the focus and gives it back", options, async ({ page, open }) => {
  await open("/kit");
  // A locator looks its element up at each use, and names match in part. This one therefore stands
  // for the dialog behind "Saving" further down too.
  const dialog = page.getByRole("alertdialog", { name: "Delete" });
  await page.getByRole("button", { name: "Delete" }).press("Enter");
  await focusIsOn(page, "Cancel");
  // Two steps of Tab come back to "Cancel": the focus goes round inside the dialog instead of
  // wandering into the page behind.
  await page.keyboard.press("Tab");
  await page.keyboard.press("Tab");
  await focusIsOn(page, "Cancel");
  await page.keyboard.press("Escape");
  await dialog.waitFor({ state: "detached" });
  await focusIsOn(page, "Delete");

  // While its action runs, neither Escape nor the backdrop closes it.
  await page.getByRole("button", { name: "Saving", exact: true }).click();
  await dialog.waitFor();
  await page.keyboard.press("Escape");
  // An earlier press would count for the one that opened it.
  await page.waitForTimeout(400);
  // The corner lies outside the dialog, so this click meets the backdrop.
  await page.mouse.click(10, 10);
  assert(await dialog.isVisible());
  // Exactly one "closed", left by the Escape above. A second entry would mean that the running
  // dialog had reported a close as well.
  assert.equal((await log(page))?.trim(), "closed");
});

flow("kit: alerts of the system are shown by the page", options, async ({ page, open }) => {
  await open("/kit");
  await page.getByRole("button", { name: "Turn off" }).click();
  const alert = page.getByRole("alertdialog", { name: "Delete this?" });
  // Searched for inside the alert, as the page has a "Delete" button of its own.
  await alert.getByRole("button", { name: "Delete" }).click();
  await alert.waitFor({ state: "detached" });
  assert.equal(await log(page), "deleted");

  const notice = page.getByRole("alertdialog", { name: "It is done." });
  await page.getByRole("button", { name: "Done" }).press("Enter");
  await focusIsOn(page, "OK");
  await page.keyboard.press("Escape");
  await notice.waitFor({ state: "detached" });
});

flow("kit: a sheet closes once, and only then runs what was chosen", options, async ({ page, open }) => {
  await open("/kit");
  const sheet = page.getByRole("dialog", { name: "Manage" });
  await page.getByRole("button", { name: "More" }).press("Enter");
  await focusIsOn(page, "Manage");
  await page.keyboard.press("Escape");
  await sheet.waitFor({ state: "detached" });
  await focusIsOn(page, "More");

  await page.getByRole("button", { name: "Manage" }).click();
  // Both clicks of the pair may reach the button, yet the choice must count once. The log then
  // reads "closed" for the earlier Escape, "closed" for this sheet and "followed" for the chosen
  // action, in that order.
  await sheet.getByRole("button", { name: "Done" }).dblclick();
  await sheet.waitFor({ state: "detached" });
  assert.equal((await log(page))?.trim(), "closed closed followed");

  // On a busy phone, a press can come before the sheet rises.
  await page.getByRole("button", { name: "Manage" }).click();
  // `dispatchEvent` skips the checks that `click` makes, such as waiting until the button stands
  // still, so the press can land while the sheet is moving.
  await sheet.getByRole("button", { name: "Done" }).dispatchEvent("click");
  await sheet.waitFor({ state: "detached" });
});

flow("kit: a sheet that is taller than the window scrolls", options, async ({ page, open }) => {
  await open("/kit");
  const more = page.getByRole("button", { name: "More" });
  await more.focus();
  await page.setViewportSize({ width: 844, height: 130 });
  await more.press("Enter");
  const done = page.getByRole("dialog", { name: "Manage" }).getByRole("button", { name: "Done" });
  await done.waitFor();
  await page.mouse.move(400, 100);
  await page.waitForTimeout(300);
  await page.mouse.wheel(0, 300);
  await page.waitForTimeout(300);
  // A missing box becomes zeros and fails on `y > 0`. Otherwise the whole button must fit: at y 80
  // with height 44 it ends at 124 and passes, at y 90 it ends at 134 and fails.
  const { y = 0, height = 0 } = (await done.boundingBox()) ?? {};
  assert(y > 0 && y + height <= 130);
});

flow(
  "look and language: the app follows the device until the learner chooses",
  { signedInAs: "learner@example.com", language: "de-AT" },
  async ({ page, open, see }) => {
    // Looks at all layers in the corner, since the topmost may be transparent. Colours must be
    // written as the browser computes them, `rgb(…)` with spaces, or no layer matches.
    const showsPage = (background: string, language: string) =>
      page.waitForFunction(
        ([color, lang]) =>
          document.documentElement.lang === lang &&
          document.elementsFromPoint(1, 1).some((layer) => getComputedStyle(layer).backgroundColor === color),
        [background, language],
      );
    const light = "rgb(255, 255, 255)";
    const dark = "rgb(25, 26, 35)";
    await open("/settings-appearance");
    await see("Anzeige und Sprache");
    await showsPage(light, "de-DE");
    await page.emulateMedia({ colorScheme: "dark" });
    await showsPage(dark, "de-DE");
    await page.getByRole("radio", { name: "Hell" }).click();
    await showsPage(light, "de-DE");

    // Arrow keys pass over the languages: to choose each on the way would redraw the app every time.
    await page.getByRole("radio", { name: "Deutsch" }).press("ArrowLeft");
    await focusIsOn(page, "한국어");
    // The focus has moved but the language hasn't; Enter below makes the choice.
    await showsPage(light, "de-DE");
    await page.keyboard.press("Enter");
    await see("화면 언어");
    await showsPage(light, "ko-KR");
  },
);

// Two themes by three languages give six flows, each with four pictures.
for (const theme of ["light", "dark"] as const)
  for (const language of ["zh-CN", "en-US", "de-DE"])
    flow(
      `kit: pictures, ${theme}, ${language}`,
      { ...options, theme, language },
      async ({ page, open, picture }) => {
        for (const part of ["", "/choices", "/content", "/states"]) {
          // Tall enough to show the whole page at once.
          await page.setViewportSize({ width: 390, height: 2400 });
          await open(`/kit${part}`);
          await page.getByRole("heading").first().waitFor();
          await picture(part || "/controls");
        }
      },
    );
