/*
 * Renders the invitation note in each supported language and checks that it names 200 credits and
 * contains no braces, which would betray an unfilled placeholder.
 */
import { act, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/i18n-provider";
import { i18n } from "@/i18n/runtime";
import { supportedLanguages } from "@/model/app-language";
import { ReferralNote } from "./login-intro";

test.each(supportedLanguages)("an invitation names its reward in %s", async (language) => {
  await i18n.changeLanguage(language);
  render(<ReferralNote />, { wrapper: I18nProvider });
  await act(async () => {});
  expect(screen.getByText(/200/)).toHaveTextContent(/^[^{}]+$/);
});
