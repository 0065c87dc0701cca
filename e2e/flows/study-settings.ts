// What a learner sets, and where it holds.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";

const signedInAs = "learner@example.com";

flow(
  "study settings: a plan being edited outlives another device's change, and holds once saved",
  { signedInAs, language: "en-US" },
  async ({ page, server, open, press, see, leaveAndReturn, picture }) => {
    // Looks the record up on each call, so the assertions read the server's present state even if
    // the record was replaced in between.
    const preferences = () => server.world.learningPreferences.usr_learner;
    await open("/preferences");
    await see("Study plan");
    await picture("top");
    const newCards = page.getByRole("textbox", { name: "New cards per day" });
    await newCards.fill("12");
    // Written straight into the server's records, as another device's save would leave them. The
    // page knows nothing of it until it reads again.
    Object.assign(preferences() ?? {}, { dailyNewCards: 40, dailyReviewCards: 77 });
    // Created before the return to the app, because a response that came earlier than the waiter
    // would be missed.
    const read = page.waitForResponse(/learningPreferences/);
    await leaveAndReturn();
    await read;
    // The answer just read said 40, so 12 shows that the refresh left the field being edited
    // alone.
    assert.equal(await newCards.inputValue(), "12");

    // No such zone exists, so this save has to be refused. The steps after it choose a real one
    // and save the same form again, with 12 still in it.
    await page.getByRole("textbox", { name: "Learning time zone" }).fill("Moon/Base");
    await press("Save study settings");
    await see("Enter non-negative whole numbers and a valid time zone.");
    await press("Choose learning time zone");
    await page.getByRole("textbox", { name: "Search time zones" }).fill("los angeles");
    await press("America/Los_Angeles");
    await page.getByRole("radio", { name: "Four buttons" }).click();
    await press("Save study settings");
    await see("Saved");
    assert.equal(preferences()?.dailyNewCards, 12);
    assert.equal(preferences()?.ratingMode, "full");
    // The day that has begun ends by the old zone.
    assert.equal(preferences()?.timeZoneTransition?.timeZone, "America/Los_Angeles");
    await see(/Time zone effective/);
    await picture("saved");
  },
);

// Covers two failures that must end differently. With a lost answer the server has done the work,
// so the choice has to stay; with a refused change nothing was saved, so the choice has to go
// back.
flow(
  "study settings: a choice whose answer is lost is saved, and one that fails is taken back",
  { signedInAs, language: "en-US", expectedErrors: [/Failed to load resource/] },
  async ({ page, server, open, press, see, loseAnswer }) => {
    await open("/preferences");
    // Loses one answer only, so a further request to this address gets through.
    await loseAnswer(/clientSettings\.patch/);
    const german = page.getByRole("radio", { name: "Deutsch" });
    await german.click();
    await loseAnswer(/updateLearningPreferences/);
    // The lists that follow the interests take their time.
    server.control.trouble({ at: "wordbooks.list", kind: "hold" });
    // The two topics are pressed without a pause, and the answer to the first update is lost. The
    // list on the server must still end up with both.
    await press("Music");
    await press("News");
    await eventually(
      () =>
        server.world.learningPreferences.usr_learner?.interestTags.join() === "travel,food,music,news,story",
      "The interests did not reach the server",
    );
    server.control.release({ at: "wordbooks.list" });
    // Matches Music only while it is selected, so finding it is itself the check of its state.
    const music = page.locator('[aria-selected="true"]', { hasText: "Music" });
    // A trial click waits until the element could be clicked but does not click, which leaves the
    // topic selected for the real click further down.
    await music.click({ trial: true });
    assert(await german.isChecked());
    assert.equal(await page.getByRole("alert").count(), 0);

    server.control.trouble({ at: "wordbooks.updateLearningPreferences", kind: "fail" });
    await music.click();
    await see("Could not save your topics. Try again.");
    // The click took the selection away, so the locator finds the topic again only once the failed
    // change has been undone.
    await music.waitFor();
  },
);

flow(
  "study settings: the reminder needs a permission",
  { signedInAs, window: "wide", theme: "dark", language: "de-DE" },
  async ({ page, context, open, press, see, picture }) => {
    await open("/preferences");
    await press("Einschalten");
    await see("Mitteilungen sind nicht erlaubt, daher gibt es keine Erinnerung.");
    // Until here the context has no permission for notifications, which is why the first attempt
    // is turned down.
    await context.grantPermissions(["notifications"]);
    await press("Einschalten");
    await page.getByRole("radio", { name: "09:00" }).click();
    await see(/09:00/);
    await picture("reminder");
    await page.reload();
    // This button is offered only while the reminder is on, so pressing it after the reload also
    // shows that the setting was kept.
    await press("Ausschalten");
    await page.getByRole("button", { name: "Einschalten" }).waitFor();
  },
);

flow(
  "study settings: a wordbook is chosen, and its words go into the notebook",
  { signedInAs },
  async ({ page, server, open, press, see, picture }) => {
    await open("/wordbook-settings");
    await see("中国考试");
    await picture("wordbooks");
    await press("选择 CET-4");
    await eventually(
      () => server.world.wordbookChoices.usr_learner === "cet4",
      "The choice did not reach the server",
    );
    await page.getByRole("button", { name: "查看词表" }).nth(1).click();
    await see("排序");
    await picture("words");
    const words = () => server.world.notes.usr_learner?.words.length ?? 0;
    // Taken before the press, as the check is relative: with 5 words before, it waits for 6.
    const before = words();
    await press("加入笔记本");
    await eventually(() => words() === before + 1, "The word was not saved");
    await press("查看笔记");
  },
);
