/*
 * Runs the provider with the real i18n runtime and key-value store, and replaces only the device's
 * list of languages. A small component shows translated text by three routes, so that a change of
 * language which misses one of them is noticed. The tests cover the language chosen at first, the
 * return of a stored choice, and a new choice being drawn and stored.
 */
import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { getLocales } from "expo-localization";
import { useTranslation } from "react-i18next";
import { type AppLanguage, languageLabel, supportedLanguages } from "@/model/app-language";
import { keyValueStore } from "@/platform/key-value-store";
import { AppLanguageOptions } from "@/ui/app-language-options";
import { Text } from "@/ui/text";
import { I18nProvider, useI18n } from "./i18n-provider";
import { getInitialLanguage, i18n } from "./runtime";
import { useZavCopy } from "./use-zav-copy";

jest.mock("expo-localization", () => ({ getLocales: jest.fn(() => [{ languageTag: "de-AT" }]) }));

/**
 * The first text is translated by the Text widget itself. The second is put together from the copy
 * accessor and a translation key, so the widget is told to leave it alone.
 */
function Probe() {
  const { isLoading, language, setLanguage } = useI18n();
  const { t } = useTranslation();
  const copy = useZavCopy();
  return (
    <>
      <Text>保存</Text>
      <Text localize={false}>{`${copy("取消")} ${t("tabs.home")} ${isLoading ? "loading" : "ready"}`}</Text>
      <AppLanguageOptions language={language} onChange={setLanguage} />
    </>
  );
}

const open = () =>
  render(
    <I18nProvider>
      <Probe />
    </I18nProvider>,
  );
const pick = (language: AppLanguage) =>
  fireEvent.press(screen.getByRole("radio", { name: languageLabel(language) }));

beforeEach(async () => {
  // The i18n instance outlives a test, so each one starts again from German.
  await i18n.changeLanguage("de-DE");
  await keyValueStore.setItem("brimvex.language", "");
});

test("the first language of the device is the initial one", () => {
  const initial = (...tags: string[]) => {
    // Answers one call only; later calls get the mocked Austrian German again.
    jest.mocked(getLocales).mockReturnValueOnce(tags.map((languageTag) => ({ languageTag })) as never);
    return getInitialLanguage();
  };
  // Traditional Chinese also leads to the one Chinese on offer.
  expect(initial("zh-Hant-TW", "en-US")).toBe("zh-CN");
  // Only the first tag counts: French is not supported, and the Japanese after it is not tried.
  expect(initial("fr-FR", "ja-JP")).toBe("en-US");
  expect(initial()).toBe("en-US");
});

test("the stored language is restored, and a choice redraws every text at once", async () => {
  await keyValueStore.setItem("brimvex.language", "ja-JP");
  open();
  // Until the stored choice has been read, the texts stand in the German that was set before the
  // test.
  expect(screen.getByText("Abbrechen Empfehlungen loading")).toBeOnTheScreen();
  await screen.findByText("キャンセル おすすめ ready");

  pick("ko-KR");
  // Looked up without waiting, so the new language must be on screen right after the press.
  expect(screen.getByText("저장")).toBeOnTheScreen();
  expect(screen.getByText("취소 추천 ready")).toBeOnTheScreen();
  for (const language of supportedLanguages)
    expect(screen.getByRole("radio", { name: languageLabel(language) })).toBeOnTheScreen();
  // Storing finishes later than drawing, hence the wait.
  await waitFor(async () => expect(await keyValueStore.getItem("brimvex.language")).toBe("ko-KR"));
});
