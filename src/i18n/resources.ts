/*
 * Gathers the account, learning profile and shell texts of each supported language into one tree,
 * built once when the module loads.
 */
import { type AppLanguage, supportedLanguages } from "@/model/app-language";
import { contentInterestLabels, contentTagEnglishLabels } from "@/model/content-tags";
import { accountBindingCopy, accountDeletionCopy } from "./account-copy";
import { type AccountCopy, accountCopyTranslations } from "./account-copy-translations";
import { learningProfileCopy } from "./learning-profile-copy";
import { shellCopy } from "./shell-copy";

/**
 * English and Chinese come from their own sources and, standing after the spread, win over entries
 * of the same language in it. The Record type demands an entry for every app language.
 */
const accountCopy: Record<AppLanguage, AccountCopy> = {
  ...accountCopyTranslations,
  "en-US": {
    accountDeletion: accountDeletionCopy["en-US"],
    accountBinding: accountBindingCopy["en-US"],
    contentTags: contentTagEnglishLabels,
  },
  "zh-CN": {
    accountDeletion: accountDeletionCopy["zh-CN"],
    accountBinding: accountBindingCopy["zh-CN"],
    contentTags: contentInterestLabels,
  },
};

/**
 * Later spreads win, so a shell group would replace an account group of the same name.
 */
const textsIn = (language: AppLanguage) => ({
  translation: {
    ...accountCopy[language],
    learningProfile: learningProfileCopy[language],
    ...shellCopy[language],
  },
});

/** The texts that screens address by key. What a language lacks is read from en-US. */
export const resources = Object.fromEntries(
  supportedLanguages.map((language) => [language, textsIn(language)]),
) as Record<AppLanguage, ReturnType<typeof textsIn>>;
