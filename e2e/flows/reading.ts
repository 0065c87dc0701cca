// A page of text, whose every word opens its meaning, and a text in Markdown from outside.
import assert from "node:assert/strict";
import { eventually, flow } from "../harness";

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
  const cutPages = `[...document.querySelectorAll("[data-testid=page] > div")]
    .filter((list) => list.scrollHeight > list.clientHeight).length`;
  for (const look of looks) {
    await open(`/reading?${look}`);
    await page.getByTestId("page").first().waitFor();
    assert.equal(await page.evaluate(cutPages), 0, `Pages are longer than the screen with ${look}`);
    await picture(look);
    // As with the wider letters of another font.
    await page.addStyleTag({ content: "[lang=en] { letter-spacing: 0.05em !important }" });
    await eventually(
      async () => (await page.evaluate(cutPages)) === 0,
      `Pages do not adapt to another font with ${look}`,
    );
  }
  await page.getByRole("button", { name: "Don’t", exact: true }).first().click();
  await page.getByRole("dialog", { name: "Don’t" }).waitFor();
});

flow("reading: of a text from outside only its links act", options, async (tools) => {
  const { page, context, open, picture } = tools;
  // The second is a page of the web app that the app has no screen for.
  await context.route(/^https:\/\/example\.com|\/help$/, (route) => route.fulfill({ body: "The timetable" }));
  await open("/reading/markdown");
  await page.getByRole("link", { name: "nowhere" }).click();
  await picture("markdown");
  assert.equal(await page.locator("#root").locator("img, script, iframe, form, input").count(), 0);
  for (const name of ["there", "at the pier"]) {
    const opened = context.waitForEvent("page");
    await page.getByRole("link", { name }).click();
    await (await opened).getByText("The timetable").waitFor();
  }
});
