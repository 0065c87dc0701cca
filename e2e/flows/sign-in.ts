/*
 * Drives the login screen in a browser through password, e-mail code, SMS code, Google, an invited
 * sign-up and a dead network. The flows hand their tools on to small helpers that type into
 * labelled fields, fetch a code from the test server and wait for the first screen after sign-in.
 * A code can be fetched only once the page has asked for it, so that step follows the press that
 * sends it. The wait for the signed-in screen looks for an English tab name, so the German flow
 * checks its result by other means.
 */
import assert from "node:assert/strict";
import { type FlowTools, flow } from "../harness";

const english = { language: "en-US" };
const refused = { ...english, expectedErrors: [/Failed to load resource/] };

const signedIn = ({ page }: FlowTools) => page.getByRole("tab", { name: "Recommend" }).waitFor();

const codeFor = ({ server }: FlowTools, address: string) => {
  const code = server.control.code({ address });
  assert(code, `no code went to ${address}`);
  return code;
};

async function fill({ page }: FlowTools, fields: Record<string, string>) {
  for (const [label, text] of Object.entries(fields))
    await page.getByLabel(label, { exact: true }).fill(text);
}

flow("sign-in: with a password, after a wrong one", refused, async (tools) => {
  const { open, page, picture, press, see } = tools;
  await open();
  await picture("empty");
  await fill(tools, { "Phone number or email": "learner＠example。com", Password: "not-my-password" });
  await press("Sign in");
  await see("Incorrect email or password. Please try again.");
  await picture("refused");
  assert.equal(await page.getByLabel("Phone number or email").inputValue(), "learner＠example。com");
  // Only the password is typed again, so the sign-in works only if the full-width ＠ and 。 left in
  // the first field are read as @ and a dot.
  await fill(tools, { Password: "brimvex-learner" });
  await page.keyboard.press("Enter");
  await signedIn(tools);
});

flow("sign-in: with an e-mail code, whose wait belongs to the address", refused, async (tools) => {
  const { open, page, picture, press, see } = tools;
  await open();
  await press("Email code");
  await fill(tools, { Email: "Learner@Example.com" });
  await press("Send code");
  await see(/^Resend in/);
  await picture("code sent");
  await fill(tools, { Email: "second@example.com" });
  await page.getByRole("button", { name: "Send code" }).waitFor();
  // Differs from the first address by a leading blank and lower case, yet counts as the same one,
  // so its wait is still running. The other address in between could be sent a code at once.
  await fill(tools, { Email: " learner@example.com" });
  await see(/^Resend in/);
  await fill(tools, { "Verification code": "000000" });
  await press("Sign in");
  await page
    .getByText(/code/i)
    .filter({ hasText: /verif|again/i })
    .first()
    .waitFor();
  await fill(tools, { "Verification code": codeFor(tools, "learner@example.com") });
  await press("Sign in");
  await signedIn(tools);
});

flow("sign-in: with an SMS code on a wide window", { ...english, window: "wide" }, async (tools) => {
  const { open, picture, press } = tools;
  await open();
  await press("SMS code");
  await fill(tools, { "Phone number": "１３８ 0013 8000" });
  await press("Send code");
  await picture("phone");
  await fill(tools, { "Verification code": codeFor(tools, "+8613800138000") });
  await press("Sign in");
  await signedIn(tools);
});

flow("sign-in: with Google", english, async (tools) => {
  const { open, page, press } = tools;
  await open();
  await press("Sign in with Google");
  await page.getByRole("link", { name: /learner@example\.com/ }).click();
  await signedIn(tools);
});

flow(
  "sign-in: a sign-up by invitation, with the learning setup put off",
  { ...refused, language: "de-DE", theme: "dark" },
  async (tools) => {
    const { open, page, picture, press, see, server } = tools;
    await open("/login?ref=12345678");
    await picture("invited");
    await fill(tools, { "E-Mail": "mira@example.com" });
    await press("Code senden");
    await page.getByText(/^Erneut in \d+ Sekunden$/).waitFor();
    await fill(tools, { Bestätigungscode: codeFor(tools, "mira@example.com") });
    await press("E-Mail bestätigen");
    await page.getByPlaceholder(/Anzeigename/).fill("Mira");
    // This server has not made the code.
    await see(/^Die Credits für diese Einladung sind noch nicht da/);
    server.control.trouble({ at: "user.setPassword", kind: "lose" });
    for (const field of [/^Passwort festlegen/, /^Passwort wiederholen/]) {
      await page.keyboard.press("Enter");
      // keyboard.type goes to whatever has the focus, so the flow first waits until Enter has
      // moved it to the expected field. The Enter after the loop sends the form and must lead to
      // onboarding despite the trouble set for user.setPassword.
      await page.getByPlaceholder(field).and(page.locator(":focus")).waitFor();
      await page.keyboard.type("Regenschirm-7");
    }
    await picture("setup");
    await page.keyboard.press("Enter");
    await page.waitForURL("**/onboarding**");
    await picture("onboarding");
    const created = server.world.signIn.user.find(({ email }) => email === "mira@example.com");
    assert.equal(created?.name, "Mira");
    assert.equal(created?.referredBy, "12345678");
    await press("Später einrichten");
    await page.getByRole("tab", { name: "Profil" }).click();
    await see("mira@example.com");
    // After a reload nothing is left in the page's memory, so the address shows again only if the
    // session itself has lasted.
    await page.reload();
    await see("mira@example.com");
  },
);

flow("sign-in: a dead network keeps what was typed", refused, async (tools) => {
  const { open, page, press, see } = tools;
  await open();
  await page.route("**/api/auth/sign-in/**", (route) => route.abort());
  await fill(tools, { "Phone number or email": "learner@example.com", Password: "brimvex-learner" });
  await press("Sign in");
  await see(/^Cannot connect to the sign-in service/);
  assert.equal(await page.getByLabel("Password", { exact: true }).inputValue(), "brimvex-learner");
});
