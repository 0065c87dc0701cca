// An account in its first days has no name, no number or no address, and nothing learnt: every screen must take it.
import assert from "node:assert/strict";
import { type FlowTools, flow } from "../harness";

/**
 * Line breaks and indentation separate the addresses just as spaces do. The text has to begin and
 * end with an address, or the split would add an empty one.
 */
const screens =
  `/ /learn /library /mine /discover /collections /credits /credit-plans /dictionary /downloads /favorites
  /history /import /learn-card /managed-content /preferences /profile /profile-settings?section=login-methods
  /profile-settings?section=password /profile-settings?section=delete-account /referrals /review
  /settings-integrations /settings-learning-goals /statistics /wordbook-settings`.split(/\s+/);

async function withCode(
  { page, open, press, server }: FlowTools,
  tab: string,
  label: string,
  address: string,
) {
  await open("/login");
  await press("Create account");
  await press(tab);
  await page.getByLabel(label, { exact: true }).fill(address);
  await press("Send code");
  await page.getByText(/^Resend in/).waitFor();
  // The countdown for sending again shows that the code has been sent. Read earlier, it might not
  // be there, and the field would stay empty.
  await page.getByLabel("Verification code").fill(server.control.code({ address }) ?? "");
  await press(/^Verify/);
  await press("Complete signup");
}

const ways: Record<string, (tools: FlowTools) => Promise<void>> = {
  "an e-mail address": (tools) => withCode(tools, "Email signup", "Email", "mira@example.com"),
  "a phone number": (tools) => withCode(tools, "Phone signup", "Phone number", "+8613900138009"),
  "a Google account": async ({ page, open, press }) => {
    await open("/login");
    await press("Sign in with Google");
    await page.getByRole("link", { name: /grace@example\.com/ }).click();
  },
};

// Each way of registering becomes a flow of its own, so one that fails does not hide the others.
for (const [way, register] of Object.entries(ways))
  flow(`first days: every screen opens for who came with ${way}`, { language: "en-US" }, async (tools) => {
    const { page, open, press } = tools;
    await register(tools);
    await press("Set up later");
    await page.getByRole("tab", { name: "Recommend" }).waitFor();
    const failed: string[] = [];
    for (const screen of screens) {
      await open(screen);
      await page.getByRole("button").filter({ visible: true }).first().waitFor();
      // A screen may show its buttons while it is still loading. Counting "Retry" does not wait,
      // so without this an error that comes a moment later would be missed.
      await page.waitForFunction(() => !document.querySelector('[aria-busy="true"]'));
      // Failures are collected, so that one run names every broken screen and not just the first.
      if (await page.getByRole("button", { name: "Retry" }).count()) failed.push(screen);
    }
    assert.deepEqual(failed, []);
  });
