/*
 * Writes eight settings as raw text under their storage keys, then mounts the hooks that read them
 * and expects every value back. This pins down the key names and the text formats: a change to
 * either that can no longer read the old text fails here.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { AccountModelPreference, useZavModelPreference } from "@/assistant/engine/model-preference";
import { useZavVoicePreferences } from "@/assistant/settings/use-zav-voice-preferences";
import { useMobileDictionaryLanguage } from "@/dictionary/use-dictionary-settings";
import { I18nProvider, useI18n } from "@/i18n/i18n-provider";
import { useNoteDraft } from "@/notebook/detail/note-draft";
import { keyValueStore } from "@/platform/key-value-store";
import { useStore } from "@/platform/use-store";
import { useKeptClientSettings } from "@/preferences/kept-client-settings";
import { storedDraft } from "@/preferences/onboarding/stored-draft";
import { AppThemeProvider, useAppTheme } from "@/ui/theme";

// The same id ends the five keys in `texts` that belong to an account.
jest.mock("@/server/session/use-user-id", () => ({ useUserId: () => "ann" }));

/**
 * Keys and texts are spelled out instead of being taken from the app's constants. A key renamed in
 * the code would otherwise be renamed here as well, and the lost setting would go unnoticed.
 */
const texts = {
  "brimvex.theme": "dark",
  "brimvex.language": "ja-JP",
  "brimvex.dictionary.displayLanguage": "ko",
  "brimvex.zav.model.ann": "qwen3.8-flash",
  "brimvex.zav.voice.ann": '{"speech":"longyingtao_v3","call":"longanlufeng"}',
  "brimvex:session:client-settings.v1:ann": '{"targetLanguage":"ja"}',
  "brimvex.note-draft:vocabulary:n1:ann": '{"text":"a quay","base":"a key"}',
  "brimvex:onboarding:v1:ann": '{"primaryLearningGoal":"exam"}',
};

/**
 * The model preference gets its account from this provider, while the voices and the onboarding
 * draft get theirs as an argument in the test.
 */
const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={new QueryClient()}>
    <I18nProvider>
      <AppThemeProvider>
        <AccountModelPreference userId="ann">{children}</AccountModelPreference>
      </AppThemeProvider>
    </I18nProvider>
  </QueryClientProvider>
);

test("what phones keep from earlier editions of the app is read", async () => {
  // All texts are in the store before any hook mounts, so no hook can look for its text too early.
  for (const [key, text] of Object.entries(texts)) await keyValueStore.setItem(key, text);
  const { result } = renderHook(
    () => ({
      theme: useAppTheme().preference,
      language: useI18n().language,
      dictionary: useMobileDictionaryLanguage().language,
      model: useZavModelPreference().modelId,
      voices: useZavVoicePreferences("ann").voices,
      target: useKeptClientSettings().kept?.targetLanguage,
      note: useNoteDraft({ itemType: "vocabulary", id: "n1" }).draft,
      onboarding: useStore(storedDraft("ann")).value,
    }),
    { wrapper },
  );
  // Stored values may arrive after the first render, so the comparison is repeated until all eight
  // agree in the same render. `toMatchObject` allows the parsed objects further fields beside
  // those listed.
  await waitFor(() =>
    expect(result.current).toMatchObject({
      theme: "dark",
      language: "ja-JP",
      dictionary: "ko",
      model: "qwen3.8-flash",
      voices: { speech: "longyingtao_v3", call: "longanlufeng" },
      target: "ja",
      note: { text: "a quay", base: "a key" },
      onboarding: { primaryLearningGoal: "exam" },
    }),
  );
});
