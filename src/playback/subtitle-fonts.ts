/*
 * Loads the font file behind the chosen subtitle face and tells the screen whether it can be used
 * yet. The choice is mapped to a family, an effect loads that family if needed, and the result is
 * kept together with the family and attempt it belongs to. Until the face is there, the hook
 * returns no family, so text falls back to the system's font.
 */
import { useEffect, useState } from "react";
import { isFontLoaded, loadFont } from "@/platform/font-files";
import type { TranscriptFormat } from "@/preferences/text-display-settings";

export type SubtitleFont = TranscriptFormat["font"];

/** The faces that ship with the app; the system's own needs none. */
const files = {
  SubtitleLato: require("../../assets/fonts/Lato-Regular.ttf"),
  SubtitleSerif: require("../../assets/fonts/PTSerif-Regular.ttf"),
  SubtitleSong: require("../../assets/fonts/SubtitleSong-Regular.ttf"),
  SubtitleKai: require("../../assets/fonts/SubtitleKai-Regular.ttf"),
};

export const subtitleFontFamilies: Readonly<Record<SubtitleFont, keyof typeof files | undefined>> = {
  sans: undefined,
  "humanist-sans": "SubtitleLato",
  serif: "SubtitleSerif",
  song: "SubtitleSong",
  kai: "SubtitleKai",
};

export const subtitleFonts: readonly { value: SubtitleFont; label: string }[] = [
  { value: "sans", label: "默认字体" },
  { value: "humanist-sans", label: "人文无衬线" },
  { value: "serif", label: "衬线字体" },
  { value: "song", label: "宋体" },
  { value: "kai", label: "楷体" },
];

/**
 * The outcome of one load, tagged so that it can be told apart from those of other faces and
 * earlier attempts.
 */
type FontLoad = { family: string; attempt: number; loaded: boolean };

/** Loads the chosen face, which is done for the first time only when somebody chooses it. */
export function useSubtitleFonts(choice: SubtitleFont) {
  const family = subtitleFontFamilies[choice];
  const [attempt, setAttempt] = useState(0);
  const [last, setLast] = useState<FontLoad>();

  useEffect(() => {
    if (!family || isFontLoaded(family)) return;
    // Cleared when the choice or attempt changes or the component unmounts, so a late answer
    // cannot overwrite a newer one.
    let wanted = true;
    const finish = (loaded: boolean) => wanted && setLast({ family, attempt, loaded });
    loadFont(family, files[family]).then(
      () => finish(true),
      () => finish(false),
    );
    return () => {
      wanted = false;
    };
  }, [family, attempt]);

  // Undefined until this very family and attempt have an outcome.
  const current = last && last.family === family && last.attempt === attempt ? last.loaded : undefined;
  const loaded = family === undefined || current || isFontLoaded(family);
  return {
    /** None while the system's font is to be used. */
    family: loaded ? family : undefined,
    loaded,
    error: current === false,
    // A new attempt runs the effect again and also clears the error at once, as the last outcome
    // no longer matches.
    retry: () => setAttempt(attempt + 1),
  };
}
