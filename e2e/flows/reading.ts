// A page of text, whose every word opens its meaning, and a text in Markdown from outside.
import assert from "node:assert/strict";
import { flow } from "../harness";

const options = { webRoot: "dist/pages", signedInAs: "learner@example.com" };

flow("reading: every word of a page opens its meaning, and no line is cut", options, async (tools) => {
  const { page, open, picture } = tools;
  // The last is a phone whose text is drawn 1.3 times as large.
  const looks = [
    "type=compact",
    "type=large",
    "type=comfortable&paper=warm",
    "type=comfortable&width=300&height=508",
  ];
  for (const look of looks) {
    await open(`/reading?${look}`);
    await page.getByTestId("page").first().waitFor();
    // Up to the page's own edge there is room for the last paragraph's distance to the next one.
    const cut = await page.evaluate(`[...document.querySelectorAll("[data-testid=page] > div")]
      .filter((list) => list.scrollHeight - list.clientHeight > 28).length`);
    assert.equal(cut, 0, `${cut} pages are longer than the screen with ${look}`);
    await picture(look);
  }
  await page.getByRole("button", { name: "Don’t", exact: true }).first().click();
  await page.getByRole("dialog", { name: "Don’t" }).waitFor();
});

flow("reading: of a text from outside only its links act", options, async (tools) => {
  const { page, context, open, picture } = tools;
  await context.route("https://example.com/**", (route) => route.fulfill({ body: "The timetable" }));
  await open("/reading/markdown");
  await page.getByRole("button", { name: "nowhere" }).click();
  await picture("markdown");
  assert.equal(await page.locator("#root").locator("img, script, iframe, form, input").count(), 0);
  const opened = context.waitForEvent("page");
  await page.getByRole("button", { name: "there" }).click();
  await (await opened).getByText("The timetable").waitFor();
});
