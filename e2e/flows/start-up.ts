/*
 * Drives the app in a real browser through the moments when a session is restored, doubted, lost
 * or handed to another account. Each call to flow only registers its steps; the harness later runs
 * them against a server and browser context made for that flow alone, so no state passes from one
 * to the next. Within a flow the order counts: routes, listeners and waiters are set up before the
 * navigation or press whose traffic they must catch. Server state is changed directly through
 * server.world where something has to happen behind the page's back.
 */
import assert from "node:assert/strict";
import { flow } from "../harness";

const learner = { signedInAs: "learner@example.com" };
/**
 * Matched against the text of console errors. A flow that makes requests fail has to list this,
 * because the harness fails on a console error that it was not told to expect.
 */
const networkErrors = [/Failed to load resource/];

flow(
  "start-up: a signed-in learner stays signed in",
  learner,
  async ({ open, page, picture, press, see }) => {
    await open();
    await press("我的");
    await see("learner@example.com");
    await picture("mine");
    // The reload drops what the page held in memory, so the second sighting rests on what the
    // browser context kept.
    await page.reload();
    await see("learner@example.com");
  },
);

// The session answer is held until the recommendations have been answered. If home waited for the
// session first, neither would arrive and the steps would time out.
flow(
  "start-up: home is asked for once, while the session is still being confirmed",
  learner,
  async ({ open, page, see }) => {
    const requests: string[] = [];
    page.on("request", (request) => requests.push(request.url()));
    // Not awaited here, since nothing has been requested yet; the route handler below waits for
    // it.
    const answered = page.waitForResponse(/recommendations\.list/);
    await page.route("**/api/auth/get-session*", async (route) => {
      await answered;
      await route.continue();
    });
    await open();
    await see("接着上次的");
    // A second request could only follow the late session answer, so counting before the network
    // is quiet might miss it.
    await page.waitForLoadState("networkidle");
    assert.equal(requests.filter((url) => url.includes("recommendations.list")).length, 1);
  },
);

flow(
  "start-up: a server in trouble leads to a retry",
  { ...learner, expectedErrors: networkErrors },
  async ({ open, page, server, picture, press, see }) => {
    // Without a code it would be a stranger's answer, and the start would go on as without a network.
    const trouble = { status: 503, json: { code: "SERVICE_UNAVAILABLE" } };
    await page.route("**/api/auth/get-session*", (route) => route.fulfill(trouble));
    await open();
    await see("无法恢复登录");
    await picture("failed");
    // Has to come before the press, or the retry would meet the same 503.
    await page.unroute("**/api/auth/get-session*");
    await press("重试");
    await page.waitForURL(`${server.baseURL}/`);
    await page.getByRole("tab", { name: "推荐" }).waitFor();
  },
);

flow(
  "start-up: without a network the remembered learner gets in",
  { ...learner, expectedErrors: networkErrors },
  async ({ open, page, press, see }) => {
    await open();
    await press("我的");
    // Only the API is cut off, so the reload still gets the page and its scripts from the server.
    await page.route("**/api/**", (route) => route.abort("internetdisconnected"));
    await page.reload();
    await press("学习");
    // It asks for the plan of this learner, and hears that nobody answers.
    await see("学习计划加载失败");
    // Nor does a server that keeps silent hold up what is shared. In a browser there is nothing, and the screen says so.
    await page.route("**/api/**", () => {});
    // Playwright tries the latest matching route first, so requests now hang in the silent handler
    // instead of being aborted by the earlier one.
    await open("/import?shareNonce=1");
    await see("无法读取分享的文件。");
  },
);

flow(
  "start-up: a tab opened without a network says so, and fills once it is back",
  { ...learner, expectedErrors: networkErrors },
  async ({ context, open, page, press, see }) => {
    await open();
    await page.getByRole("tab", { name: "推荐" }).waitFor();
    await context.setOffline(true);
    await press("我的");
    await see("账号数据加载失败");
    // Nothing is pressed after this, so the account has to appear through the return of the
    // network alone.
    await context.setOffline(false);
    await see("learner@example.com");
  },
);

flow("start-up: the scripts hold nothing that slows it down", learner, async ({ open, page, see }) => {
  const scripts: Promise<string>[] = [];
  page.on("response", (response) => {
    if (response.url().endsWith(".js")) scripts.push(response.text());
  });
  await open();
  await see("接着上次的");
  const loaded = (await Promise.all(scripts)).join("");
  // Guards the two checks below, which would both pass on an empty string if no script had been
  // collected.
  assert(loaded.length > 1_000_000, "the app's own scripts are looked at");
  assert(
    !loaded.includes("AI_TypeValidationError"),
    "src/assistant/loaded-on-use.ts says how it stays apart",
  );
  // A single one has browsers keep the whole script at two bytes a letter. Raw texts and patterns need escapes for them.
  const wide = loaded.match(/[\u0100-\uffff].{0,80}/)?.[0];
  // The match carries up to 80 characters after the letter, so a failure shows where in the script
  // to look.
  assert.equal(wide, undefined, "a letter outside Latin-1 stands in the script");
});

flow("start-up: signing out leaves nothing behind", learner, async ({ open, page, press, see }) => {
  await open();
  await press("我的");
  await see("learner@example.com");
  await press(/^账号/);
  await press("退出登录");
  await page.waitForURL("**/login");
  await page.goBack().catch(() => {});
  await page.waitForURL("**/login");
  const kept = await page.evaluate(() => JSON.stringify({ ...localStorage, cookie: document.cookie }));
  assert.doesNotMatch(kept, /session_token|usr_learner|learner@example/);
  await open("/mine");
  await page.waitForURL("**/login");
});

flow(
  "start-up: a session that ended elsewhere ends here on return to the app",
  { ...learner, expectedErrors: networkErrors },
  async ({ leaveAndReturn, open, page, server, press, see }) => {
    await open();
    await press("我的");
    await see("learner@example.com");
    // Ends the sessions on the server while the browser still holds its cookie. The page learns of
    // it only when it asks again.
    server.world.signIn.session.length = 0;
    await leaveAndReturn();
    await page.waitForURL("**/login");
  },
);

flow(
  "start-up: a late reply to the former account does not reach the next one",
  { ...learner, expectedErrors: networkErrors },
  async ({ leaveAndReturn, open, page, server, press, see }) => {
    await open();
    await page.getByRole("tab", { name: "推荐" }).waitFor();
    const replies = "**/api/trpc/**user.me**";
    // The promise executor runs at once, so deliver is already the real resolver when the route is
    // installed.
    let deliver = () => {};
    const delivery = new Promise<void>((resolve) => {
      deliver = resolve;
    });
    const former = page.waitForRequest(replies);
    await page.route(replies, async (route) => {
      const response = await route.fetch();
      await delivery;
      // The page may have given the request up.
      await route.fulfill({ response }).catch(() => {});
    });
    await press("我的");
    await former;
    server.world.signIn.session.length = 0;
    await leaveAndReturn();
    await page.waitForURL("**/login");
    // Requests of the next account pass freely from here on, while the handler already running
    // keeps its reply until deliver is called.
    await page.unroute(replies);

    await page.getByLabel("手机号或邮箱").fill("second@example.com");
    await page.getByLabel("密码", { exact: true }).fill("brimvex-learner");
    await press("登录");
    await press("我的");
    await see("second@example.com");
    deliver();
    // The right outcome is that nothing changes, which gives no event to wait for, so the late
    // reply gets a fixed time to do harm.
    await page.waitForTimeout(300);
    await see("second@example.com");
    assert.equal(await page.getByText("learner@example.com").count(), 0);
  },
);

flow("start-up: an unknown address leads home", learner, async ({ open, page, server }) => {
  await open("/no-such-screen?x=1");
  await page.waitForURL(`${server.baseURL}/`);
  await page.getByRole("tab", { name: "推荐" }).waitFor();
});

// The browser context prefers light and zh-CN, so dark and German after the reload can only come
// from the learner's choice.
flow(
  "start-up: theme and language are kept",
  { ...learner, window: "wide" },
  async ({ open, page, picture, press, see }) => {
    await open("/settings-appearance");
    await page.getByRole("radio", { name: "深色" }).click();
    await page.getByRole("radio", { name: "Deutsch" }).click();
    await see("Anzeige und Sprache");
    await page.reload();
    await see("Anzeige und Sprache");
    assert(await page.getByRole("radio", { name: "Dunkel" }).isChecked());
    await press("Zurück");
    await picture("dark German");
  },
);
