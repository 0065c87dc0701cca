import assert from "node:assert/strict";
import { flow } from "../harness";

const asked = "/material-search?q=R%26B&type=book";

flow(
  "onboarding: put off without a network, then with one",
  { signedInAs: "new@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ context, open, page, picture, press, see }) => {
    await open(asked);
    await page.waitForURL("**/onboarding?**");
    await see("稍后设置");
    await context.setOffline(true);
    await press("稍后设置");
    await see("没有保存成功，请重试。");
    await picture("offline");
    await context.setOffline(false);
    await press("稍后设置");
    await page.waitForURL(`**${asked}`);
  },
);

flow("onboarding: a late answer does not lead back", { signedInAs: "new@example.com" }, async (tools) => {
  const { open, page, press } = tools;
  const home = (url: URL) => url.pathname === "/";
  let held = false;
  const late = new Promise<void>((arrived) => {
    void page.route(/wordbooks\.learningPreferences/, async (route) => {
      const response = await route.fetch();
      if (held || !page.url().includes("/onboarding")) return route.fulfill({ response });
      held = true;
      await page.waitForURL(home);
      await route.fulfill({ response });
      arrived();
    });
  });
  await open();
  await page.waitForURL("**/onboarding?**");
  await press("稍后设置");
  await late;
  await page.waitForTimeout(300);
  assert(home(new URL(page.url())));
});
