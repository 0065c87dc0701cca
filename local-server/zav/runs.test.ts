/** @jest-environment-options { "localServer": true } */
import { randomUUID } from "node:crypto";
import { signedIn as signIn } from "../test-learner";

/**
 * Adds raw requests to the signed-in learner for the routes that are not called through `api`.
 * Calling `stream` is what sets the writing of a reply going.
 */
async function signedIn(email?: string) {
  const learner = await signIn(email);
  const post = (path: string, body: BodyInit = "{}") =>
    fetch(`${localServer.baseURL}/api/zav/${path}`, { method: "POST", headers: learner.headers, body });
  return { ...learner, post, stream: (runId: string) => post(`runs/${runId}/stream`) };
}
type Learner = Awaited<ReturnType<typeof signedIn>>;
type Start = Parameters<Learner["api"]["zav"]["startRun"]["mutate"]>[0];

/**
 * Each call gets a request id of its own unless the input brings one, because a repeated id would
 * return the earlier run.
 */
const start = ({ api }: Learner, input: Partial<Start>) =>
  api.zav.startRun.mutate({ context: { type: "general" }, clientRequestId: randomUUID(), ...input });

/**
 * A conversation that the learner cannot read counts as one without messages.
 */
const messagesOf = async ({ api }: Learner, id: string) =>
  (await api.chatSessions.get.query({ id }))?.messages ?? [];

const balance = async ({ api }: Learner) => (await api.billing.wallet.query()).available;

test("a question that arrives twice is one question with one reply at one price", async () => {
  const learner = await signedIn();
  const question = { clientRequestId: randomUUID(), text: "What does “harbour” mean?" };
  const before = await balance(learner);
  const started = await start(learner, question);
  // The same request id finds the first run before the check for a busy conversation, so the
  // repeat is answered and not refused.
  expect(await start(learner, question)).toEqual(started);
  const { sessionId, runId } = started;
  // Nobody has read the stream yet, but a pending run already keeps its conversation busy.
  await expect(start(learner, { sessionId, text: "And now?" })).rejects.toThrow("still being written");

  const reply = await learner.stream(runId);
  expect(await reply.text()).toContain('"type":"finish"');
  const paid = await balance(learner);
  expect(paid).toBeLessThan(before);
  // The run is no longer pending, so its stream cannot be asked for again. Starting the same
  // question once more still returns the same ids and takes no credits.
  expect((await learner.stream(runId)).status).toBe(409);
  expect(await start(learner, question)).toEqual(started);
  expect(await balance(learner)).toBe(paid);
  // An array must match in length too, so this also shows that the repeats added no second
  // question or reply.
  expect(await messagesOf(learner, sessionId)).toMatchObject([
    { role: "user", parts: [{ type: "text", text: question.text }] },
    { role: "assistant", metadata: { creditOperationId: expect.any(String) } },
  ]);

  // To another learner the conversation and the run look as if they did not exist, on each of the
  // ways to reach them.
  const stranger = await signedIn("second@example.com");
  expect(await stranger.api.chatSessions.get.query({ id: sessionId })).toBeNull();
  await expect(stranger.api.zav.getRun.query({ id: runId })).rejects.toThrow("no such run");
  await expect(start(stranger, { sessionId, text: "Hello" })).rejects.toThrow("no such conversation");
  expect((await stranger.stream(runId)).status).toBe(404);
});

test("another try takes the place of the reply, and the question stays", async () => {
  const learner = await signedIn();
  // The text is a command that makes the reply fail, which gives the test a run to retry.
  const first = await start(learner, { text: "!fail" });
  expect(await (await learner.stream(first.runId)).text()).toContain("overloaded");
  // The error is kept with the run, so it can still be read after the stream is over.
  expect(await learner.api.zav.getRun.query({ id: first.runId })).toMatchObject({
    status: "failed",
    error: expect.stringContaining("overloaded"),
  });
  const before = await messagesOf(learner, first.sessionId);
  // A retry sends no text: the question is found through the earlier run, in the same
  // conversation.
  const second = await start(learner, { sessionId: first.sessionId, retryRunId: first.runId });
  await (await learner.stream(second.runId)).text();
  const after = await messagesOf(learner, first.sessionId);
  // Still one question and one reply, so the second reply replaced the first and was not put
  // behind it.
  expect(after.map(({ role }) => role)).toEqual(["user", "assistant"]);
  expect(after[0]).toEqual(before[0]);
  // Each run draws a new id for its reply, which tells the new message from the old one.
  expect(after[1]?.id).not.toBe(before[1]?.id);
});

test("a run that nobody reads ends by itself, and a stopped one may take its time", async () => {
  const learner = await signedIn("second@example.com");
  const statusOf = async (id: string) => (await learner.api.zav.getRun.query({ id })).status;
  const { sessionId, runId } = await start(learner, { text: "Hello" });
  // The stream is never asked for. At 44 seconds the run is still pending; the next 2 seconds
  // bring it to 46 and past the limit.
  localServer.control.clock({ milliseconds: 44_000 });
  expect(await statusOf(runId)).toBe("pending");
  // A run that waits or is being written holds up the deletion of the account; one that time has
  // ended must no longer do so.
  const blockers = async () => (await learner.api.user.getAccountDeletionPreview.query()).blockers;
  expect(await blockers()).toEqual(["ACTIVE_TASKS"]);
  localServer.control.clock({ milliseconds: 2_000 });
  expect(await statusOf(runId)).toBe("failed");
  expect(await blockers()).toEqual([]);

  // The same conversation takes a new question, because the failed run has set it free.
  const stuck = await start(learner, { sessionId, text: "!stuck" });
  // Waits for the response but not for its text, so the run is being written when it is cancelled
  // and takes the path through the abort signal.
  const stream = await learner.stream(stuck.runId);
  await learner.api.zav.cancelRun.mutate({ id: stuck.runId });
  await stream.text();
  // This command lingers: the writing is over, yet the run reads as running until its time is up,
  // here within 41 seconds.
  expect(await statusOf(stuck.runId)).toBe("running");
  localServer.control.clock({ milliseconds: 41_000 });
  expect(await statusOf(stuck.runId)).toBe("cancelled");
  // Cancelling a run that has already ended must pass without an error.
  await learner.api.zav.cancelRun.mutate({ id: stuck.runId });
});

test("a picture is taken once and belongs to its learner, and stays with the question that holds it", async () => {
  const [learner, stranger] = [await signedIn(), await signedIn("second@example.com")];
  // Nine bytes sent under a HEIC name and type. The reply calls them PNG, so the type is read from
  // the content and not from what the client claims.
  const png = Buffer.from("89504e470d0a1a0a00", "hex");
  const form = (bytes: Uint8Array<ArrayBuffer>, clientUploadId: string = randomUUID()) => {
    const fields = new FormData();
    fields.append("file", new File([bytes], "cat.heic", { type: "image/heic" }) as never);
    fields.append("clientUploadId", clientUploadId);
    return fields;
  };
  // Sent twice with one upload id, which has to give the same picture both times.
  const uploadId = randomUUID();
  const send = async () => (await learner.post("attachments", form(png, uploadId))).json();
  const picture = await send();
  expect(picture).toMatchObject({ filename: "cat.heic", mediaType: "image/png", size: 9 });
  expect(await send()).toEqual(picture);
  // `form` draws a new upload id for each of these, so neither is answered with the picture from
  // before. The first is refused for its content, the second for its size.
  for (const [bytes, status] of [
    [Buffer.from("hello"), 415],
    [Buffer.alloc(6_000_000), 413],
  ] as const)
    expect(await learner.post("attachments", form(bytes))).toMatchObject({ status });
  // The default body is JSON text and not a form, hence the 400.
  expect((await learner.post("attachments")).status).toBe(400);

  const read = ({ headers }: Learner) =>
    fetch(`${localServer.baseURL}/api/zav/attachments/${picture.id}`, { headers });
  expect((await read(stranger)).status).toBe(404);
  await expect(stranger.api.zav.deleteAttachment.mutate(picture)).rejects.toThrow("no such picture");
  // A picture without text is a full question, provided the model supports images.
  const question = { attachmentIds: [picture.id], modelId: "qwen3.8-flash" };
  await expect(start(stranger, question)).rejects.toThrow("no such picture");
  // An undefined model id selects the default model, which is refused before the picture is looked
  // at.
  await expect(start(learner, { ...question, modelId: undefined })).rejects.toThrow("does not read images");
  await start(learner, question);
  // Deleting after the question was sent succeeds, but the bytes stay readable because the
  // question still shows them.
  await learner.api.zav.deleteAttachment.mutate(picture);
  expect(Buffer.from(await (await read(learner)).arrayBuffer())).toEqual(png);
});

test("references make a conversation once, up to four, of what the learner can open", async () => {
  const { api } = await signedIn();
  // The client picks the id of the conversation and sends it with each change, so the first change
  // that succeeds creates it and later ones find it.
  const [sessionId, createContext] = [`chs_ref_${randomUUID()}`, { type: "general" } as const];
  const episode = (id: string) => ({ type: "episode" as const, id });
  const change = (add: string[], remove: string[] = []) =>
    api.zav.updateConversationReferences.mutate({
      sessionId,
      createContext,
      add: add.map(episode),
      remove: remove.map(episode),
    });
  await expect(change(["epi_nowhere"])).rejects.toThrow("no such material");
  await change(["epi_s1n1"]);
  // Names the first episode again and three new ones, which makes four. The fifth on the next line
  // is refused.
  await change(["epi_s1n1", "epi_own1", "epi_s1n2", "epi_s1n3"]);
  await expect(change(["epi_s8n5"])).rejects.toThrow("at most four");
  // One out and one in keeps the count at four. The three that stay keep their order, and the new
  // one comes last.
  const { references } = await change(["epi_s8n5"], ["epi_s1n1"]);
  expect(references.map(({ id }) => id)).toEqual(["epi_own1", "epi_s1n2", "epi_s1n3", "epi_s8n5"]);
  expect(references[0]).toMatchObject({ title: "Team call, Tuesday" });
  // Even a change that adds and removes nothing is refused to somebody who does not own the
  // conversation.
  const stranger = await signedIn("second@example.com");
  await expect(
    stranger.api.zav.updateConversationReferences.mutate({ sessionId, createContext, add: [], remove: [] }),
  ).rejects.toThrow("no such conversation");
  const { items } = await api.zav.history.query({ limit: 100 });
  // Exactly one entry after several changes with the same id.
  expect(items.filter(({ id }) => id === sessionId)).toEqual([
    { id: sessionId, title: "Zav", pinned: false, hasReferences: true },
  ]);
});

test("a note from a reply leads back to it, and is no way into a stranger's conversation", async () => {
  const learner = await signedIn();
  const { sessionId, runId } = await start(learner, { text: "What does “harbour” mean?" });
  await (await learner.stream(runId)).text();
  // The reply is the second message, behind its question.
  const messageId = (await messagesOf(learner, sessionId))[1]?.id ?? "";
  const zavSource = { sessionId, messageId };
  const { api } = learner;
  const text = "The harbour sleeps.";
  const { id } = await api.sentences.create.mutate({ text, zavSource });
  // The same sentence from the same reply again: the list below must still hold a single source.
  await api.sentences.create.mutate({ text, zavSource });
  const { list } = await api.sentences.sources.query({ id });
  expect(list).toMatchObject([{ sourceType: "zav", zavSessionId: sessionId, chatMessageId: messageId }]);
  const [sourceId] = list.map((source) => source.id);
  // The way back: from the source of the note to the message it was taken from, with the text that
  // was saved.
  expect(await api.zav.sessionInfo.query({ id: sessionId, sourceId })).toMatchObject({
    notebookSource: { messageId, text },
  });
  const word = await api.vocabulary.collectText.mutate({ text: "harbours", zavSource });
  // The word stays as it was written. The empty object matches any object, so this shows just that
  // a dictionary entry was found.
  expect(await api.vocabulary.get.query(word)).toMatchObject({ word: "harbours", dictionaryEntry: {} });

  // Knowing both ids is not enough: a source in somebody else's conversation is refused.
  const stranger = await signedIn("second@example.com");
  await expect(stranger.api.sentences.create.mutate({ text, zavSource })).rejects.toThrow("no such");
});

test("memory obeys the account that its view was opened for, and keeps what a goal rests on", async () => {
  const { zavMemory } = (await signedIn()).api;
  // The account that is signed in by default. Each call names the account it is meant for, and the
  // last one names another and is refused.
  const expectedUserId = "usr_learner";
  const { claims, events, nextCursor } = await zavMemory.list.query({ expectedUserId });
  expect([claims.length, events.length]).toEqual([3, 10]);
  // The first page held ten events, so the cursor has to lead on to the eleventh without a gap or
  // a repeat.
  const next = await zavMemory.list.query({ expectedUserId, before: nextCursor });
  expect(next.events[0]?.id).toBe("mem_event11");
  const isOrphaned = async () =>
    (await zavMemory.evidence.query({ type: "claim", id: "mem_claim1", expectedUserId }))[0]?.eventDeleted;
  expect(await isOrphaned()).toBe(false);
  // Forgetting an event does not remove the evidence of the claim; it stays and is marked as
  // deleted.
  await zavMemory.forgetEvent.mutate({ id: "mem_event1", expectedUserId });
  expect(await isOrphaned()).toBe(true);
  await expect(zavMemory.clear.mutate({ expectedUserId: "usr_second" })).rejects.toThrow("Another account");
});

test("a reply is written to its end when its reader is cut off", async () => {
  const learner = await signedIn();
  const { sessionId, runId } = await start(learner, { text: "!cut" });
  const stream = await learner.stream(runId);
  // The response begins, but its body breaks off before the end, so reading the text fails.
  await expect(stream.text()).rejects.toThrow();
  const isDone = async () => (await learner.api.zav.getRun.query({ id: runId })).status === "completed";
  // No stream is left to tell when the reply is done, so the status is asked for every 100
  // milliseconds.
  while (!(await isDone())) await new Promise((resolve) => setTimeout(resolve, 100));
  const [, reply] = await messagesOf(learner, sessionId);
  expect(JSON.stringify(reply)).toContain("quay");
});

test("a card in a conversation imports files of the drive once and follows them", async () => {
  const { api } = await signedIn();
  const drive = { id: "c", accountId: "drive", displayName: "", expired: false };
  // Links a drive straight in the server's state, in place of going through a sign-in.
  localServer.world.connections.accounts.usr_learner = {
    mcp: {},
    notionPageId: null,
    oneNoteSectionId: null,
    notionSearches: [],
    linked: { baidu_netdisk: drive },
  };
  const { files } = await api.storageConnections.previewBaiduFiles.query({ dir: "/", limit: 20, page: 1 });
  const fileNamed = (name: RegExp) => ({
    fsId: files.find(({ serverFilename }) => name.test(serverFilename))?.fsId ?? "",
  });
  // These two ids together name the card, both when importing and when asking for its imports.
  const card = { messageId: "m", toolCallId: "t" };
  // One file that can be imported and one that cannot, under a single attempt id that both calls
  // below share.
  const order = {
    card,
    attemptId: randomUUID(),
    accountId: "drive",
    files: [fileNamed(/Small talk/), fileNamed(/Holiday film/)],
  };
  const { failedFiles } = await api.storageConnections.createZavBaiduImports.mutate(order);
  // The file that fails is reported by itself and does not hold back the other one.
  expect(failedFiles).toEqual([{ ...order.files[1], message: "This file cannot be imported" }]);
  await api.storageConnections.createZavBaiduImports.mutate(order);
  const { rows, receipts } = await api.storageConnections.zavBaiduCardImports.query(card);
  // One row and one receipt after two identical orders: the repeat imported nothing anew.
  expect(rows).toMatchObject([{ status: "succeeded", href: expect.stringContaining("/library/episode/") }]);
  expect(receipts).toMatchObject([{ state: "done", outcome: { failedFiles } }]);
});
