// Outside services and invitations.
import assert from "node:assert/strict";
import { type FlowTools, flow } from "../harness";

const signedInAs = "learner@example.com";

/** The consent pages have addresses that lead nowhere; here the local server answers in their place. */
const answerConsentPages = ({ context, server }: FlowTools) =>
  context.route("https://connect.brimvex.invalid/**", async (route) => {
    // Only the host is exchanged. Path and query stay, so the local server gets what the app sent,
    // while the browser goes on showing the consent address. The route belongs to the context
    // because consent opens in a page of its own.
    const url = route.request().url().replace("https://connect.brimvex.invalid", `${server.baseURL}/connect`);
    await route.fulfill({ response: await route.fetch({ url }) });
  });

flow(
  "connections: a service is linked in the browser, gets its page, and is let go though the answer is lost",
  { signedInAs, language: "en-US", expectedErrors: [/Failed to load resource/] },
  async (tools) => {
    const { page, context, server, open, press, see, loseAnswer, leaveAndReturn, picture } = tools;
    const linked = () => server.world.connections.accounts.usr_learner?.linked;
    await answerConsentPages(tools);
    await open("/settings-integrations");
    await see("Google Drive");
    // The number is the place among the "Connect" buttons that are left. The exact name matters: a
    // loose match would also count "Disconnect", and a linked service would shift the others.
    const connect = async (at: number, choice: "Allow" | "Cancel") => {
      await page.getByRole("button", { name: "Connect", exact: true }).nth(at).click();
      return context.waitForEvent("page").then(async (consent) => {
        await consent.getByRole("link", { name: choice }).click();
        await consent.getByText(/Go back to Brimvex/).waitFor();
        await consent.close();
        // Nothing tells the app directly how the consent ended; it is by coming back that it looks
        // again.
        await leaveAndReturn();
      });
    };
    await context.setOffline(true);
    await page.getByRole("button", { name: "Connect", exact: true }).nth(1).click();
    await see("Could not start authorization: Check your connection and try again.");
    await context.setOffline(false);
    // The refusal comes first, so the service is still unlinked and keeps its place among the
    // buttons for the second try.
    await connect(1, "Cancel");
    assert.equal(linked()?.notion, undefined);
    await connect(1, "Allow");
    await see(/Authorized · 林晓/);
    await press("Search Notion pages");
    await press("More pages");
    await page.getByLabel("Notion page title").fill("words");
    await page.keyboard.press("Enter");
    // "Recipes" does not match the search. Once it is gone the list is the filtered one, and the
    // next press cannot hit a row that is about to be replaced.
    await page.getByRole("button", { name: "Recipes" }).waitFor({ state: "detached" });
    const at = "storageConnections.setNotionDefaultPage";
    // Just one save is refused. The page has to stay in the list, so that pressing it again is
    // enough.
    server.control.trouble({ at, kind: "fail", code: "FORBIDDEN" });
    await press("Words I like");
    await see(/^Could not save: You cannot access this page/);
    await picture("refused");
    await press("Words I like");
    await see("Default destination saved.");
    await picture("notion");
    // They look the address up in the other app, and come back before the network does.
    const address = page.getByRole("textbox", { name: "Notion page URL or ID" });
    await address.fill("Words");
    // The first return finds no list and shows the connections as unavailable, which takes the
    // text field off the screen. The second return brings it back, and the half-typed text has to
    // be in it.
    await page.route(/listMine/, (route) => route.abort());
    await leaveAndReturn();
    await see("Connections unavailable");
    await page.unroute(/listMine/);
    await leaveAndReturn();
    await address.waitFor();
    assert.equal(await address.inputValue(), "Words");
    await press("Disconnect");
    // The server carries the order out, but the app never hears of it. The screen has to find out
    // by itself that the account is gone.
    await loseAnswer(/disconnectMine/);
    await page.getByRole("alertdialog").getByRole("button", { name: "Disconnect" }).click();
    await page.getByText(/Authorized · 林晓/).waitFor({ state: "detached" });
    assert.equal(linked()?.notion, undefined);
  },
);

flow(
  "connections: what Google hands over is agreed to first, and a late answer opens nothing",
  { signedInAs, window: "wide", theme: "dark", language: "de-DE" },
  async (tools) => {
    const { page, context, server, open, press, picture } = tools;
    await answerConsentPages(tools);
    // Gives the back button a page to return to, which is where the flow expects to land.
    await open("/mine");
    await open("/settings-integrations");
    await page.getByRole("button", { name: "Verbinden", exact: true }).nth(3).click();
    await page.getByRole("alertdialog").waitFor();
    await picture("consent");
    const at = "storageConnections.startGoogleWorkspaceAuthorization";
    server.control.trouble({ at, kind: "hold" });
    const asked = page.waitForRequest(new RegExp(at));
    await press("Zustimmen und weiter zu Google");
    // The request must be on its way before the learner goes back, or there would be no late
    // answer to test.
    await asked;
    await press("Zurück");
    await page.waitForURL(/mine/);
    server.control.release({});
    // Time for the late answer to open a tab, if it were going to. The one page left is the app
    // itself.
    await page.waitForTimeout(500);
    assert.equal(context.pages().length, 1);
  },
);

flow(
  "connections: an invitation rewards both friends once, and both histories say so",
  { signedInAs, language: "en-US" },
  async ({ page, context, server, open, press, see, picture }) => {
    await open("/referrals");
    await press("Create invitation link");
    const link = await page.getByText(/\/login\?ref=/).textContent();
    // A missing link is an invalid address and stops the flow here, not later with an empty code.
    const code = new URL(link ?? "").searchParams.get("ref") ?? "";
    const email = "friend@example.com";
    const headers = { origin: server.baseURL, "x-brimvex-referral-code": code };
    const post = (address: string, data: object) =>
      context.request.post(`${server.baseURL}/api/auth${address}`, { headers, data });
    // Requests made through the context share its cookies, so the friend's sign-in below replaces
    // the learner's. These are kept to bring the learner back.
    const learner = await context.cookies();
    await post("/email-otp/send-verification-otp", { email, type: "sign-in" });
    // The code exists only after the request above has been answered, so the two cannot be swapped
    // or sent together.
    await post("/sign-in/email-otp", { email, otp: server.codes.get(email) });
    const friend = server.world.signIn.user.find((user) => user.email === email);
    // Counts gifts whose reason speaks of an invitation. An account that is missing gives
    // undefined, not 0, and so cannot be mistaken for one without a reward.
    const rewards = (userId = "") =>
      server.world.credits.accounts[userId]?.transactions.filter(
        ({ source, reason }) => source === "gift" && /invit/i.test(reason),
      ).length;
    assert.deepEqual([rewards(friend?.id), rewards("usr_learner")], [1, 1]);

    // The friend's session has to go first, so that nothing of it is mixed with the learner's.
    await context.clearCookies();
    await context.addCookies(learner);
    await open("/referrals");
    await see("1 friend · 200 credits earned");
    await picture("history");
    await open("/credits");
    await see("Friend invited");
  },
);

flow(
  "connections: who starts without a network is told so, and reads the invitations later",
  { signedInAs, language: "en-US", expectedErrors: [/Failed to load resource/] },
  async ({ page, open, press, see }) => {
    await open("/referrals");
    await see("Invitation history");
    // Only the calls to the server fail. The app's own files still load, so after the reload there
    // is a screen that can tell what happened.
    await page.route("**/api/**", (route) => route.abort("internetdisconnected"));
    await page.reload();
    await see("Could not load invitations");
    await page.unroute("**/api/**");
    await press("Retry");
    await see("Invitation history");
  },
);
