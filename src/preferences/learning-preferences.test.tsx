import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import type { LearningPreferences } from "./learning-preferences-context";

let server: Awaited<ReturnType<typeof startServer>>;

// The client reads its server's address when it is loaded, so it is loaded once the server stands.
const load = () => ({
  ...(require("@/server/session/session") as typeof import("@/server/session/session")),
  ...(require("@/server/session/sign-in") as typeof import("@/server/session/sign-in")),
  ...(require("@/server/cache/query-client") as typeof import("@/server/cache/query-client")),
  ...(require("./learning-preferences-provider") as typeof import("./learning-preferences-provider")),
  ...(require("./learning-preferences-context") as typeof import("./learning-preferences-context")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  process.env.EXPO_PUBLIC_API_URL = server.baseURL;
  app = load();
});
afterEach(() => act(() => app.clearSession()));
afterAll(() => server.close());

async function signIn(email: string) {
  await act(async () => {
    await app.sendEmailOtp(email, "en-US");
    await app.verifyEmailOtp(email, server.codes.get(email) ?? "");
  });
}

const Cache = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={app.queryClient}>{children}</QueryClientProvider>
);

function renderPreferences() {
  const wrapper = ({ children }: PropsWithChildren) => (
    <Cache>
      <app.LearningPreferencesProvider>{children}</app.LearningPreferencesProvider>
    </Cache>
  );
  const { result } = renderHook(app.useLearningPreferences, { wrapper });
  return {
    shown: () => result.current,
    settled: () => waitFor(() => expect(result.current.isSaving).toBe(false)),
  };
}

const language = ({ nativeSubtitleLanguage }: LearningPreferences) => nativeSubtitleLanguage;

test("a choice shows at once, a second one meanwhile is dropped, a refused one is taken back", async () => {
  await signIn("learner@example.com");
  const { shown, settled } = renderPreferences();
  expect(language(shown())).toBe("zh-Hans");
  await waitFor(() => expect(shown().isLoading).toBe(false));

  server.control.trouble({ at: "clientSettings.patch", kind: "hold" });
  act(() => shown().setNativeSubtitleLanguage("ja"));
  await waitFor(() => expect(language(shown())).toBe("ja"));
  act(() => shown().setNativeSubtitleLanguage("de"));
  expect(() => shown().setNativeSubtitleLanguage("fr")).toThrow("Unsupported subtitle language");
  server.control.release({});
  await settled();
  expect(language(shown())).toBe("ja");
  expect(server.world.clientSettings.usr_learner).toMatchObject({
    revision: 2,
    settings: { nativeSubtitleLanguage: "ja" },
  });

  server.control.trouble({ at: "clientSettings.patch", kind: "fail" });
  act(() => shown().setDictionaryTagVisibility("toefl", true));
  await waitFor(() => expect(shown().saveError).toBe(true));
  expect(shown().dictionaryTagVisibility?.toefl).toBeUndefined();
});
