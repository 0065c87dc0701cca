/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/server/cache/query-client";
import { signInWithPassword } from "@/server/session/sign-in";
import type { ZavChatOptions } from "./chat";
import { useZavModelPreference, ZavModelPreferenceProvider } from "./model-preference";
import { useMobileZavChat } from "./use-mobile-zav-chat";

// No navigator surrounds the hook here, so its screen has to count as focused throughout.
jest.mock("expo-router", () => ({ useIsFocused: () => true }));

beforeAll(async () => {
  // React then expects no `act()` around updates, which here come whenever the server answers,
  // outside the test's control.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  await signInWithPassword("learner@example.com", "brimvex-learner");
});

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <ZavModelPreferenceProvider>{children}</ZavModelPreferenceProvider>
  </QueryClientProvider>
);
/**
 * Each call mounts a tree of its own over the shared `queryClient`. Both hooks sit under one
 * provider, so the saved preference and the chat can be watched together.
 */
const open = (options: Partial<ZavChatOptions> = {}) =>
  renderHook(
    () => ({
      chat: useMobileZavChat({
        context: { type: "general" },
        mode: "standalone",
        cancelOnUnmount: false,
        ...options,
      }),
      preference: useZavModelPreference(),
    }),
    { wrapper },
  );

test("a question is answered, and the conversation is there again when it is opened anew", async () => {
  const { result, unmount } = open();
  // Until the credits are known, a question is not taken.
  const askable = { ready: true, modelId: "deepseek-flash", credits: { canGenerate: true } };
  await waitFor(() => expect(result.current?.chat).toMatchObject(askable));
  // Saving sets the preference that the second opening is checked for below, while `selectModel`
  // changes the model of this conversation; the question waits until that choice shows.
  await result.current.preference.save("qwen3.8-flash");
  result.current.chat.selectModel("qwen3.8-flash");
  await waitFor(() => expect(result.current.chat.modelId).toBe("qwen3.8-flash"));
  await result.current.chat.send("What does harbour mean?");
  await waitFor(() => expect(result.current.chat).toMatchObject({ busy: false, failure: undefined }));
  const { sessionId } = result.current.chat;

  // As a newer server might.
  Object.assign(localServer.world.conversations.runs.at(-1) ?? {}, { status: "archived" });
  // The first hook stays mounted, so that its messages are still there to compare with; the second
  // is given nothing of them but the session id.
  const again = open({ sessionId });
  await waitFor(() => {
    const { messages = [] } = again.result.current?.chat ?? {};
    expect(messages.map(({ role }) => role)).toEqual(["user", "assistant"]);
    expect(messages).toEqual(result.current.chat.messages);
    expect(again.result.current.chat).toMatchObject({ ready: true, busy: false });
  });
  expect(again.result.current.preference.modelId).toBe("qwen3.8-flash");
  unmount();
  again.unmount();
});
