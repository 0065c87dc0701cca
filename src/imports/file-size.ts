import { numberText } from "@/i18n/format";

/** As copy: an unknown size has words of its own. */
export function formatFileSize(bytes: number | undefined, language = "zh-CN") {
  if (!bytes) return "大小未知";
  const megabytes = bytes / 1024 / 1024;
  return megabytes >= 1
    ? `${numberText(megabytes, language, 1)} MB`
    : `${Math.max(1, Math.round(bytes / 1024))} KB`;
}
