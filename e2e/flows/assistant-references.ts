// What a conversation may read from.
import assert from "node:assert/strict";
import { flow } from "../harness";
import { film } from "../material";

flow(
  "assistant references: four materials at most, and one conversation although the first answer is lost",
  { signedInAs: "learner@example.com", webRoot: "dist/zav", expectedErrors: [/ERR_FAILED/] },
  async ({ page, server, open, press, see, loseAnswer, picture }) => {
    const { conversations } = server.world;
    const before = conversations.sessions.length;
    await open("/zav");
    await see("有什么想学的？");
    await press("引用资料 (0/4)");
    // Set before the first material is added, because that is the request whose answer has to get
    // lost.
    await loseAnswer(/updateConversationReferences/);
    // Counts only buttons that can be pressed. When four materials are chosen, none is left, which
    // is what the wait after the loop looks for.
    const add = page.getByRole("button", { name: "添加引用" }).and(page.locator(":enabled"));
    await add.first().click();
    await see("检查网络后重试。");
    // Starts at one again, as the first try showed nothing as added. Each round waits for its own
    // button to remove, the fourth for nth(3), before the next one is pressed.
    for (const count of [1, 2, 3, 4]) {
      await add.first().click();
      await page
        .getByRole("button", { name: "移除引用" })
        .nth(count - 1)
        .waitFor();
    }
    await add.waitFor({ state: "detached" });
    await picture("four");
    await press("移除引用");
    await add.first().waitFor();
    await press("关闭");
    await press("引用资料 (3/4)");
    // Four were added and one removed, which leaves three. A second conversation, made because the
    // first answer was lost, would show up as a second number.
    assert.deepEqual(
      conversations.sessions.slice(before).map(({ references }) => references.length),
      [3],
    );
  },
);

flow(
  "assistant references: the choice shows what became a favorite meanwhile, and keeps it without a network",
  { signedInAs: "learner@example.com", webRoot: "dist/zav", expectedErrors: [/Failed to load resource/] },
  async ({ server, open, press, see }) => {
    await open("/zav");
    await press("引用资料 (0/4)");
    await see("A Morning in Tbilisi");
    await press("关闭");
    const favorites = server.world.favorites.usr_learner;
    const createdAt = new Date().toISOString();
    // Goes straight into the server's store while the page stays open, so the choice must ask
    // again when it is opened the next time.
    favorites?.push({ kind: "episode", id: film, createdAt });
    await press("引用资料 (0/4)");
    await see("The Island with One Bus");
    await press("关闭");
    // Now the list can't be fetched. The way to try again and the materials known from before must
    // both be shown.
    server.control.trouble({ at: "zav.listReferenceMaterials", kind: "fail", times: 2 });
    await press("引用资料 (0/4)");
    await see("重试");
    await see("The Island with One Bus");
  },
);
