/*
 * Plays conversations against a fake server to check how materials get referenced: at once, again
 * after a lost answer, or together with the first question. Each test shows the conversation
 * first, since changes are refused until it has loaded, then compares the requests that reached
 * the API.
 */
import { settled, setUpConversation } from "./fake-conversation";

const episode = { type: "episode", id: "harbour" } as const;
/**
 * Four of them fill the limit alone, so together with the episode one is too many.
 */
const documents = ["a", "b", "c", "d"].map((id) => ({ type: "document", id }) as const);

test("the material that is open is referenced before the first question, as soon as somebody looks", async () => {
  const { show, send, retry, state, api, lines, texts, voiceContext } = setUpConversation({
    context: episode,
  });
  await show({ context: episode, active: false });
  expect(api.updateConversationReferences).not.toHaveBeenCalled();

  // Queued before the sheet opens, because showing the conversation is what triggers the save.
  api.updateConversationReferences.mockRejectedValueOnce(new Error("fetch failed"));
  await show();
  // A failed material is no longer pending, so later changes of the store do not save it again
  // unasked.
  expect(state()).toMatchObject({ referenceFailure: "fetch failed", referencesSaving: false });
  await send("Nobody hears this yet");
  expect(texts()).toEqual([]);

  await retry();
  // The save is started by a store change and awaited by nobody, so the test has to let it finish.
  await settled();
  const [lost, again] = api.updateConversationReferences.mock.calls.map(([change]) => change);
  expect(again).toMatchObject({ createContext: { type: "general" }, add: [episode] });
  // Under the same name, or the lost answer would leave a second conversation behind.
  expect(again).toEqual(lost);
  expect(state()).toMatchObject({ sessionId: again?.sessionId, referenceFailure: undefined });

  expect(voiceContext()).toMatchObject({ sessionId: again?.sessionId });
  expect(voiceContext().position).toEqual({ sourceRef: "reference:episode:harbour" });

  // The owner takes up the id, and the question that is being asked goes on.
  void send("Where is this?");
  await show({ context: episode, sessionId: again?.sessionId });
  // The question above is not awaited, as its reply only comes with this line.
  lines[0]?.say("At the quay.");
  await settled();
  expect(texts()).toEqual(["Where is this?", "At the quay."]);
});

test("a question joins the conversation whose beginning was never answered", async () => {
  const { show, send, updateReferences, state, api } = setUpConversation();
  await show();
  api.updateConversationReferences.mockRejectedValueOnce(new Error("fetch failed"));
  // The caller gets the error, while the references keep what was to be added for the next
  // question.
  await expect(updateReferences([episode], [])).rejects.toThrow("fetch failed");
  void send("Where is this?");
  await settled();
  const [lost, again] = api.updateConversationReferences.mock.calls.map(([change]) => change);
  // Equal as a whole: the same new id, context and additions, so the server can recognise the
  // repeat.
  expect(again).toEqual(lost);
  expect(api.startRun).toHaveBeenCalledWith(expect.objectContaining({ sessionId: lost?.sessionId }));
  expect(state()).toMatchObject({ sessionId: lost?.sessionId });
});

test("references of a conversation that has not begun go along with its first question", async () => {
  const options = { context: episode, deferDraftReferences: true };
  const { show, send, updateReferences, state, api } = setUpConversation(options);
  await show();
  // The open episode is in the draft already, which makes four with these three.
  await updateReferences(documents.slice(0, 3), []);
  // A fifth is refused before the draft changes, so the four stay.
  await expect(updateReferences(documents.slice(3), [])).rejects.toThrow("at most four");
  // Without "a" there is room for "d"; the episode, added twice, keeps its first place.
  await updateReferences([documents[3] ?? episode, episode], [documents[0] ?? episode]);
  const expected = [episode, ...documents.slice(1)];
  expect(state().draftReferences).toEqual(expected);

  void send("Compare them");
  await settled();
  expect(api.startRun).toHaveBeenCalledWith(expect.objectContaining({ initialReferences: expected }));
  expect(api.updateConversationReferences).not.toHaveBeenCalled();
  // The reply is still awaited, and a busy conversation takes no changes.
  await expect(updateReferences([], [episode])).rejects.toThrow("not ready");
});
