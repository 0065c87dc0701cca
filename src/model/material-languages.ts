/** What material may be in, by the names that its records use. */
export const materialLanguages = [
  { value: "english", label: "英语" },
  { value: "chinese", label: "中文" },
  { value: "japanese", label: "日语" },
  { value: "korean", label: "韩语" },
  { value: "french", label: "法语" },
] as const;
