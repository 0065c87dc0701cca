import { settled, setUpConversation } from "./fake-conversation";

test("a question starts one run, its reply streams in, and the server's copy takes its place", async () => {
  const { show, send, state, texts, lines, finish, api, invalidated } = setUpConversation();
  await show();
  const asked = send("  What is a quay?  ");
  void send("Pressed twice");
  await settled();
  expect(api.startRun).toHaveBeenCalledTimes(1);
  lines[0]?.say("A place");
  await settled();
  expect(texts()).toEqual(["What is a quay?", "A place"]);
  expect(state()).toMatchObject({ streaming: true, sessionId: "chs_1" });

  finish("run_1", "A place for ships.");
  lines[0]?.end();
  await asked;
  await settled();
  expect(texts()).toEqual(["What is a quay?", "A place for ships."]);
  expect(state()).toMatchObject({ streaming: false, serverRunActive: false, failure: undefined });
  expect(invalidated).toEqual(["credits"]);
});
