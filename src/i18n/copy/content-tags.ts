import {
  type ContentTag,
  contentInterestLabels,
  contentTagEnglishLabels,
  contentTags,
} from "@/model/content-tags";
import { accountCopyTranslations as translations } from "../account-copy-translations";
import type { CopyTable } from "../copy-table";

/** On a chip beside items the tag names what the items are. */
const plurals: Partial<Record<ContentTag, string>> = { podcast: "Podcasts", startup: "Startups" };

/** Tag chips are drawn from the Chinese labels; the keyed texts of the questionnaire hold the same words. */
export const contentTagCopy: CopyTable = Object.fromEntries(
  contentTags.map((tag) => [
    contentInterestLabels[tag],
    {
      en: plurals[tag] ?? contentTagEnglishLabels[tag],
      ja: translations["ja-JP"].contentTags[tag],
      ko: translations["ko-KR"].contentTags[tag],
      de: translations["de-DE"].contentTags[tag],
      hi: translations["hi-IN"].contentTags[tag],
    },
  ]),
);
