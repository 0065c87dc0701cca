import { contentInterestLabels, contentTagEnglishLabels } from "@/model/content-tags";
import { accountBindingCopy, accountDeletionCopy } from "./account-copy";
import { accountCopyTranslations } from "./account-copy-translations";
import { learningProfileCopy } from "./learning-profile-copy";
import { shellCopy } from "./shell-copy";

const translated = (language: keyof typeof accountCopyTranslations) => ({
  translation: {
    ...accountCopyTranslations[language],
    learningProfile: learningProfileCopy[language],
    ...shellCopy[language],
  },
});

/** The texts that screens address by key. What a language lacks is read from en-US. */
export const resources = {
  "en-US": {
    translation: {
      accountDeletion: accountDeletionCopy["en-US"],
      accountBinding: accountBindingCopy["en-US"],
      contentTags: contentTagEnglishLabels,
      learningProfile: learningProfileCopy["en-US"],
      ...shellCopy["en-US"],
    },
  },
  "zh-CN": {
    translation: {
      accountDeletion: accountDeletionCopy["zh-CN"],
      accountBinding: accountBindingCopy["zh-CN"],
      contentTags: contentInterestLabels,
      learningProfile: learningProfileCopy["zh-CN"],
      ...shellCopy["zh-CN"],
    },
  },
  "ja-JP": translated("ja-JP"),
  "ko-KR": translated("ko-KR"),
  "de-DE": translated("de-DE"),
  "hi-IN": translated("hi-IN"),
};
