// How the kit's widgets answer to keyboard and mouse in a browser.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { flow } from "../harness";

const options = { webRoot: "dist/pages", language: "en-US" };
const log = (page: Page) => page.getByTestId("last").textContent();
const focusIsOn = (page: Page, name: string) =>
  page.waitForFunction(
    (expected) =>
      (document.activeElement?.getAttribute("aria-label") ?? document.activeElement?.textContent) ===
      expected,
    name,
  );

flow("kit: groups and switches follow the keyboard", options, async ({ page, open }) => {
  await open("/kit");
  await page.getByRole("radio", { name: "Video" }).press("ArrowRight");
  assert(await page.getByRole("radio", { name: "Audio" }).isChecked());
  await page.getByRole("radio", { name: "Reading" }).press("Space");
  assert(await page.getByRole("radio", { name: "Reading" }).isChecked());

  await page.getByRole("tab", { name: "Reading" }).press("ArrowLeft");
  assert.equal(await page.getByRole("tabpanel").textContent(), "Audio");

  await page.getByRole("checkbox").press("Space");
  assert.equal(await page.getByRole("switch").isChecked(), false);
  await page.getByRole("switch").press("Space");
  assert(await page.getByRole("checkbox").isChecked());
});

flow("kit: a confirmation takes the focus and gives it back", options, async ({ page, open }) => {
  await open("/kit");
  const dialog = page.getByRole("alertdialog", { name: "Delete" });
  await page.getByRole("button", { name: "Delete" }).press("Enter");
  await focusIsOn(page, "Cancel");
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
  await page.mouse.click(10, 10);
  assert(await dialog.isVisible());
  assert.equal((await log(page))?.trim(), "closed");
});

flow("kit: alerts of the system are shown by the page", options, async ({ page, open }) => {
  await open("/kit");
  await page.getByRole("button", { name: "Turn off" }).click();
  const alert = page.getByRole("alertdialog", { name: "Delete this?" });
  await alert.getByRole("button", { name: "Delete" }).click();
  await alert.waitFor({ state: "detached" });
  assert.equal(await log(page), "deleted");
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
  await sheet.getByRole("button", { name: "Done" }).dblclick();
  await sheet.waitFor({ state: "detached" });
  assert.equal((await log(page))?.trim(), "closed closed followed");
});

for (const theme of ["light", "dark"] as const)
  for (const language of ["zh-CN", "en-US", "de-DE"])
    flow(
      `kit: pictures, ${theme}, ${language}`,
      { ...options, theme, language },
      async ({ page, open, picture }) => {
        for (const part of ["", "/content", "/states"]) {
          // Tall enough to show the whole page at once.
          await page.setViewportSize({ width: 390, height: 2400 });
          await open(`/kit${part}`);
          await page.waitForTimeout(300);
          await picture(part || "/controls");
        }
      },
    );
