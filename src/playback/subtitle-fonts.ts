import type { TranscriptFormat } from "@/preferences/text-display-settings";

export type SubtitleFont = TranscriptFormat["font"];

/** The faces that ship with the app. A choice without one, made on another device, is drawn in the system's font. */
export const subtitleFontFamilies: Readonly<Partial<Record<SubtitleFont, string>>> = {};

/** What the learner can choose here. */
export const subtitleFonts: readonly { value: SubtitleFont; label: string }[] = [
  { value: "sans", label: "默认字体" },
];

/** Whether the chosen face can be drawn with. The system's own always can. */
export function useSubtitleFonts(choice: SubtitleFont) {
  return { loaded: subtitleFontFamilies[choice] === undefined, error: false, retry() {} };
}
