// What the player offers beside playing: its menu, and the texts around an episode.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";
import { film } from "../material";

flow(
  "playback: translations, a font and a word of the summary are a few taps away",
  { signedInAs: "second@example.com", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, press, see, picture }) => {
    await open(`/playback?id=${film}&t=112`);
    // The second press of a quick pair must not close the menu again, as the next step needs the
    // switch inside it.
    await page.getByRole("button", { name: "更多" }).dblclick({ delay: 100 });
    await page.getByRole("switch", { name: "显示译文" }).click();
    const settings = () => server.world.clientSettings.usr_second?.settings;
    await eventually(() => settings()?.showTranslatedSubtitles === true, "Translations stay off");
    await picture("menu");
    // Each size has to reach the server before the next press. The loop expects a start at 16 and
    // steps of one, so the first press gives 17.
    for (let size = 17; size <= 22; size++) {
      await press("增大字幕字号");
      await eventually(() => settings()?.transcriptFormat.fontSize === size, "The size is not saved");
    }
    // The address asks for second 112, which is 1:52 and so falls into this line. It must still be
    // in sight after the text has grown.
    const playing = page.getByText("1:49 – 1:53");
    await eventually(async () => {
      const { y = 0 } = (await playing.boundingBox()) ?? {};
      return 200 < y && y < 700;
    }, "The playing line is out of sight");
    await page.getByRole("radio", { name: "楷体" }).click();
    await page.waitForFunction(() => document.fonts.check('16px "SubtitleKai"', "字"));
    await press("字体许可");
    await page.getByText("SubtitleKai-Regular.ttf").waitFor();
    await picture("licenses");
    await press("关闭字体许可");

    await press("AI 摘要");
    const save = page.getByRole("button", { name: "收藏学习" }).first();
    await save.scrollIntoViewIfNeeded();
    await picture("summary");
    // The failure is set up before the press that should meet it. The last candidate is used for
    // this, so that the first can be saved afterwards.
    server.control.trouble({ at: "episodePhrases.setCandidateMastery", kind: "fail" });
    await page.getByRole("button", { name: "收藏学习" }).last().click();
    const failure = page.getByRole("alert").filter({ hasText: "操作或刷新失败" });
    await failure.waitFor();
    assert(((await failure.boundingBox())?.y ?? 0) > 200, "The failure stands out of sight");
    const words = () => server.world.notes.usr_second?.words.length ?? 0;
    const before = words();
    // A double click must save the word once: the count may rise by one, and it is compared again
    // after the notes have been used.
    await save.dblclick();
    await eventually(() => words() === before + 1, "The candidate is not saved");
    // The newest word needs a span of time from its source. If either end is missing, Number gives
    // NaN and the comparison fails.
    const place = server.world.notes.usr_second?.words.at(-1)?.sources[0];
    assert(Number(place?.endTime) > Number(place?.startTime), "Its line cannot be played from the notebook");
    await press(/A stop that is not on the map/);
    await page.waitForFunction(() => (document.querySelector("video")?.currentTime ?? 0) >= 74);

    // The learner has read ahead: a line that they choose to hear must come into view.
    await page.mouse.move(200, 600);
    await page.mouse.wheel(0, -2000);
    await see("回到播放位置");
    await press("更多");
    await press("笔记");
    await page
      .getByRole("button", { name: /^播放原句 / })
      .first()
      .waitFor();
    await picture("notes");
    await page
      .getByRole("button", { name: /^播放原句 / })
      .first()
      .click();
    await page.waitForFunction(() => document.querySelector("video")?.paused === false);
    await page.getByText("回到播放位置").waitFor({ state: "detached" });
    assert.equal(words(), before + 1);

    // No episode has subtitles in every language that learners speak.
    Object.assign(settings() ?? {}, { nativeSubtitleLanguage: "de" });
    await open(`/playback?id=${film}`);
    await press("更多");
    await see("暂无译文");
    await press("关闭面板");

    // With nothing left in the account, asking for a full meaning has to lead to the free daily
    // credits.
    for (const batch of server.world.credits.accounts.usr_second?.batches ?? []) batch.remaining = 0;
    await press("翻译");
    await press("查看完整释义");
    await press("免费领取今天的 50 积分");
    await press("立即领取");
  },
);
