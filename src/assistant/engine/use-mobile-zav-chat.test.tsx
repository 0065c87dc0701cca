import { QueryClientProvider } from "@tanstack/react-query";
import { renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import type { ZavChatOptions } from "./chat";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

let server: Awaited<ReturnType<typeof startServer>>;

// The client takes its server's address when it is loaded.
const load = () => ({
  ...(require("./use-mobile-zav-chat") as typeof import("./use-mobile-zav-chat")),
  ...(require("./model-preference") as typeof import("./model-preference")),
  ...(require("@/server/session/sign-in") as typeof import("@/server/session/sign-in")),
  ...(require("@/server/cache/query-client") as typeof import("@/server/cache/query-client")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  process.env.EXPO_PUBLIC_API_URL = server.baseURL;
  app = load();
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  await app.signInWithPassword("learner@example.com", "brimvex-learner");
});
afterAll(async () => {
  app.queryClient.clear();
  await server.close();
});

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={app.queryClient}>
    <app.ZavModelPreferenceProvider>{children}</app.ZavModelPreferenceProvider>
  </QueryClientProvider>
);
const open = (options: Partial<ZavChatOptions> = {}) =>
  renderHook(
    () => ({
      chat: app.useMobileZavChat({
        context: { type: "general" },
        mode: "standalone",
        cancelOnUnmount: false,
        ...options,
      }),
      preference: app.useZavModelPreference(),
    }),
    { wrapper },
  );

test("a question is answered, and the conversation is there again when it is opened anew", async () => {
  const { result, unmount } = open();
  // Until the credits are known, a question is not taken.
  const askable = { ready: true, modelId: "deepseek-flash", credits: { canGenerate: true } };
  await waitFor(() => expect(result.current?.chat).toMatchObject(askable));
  await result.current.preference.save("qwen3.8-flash");
  result.current.chat.selectModel("qwen3.8-flash");
  await waitFor(() => expect(result.current.chat.modelId).toBe("qwen3.8-flash"));
  await result.current.chat.send("What does harbour mean?");
  await waitFor(() => expect(result.current.chat).toMatchObject({ busy: false, failure: undefined }));
  const { sessionId } = result.current.chat;

  const again = open({ sessionId });
  await waitFor(() => {
    const { messages = [] } = again.result.current?.chat ?? {};
    expect(messages.map(({ role }) => role)).toEqual(["user", "assistant"]);
    expect(messages).toEqual(result.current.chat.messages);
  });
  expect(again.result.current.preference.modelId).toBe("qwen3.8-flash");
  unmount();
  again.unmount();
});
