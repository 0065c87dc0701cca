export type ThemePalette = {
  background: string;
  border: string;
  card: string;
  foreground: string;
  input: string;
  mutedForeground: string;
  primary: string;
  primaryForeground: string;
  secondary: string;
  secondaryForeground: string;
};

/** The tinted look of active or emphasised items. */
export type ThemeAccents = { accentBorder: string; accentSurface: string; accentSurfaceStrong: string };

// Views cache their styles by these records, so each scheme keeps one record for the life of the app.
export const lightColors: ThemePalette = {
  background: "#ffffff",
  border: "#e1e2e6",
  card: "#ffffff",
  foreground: "#191a23",
  input: "#e1e2e6",
  mutedForeground: "#747780",
  primary: "#ff722d",
  primaryForeground: "#ffffff",
  secondary: "#f5f4f7",
  secondaryForeground: "#191a23",
};

export const darkColors: ThemePalette = {
  background: "#191a23",
  border: "#34343d",
  card: "#23232c",
  foreground: "#fafafa",
  input: "#454550",
  mutedForeground: "#a5a5ae",
  primary: "#ff915c",
  primaryForeground: "#191a23",
  secondary: "#303039",
  secondaryForeground: "#fafafa",
};

export const adaptiveColors: ThemeAccents = {
  accentBorder: "#f0cbb4",
  accentSurface: "#fff3eb",
  accentSurfaceStrong: "#ffe6d5",
};

export const darkAdaptiveColors: ThemeAccents = {
  accentBorder: "#744f3d",
  accentSurface: "#382a25",
  accentSurfaceStrong: "#51362a",
};

/** Errors and actions that cannot be undone. The light red is unreadable on the dark ground. */
export const dangerColor = "#b42318";
export const darkDangerColor = "#ffb4aa";

/** The frame around pictures that move: black in both schemes, as in every player. */
export const stageColors = { background: "#000000", scrim: "#0000008c", foreground: "#ffffff" };

/** The second series of a chart, beside the primary colour; it reads on both grounds. */
export const secondSeriesColor = "#93b4ff";

/** The ground for reading that is easier on the eyes. In the dark it stays dark: the text on it is light there. */
export const warmPaperColor = "#fff8ee";
export const darkWarmPaperColor = "#2b231b";
