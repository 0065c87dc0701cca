import { useEffect, useState } from "react";
import { isFontLoaded, loadFont } from "@/platform/font-files";
import type { TranscriptFormat } from "@/preferences/text-display-settings";

export type SubtitleFont = TranscriptFormat["font"];

type FontFace = { family: string; file: number };

/** The faces that ship with the app; the system's own needs none. */
const faces: Readonly<Partial<Record<SubtitleFont, FontFace>>> = {
  "humanist-sans": { family: "SubtitleLato", file: require("../../assets/fonts/Lato-Regular.ttf") },
  serif: { family: "SubtitleSerif", file: require("../../assets/fonts/PTSerif-Regular.ttf") },
  song: { family: "SubtitleSong", file: require("../../assets/fonts/SubtitleSong-Regular.ttf") },
  kai: { family: "SubtitleKai", file: require("../../assets/fonts/SubtitleKai-Regular.ttf") },
};

export const subtitleFonts: readonly { value: SubtitleFont; label: string }[] = [
  { value: "sans", label: "默认字体" },
  { value: "humanist-sans", label: "人文无衬线" },
  { value: "serif", label: "衬线字体" },
  { value: "song", label: "宋体" },
  { value: "kai", label: "楷体" },
];

type FontLoad = { family: string; attempt: number; loaded: boolean };

/** Loads the chosen face, which is done for the first time only when somebody chooses it. */
export function useSubtitleFonts(choice: SubtitleFont) {
  const face = faces[choice];
  const [attempt, setAttempt] = useState(0);
  const [last, setLast] = useState<FontLoad>();

  useEffect(() => {
    if (!face || isFontLoaded(face.family)) return;
    const { family, file } = face;
    let wanted = true;
    const finish = (loaded: boolean) => wanted && setLast({ family, attempt, loaded });
    loadFont(family, file).then(
      () => finish(true),
      () => finish(false),
    );
    return () => {
      wanted = false;
    };
  }, [face, attempt]);

  const family = face?.family;
  const current = last && last.family === family && last.attempt === attempt ? last.loaded : undefined;
  const loaded = family === undefined || current || isFontLoaded(family);
  return {
    /** None while the system's font is to be used. */
    family: loaded ? family : undefined,
    loaded,
    error: current === false,
    retry: () => setAttempt(attempt + 1),
  };
}
