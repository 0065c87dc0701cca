// A learner's own account: name and picture, ways to sign in, password, deletion.
import assert from "node:assert/strict";
import { formatStoredSessions, noActivity } from "../../src/study/activity/learning-activity";
import { eventually, type FlowTools, flow } from "../harness";

const signedInAs = "second@example.com";
const refused = [/Failed to load resource/];

/**
 * Looks in the server's world anew at each call, so a flow sees what the server has stored by
 * then. After the deletion it gives undefined, which the last flow checks.
 */
const account = ({ server }: FlowTools) => server.world.signIn.user.find(({ id }) => id === "usr_second");

/** A code the way some messages write it. */
const asWritten = (code = "") => `${code.slice(0, 3)} ${code.slice(3)}`;

const edits = { signedInAs, language: "en-US", expectedErrors: refused };
flow("account: name and picture change with one save, though its answer is lost", edits, async (tools) => {
  const { page, open, press, see, loseAnswer, picture } = tools;
  await open("/mine");
  await open("/profile");
  const name = page.getByRole("textbox", { name: "Display name" });
  // Blanks alone count as no name. The next entry has blanks around it, and the server must hold
  // it without them, as "Jonas W.".
  await name.fill("  ");
  await see("Enter a display name.");
  await name.fill(" Jonas W. ");
  await press("Edit picture");
  const chooser = page.waitForEvent("filechooser");
  await press("Choose a file");
  await (await chooser).setFiles("assets/icon.png");
  await see("The picture is uploaded. Save to use it.");
  await picture("edited");
  // Going back with unsaved changes has to ask first. "Keep editing" must leave both the name and
  // the picture in place, since the one save below is to store them together.
  await press("Back");
  await press("Keep editing");
  await loseAnswer(/updateProfile/);
  await press("Save");
  await page.waitForURL(/\/mine/);
  // The reply was lost, so what the page shows proves little. The server's own record tells
  // whether the save went through.
  assert.equal(account(tools)?.name, "Jonas W.");
  assert.match(account(tools)?.image ?? "", /\/public\//);
});

flow(
  "account: a picture alone cannot be saved without a name, and the learner is told",
  { signedInAs, language: "en-US" },
  async (tools) => {
    const { page, server, open, press, see } = tools;
    // The name is emptied on the server before the page opens, so the form starts without one.
    Object.assign(account(tools) ?? {}, { name: "" });
    await open("/profile");
    await press("Edit picture");
    const chooser = page.waitForEvent("filechooser");
    await press("Choose a file");
    // The upload must be held before the file is chosen. Otherwise it could be over before the
    // learner presses Back in the middle of it.
    server.control.trouble({ at: "files.createUpload", kind: "hold" });
    await (await chooser).setFiles("assets/icon.png");
    await see("Uploading the picture…");
    await press("Back");
    await press("Keep editing");
    server.control.release({});
    await see("Enter a display name.");
  },
);

flow(
  "account: a phone number is linked by its code, and by no other",
  { signedInAs, window: "wide", theme: "dark", language: "de-DE", expectedErrors: refused },
  async (tools) => {
    const { page, server, open, press, see, picture } = tools;
    await page.clock.install();
    await open("/profile-settings?section=login-methods");
    await press("Telefonnummer verknüpfen");
    const number = page.getByRole("textbox", { name: "Telefonnummer" });
    const code = page.getByRole("textbox", { name: /code/i });
    // This number is expected to belong to another account, so no code may be sent for it. The
    // next one is free.
    await number.fill("13800138000");
    await press("Code senden");
    await see(/anderen Konto/);
    await number.fill("13900139000");
    await press("Code senden");
    await see(/\+8613900139000/);
    const right = server.codes.get("+8613900139000") ?? "";
    // The wrong code must differ from the right one even by chance: if the server drew 000000,
    // 111111 is typed, otherwise 000000.
    const wrong = right === "000000" ? "111111" : "000000";
    await code.fill(wrong);
    await press("Verknüpfung bestätigen");
    await page.getByRole("alert").waitFor();
    await picture("wrong");
    // With the attempt above, these four make five refusals, after which the page has to speak of
    // too many.
    for (let tries = 1; tries < 5; tries++) {
      await press("Verknüpfung bestätigen");
      await page.getByRole("alert").waitFor();
    }
    await see(/Zu viele/);
    // Page and server keep clocks of their own: one runs the countdown on the button, the other
    // decides whether a new code may go out. Both have to pass the minute.
    await page.clock.fastForward(61_000);
    server.control.clock({ milliseconds: 61_000 });
    await press("Code erneut senden");
    await page.getByRole("button", { name: /Erneut senden in/ }).waitFor();
    // Here the server's clock moves alone, so the page has no sign that the code has grown old.
    // Even the right code must now be refused, and the number stays unlinked.
    server.control.clock({ milliseconds: 301_000 });
    await code.fill(server.codes.get("+8613900139000") ?? "");
    await press("Verknüpfung bestätigen");
    await see(/abgelaufen/);
    assert.equal(account(tools)?.phoneNumber, null);
    // Another number needs a code of its own.
    await number.fill("13900139001");
    // The server is already 301 seconds further on, so just the page's countdown is left to pass.
    await page.clock.fastForward(61_000);
    // The code is made but the reply is lost. The page cannot know which of the two happened, so
    // it says that a code may be under way, and that code must work.
    server.control.trouble({ at: "user.sendBindingOtp", kind: "lose" });
    await press("Code senden");
    await see(/^Vielleicht ist schon ein Code unterwegs/);
    // A code such as 123456 is typed as "123 456", so the blank must not spoil it.
    await code.fill(asWritten(server.codes.get("+8613900139001")));
    server.control.trouble({ at: "user.confirmBinding", kind: "lose" });
    await press("Verknüpfung bestätigen");
    await eventually(() => account(tools)?.phoneNumber === "+8613900139001", "The number was not linked");
    await page.getByRole("status").waitFor();
  },
);

flow(
  "account: the password changes only with the current one",
  { signedInAs, language: "en-US", expectedErrors: refused },
  async ({ page, context, server, open, press, see, loseAnswer }) => {
    await open("/profile-settings?section=password");
    // Without the exact match, "New password" would also find "Repeat new password", because
    // Playwright otherwise compares parts of names and ignores case.
    const field = (name: string) => page.getByRole("textbox", { name, exact: true });
    await field("Current password").fill("not it");
    await field("New password").fill("short");
    await press("Save password");
    await see("Repeat new password");
    // A new password of five letters and an empty repetition give two alerts. Counting does not
    // wait, so the line before has to see the messages first.
    assert.equal(await page.getByRole("alert").count(), 2);
    await field("New password").fill("Umbrella-7-green");
    await field("Repeat new password").fill("Umbrella-7-green");
    await press("Save password");
    await see("The current password is wrong.");
    await field("Current password").fill("brimvex-learner");
    await loseAnswer(/change-password/);
    await press("Save password");
    await see("Password saved.");
    // Signing in past the page proves that the server took the new password, though its answer to
    // the change was lost. No page sends this request, so the origin is given by hand.
    const signIn = await context.request.post(`${server.baseURL}/api/auth/sign-in/email`, {
      headers: { origin: server.baseURL },
      data: { email: signedInAs, password: "Umbrella-7-green" },
    });
    assert(signIn.ok());
  },
);

flow(
  "account: a first password is typed over a break of the network, and saved though the answer is lost",
  { signedInAs, language: "en-US", expectedErrors: refused },
  async ({ page, context, server, open, press, see }) => {
    // With another provider on the account there is no password to ask for, and the page offers to
    // set a first one.
    Object.assign(server.world.signIn.account.find(({ userId }) => userId === "usr_second") ?? {}, {
      providerId: "google",
    });
    await open("/profile-settings?section=password");
    await see("Set a password");
    for (const name of ["New password", "Repeat new password"])
      await page.getByRole("textbox", { name, exact: true }).fill("Umbrella-7-green");
    // The page's clock jumps a minute ahead, so whatever it has read looks old when the network
    // returns. What was typed must survive any reading that this sets off. The old function is
    // kept in a variable, since the new one would otherwise call itself without end.
    await page.evaluate("{ const { now } = Date; Date.now = () => now() + 60000; }");
    await context.setOffline(true);
    await context.setOffline(false);
    // Gives the page time to react to the network before the form is sent.
    await page.waitForTimeout(300);
    server.control.trouble({ at: "user.setPassword", kind: "lose" });
    await press("Save password");
    await see("Password saved.");
  },
);

/** Opens the learner's folder of downloads in the browser's private files. */
const downloads = (create: boolean) => `(async () => {
  let folder = await navigator.storage.getDirectory();
  for (const name of ["documents", "offline-materials-v1", "usr_second"])
    folder = await folder.getDirectoryHandle(name, { create: ${create} });
})()`;

/** Listening that the server has not heard of, and a daily reminder. */
const unsent = () => {
  const now = new Date().toISOString();
  // The totals hold 40 seconds of listening and the acknowledged part holds none, so all 40 are
  // still owed to the server.
  const session = {
    sessionId: "1",
    ownerId: "usr_second",
    utcDate: now.slice(0, 10),
    lastActivityAt: now,
    sequence: 0,
    stopped: true,
    pending: null,
    totals: { ...noActivity(), listeningSeconds: 40 },
    acknowledged: noActivity(),
  };
  // These entries are copied into localStorage as they stand, so each value has to be text
  // already.
  return {
    "kv:brimvex.learning-activity.v1": formatStoredSessions([session]),
    "kv:brimvex.review-reminder.hour": "9",
  };
};

flow(
  "account: a deletion whose reply is lost is completed on the sign-in screen",
  { signedInAs, language: "en-US", expectedErrors: refused },
  async (tools) => {
    const { page, server, open, press, see, picture } = tools;
    await open("/profile-settings?section=delete-account");
    // The folders are made now so that the last check of this flow has something to miss.
    await page.evaluate(downloads(true));
    // A plan that is newer than the app.
    const period = { plan: "Family", endsAt: new Date("2100-01-01"), batchId: "bat_1" };
    Object.assign(server.world.credits.accounts.usr_second ?? {}, { periods: [period] });
    await press("Delete account");
    await see(/^Family benefits end/);
    await see(/You will lose access/);
    await picture("impact");
    await page.getByRole("checkbox", { name: /give up/ }).click();
    await press("Verify identity");
    await press("Send code");
    await see("Code sent. It expires in five minutes.");
    await page.getByRole("textbox", { name: "Six-digit code" }).fill(asWritten(server.codes.get(signedInAs)));
    await page.getByRole("checkbox", { name: /cannot be undone/ }).click();
    await picture("verify");
    // The server deletes the account; neither its answer nor any other arrives.
    await page.route("**/api/trpc/user.*", async (route) => {
      if (route.request().url().includes("confirmAccountDeletion")) await route.fetch();
      await route.abort();
    });
    await press("Permanently delete account");
    await page.getByRole("alert").waitFor();
    // No waiting is needed here: the handler above let the server finish before it broke off the
    // request, so the account was gone before the alert appeared.
    assert.equal(account(tools), undefined);
    await page.unroute("**/api/trpc/user.*");
    // Written after the deletion, so the app finds unsent study and a reminder for an account that
    // no longer exists. The requests are let through again before the app opens, or it could not
    // learn what became of the account.
    await page.evaluate((entries) => Object.assign(localStorage, entries), unsent());
    await open("/");
    await see(/Your account has been deleted/);
    await picture("deleted");
    await press("Go to sign in");
    const kept = await page.evaluate(() => JSON.stringify({ ...localStorage, cookie: document.cookie }));
    // Storage and cookie are searched as one text, so a trace of the learner is found under
    // whatever key it stands.
    assert.doesNotMatch(kept, /session_token|account-deletion-receipt|second@example|usr_second/);
    assert.match(kept, /review-reminder\.hour":""/);
    // Without leave to create them, the browser reports NotFoundError as soon as one folder on the
    // path is missing.
    await assert.rejects(page.evaluate(downloads(false)), /NotFoundError/);
  },
);
