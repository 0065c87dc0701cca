/*
 * Joins the English and Chinese guides with those of the other copy table into one look-up by app
 * language.
 */
import type { AppLanguage } from "@/model/app-language";
import { learningGuideCopy } from "../learning-guide-copy";
import { chinese } from "./chinese";
import { english } from "./english";
import type { ReviewGuide } from "./review-guide";

/**
 * Left without an annotation so that its type names exactly these two languages; a look-up for
 * another one fails to compile here.
 */
export const reviewGuideCopy = { "en-US": english, "zh-CN": chinese };

/**
 * The later spread wins, so a guide under the same language code in learningGuideCopy.review would
 * replace the one above. The annotation makes the compiler check that the two sources together
 * cover each AppLanguage and that each guide has the full shape.
 */
export const reviewGuides: Record<AppLanguage, ReviewGuide> = {
  ...reviewGuideCopy,
  ...learningGuideCopy.review,
};
