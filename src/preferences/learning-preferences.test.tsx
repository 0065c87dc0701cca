/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/server/cache/query-client";
import { clearSession } from "@/server/session/session";
import { signInWithPassword } from "@/server/session/sign-in";
import { type LearningPreferences, useLearningPreferences } from "./learning-preferences-context";
import { LearningPreferencesProvider } from "./learning-preferences-provider";

// The session is module state that outlives a test, so it is cleared after each one. The act
// wrapper covers the updates this causes in hooks that are still mounted.
afterEach(() => act(() => clearSession()));

const signIn = (email: string) => act(() => signInWithPassword(email, "brimvex-learner"));

const Cache = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

function renderPreferences() {
  const wrapper = ({ children }: PropsWithChildren) => (
    <Cache>
      <LearningPreferencesProvider>{children}</LearningPreferencesProvider>
    </Cache>
  );
  const { result } = renderHook(useLearningPreferences, { wrapper });
  return {
    // Reads result.current at the time of the call. A value taken once would stay at the render it
    // came from and miss later changes.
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

  // Keeps the save unanswered until release below, so that the next lines run while it is under
  // way.
  localServer.control.trouble({ at: "clientSettings.patch", kind: "hold" });
  act(() => shown().setNativeSubtitleLanguage("ja"));
  await waitFor(() => expect(language(shown())).toBe("ja"));
  act(() => shown().setNativeSubtitleLanguage("de"));
  // Throws although a save is still under way: the language is checked before a choice is dropped,
  // or this call would pass in silence like the one for "de".
  expect(() => shown().setNativeSubtitleLanguage("fr")).toThrow("Unsupported subtitle language");
  localServer.control.release({});
  await settled();
  expect(language(shown())).toBe("ja");
  // Looks at the server's side too: "ja" was stored, and the dropped "de" did not follow once the
  // first save was through.
  expect(localServer.world.clientSettings.usr_learner).toMatchObject({
    revision: 2,
    settings: { nativeSubtitleLanguage: "ja" },
  });

  // The visibility is set to true and the save fails, so the tag must return to undefined, the
  // state it had before, and not to false.
  localServer.control.trouble({ at: "clientSettings.patch", kind: "fail" });
  act(() => shown().setDictionaryTagVisibility("toefl", true));
  await waitFor(() => expect(shown().saveError).toBe(true));
  expect(shown().dictionaryTagVisibility?.toefl).toBeUndefined();
});
