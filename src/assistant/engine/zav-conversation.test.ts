/*
 * Plays a conversation against a fake server, with time, streams and lost answers moved by hand.
 * Each test sets up its own with `setUpConversation`, lets replies arrive through `lines` or at
 * the server through `server.finish`, and looks at the texts, the reply state or the calls made.
 * `settled` lets work already under way run on before a check; `passTime` ends the waits between
 * readings and tells how long they were. Run ids count up from "run_1" in the order of starting,
 * whichever device asked.
 */
import { isAnswering } from "./conversation-state";
import { settled, setUpConversation } from "./fake-conversation";

const lostAnswer = new Error("fetch failed");
const context = { type: "general" } as const;
/**
 * The request id marks these runs as no question of this device. With `sessionId: undefined` they
 * land in "chs_1".
 */
const elsewhere = { context, attachmentIds: [], clientRequestId: "of another device" };
const answered = { reply: { is: "over" }, failure: undefined };

test("a question starts one run, its reply streams in, and the server's copy takes its place", async () => {
  const { show, send, state, texts, lines, server, api, refreshed } = setUpConversation();
  await show();
  const asked = send("  What is a quay?  ");
  void send("Pressed twice");
  await settled();
  expect(api.startRun).toHaveBeenCalledTimes(1);
  lines[0]?.say("A place");
  await settled();
  expect(texts()).toEqual(["What is a quay?", "A place"]);
  expect(state()).toMatchObject({ reply: { is: "arriving" }, sessionId: "chs_1" });

  // The server's copy has to be complete before the line ends, as it is read after that. It holds
  // more than was streamed, so the check can tell the two apart.
  server.finish("run_1", "A place for ships.");
  lines[0]?.end();
  await asked;
  await settled();
  expect(texts()).toEqual(["What is a quay?", "A place for ships."]);
  expect(state()).toMatchObject(answered);
  expect(refreshed).toEqual(["credits"]);
});

test.each([
  ["never reached the server", false],
  ["was stored, but whose answer got lost,", true],
])("a question that %s is asked again as the same one", async (_, isStored) => {
  const { show, send, answer, retry, refresh, state, texts, api, server } = setUpConversation();
  await show();
  await answer(send("First"), "Yes.");

  api.startRun.mockImplementationOnce(async (input) => {
    // In one case the run exists and only the answer is lost, in the other the server knows
    // nothing; the sender gets the same error both times.
    if (isStored) server.start(input);
    throw lostAnswer;
  });
  await send("Second");
  // Reading the server's copy, which lacks the question, must not take it off the screen.
  if (!isStored) await refresh();
  expect(texts()).toEqual(["First", "Yes.", "Second"]);
  expect(state()).toMatchObject({ failure: { text: "fetch failed" }, reply: { is: "over" } });

  await answer(retry(), "No.");
  expect(texts()).toEqual(["First", "Yes.", "Second", "No."]);
  expect(state()).toMatchObject(answered);
  // One run for each question: in the stored case the retry continues run_2 instead of starting a
  // third.
  expect(server.runs).toHaveLength(2);
});

test("a reply whose line breaks is followed at the server to its end", async () => {
  const { show, send, state, texts, lines, server, passTime, waits } = setUpConversation();
  await show();
  const asked = send("Tell me a long story");
  await settled();
  lines[0]?.say("Once");
  await settled();
  lines[0]?.cut(lostAnswer);
  await asked;
  // The broken line shows as a failure, yet the run goes on at the server, so the reply counts as
  // being written elsewhere and is polled.
  expect(state()).toMatchObject({ failure: { text: "fetch failed" }, reply: { is: "elsewhere" } });
  // The reading after 1000 ms finds the run unfinished, so the next wait is 2000 ms; the reading
  // after that finds "Once upon a time." and clears the failure.
  expect(await passTime()).toEqual([1000]);
  server.finish("run_1", "Once upon a time.");
  expect(await passTime()).toEqual([2000]);
  expect(texts()).toEqual(["Tell me a long story", "Once upon a time."]);
  expect(state()).toMatchObject(answered);
  await passTime();
  expect(waits).toEqual([]);
});

test("a reply is followed at the server only while the learner can look at it", async () => {
  const { show, server, texts, passTime, settings } = setUpConversation({ sessionId: "chs_1" });
  server.start({ ...elsewhere, sessionId: undefined, text: "Of another device" });
  await show();
  settings.isInView = false;
  server.finish("run_1", "Yes.");
  // Time passes and the wait grows as usual, but the finished reply stays unseen until a wait ends
  // in view.
  expect(await passTime()).toEqual([1000]);
  expect(texts()).toEqual(["Of another device"]);
  settings.isInView = true;
  expect(await passTime()).toEqual([2000]);
  expect(texts()).toEqual(["Of another device", "Yes."]);
});

test("a reply that nobody reads, since only the request for it got lost, is read on request", async () => {
  const { show, send, answer, retry, state, texts, passTime, settings, server } = setUpConversation();
  await show();
  settings.losesStreams = true;
  await send("Anyone there?");
  settings.losesStreams = false;
  // Too early to help: the reply still counts as being written elsewhere. Once another wait has
  // passed, the next retry gets the reply of the same run, so the server ends up with just one.
  await retry();
  expect(state()).toMatchObject({ failure: { text: "fetch failed" }, reply: { is: "elsewhere" } });

  await passTime();
  await answer(retry(), "Yes.");
  expect(texts()).toEqual(["Anyone there?", "Yes."]);
  expect(state()).toMatchObject(answered);
  expect(server.runs).toHaveLength(1);
});

test("stopping while the question is still on its way ends the run that comes of it", async () => {
  const { show, send, stop, state, lines, server, holdStart } = setUpConversation();
  await show();
  const letStart = holdStart();
  void send("Never mind");
  // There is no run id to cancel yet, so the stop has to hold until `startRun` answers; then the
  // run is cancelled and no stream is opened for it.
  const stopped = stop();
  await settled();
  letStart();
  await stopped;
  expect(server.runs).toMatchObject([{ status: "cancelled" }]);
  expect(lines).toEqual([]);
  expect(state()).toMatchObject({
    reply: { is: "over" },
    failure: { text: "回答已停止。", run: { id: "run_1" } },
  });

  void send("Another one");
  expect(state().failure).toBeUndefined();
});

test("whoever leaves right after stopping a question that is still on its way gets no reply either", async () => {
  const { show, send, stop, leave, server, holdStart } = setUpConversation();
  await show();
  const letStart = holdStart();
  void send("Never mind");
  const stopped = stop();
  // Leaving alone would let the reply go on in this set-up, as a later test shows; the stop before
  // it must still hold once the run exists.
  leave();
  letStart();
  await stopped;
  expect(server.runs).toMatchObject([{ status: "cancelled" }]);
});

test("a stopped reply that the server takes too long to save is followed on", async () => {
  const { show, send, stop, state, api, passTime } = setUpConversation();
  await show();
  void send("Never ends");
  await settled();
  // The cancellation is accepted, but the run stays as it was, so `stop` waits for an end that
  // doesn't come.
  api.cancelRun.mockResolvedValueOnce(undefined);
  // The expectation is attached before time passes, or the rejection would come with nobody
  // handling it.
  const stopped = expect(stop()).rejects.toThrow("has not finished saving");
  await settled();
  for (let wait = 0; wait < 60; wait++) await passTime();
  await stopped;
  expect(state().reply.is).toBe("elsewhere");
});

test("another device that goes on in the conversation is followed, and can be stopped from here", async () => {
  const { show, send, stop, state, texts, api, lines, server } = setUpConversation();
  await show();
  void send("From the phone");
  await settled();
  // Both happen before the line ends, so the reading that follows finds run_1 complete and run_2
  // already begun.
  server.finish("run_1", "Hello phone.");
  server.start({ ...elsewhere, sessionId: undefined, text: "From the tablet" });
  lines[0]?.end();
  await settled();
  expect(texts()).toEqual(["From the phone", "Hello phone.", "From the tablet"]);
  expect(state().reply.is).toBe("elsewhere");
  await stop();
  expect(api.cancelRun.mock.calls).toEqual([["run_2"]]);
});

test("a question that another device asks while the conversation is being read is followed", async () => {
  const { show, state, texts, api, server, passTime } = setUpConversation();
  server.session("chs_1");
  server.start({ ...elsewhere, sessionId: undefined, text: "First", clientRequestId: "an earlier one" });
  server.finish("run_1", "Yes.");
  // The answer is a copy of run_1 taken before run_2 begins, so it is out of date on arrival. The
  // conversation must find run_2 all the same.
  api.sessionRun.mockImplementationOnce(async () => {
    const latest = { ...server.run("run_1") };
    server.start({ ...elsewhere, sessionId: undefined, text: "From the tablet" });
    server.write("run_2", "Hello");
    return latest;
  });
  await show({ sessionId: "chs_1" });
  expect(state().reply).toMatchObject({ is: "elsewhere", run: { id: "run_2" } });
  server.finish("run_2", "Hello tablet.");
  await passTime();
  expect(texts()).toEqual(["First", "Yes.", "From the tablet", "Hello tablet."]);
});

test("a copy of the conversation that arrives during the next reply changes nothing", async () => {
  const { show, send, refresh, stop, state, texts, api, lines, server } = setUpConversation();
  server.session("chs_1");
  await show({ sessionId: "chs_1" });
  let arrive = () => {};
  // Holds the reading back until `arrive` is called, when the next question is already partly
  // answered. It then reports no run, which taken at its word would end the reply in progress.
  api.sessionRun.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        arrive = () => resolve(undefined);
      }),
  );
  const late = refresh();
  void send("Where is it?");
  await settled();
  lines[0]?.say("At the");
  arrive();
  await late;
  await refresh();
  await settled();
  expect(texts()).toEqual(["Where is it?", "At the"]);
  await stop();
  expect([state().reply.is, server.run("run_1").status]).toEqual(["over", "cancelled"]);
});

test("a conversation that another device deletes during a reply holds nobody up", async () => {
  const { show, send, state, lines, server, passTime, waits } = setUpConversation();
  await show();
  const asked = send("Tell me a long story");
  await settled();
  server.sessions.delete("chs_1");
  lines[0]?.cut(lostAnswer);
  await asked;
  await passTime();
  const failure = { text: "Conversation is no longer available." };
  expect(state()).toMatchObject({ failure, isGone: true, reply: { is: "over" } });
  await passTime();
  expect(waits).toEqual([]);
});

test("a question that another device was faster than waits for its reply, and one to a deleted conversation says so", async () => {
  const { show, send, answer, retry, state, texts, server, passTime } = setUpConversation();
  await show();
  await answer(send("First"), "Yes.");
  // This device hasn't seen run_2 when it sends "Second", so the question is refused and stays on
  // screen below the tablet's.
  server.start({ ...elsewhere, sessionId: undefined, text: "From the tablet" });
  await send("Second");
  await settled();
  expect(texts()).toEqual(["First", "Yes.", "From the tablet", "Second"]);
  expect(state()).toMatchObject({
    reply: { is: "elsewhere" },
    failure: { text: "Another reply is on its way" },
  });
  server.finish("run_2", "Hello tablet.");
  await passTime();
  // The end of the other reply doesn't send the refused question by itself; its failure stays
  // until the learner retries.
  expect(state()).toMatchObject({ reply: { is: "over" }, failure: { text: "Another reply is on its way" } });
  await answer(retry(), "No.");
  expect(texts()).toEqual(["First", "Yes.", "From the tablet", "Hello tablet.", "Second", "No."]);

  server.sessions.delete("chs_1");
  await send("Anybody there?");
  await settled();
  expect(state().failure?.text).toBe("Conversation is no longer available.");
});

test("whoever asks something else after a lost answer need not wait for the first question", async () => {
  const { show, send, answer, retry, state, texts, api, server } = setUpConversation({ sessionId: "chs_1" });
  server.session("chs_1");
  await show();
  api.startRun.mockImplementationOnce(async (input) => {
    server.start(input);
    throw lostAnswer;
  });
  await send("First", { quotedExcerpt: "A quay" });
  const onSubmitted = jest.fn();
  await send("Second", { onSubmitted });
  await settled();
  expect(isAnswering(state())).toBe(false);
  // What is reported is the first question with its quotation, though the callback came with the
  // second.
  expect(onSubmitted).toHaveBeenCalledWith(
    expect.objectContaining({ text: "First", quotedExcerpt: "A quay" }),
  );

  // The retry asks "Second"; run_1, whose answer got lost, ends up cancelled.
  await answer(retry(), "Yes.");
  expect(server.run("run_1").status).toBe("cancelled");
  expect(texts()).toEqual(["First", "Second", "Yes."]);
  expect(state()).toMatchObject(answered);
});

test.each([
  ["whose model is gone", "BAD_REQUEST"],
  ["that the credits didn't cover", "PAYMENT_REQUIRED"],
])("a question %s is asked again with the model that the learner has chosen since", async (_, code) => {
  const { show, send, retry, selectModel, state, api, refreshed } = setUpConversation();
  await show();
  const refused = Object.assign(new Error("Not available"), { data: { code } });
  api.startRun.mockRejectedValueOnce(refused);
  await send("Hello?");
  expect(state().failure?.text).toBe("Not available");
  expect(refreshed).toEqual(["models"]);
  selectModel("qwen3.8-flash");
  void retry();
  await settled();
  const [first, second] = api.startRun.mock.calls.map(([request]) => request);
  // Nothing but the model may differ, so the retry remains the same question.
  expect(second).toEqual({ ...first, modelId: "qwen3.8-flash" });
});

test("opening another conversation ends a question that is on its way, and nothing of it shows there", async () => {
  const { show, send, state, texts, lines, server, holdStart } = setUpConversation();
  server.session("chs_2");
  server.start({ ...elsewhere, sessionId: "chs_2", text: "An earlier question" });
  server.finish("run_1", "Its reply");
  await show();
  const letStart = holdStart();
  // This becomes run_2, as the earlier question in "chs_2" was run_1. Its start is answered only
  // after the other conversation is open, so it is cancelled and no stream is read.
  void send("In the new one");
  await show({ sessionId: "chs_2" });
  letStart();
  await settled();
  expect(server.runs).toMatchObject([{ status: "completed" }, { status: "cancelled" }]);
  expect(lines).toEqual([]);
  expect(texts()).toEqual(["An earlier question", "Its reply"]);
  expect(state()).toMatchObject({ ...answered, sessionId: "chs_2" });
});

test("whoever leaves finds the reply when they come back, and nothing goes on for them meanwhile", async () => {
  const { leave, show, send, state, api, lines, server, waits, passTime, holdStart } = setUpConversation();
  await show();
  const letStart = holdStart();
  void send("Back in a minute");
  leave();
  letStart();
  await settled();
  // Somebody has to ask for the reply, or the server never writes it.
  expect(lines).toHaveLength(1);
  lines[0]?.cut(lostAnswer);
  await settled();
  expect(waits).toEqual([]);

  await show({ sessionId: "chs_1" });
  expect(state()).toMatchObject({ reply: { is: "elsewhere" }, failure: undefined });
  expect(server.runs).toMatchObject([{ status: "running" }]);
  leave();
  // Counted after leaving, since a wait for run_1 may still be pending; its end must not lead to
  // another reading.
  const reads = api.sessionRun.mock.calls.length;
  await passTime();
  expect(api.sessionRun.mock.calls).toHaveLength(reads);
});

test("a question waits for settings that are being saved", async () => {
  const { show, send, answer, retry, texts, state, settings, api, server } = setUpConversation({
    sessionId: "chs_1",
  });
  server.session("chs_1");
  await show();
  settings.areSaving = true;
  await send("Too early");
  expect(texts()).toEqual([]);

  settings.areSaving = false;
  api.startRun.mockRejectedValueOnce(lostAnswer);
  await send("Now");
  // The save begins while the retry is reading the latest run. The settings therefore have to be
  // checked after that reading too, or the question would go out before they are saved.
  api.sessionRun.mockImplementationOnce(async () => {
    settings.areSaving = true;
    return undefined;
  });
  await retry();
  expect(state().failure).toBeDefined();
  settings.areSaving = false;
  await answer(retry(), "Yes.");
  expect(texts()).toEqual(["Now", "Yes."]);
});

test("a reply that failed is replaced under a new run, a complete one only on request", async () => {
  const { show, send, answer, retry, regenerate, state, texts, api, lines, server, passTime } =
    setUpConversation();
  await show();
  void send("Try");
  await settled();
  lines[0]?.say("Well,");
  // The error comes through the stream while the server marks the run as failed; the failure keeps
  // that run's id, which the retry then names.
  lines[0]?.send({ type: "error", errorText: "Overloaded" });
  Object.assign(server.run("run_1"), { status: "failed", error: "Overloaded" });
  await settled();
  await passTime();
  expect(state()).toMatchObject({
    failure: { text: "Overloaded", run: { id: "run_1" } },
    reply: { is: "over" },
  });

  await answer(retry(), "Better");
  expect(texts()).toEqual(["Try", "Better"]);
  expect(state()).toMatchObject(answered);
  // A complete reply gives a retry nothing to do, so the count stays at two.
  await retry();
  expect(api.startRun).toHaveBeenCalledTimes(2);
  await answer(regenerate(), "Best");
  expect(texts()).toEqual(["Try", "Best"]);
  // Each replacement names the run it replaces: run_2 the failed run_1, then run_3 the complete
  // run_2.
  expect(api.startRun.mock.calls.map(([{ retryRunId }]) => retryRunId)).toEqual([
    undefined,
    "run_1",
    "run_2",
  ]);
});

test("once another device has gone on, the learner sees that before a reply is replaced", async () => {
  const { show, send, answer, regenerate, texts, api, server } = setUpConversation();
  await show();
  await answer(send("First"), "Yes.");
  server.start({ ...elsewhere, sessionId: undefined, text: "From the tablet" });
  server.finish("run_2", "Hello tablet.");
  // The first request only brings in what the tablet did, with no new run; the second replaces
  // "Hello tablet.", the latest reply by then.
  await regenerate();
  expect(texts()).toEqual(["First", "Yes.", "From the tablet", "Hello tablet."]);
  expect(api.startRun).toHaveBeenCalledTimes(1);
  await answer(regenerate(), "Hello again.");
  expect(texts()).toEqual(["First", "Yes.", "From the tablet", "Hello again."]);
});

test("what a reply has saved refreshes the rest of the app once", async () => {
  const { show, send, answer, refresh, server, refreshed } = setUpConversation();
  // Puts a message with a finished tool call straight into the stored conversation, as a reply
  // that saved a word would leave it.
  const save = (id: string) => {
    const output = { items: [{ word: "quay", status: "saved" }] };
    const call = {
      type: "tool-saveVocabulary",
      toolCallId: id,
      state: "output-available",
      input: {},
      output,
    };
    server.session("chs_1").messages.push({ id, role: "assistant", parts: [call as never] });
  };
  save("earlier");
  await show({ sessionId: "chs_1" });
  await answer(send("Save quay"), "Done.");
  save("now");
  await refresh();
  await refresh();
  // One entry for two calls and two readings: "earlier" was there on opening, and the second
  // reading finds "now" already dealt with.
  expect(refreshed.filter((each) => each !== "credits")).toEqual(["saveVocabulary"]);
});

test("a new conversation is given its title once", async () => {
  const { show, send, answer, state, api, server } = setUpConversation();
  await show();
  // Both the stored metadata and the answer of `startRun` say that a title is due. `sessionInfo`
  // then gives it and clears the mark, so later readings find nothing pending.
  api.startRun.mockImplementationOnce(async (input) => {
    server.session("chs_1").session.metadata = { titleGeneration: "pending" };
    return { ...server.start(input), titleGenerationPending: true };
  });
  api.sessionInfo.mockImplementationOnce(async (id) => {
    Object.assign(server.session(id).session, { title: "Quays", metadata: {} });
    return { title: "Quays" };
  });
  await answer(send("What is a quay?"), "A place for ships.");
  expect(state().sessionTitle).toBe("Quays");
  expect(api.generateTitle).toHaveBeenCalledTimes(1);
});
