/*
 * Fits the app's colours to the router's light and dark themes. Each `colors` replaces the
 * default's whole object, so an entry left out would be missing instead of falling back.
 */
import { DarkTheme, DefaultTheme, type Theme } from "expo-router";
import { darkColors, lightColors } from "./theme-colors";

export const lightNavigationTheme: Theme = {
  ...DefaultTheme,
  colors: {
    background: lightColors.background,
    border: lightColors.border,
    card: lightColors.card,
    notification: lightColors.primary,
    primary: lightColors.primary,
    text: lightColors.foreground,
  },
};

export const darkNavigationTheme: Theme = {
  ...DarkTheme,
  colors: {
    background: darkColors.background,
    border: "#27272a",
    card: "#161619",
    notification: darkColors.primary,
    primary: darkColors.primary,
    text: darkColors.foreground,
  },
};
