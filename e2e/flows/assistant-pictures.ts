// Pictures that go along with a question, and what stays of those that don't.
import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { eventually, flow } from "../harness";

const learner = { signedInAs: "learner@example.com", webRoot: "dist/zav" };
/**
 * The order matters: a single picture is always island-bus, which a later flow looks for by its
 * name. The paths are relative to the directory that the tests are started from.
 */
const covers = ["island-bus", "own-noon", "green-umbrella"].map(
  (name) => `local-server/material/covers/${name}.jpg`,
);

async function choose(page: Page, count: number) {
  // The wait for the file dialog begins together with the click. If it began after it, the event
  // could already be over.
  const [library] = await Promise.all([
    page.waitForEvent("filechooser"),
    page.getByRole("button", { name: /添加图片|Bilder hinzufügen/ }).click(),
  ]);
  await library.setFiles(covers.slice(0, count));
}

/** Breaks the line as an upload is answered. The server's own way would be asked again by the browser itself. */
async function loseNextAnswer(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  // The handler is in place before interception is switched on. It breaks one answer and then
  // detaches, so later uploads go through undisturbed.
  devtools.once("Fetch.requestPaused", async ({ requestId }) => {
    await devtools.send("Fetch.failRequest", { requestId, errorReason: "ConnectionReset" });
    await devtools.detach();
  });
  // Stopping at the response means that the server has already dealt with the upload. Only the app
  // is left not knowing.
  const patterns = [{ urlPattern: "*/api/zav/attachments", requestStage: "Response" as const }];
  await devtools.send("Fetch.enable", { patterns });
}

flow(
  "assistant pictures: what was removed, cut or left behind stays nowhere",
  { ...learner, expectedErrors: [/ERR_EMPTY_RESPONSE|ERR_CONNECTION|ERR_FAILED/] },
  async ({ page, server, open, press, see, picture }) => {
    const { conversations } = server.world;
    const before = conversations.attachments.length;
    // Counted from the start of the flow, since the server may already hold other pictures.
    const kept = () => conversations.attachments.length - before;
    const nothingStays = (what: string) => eventually(() => kept() === 0, what);
    await open("/zav");
    await see("有什么想学的？");

    // Set before the picture is chosen, so that it can be removed while its upload is still
    // unanswered.
    server.control.trouble({ at: "zav.attachments", kind: "hold" });
    await choose(page, 1);
    await see("正在确认上传…");
    await press("移除图片");
    const lateAnswer = page.waitForResponse(/zav\/attachments/);
    server.control.release({ at: "zav.attachments" });
    // The server did accept the picture, though it had been removed from the question by then. The
    // app has to clear it away once this late answer arrives.
    assert.equal((await lateAnswer).status(), 200);
    await nothingStays("a picture that was removed on its way");

    await loseNextAnswer(page);
    await choose(page, 1);
    await see("重试上传");
    await picture("no answer");
    // The app offers to try again, but the picture is already stored. Removing it must therefore
    // reach the server as well.
    assert.equal(kept(), 1);
    await press("移除图片");
    await nothingStays("a picture whose answer was lost");

    await choose(page, 2);
    // The second match stands for both uploads being complete.
    await page.getByText("上传完成").nth(1).waitFor();
    assert.equal(kept(), 2);
    await press("新对话");
    await page.getByText("上传完成").first().waitFor({ state: "detached" });
    await nothingStays("pictures of a question that was never asked");
  },
);

flow(
  "assistant pictures: a question takes its pictures along",
  { ...learner, language: "de-DE", expectedErrors: [/status of 404/] },
  async ({ page, server, open, press, see, picture }) => {
    await open("/zav");
    await choose(page, 2);
    await page.getByText("Hochgeladen").nth(1).waitFor();
    await see("Dieses Modell unterstützt keine Bilder.");
    await press("DeepSeek V4.1 Flash");
    await page
      .getByRole("button", { name: /Qwen.*Bilder/ })
      .first()
      .click();
    // The notice must go as soon as a model that takes pictures is chosen, with the pictures still
    // in place.
    await page.getByText("Dieses Modell unterstützt keine Bilder.").waitFor({ state: "detached" });
    await page.getByLabel("Frage an Zav").fill("Wo ist das?");
    await press("Senden");
    await see("Wo ist das?");
    await page.getByRole("img", { name: "own-noon.jpg" }).waitFor();
    await picture("sent");
    await press("Bild ansehen");
    await see("Vorschau schließen");
    await picture("large");
    // The total includes the two chosen here. Sending must neither drop them nor store them a
    // second time.
    assert.equal(server.world.conversations.attachments.length, 4);

    await open("/zav?sessionId=chs_parts");
    // This stored conversation has a picture that can't be fetched, which is where the expected
    // 404 comes from. A text has to stand in its place.
    await see(/^Bild nicht verfügbar/);
  },
);

flow(
  "assistant pictures: a question that never got through comes back with its pictures",
  { ...learner, expectedErrors: [/status of 404|ERR_FAILED/] },
  async ({ page, server, open, press, see }) => {
    const { sessions } = server.world.conversations;
    const composer = page.getByLabel("Zav 问题");
    const send = async () => {
      // Sooner after the last question it would count as the second half of a double press.
      await page.waitForTimeout(500);
      await press("发送");
    };
    // Back means all three: the upload is marked complete, the picture is shown, and the first
    // question's words are in the composer again. The last image is taken, as the same one may
    // also stand in a message.
    const isBack = async () => {
      await page.getByText("上传完成").waitFor();
      await page.getByRole("img", { name: "island-bus.jpg" }).last().waitFor();
      assert.equal(await composer.inputValue(), "Where is this?");
    };
    await open("/zav?sessionId=chs_pinned");
    await press("DeepSeek V4.1 Flash");
    await press(/^Qwen3.8 Flash/);
    await choose(page, 1);
    await see("上传完成");
    await composer.fill("Where is this?");
    // Removes the conversation on the server while it is open in the app, so that the next
    // question is refused.
    sessions.splice(
      sessions.findIndex(({ id }) => id === "chs_pinned"),
      1,
    );
    await send();
    await see("对话已不存在。");
    await page.getByText("新对话").click();
    await isBack();

    // Asked for another question, or the same one typed again.
    for (const next of ["What does harbour mean?", "Where is this?"]) {
      // Only the next request is broken off. The question sent after it gets through, and the one
      // that failed must come back to the composer with its picture, even when both have the same
      // words.
      await page.route(/zav\.startRun/, (route) => route.abort(), { times: 1 });
      await send();
      await see("重试回答");
      await composer.fill(next);
      await send();
      await isBack();
    }
    await send();
    await eventually(() => {
      // The last message is the reply, so the question is the one before it. Its parts must
      // include the picture that came back each time.
      const { parts = [] } = sessions.at(-1)?.messages.at(-2) ?? {};
      return parts.some(({ type }) => type === "data-zav-attachment");
    }, "the picture is asked about");
  },
);
