/*
 * Keeps the chosen theme and turns it into the scheme that is drawn. The stored preference is
 * combined with the device's scheme in the provider, which hands the result to the app through a
 * context and to the navigators through their own theme. The colour and style hooks read that
 * context, so a new choice redraws whatever uses them. Native views are told separately, through
 * the `apply` step of the stored value.
 */
import { ThemeProvider } from "expo-router";
import { createContext, type ReactNode, use, useEffect } from "react";
import { useColorScheme } from "react-native";
import { type NativeColorScheme, overrideColorScheme } from "@/platform/color-scheme";
import { storedValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { darkNavigationTheme, lightNavigationTheme } from "./navigation-themes";
import {
  adaptiveColors,
  dangerColor,
  darkAdaptiveColors,
  darkColors,
  darkDangerColor,
  darkWarmPaperColor,
  lightColors,
  warmPaperColor,
} from "./theme-colors";
import { stylesForClassName } from "./utility-styles";

/**
 * These are also the exact texts accepted from storage; the type and the check on reading both
 * follow from this list.
 */
const themePreferences = ["system", "light", "dark"] as const;
export type ThemePreference = (typeof themePreferences)[number];
type ColorScheme = "light" | "dark";

type ThemeValue = {
  preference: ThemePreference;
  setPreference: (preference: ThemePreference) => void;
  effectiveColorScheme: ColorScheme;
  /** True until the stored choice has been looked up. */
  isLoading: boolean;
};

/** Chinese copy, which the widget that shows it localizes. */
export const themePreferenceLabel = (preference: ThemePreference) =>
  preference === "dark" ? "深色" : preference === "light" ? "浅色" : "系统";

/**
 * Undefined marks the absence of a provider: `useAppTheme` throws on it, while `useThemeColors`
 * falls back to the device.
 */
export const ThemeContext = createContext<ThemeValue | undefined>(undefined);

/**
 * "unspecified" lifts an earlier override, so the views follow the device again.
 */
export function toNativeColorScheme(preference: ThemePreference): NativeColorScheme {
  return preference === "system" ? "unspecified" : preference;
}

export function setNativeColorScheme(preference: ThemePreference) {
  overrideColorScheme(toNativeColorScheme(preference));
}

export const storedThemePreference = storedValue({
  key: "brimvex.theme",
  name: "app theme",
  // Gives undefined for a text that is not in the list, instead of passing it on as a preference.
  parse: (text) => themePreferences.find((known) => known === text),
  apply: setNativeColorScheme,
});

export function AppThemeProvider({ children }: { children: ReactNode }) {
  const deviceScheme = useColorScheme();
  // The default covers the time before the read has ended, when `value` is undefined.
  const { value: preference = "system", isReading: isLoading } = useStore(storedThemePreference);
  const setPreference = storedThemePreference.set;
  // Whoever mounts it again reads what is stored by then.
  useEffect(() => storedThemePreference.forget, []);
  // Only "dark" gives dark; a device that reports no scheme counts as light. With a dark device,
  // "system" gives dark and "light" gives light.
  const effectiveColorScheme =
    (preference === "system" ? deviceScheme : preference) === "dark" ? "dark" : "light";
  return (
    <ThemeContext value={{ preference, setPreference, effectiveColorScheme, isLoading }}>
      <ThemeProvider value={effectiveColorScheme === "dark" ? darkNavigationTheme : lightNavigationTheme}>
        {children}
      </ThemeProvider>
    </ThemeContext>
  );
}

export function useAppTheme() {
  const theme = use(ThemeContext);
  if (!theme) throw new Error("useAppTheme must be used inside AppThemeProvider.");
  return theme;
}

/** The colours of the scheme that is drawn; outside the provider those of the device. */
export function useThemeColors() {
  const theme = use(ThemeContext);
  // Asked even inside the provider, because hooks must run in the same order on each render.
  const deviceScheme = useColorScheme();
  const dark = (theme ? theme.effectiveColorScheme : deviceScheme) === "dark";
  return {
    colors: dark ? darkColors : lightColors,
    accents: dark ? darkAdaptiveColors : adaptiveColors,
    danger: dark ? darkDangerColor : dangerColor,
    warmPaper: dark ? darkWarmPaperColor : warmPaperColor,
    dark,
  };
}

/**
 * Returns a plain function, so one hook call serves several class lists, even within conditions or
 * loops.
 */
export function useStylesForClassName() {
  const { dark } = useThemeColors();
  return (className?: string) => stylesForClassName(className, dark);
}
