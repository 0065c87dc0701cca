import type { AppLanguage } from "@/model/app-language";
import { chinese } from "./chinese";
import { english } from "./english";
import { german } from "./german";
import { hindi } from "./hindi";
import { japanese } from "./japanese";
import { korean } from "./korean";
import type { ReviewGuide } from "./review-guide";

export const reviewGuideCopy: Record<AppLanguage, ReviewGuide> = {
  "en-US": english,
  "zh-CN": chinese,
  "ja-JP": japanese,
  "ko-KR": korean,
  "de-DE": german,
  "hi-IN": hindi,
};
