// Watching and listening: from the list to the server's records.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { drag } from "../drag";
import { eventually, flow, progressOf } from "../harness";
import { film, podcast } from "../material";

const refused = /Failed to load resource/;

/**
 * This is source text that is put into scripts for the page. It looks the element up each time, so
 * a player that was replaced in between does no harm.
 */
const element = "document.querySelector('video')";
const readTime = (page: Page) => page.evaluate<number>(`${element}.currentTime`);
const isPaused = (page: Page) => page.evaluate<boolean>(`${element}.paused`);
/** The page may still be without its player. */
const until = (page: Page, condition: string) =>
  page.waitForFunction(`${element} !== null && (${condition})`);
/**
 * That the player is not paused does not prove that it plays, so this waits for the clock itself:
 * from 12.0 it has to pass 12.5. The time is read without a check for a missing player, so there
 * must be one already.
 */
const timePasses = async (page: Page, seconds = 0.5) =>
  until(page, `${element}.currentTime > ${(await readTime(page)) + seconds}`);
/**
 * Without exact, 播放 would also match 播放速度. Where several buttons share a name, word takes the
 * first in the document and control the last.
 */
const word = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).first();
const control = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).last();

flow(
  "playback: from a list through an episode to the records, and on where it stopped",
  { signedInAs: "second@example.com" },
  async (tools) => {
    const { page, context, server, open, press, picture } = tools;
    await open("/discover?filter=video");
    await press(/The Island with One Bus/);
    await page.waitForURL("**/playback?*");
    await control(page, "播放").click();
    await timePasses(page, 1);
    // The element around the video is remembered to find out later whether it was replaced; one
    // that was taken out of the document is no longer connected.
    await page.evaluate(`window.frame = ${element}.parentElement`);

    await word(page, "harbour").click();
    await press("新加入");
    await eventually(
      () => server.world.notes.usr_second?.words.some(({ word }) => word === "harbour"),
      "The word is not saved",
    );
    const note = server.world.notes.usr_second?.words.find(({ word }) => word === "harbour");
    assert.equal(note?.sources[0]?.episodeId, film);
    await picture("word");
    await page.keyboard.press("Escape");

    // A short line, over and over.
    await press("下一句");
    await press("下一句");
    await press("下一句");
    const start = await readTime(page);
    await control(page, "循环本句").click();
    // The order matters: the time has to run well past the start before it can count as having
    // jumped back. With a start at 20, it must pass 21.5 and then be below 20.5, which would be
    // true at once if it were asked first.
    await until(page, `${element}.currentTime > ${start + 1.5}`);
    await until(page, `${element}.currentTime < ${start + 0.5}`);
    // The same button ends the repetition, so that the episode can run on.
    await control(page, "循环本句").click();

    await press("播放速度");
    await page.getByRole("slider", { name: "播放速度" }).press("ArrowLeft");
    await picture("speed");
    await press("完成");
    await until(page, `${element}.playbackRate === 0.9`);

    // The saved word had the episode's record read anew, with new addresses for the same picture.
    assert(await page.evaluate("window.frame.isConnected"), "The picture has begun anew");

    await control(page, "暂停").click();
    // The time is read after the pause, when it stands still, and can then be compared with the
    // server's record. That one counts in milliseconds, hence the factor of 1000.
    const stopped = await readTime(page);
    await eventually(
      () => Math.abs((progressOf(tools, "usr_second", film)?.positionMs ?? 0) - stopped * 1000) < 300,
      "The position did not reach the server",
    );
    // Listening time is kept apart from the position, in the learner's last record of activity, so
    // its arrival is awaited separately.
    await eventually(
      () => (server.world.activity.usr_second?.at(-1)?.listeningSeconds ?? 0) >= 3,
      "The listening time did not reach the server",
    );

    const otherDevice = await context.newPage();
    await otherDevice.goto(`${server.baseURL}/`);
    // Storage can be cleared only at the server's own address. Afterwards the position that the
    // second page shows has to come from the server, and it must not start to play by itself.
    await otherDevice.evaluate("localStorage.clear()");
    await otherDevice.goto(`${server.baseURL}/playback?id=${film}`);
    await until(otherDevice, `Math.abs(${element}.currentTime - ${stopped}) < 0.3`);
    assert(await isPaused(otherDevice));
  },
);

flow(
  "playback: sound goes on across screens and past its address",
  { signedInAs: "learner@example.com", window: "wide", theme: "dark", expectedErrors: [refused] },
  async ({ page, server, open, press, see, picture }) => {
    // This visit gives the way back somewhere to lead, outside the player.
    await open("/");
    await open(`/playback?id=${podcast}`);
    await see("当前仅提供音频");
    await control(page, "播放").click();
    await timePasses(page);
    await picture("podcast");
    await press("返回");
    await page.waitForURL((url) => !url.pathname.includes("playback"));
    // The clock is measured again after the screen has changed: the sound must go on, not just be
    // ready to.
    await timePasses(page);

    // The address runs out between the episode's record and its first use.
    await page.route(
      /\.mp3/,
      (route) => {
        // The addresses expire just before the first request goes on, so that request meets an
        // outdated one. The handler serves a single time, which lets the player's next attempt
        // through untouched.
        server.control.expireAddresses({});
        return route.continue();
      },
      { times: 1 },
    );
    await open(`/playback?id=${podcast}&t=30`);
    // Once the metadata has loaded, a player that has not started stands at exactly the second
    // that was asked for, so no tolerance is needed.
    await until(page, `${element}.readyState > 0 && ${element}.currentTime === 30`);
    assert(await isPaused(page));
    await control(page, "播放").click();
    await timePasses(page);
  },
);

flow(
  "playback: what is deleted while it plays falls silent, also for who has left the list by then",
  // The place in it may be on its way to the server at that moment.
  { signedInAs: "learner@example.com", expectedErrors: [/libraryHistory\.updateProgress/] },
  async ({ page, server, open, press }) => {
    // The first is still being processed.
    const second = (name: string) => page.getByRole("button", { name, exact: true }).nth(1);
    await open("/settings-content");
    await press(/^我的导入/);
    await second("播放").click();
    await page.waitForURL("**/playback?*");
    await control(page, "播放").click();
    await timePasses(page);
    await page.goBack();
    await second("删除媒体").click();
    // The answer is held back before the deletion is confirmed. That leaves time to go away from
    // the list while it is still under way.
    server.control.trouble({ at: "episodes.deleteMine", kind: "hold" });
    await page.getByRole("button", { name: "删除", exact: true }).click();
    await page.goBack();
    await page.getByRole("alertdialog").waitFor({ state: "detached" });
    // As long as the server has not answered, the sound goes on; it stops only once the deletion
    // is released.
    assert(!(await isPaused(page)));
    server.control.release({});
    await until(page, `${element}.paused`);
  },
);

flow(
  "playback: a line is translated, explained and kept; a phrase is chosen while the sound waits",
  { signedInAs: "learner@example.com", language: "en-US" },
  async ({ page, server, open, press, see, picture }) => {
    await open(`/playback?id=${podcast}`);
    await control(page, "Play").click();
    await timePasses(page);
    // The right button begins a choice of several words and pauses the sound. A plain click on a
    // later word then ends the choice there.
    await word(page, "first").click({ button: "right" });
    await until(page, `${element}.paused`);
    await word(page, "flat").click();
    await see("Selected phrase: first flat");
    await picture("range");
    await press("Look up");
    await page.getByRole("heading", { name: "first flat" }).waitFor();
    await page.keyboard.press("Escape");
    // Closing the look-up has to start the sound again, since it was playing before the phrase was
    // chosen.
    await until(page, `!${element}.paused`);
    await word(page, "first").click({ button: "right" });
    // Going to another line drops a choice that was begun but not finished.
    await press("Next line");
    await page.getByText("Clear selection").waitFor({ state: "detached" });

    await page.getByRole("button", { name: "Translate" }).nth(1).click();
    await see("我会烤面包");
    await press("View full meaning");
    await press("Translate and explain");
    await see(/Actual use/);
    await picture("analysis");
    await control(page, "Save sentence").click();
    await see("Saved to sentence notes.");
    assert(
      server.world.notes.usr_learner?.sentences.some(({ text }) => text.startsWith("I could make toast")),
    );
  },
);

flow(
  "playback: a finger on the lines reads ahead until the learner returns",
  { signedInAs: "learner@example.com" },
  async ({ page, context, open, press, see }) => {
    await open(`/playback?id=${podcast}`);
    await word(page, "moved").waitFor();
    // Held in order to copy it, a line does not begin to play.
    await page.getByText("0:04 – 0:07").click({ delay: 700 });
    assert(await isPaused(page));
    // The finger goes up by 400 pixels, which moves the lines away from the playing one and brings
    // up the button that leads back.
    await drag(await context.newCDPSession(page), { x: 330, y: 600 }, { x: 330, y: 200 });
    await see("回到播放位置");
    await press("回到播放位置");
    await page.getByText("回到播放位置").waitFor({ state: "detached" });
  },
);

flow(
  "playback: what fails is said and can be tried again while the episode plays",
  { signedInAs: "learner@example.com", expectedErrors: [refused] },
  async ({ page, server, open, press, see, picture }) => {
    // The route has to stand before the page opens, as the subtitles are asked for while it loads.
    // It is taken away before the retry, which would otherwise fail again.
    await page.route(/\.en\.srt/, (route) => route.fulfill({ status: 500 }));
    await open(`/playback?id=${podcast}`);
    await see("原文字幕加载失败，仍可播放。");
    await picture("notice");
    await control(page, "播放").click();
    // Missing subtitles must not stop the sound, so the clock is checked while the notice still
    // stands.
    await timePasses(page);
    await page.unroute(/\.en\.srt/);
    await press("重试原文字幕");
    await word(page, "moved").waitFor();

    await page.route(/\.mp3/, (route) => route.fulfill({ status: 404 }));
    await open(`/playback?id=${podcast}`);
    await see("媒体加载失败，暂时无法播放。");
    await page.unroute(/\.mp3/);
    await press("重试播放");
    await timePasses(page);

    server.control.trouble({ at: "episodes.get", kind: "fail", code: "NOT_FOUND", times: 2 });
    await open(`/playback?id=${podcast}`);
    await see("播放内容加载失败");
    // With the answer held back, the old message has to disappear as soon as the retry begins, not
    // only when the episode has arrived.
    server.control.trouble({ at: "episodes.get", kind: "hold" });
    await press("重试");
    await page.getByText("播放内容加载失败").waitFor({ state: "detached" });
    server.control.release({});
    await word(page, "moved").waitFor();
    await open("/playback");
    await see("缺少播放内容 ID");
  },
);

flow(
  "playback: hearing where a word comes from leaves the learner's place alone",
  { signedInAs: "learner@example.com" },
  async (tools) => {
    const { page, open, press, see } = tools;
    const place = () => progressOf(tools, "usr_learner", film)?.positionMs ?? 0;
    // The place is noted before anything plays, so that both the return to the episode and the
    // server's record can be compared with it.
    const before = place();
    // The line before it lasts into the one that the link leads to.
    await page.route(/island-bus\.en\.srt/, async (route) => {
      const response = await route.fetch();
      const body = (await response.text()).replace("--> 00:00:12,516", "--> 00:00:16,000");
      await route.fulfill({ response, body });
    });
    await open(`/playback?id=${film}&t=13.066&end=14`);
    await see("0:07 – 0:16");
    // The link's end at 14 has to pause the player. The upper bound leaves some room for a late
    // stop, but not for playing on.
    await until(page, `${element}.currentTime >= 14 && ${element}.currentTime < 17 && ${element}.paused`);
    await press("下一句");
    await until(page, `${element}.currentTime > 18`);
    await page.getByText("0:07 – 0:16").click();
    await until(page, `${element}.currentTime < 10`);
    await timePasses(page);
    await control(page, "暂停").click();
    await press("返回");
    await press("推荐");
    await press(/The Island with One Bus/);
    // Opened from the list, the episode has to begin at the learner's own place, converted to
    // seconds, and not where the link had led.
    await until(page, `Math.abs(${element}.currentTime - ${before / 1000}) < 0.3`);
    // Far down the list.
    await see("0:53 – 0:54");
    assert.equal(place(), before);

    // From before the first line it is not far to the next.
    await page.getByRole("slider", { name: "播放进度" }).press("Home");
    await press("下一句");
    await until(page, `${element}.currentTime > 0 && ${element}.currentTime < 20`);
  },
);

flow(
  "playback: a pause after another device has moved on asks where to go on, and keeps the answer",
  { signedInAs: "learner@example.com", expectedErrors: [/409 \(Conflict\)/] },
  async (tools) => {
    const { page, open, press, see, leaveAndReturn } = tools;
    await open(`/playback?id=${film}`);
    await control(page, "播放").click();
    await timePasses(page);
    const saved = progressOf(tools, "usr_learner", film);
    assert(saved);
    // The record is changed in place, as if another device had saved a later position: 100,000 ms
    // are 1:40, the time that the question names.
    Object.assign(saved, { positionMs: 100_000, updatedAt: new Date().toISOString() });
    await control(page, "暂停").click();
    const stopped = await readTime(page);
    await see("你在另一台设备上播放到了 1:40。");
    await press("留在这里");
    // The answer has to replace the other device's position on the server, not just close the
    // question.
    await eventually(
      () => Math.abs((progressOf(tools, "usr_learner", film)?.positionMs ?? 0) - stopped * 1000) < 300,
      "The place that the learner chose is not saved",
    );
    assert(Math.abs((await readTime(page)) - stopped) < 0.3);

    // Taken up again after the tablet has played on, the phone goes on from there.
    const onTablet = {
      positionMs: 90_000,
      updatedAt: new Date().toISOString(),
      progressCheckpoint: undefined,
    };
    // Object.assign also copies a value that is undefined, so the checkpoint of this page's own
    // last save is cleared from the record.
    Object.assign(progressOf(tools, "usr_learner", film) ?? {}, onTablet);
    await leaveAndReturn();
    // Nothing was played here since the last save, so the newer place, 90,000 ms or second 90, is
    // taken over without a question.
    await until(page, `${element}.currentTime === 90`);
    assert.equal(await page.getByText("留在这里").count(), 0);
  },
);
