// Studying without a network: save, fly, land.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { eventually, type FlowTools, flow, progressOf } from "../harness";
import { article, book, film, podcast } from "../material";

const networkErrors = [/Failed to load resource/];

/**
 * Source text rather than an element, because it is pasted into expressions that run inside the
 * page.
 */
const element = "document.querySelector('video')";
/**
 * Paths of the server's data and media. Requests for other paths pass, which is how the app itself
 * can still start.
 */
const toServer = /\/(api|storage|public|covers)\//;

/** The page itself still loads, as an installed app does. */
const loseNetwork = (page: Page) => page.route(toServer, (route) => route.abort("internetdisconnected"));
/** As on a train: the phone is connected, and no request is ever answered. */
const silenceNetwork = (page: Page) => page.route(toServer, () => {});
/**
 * Given no handler, unroute removes whatever was set for this pattern, so it ends a lost network,
 * a silent one and the hotel's page alike.
 */
const findNetwork = (page: Page) => page.unroute(toServer);

/**
 * The panel with the download button must be open already. It returns once the copy is complete,
 * so the network may be cut right afterwards.
 */
async function save({ press, see }: FlowTools) {
  await press("下载供离线使用");
  await see("已下载");
}

/** Answers where the learner stopped, in seconds. */
async function listen(page: Page, seconds: number) {
  const button = (name: string) => page.getByRole("button", { name, exact: true }).last();
  // Measured in the player's own time, not by the clock: from 2.1 with 2 seconds to go, it waits
  // until the player has passed 4.1.
  const start = await page.evaluate<number>(`${element}.currentTime`);
  await button("播放").click();
  await page.waitForFunction(`${element}.currentTime > ${start + seconds}`);
  // Paused before the place is read, so that the answer is where the player really stands.
  await button("暂停").click();
  return page.evaluate<number>(`${element}.currentTime`);
}

/**
 * Seconds are compared with the server's milliseconds: a stop at 2.4 accepts 2100 to 2700, both
 * ends excluded. No progress counts as 0, which no stop after two seconds of listening can match.
 */
const arrival = (tools: FlowTools, id: string, seconds: number) =>
  eventually(
    () => Math.abs((progressOf(tools, "usr_second", id)?.positionMs ?? 0) - seconds * 1000) < 300,
    "The place in the episode did not reach the server",
  );

flow(
  "offline: what was saved plays and reads on a plane, and the places arrive after landing",
  { signedInAs: "second@example.com", expectedErrors: networkErrors },
  async (tools) => {
    const { page, open, press, see, leaveAndReturn, picture } = tools;
    // The enlarged size of the subtitles. It is looked for again without a network, where the
    // setting must still hold.
    const size = page.getByText("17", { exact: true });
    await open(`/playback?id=${podcast}`);
    await press("更多");
    await press("增大字幕字号");
    await size.waitFor();
    await save(tools);
    await picture("player");
    await open(`/reader?id=${article}`);
    await press("阅读设置");
    await save(tools);
    await picture("reader");

    await loseNetwork(page);
    await open();
    await press("知识库");
    await press("离线下载");
    await see("音视频");
    await picture("downloads");
    await press(/音视频/);
    await page.getByRole("button", { name: "moved", exact: true }).first().waitFor();
    await press("更多");
    await size.waitFor();
    await page.getByRole("switch", { name: "显示译文" }).click();
    await press("关闭面板");
    await see(/我不会做饭/);
    const heard = await listen(page, 2);
    await picture("episode");
    await press("返回");
    await press(/文档/);
    await press("下一节");
    await see("The tooth that changed my mind");
    // Moves on in the text, so that there is progress above zero to arrive later.
    await page.keyboard.press("ArrowRight");
    await picture("article");
    await press("返回");
    // Nothing has reached the server during the flight. What arrives below was therefore kept on
    // the device and sent after landing.
    assert.equal(progressOf(tools, "usr_second", podcast), undefined);

    await findNetwork(page);
    await leaveAndReturn();
    await arrival(tools, podcast, heard);
    await eventually(
      () => (progressOf(tools, "usr_second", article)?.percent ?? 0) > 0,
      "The place in the text did not arrive",
    );
    // Sending the places must not use up the copies: they open again on a second flight.
    await loseNetwork(page);
    await open("/downloads");
    await press(/文档/);
    await see("The tooth that changed my mind");
    // Opened from elsewhere, the copy steps in.
    await open(`/playback?id=${podcast}`);
    await page.getByRole("button", { name: "moved", exact: true }).first().waitFor();
    await listen(page, 1);
    await open(`/reader?id=${article}`);
    await see("The tooth that changed my mind");
  },
);

flow(
  "offline: each flight goes on where the learner stopped before it, until the copy is deleted",
  { signedInAs: "second@example.com", expectedErrors: networkErrors },
  async (tools) => {
    const { page, server, open, press, see, leaveAndReturn, picture } = tools;
    await open(`/playback?id=${film}`);
    await press("更多");
    await save(tools);
    await press("关闭面板");
    await page.getByRole("dialog").waitFor({ state: "detached" });
    // The first place comes from listening online, the next from the flight before. Each must
    // reach the server and then be where the copy opens, for example 2.1, then 4.2. The first
    // listening runs once, before the rounds.
    for (let flight = 0, stopped = await listen(page, 2); flight < 2; flight++) {
      await leaveAndReturn();
      await arrival(tools, film, stopped);
      await loseNetwork(page);
      await open("/downloads");
      await press(/音视频/);
      // Until there is a player the difference is NaN, which is not below 0.3, so the wait simply
      // goes on.
      await page.waitForFunction(`Math.abs(${element}?.currentTime - ${stopped}) < 0.3`);
      stopped = await listen(page, 2);
      await findNetwork(page);
    }
    await press("保存句子");
    await page.getByRole("button", { name: "已保存", exact: true }).first().waitFor();
    await picture("video");
    await press("返回");

    const opensWith = async (text: string) => {
      await press(/音视频/);
      await see(text);
      await press("返回");
    };
    // The sign-in page of a hotel answers for everybody; only the server itself can refuse.
    await page.route(toServer, (route) => route.fulfill({ contentType: "text/html", body: "Welcome" }));
    // The foreign answer comes with a success status, yet it is not the server's. The copy has to
    // open all the same.
    await opensWith("0:07 – 0:12");
    await findNetwork(page);
    // This time the server itself says that the episode does not exist, and the copy must not
    // stand in for it.
    server.control.trouble({ at: "episodes.get", kind: "fail", code: "NOT_FOUND" });
    await opensWith("播放内容加载失败");

    await press("删除下载");
    await picture("deletion");
    await press(/^删除$/);
    await see("暂无下载内容");
    await open(`/playback?id=${film}`);
    await press("更多");
    // The offer to download is back, so the page no longer counts the episode as saved.
    await see("下载供离线使用");
  },
);

flow(
  "offline: a saved book is read in its own layout, and its place arrives after landing",
  { signedInAs: "second@example.com", expectedErrors: networkErrors },
  async (tools) => {
    const { page, server, open, press, see, leaveAndReturn, picture } = tools;
    await open(`/reader?id=${book}&readerMode=original`);
    await see(/原书模式 · 1 \/ 8/);
    await press("阅读设置");
    await save(tools);
    await picture("book-settings");

    // Adds up all entries of the learner's activity. Having none gives 0, so the first reading
    // already counts as a rise.
    const secondsRead = () =>
      (server.world.activity.usr_second ?? []).reduce((sum, { readingSeconds }) => sum + readingSeconds, 0);
    await loseNetwork(page);
    const readBefore = secondsRead();
    await open("/downloads");
    await press(/文档/);
    await see(/原书模式 · 1 \/ 8/);
    await press("目录");
    await press("Thirty-One Letters");
    await see(/原书模式 · 5 \/ 8/);
    await press("下一页");
    await picture("book");
    // Taken from the screen instead of written down here, since the same position must return
    // after each opening, whatever page the step forward led to.
    const shown = (await page.getByText(/原书模式 · /).textContent()) ?? "";
    await open("/downloads");
    await press(/文档/);
    await see(shown);
    // The address does not ask for the original layout this time. The copy has to remember it
    // together with the place.
    await open(`/reader?id=${book}`);
    await see(shown);
    // Reading counts by whole seconds.
    await page.waitForTimeout(2500);
    // Leaving the book ends the reading, whose seconds are looked for after landing.
    await press("返回");

    await findNetwork(page);
    await leaveAndReturn();
    await eventually(() => secondsRead() > readBefore, "The day does not count as learned");
    // In such a position an even step 2n names the nth element, so 10 is the fifth item in the
    // book's reading order, in line with the 5 of 8 seen above. The text search spares naming the
    // field that holds it.
    await eventually(
      () => JSON.stringify(progressOf(tools, "usr_second", book) ?? {}).includes("epubcfi(/6/10!"),
      "The place in the book did not arrive",
    );
  },
);

flow(
  "offline: a download waits for the network, takes no stranger's page and says when it is damaged",
  { signedInAs: "second@example.com", expectedErrors: networkErrors },
  async ({ page, context, open, press, see }) => {
    const welcome = { contentType: "text/html", body: "<p>Hotel WiFi. Please sign in</p>" };
    // A page of HTML with a success status in place of the subtitles. It must be reported as a
    // failure, not read as subtitles without lines.
    await page.route(/\.srt/, (route) => route.fulfill(welcome));
    await open(`/playback?id=${podcast}`);
    await see("原文字幕加载失败，仍可播放。");
    await page.unroute(/\.srt/);
    await press("重试原文字幕");
    await page.getByRole("button", { name: "moved", exact: true }).first().waitFor();

    await press("更多");
    // The same for the sound: the download has to fail, for otherwise the sign-in page would be
    // stored as the episode.
    await page.route(/\.mp3/, (route) => route.fulfill(welcome));
    await press("下载供离线使用");
    await see("下载失败。请检查网络后重试。");
    await page.unroute(/\.mp3/);
    // Here the browser itself goes offline and tells the page so, which an aborted route does not
    // do. The download must wait and then finish without another press.
    await context.setOffline(true);
    await press("下载供离线使用");
    await see("正在下载…");
    await context.setOffline(false);
    await see("已下载");

    await page.evaluate(async () => {
      // Walks down to the learner's copies in the browser's private file system. The folders are
      // not created on the way, so a missing one ends the flow with an error.
      let folder = await navigator.storage.getDirectory();
      for (const name of ["documents", "offline-materials-v1", "usr_second"])
        folder = await folder.getDirectoryHandle(name);
      for await (const copy of (
        folder as unknown as { values(): AsyncIterable<FileSystemDirectoryHandle> }
      ).values()) {
        // A new writable starts from an empty file and takes effect on closing. What remains is
        // JSON that breaks off in the middle.
        const writable = await (await copy.getFileHandle("material.json")).createWritable();
        await writable.write('{"version":1');
        await writable.close();
      }
    });
    await open("/downloads");
    await press(/音视频/);
    await see("下载的内容已损坏，请删除后重新下载。");
  },
);

flow(
  "offline: a start on a train's silent network leads to the downloads, and the server decides later",
  { signedInAs: "second@example.com", expectedErrors: networkErrors },
  async (tools) => {
    const { page, server, open, press, see, leaveAndReturn } = tools;
    await open(`/playback?id=${podcast}`);
    await press("更多");
    await save(tools);
    await open(`/reader?id=${book}&readerMode=original`);
    await see(/原书模式 · 1 \/ 8/);
    await press("阅读设置");
    await save(tools);

    // No request fails from now on, it just never ends. Whatever waits for an answer without a
    // limit of its own would hang here.
    await silenceNetwork(page);
    await open("/downloads");
    // Judges the time after the step is done and does not cut it short. A step that never ends is
    // left to its own waiting limits.
    const within = async (seconds: number, step: () => Promise<unknown>) => {
      const start = Date.now();
      await step();
      assert(Date.now() - start < seconds * 1000, `It took ${Date.now() - start} ms`);
    };
    await within(12, () => see("音视频"));
    // Opening a copy has the tighter limit, and it includes finding the first words of the
    // subtitles.
    await within(4.5, async () => {
      await press(/音视频/);
      await page.getByRole("button", { name: "moved", exact: true }).first().waitFor();
    });
    await press("返回");
    await press(/文档/);
    await press("下一页");
    await see(/原书模式 · 2/);
    // The page turned just before cannot be sent. The way out asks whether to leave, and must not
    // wait for the server without end.
    await within(10, async () => {
      await press("返回");
      await press("离开");
      await see("音视频");
    });

    // Signed out meanwhile, from another device.
    server.world.signIn.session.length = 0;
    await findNetwork(page);
    await leaveAndReturn();
    await see("欢迎回来");
  },
);
