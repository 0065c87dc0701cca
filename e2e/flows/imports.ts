// Bringing one's own material: links, and real files from the picker to the material that comes of them.
import assert from "node:assert/strict";
import { eventually, type FlowTools, flow, tooFewCredits } from "../harness";

const options = {
  signedInAs: "second@example.com",
  language: "en-US",
  expectedErrors: [/Failed to load resource/],
};

/**
 * Two are real files, found from the directory in which the tests run. The article exists only in
 * memory, and the file picker takes either kind.
 */
const files = {
  book: "local-server/material/books/green-umbrella.epub",
  recording: "local-server/material/episodes/getting-lost.mp3",
  article: {
    name: "Small talk.md",
    mimeType: "text/markdown",
    buffer: Buffer.from("# Small talk\n\nNice weather today.\n"),
  },
};

const uploads = "**/storage/*-import-sources/**";

/**
 * Reads the server anew at each call and leaves out what belongs to other accounts, so the counts
 * below concern this learner alone.
 */
const ownTasks = ({ server }: FlowTools) =>
  server.world.imports.tasks.filter(({ ownerId }) => ownerId === "usr_second");
/**
 * Places reserved for uploads, whoever owns them. Zero means that nothing was left behind by a
 * broken or abandoned one.
 */
const slots = ({ server }: FlowTools) => server.world.imports.uploads.length;

async function choose({ page, press }: FlowTools, file: (typeof files)[keyof typeof files]) {
  // The picker may open before the press is reported as done, so the wait for it has to run beside
  // the press. One after the other, the event could be missed.
  const [chooser] = await Promise.all([page.waitForEvent("filechooser"), press("Choose a file")]);
  await chooser.setFiles(file);
}

async function upload(tools: FlowTools, file: (typeof files)[keyof typeof files]) {
  await choose(tools, file);
  await tools.press("Upload and import");
}

async function openUploads(tools: FlowTools) {
  await tools.open("/import");
  await tools.press("Upload");
}

/** What came of an import, once it is there. */
async function material(tools: FlowTools, title: string) {
  // A task is there before its material is. Only a resource id shows that the import has come to
  // its end.
  const find = () => ownTasks(tools).find((task) => task.title === title && task.resourceId);
  await eventually(() => find() !== undefined, `${title} was not imported`);
  return find();
}

flow("imports: a book, an article and a recording become material", options, async (tools) => {
  const { page, server, press, see, picture } = tools;
  await openUploads(tools);
  await upload(tools, files.book);
  const book = await material(tools, "The Green Umbrella");
  await see("The Green Umbrella");
  await choose(tools, files.article);
  // The type follows from the file. Uploading before the choice has changed could send the article
  // as the kind that was selected before it.
  await page.getByRole("radio", { name: "Article", checked: true }).waitFor();
  await press("Upload and import");
  assert.equal((await material(tools, "Small talk"))?.type, "article");
  await upload(tools, files.recording);
  const recording = await material(tools, "In Praise of Getting Lost");
  await see("In Praise of Getting Lost");
  await picture("done");
  const { documents, episodes } = server.world.ownMaterial;
  // Material that is not found counts as 0 words or 0 seconds, so it fails the same check as
  // material that came out empty.
  assert((documents.find(({ id }) => id === book?.resourceId)?.wordCount ?? 0) > 500);
  assert((episodes.find(({ id }) => id === recording?.resourceId)?.duration ?? 0) > 30);
  await press("Open material");
  await page.waitForURL(`**/playback?id=${recording?.resourceId}`);
});

flow("imports: leaving stops the upload and gives its place back", options, async (tools) => {
  const { page, server, press, see, picture } = tools;
  await openUploads(tools);
  // A route that neither answers nor continues leaves the request hanging, which keeps the upload
  // under way for as long as the flow needs.
  await page.route(uploads, () => {});
  // What holds up the upload holds up the rest as well.
  server.control.trouble({ at: "files.discardMyMediaUpload", kind: "hold" });
  await upload(tools, files.recording);
  await see(/^Uploading/);
  await press("Back to Mine");
  await see("Upload in progress");
  await picture("question");
  // Staying must not disturb the upload: the question closes and the progress is still there.
  await press("Keep waiting");
  await see(/^Uploading/);
  await press("YouTube");
  // The link itself is valid. What keeps it from being started is the file that is still on its
  // way.
  await page.getByRole("textbox").fill("https://youtu.be/dQw4w9WgXcQ");
  await see("Another import is still being submitted. Wait until it is done.");
  assert(await page.getByRole("button", { name: "Start import" }).isDisabled());
  await picture("waiting");
  await press("Back to Mine");
  await press("Leave");
  await page.waitForURL("**/mine");
  await eventually(() => slots(tools) === 0, "The reserved place was not given back");
  await openUploads(tools);
  await see("No imports yet");
  assert.equal(await page.getByText("Check imports").count(), 0);
  // Without this the second try would hang like the first. One task in the end means that the
  // abandoned upload left none of its own.
  await page.unroute(uploads);
  await upload(tools, files.recording);
  await eventually(() => ownTasks(tools).length === 1, "The second try is not imported");
});

flow("imports: what was created beside an upload is not created again", options, async (tools) => {
  const { page, server, open, press, see } = tools;
  await open("/managed-content");
  await press("Import content");
  await see(/^2 credits a minute/);
  await press("Upload");
  await page.route(uploads, () => {});
  // This upload hangs as well, so it is still unfinished when the learner goes on to create
  // something by hand.
  await upload(tools, files.recording);
  await press("Create media manually");
  await page.getByPlaceholder("Title", { exact: true }).fill("Harbour sounds");
  await page.getByPlaceholder("Media address").fill("https://media.example.com/harbour.mp3");
  await page.getByPlaceholder("Length (seconds)").fill("90");
  const create = page.getByRole("button", { name: "Create media", exact: true });
  await create.click();
  // The way on leads past the upload, which the learner would rather keep.
  await press("Keep waiting");
  // The media was created before the learner chose to stay, so a second press would make it twice.
  // The button stays off, and the server is asked below whether there is just one.
  assert(await create.isDisabled());
  await press("Cancel");
  await see(/^Uploading/);
  assert.equal(server.world.ownMaterial.episodes.filter(({ name }) => name === "Harbour sounds").length, 1);
});

flow("imports: a connection lost at any step never makes two imports", options, async (tools) => {
  const { page, server, press, see, picture } = tools;
  await openUploads(tools);
  // Orders to the server would not do: the browser itself repeats a request whose connection breaks.
  await page.route("**/*createMyDocumentUpload*", (route) => route.abort(), { times: 1 });
  // The first of four breaks, each one step later: here not even a place for the file has been
  // reserved.
  await upload(tools, files.article);
  await see("Check your connection and try again.");
  // A shared link may have brought its own tab to the front.
  await press("YouTube");
  await see(/Small talk\.md.* · Upload failed/);
  await press("Upload");
  // Now the place is reserved but the file itself does not get through. The route breaks one
  // request and then lets the rest pass.
  await page.route(uploads, (route) => route.abort(), { times: 1 });
  await press("Upload and import");
  // The same words are still on the screen from the first failure. They have to vanish once, or
  // the next line would be content with the old message.
  await page.getByText("Check your connection and try again.").waitFor({ state: "detached" });
  await see("Check your connection and try again.");
  await eventually(() => slots(tools) === 0, "The place of a failed upload was not given back");

  // The request never arrives: the file waits for its submission, across a restart.
  await page.route("**/*createMineLocal*", (route) => route.abort(), { times: 1 });
  await press("Upload and import");
  await see("Submit the uploaded file");
  // Opening the page again drops all that it held in memory, so the waiting file must have been
  // stored. There is still no task, because it is for the learner to submit it.
  await openUploads(tools);
  await see("Submit the uploaded file");
  await picture("pending");
  assert.equal(ownTasks(tools).length, 0);
  await press("Submit the uploaded file");
  await material(tools, "Small talk");

  // Only the answer is lost: the server tells that the import exists.
  await tools.loseAnswer(/createMineLocal/);
  await upload(tools, files.recording);
  await material(tools, "In Praise of Getting Lost");
  // The button comes back only when the app has settled what became of the unanswered request.
  await page.getByRole("button", { name: "Choose a file", disabled: false }).waitFor();
  // The article and the recording. A third would mean that the recording was submitted again after
  // its answer was lost.
  assert.equal(ownTasks(tools).length, 2);

  // Refused for want of credits it waits as well, and says why.
  server.control.trouble({ at: "documentImports.createMineLocal", ...tooFewCredits });
  await upload(tools, files.book);
  await see("Not enough credits. You can still view existing content for free.");
  await see("Claim today's 50 free credits");
  // The file is already uploaded, so submitting it is enough once the single refusal is over.
  await press("Submit the uploaded file");
  await material(tools, "The Green Umbrella");
});

flow("imports: after an end in the middle the learner looks first", options, async (tools) => {
  const { page, server, press, see, picture, leaveAndReturn } = tools;
  await openUploads(tools);
  await upload(tools, files.article);
  await material(tools, "Small talk");
  await page.route(uploads, () => {});
  // The first import is finished, so the server knows this file by now. The second upload hangs,
  // and opening the page anew cuts it off in the middle.
  await upload(tools, files.article);
  await see(/^Uploading/);
  // Something is shared meanwhile. It has to wait, and the learner must see what for.
  await tools.open("/import?shareNonce=1");
  // Not before: it lets the upload go on.
  await page.unroute(uploads);
  await see(/Small talk\.md.* · Submission is awaiting confirmation/);
  assert(await page.getByRole("button", { name: "Choose a file" }).isDisabled());
  await picture("uncertain");
  // The press brings up a question that uses the same words, and only agreeing to it opens the
  // picker. The wait for the picker therefore covers both steps.
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    press("Choose again").then(() => page.getByRole("alertdialog").getByText("Choose again").last().click()),
  ]);
  // The same file once more, as another type: the server knows it.
  await chooser.setFiles(files.article);
  // Another type must not pass for other material: the number of tasks stays at one.
  await page.getByRole("radio", { name: "Book" }).click();
  await press("Upload and import");
  await see(/^You have imported this material before/);
  await picture("known");
  assert.equal(ownTasks(tools).length, 1);

  // Another device deletes the material: what is left of it can go, too.
  const { documents } = server.world.ownMaterial;
  // This is the server's own list, so cutting it in place deletes the material for the app as
  // well. The task stays, with an id that leads to nothing.
  documents.splice(documents.findIndex(({ title }) => title === "Small talk"));
  await leaveAndReturn();
  await see("Material unavailable, refresh");
  await press("Delete record");
  // The button in the list has the same words, so the search is limited to the question.
  await page.getByRole("alertdialog").getByText("Delete record").click();
  await see("No imports yet");
});

flow("imports: a link becomes a task that says how it ended", options, async (tools) => {
  const { page, press, see, picture } = tools;
  await tools.open("/import");
  const link = page.getByRole("textbox");
  // A proper address, but not one of a video that can be imported. It is turned down before any
  // task is made.
  await link.fill("https://example.com/film");
  await see("Enter a valid YouTube link.");
  // As other apps copy it.
  await link.fill("【A film】（https://youtu.be/dQw4w9WgXcQ）。");
  // The address has to be found among full-width brackets and a closing full stop. The task is
  // then made and fails on the server, and its record can be deleted.
  await press("Start import");
  await see("This server cannot reach video sites.");
  await picture("failed");
  await press("Delete record");
  await page.getByRole("alertdialog").getByText("Delete record").click();
  await see("No imports yet");
  assert.equal(ownTasks(tools).length, 0);
});

flow(
  "imports: files of a connected drive are chosen, at most fifty at once",
  options,
  async ({ page, context, server, open, press, see, leaveAndReturn, picture }) => {
    // The consent page has an address that leads nowhere; here the local server answers in its place.
    const consentPages = "https://connect.brimvex.invalid";
    // Set on the context and not on the page, because the consent opens in a second page.
    await context.route(`${consentPages}/**`, async (route) => {
      const url = route.request().url().replace(consentPages, `${server.baseURL}/connect`);
      await route.fulfill({ response: await route.fetch({ url }) });
    });
    await open("/import");
    await press("Baidu Netdisk");
    await press("Connect drive");
    const [consent] = await Promise.all([
      context.waitForEvent("page"),
      page.getByRole("alertdialog").getByRole("button").last().click(),
    ]);
    await consent.getByRole("link", { name: "Allow" }).click();
    await consent.getByText(/Go back to Brimvex/).waitFor();
    await consent.close();
    // The files are listed only after the app has been left and entered again with the consent
    // given.
    await leaveAndReturn();
    await see("Contract.pdf");
    await picture("drive");
    await press("Small talk.mp3");
    server.control.trouble({ at: "storageConnections.createMineBaiduImports", ...tooFewCredits });
    await press("Import 1 selected item");
    await see("Not confirmed. Refresh the drive and the imports");
    await see("Not enough credits. You can still view existing content for free.");
    await see("Claim today's 50 free credits");
    const recording = page.getByRole("button", { name: "Small talk.mp3" });
    // The app does not know whether the import was made, so the file cannot be chosen again until
    // the drive has been read anew.
    assert(await recording.isDisabled());
    // One press on "Refresh" has to use up both failures, since the next one succeeds: the request
    // is repeated before the app gives up and tells the learner.
    server.control.trouble({ at: "storageConnections.previewBaiduFiles", kind: "fail", times: 2 });
    await press("Refresh");
    await see(/The authorization may have expired/);
    // A failed refresh must not empty the list that was there.
    assert(await recording.isVisible());
    // The drive says that nothing was imported.
    await press("Refresh");
    await recording.click();
    await press("Import 1 selected item");
    await see("Imported");
    await press("Voice notes");
    await see("Note 001.mp3");
    // The names have three digits, so 1 becomes "Note 001.mp3" and 50 becomes "Note 050.mp3". The
    // notes are chosen one by one, as a learner would.
    for (let note = 1; note <= 50; note++) await press(`Note ${String(note).padStart(3, "0")}.mp3`);
    await see("You reached the 50-file import limit.");
    // Fifty are chosen, so the next one is the first that must be refused.
    assert(await page.getByRole("button", { name: "Note 051.mp3" }).isDisabled());
    // More files may still be looked at when the limit is reached, and the fifty stay chosen, as
    // the import button counts them afterwards.
    await press("Load more files");
    await see("Note 120.mp3");
    await picture("limit");
    // The answer is held back so that the import is still running when the learner tries to leave.
    server.control.trouble({ at: "storageConnections.createMineBaiduImports", kind: "hold" });
    await press("Import 50 selected items");
    await press("Back to Mine");
    await see("Import in progress");
  },
);
