import type { AppLanguage } from "@/model/app-language";
import zavDeDE from "./de-DE.json";
import zavEnUS from "./en-US.json";
import zavHiIN from "./hi-IN.json";
import zavJaJP from "./ja-JP.json";
import zavKoKR from "./ko-KR.json";
import zavZhCN from "./zh-CN.json";

export { zavDeDE, zavEnUS, zavHiIN, zavJaJP, zavKoKR, zavZhCN };

/** Without those that depend on a count, which have one row or several, as the language needs. */
type TextsLike<Tree> = {
  [Key in keyof Tree as Key extends `${string}_${"one" | "other"}` ? never : Key]: Tree[Key] extends string
    ? string
    : TextsLike<Tree[Key]>;
};

/** The assistant's texts: 0.6 MB, which only modules that load with the assistant may import. */
export const zavCopy = {
  "zh-CN": zavZhCN,
  "en-US": zavEnUS,
  "ja-JP": zavJaJP,
  "ko-KR": zavKoKR,
  "de-DE": zavDeDE,
  "hi-IN": zavHiIN,
} satisfies Record<AppLanguage, TextsLike<typeof zavEnUS>>;
