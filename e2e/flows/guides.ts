/*
 * Opens two help screens as a learner would and reads them: in the review guide a newly opened
 * answer closes the one before it, and the grammar handbook, with no language asked for, has
 * Chinese headings beside its English examples.
 */
import { flow } from "../harness";

flow(
  "guides: the review guide answers one question at a time",
  { signedInAs: "learner@example.com", language: "en-US" },
  async ({ page, open, see, press, picture }) => {
    await open("/review-guide");
    await see("What is FSRS?");
    await picture("guide");
    await press("I missed a day. Do I have to start again?");
    await see(/Just go on with the cards that are due/);
    await press("Why does the same word come back after a few minutes?");
    await see(/get some short practice/);
    // A hidden answer would not do; it has to leave the page.
    await page.getByText(/Just go on with the cards that are due/).waitFor({ state: "detached" });
    await press("Back");
    await see("Word review");
  },
);

flow(
  "guides: the grammar handbook follows the interface language",
  { signedInAs: "learner@example.com" },
  async ({ open, see, press, picture }) => {
    await open("/grammar");
    await see("名词 · Nouns");
    await see("one sheep, two sheep");
    await press("动词时态");
    await see("I have lived here for three years.");
    await picture("grammar");
  },
);
