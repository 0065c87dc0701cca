/*
 * Builds the style sheets of the sign-in screens, one for the light and one for the dark theme,
 * from a single function of the colours. Both are created when the module loads, and a hook picks
 * one by the current theme. Components therefore share the same style objects, and several sizes
 * are derived from common constants so that rows, buttons and corners line up.
 */
import { StyleSheet } from "react-native";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { useThemeColors } from "@/ui/theme";
import {
  adaptiveColors,
  darkAdaptiveColors,
  darkColors,
  lightColors,
  type ThemeAccents,
  type ThemePalette,
} from "@/ui/theme-colors";
import { languageMenuWidth } from "../login-menu-placement";

/**
 * Minimum height of an input row and of the submit button. The input inside is 2 lower, 52,
 * because the row's border takes 1 above and 1 below. A thicker border needs a larger deduction,
 * or the rows outgrow the button.
 */
const fieldHeight = 54;
/**
 * Outer corner radius of rows and larger buttons. Inner corners subtract what lies between: the
 * input uses 14 - 1 = 13 within its border, and a signup method uses 10 within a tray padded by 4.
 * Those 10 and 4 are written out, so they do not follow a change here.
 */
const fieldRadius = 14;
/**
 * Space between the children of the form. An empty status line without height would still have a
 * gap on both sides, 24 in all; its margin of -12 brings that back to 12.
 */
const formGap = 12;

/**
 * Takes the colours as arguments, so both themes share one set of measures. The menu has a fixed
 * width but no coordinates here; those are added by `languageMenuPlacement`, and its width
 * constant is imported from the same module.
 */
export function createScreenStyles(colors: ThemePalette, accents: ThemeAccents) {
  // Some entries depend on each other. `column` grows to fill the scroll view, so the footer's
  // automatic top margin can push it to the bottom on tall screens. `mark` lies over the input at
  // 16 from the left and lets touches through, so the input pads its text past it: an icon 19 wide
  // ends at 35 and text starts at 46, while a prefix has up to 60. A wider icon or longer prefix
  // needs more padding.
  return StyleSheet.create({
    screen: { flex: 1, backgroundColor: colors.background },
    fill: { flex: 1 },
    glow: { position: "absolute", top: 0, left: 0, right: 0, height: 280 },
    column: {
      flexGrow: 1,
      alignSelf: "center",
      width: "100%",
      maxWidth: adaptiveLayout.formWidth,
      paddingHorizontal: spacing.gutter,
      paddingTop: 14,
      paddingBottom: 10,
    },

    brand: { flexDirection: "row", alignItems: "center", gap: 10, marginBottom: 50 },
    brandMark: { width: 42, height: 42, borderRadius: 11 },
    brandName: { fontSize: 21, lineHeight: 28, fontWeight: "800" },
    language: {
      gap: 4,
      marginLeft: "auto",
      paddingLeft: 14,
      paddingRight: 10,
      borderRadius: 999,
      backgroundColor: colors.card,
    },
    languageText: { fontSize: 13, lineHeight: 18, fontWeight: "600" },
    menu: {
      position: "absolute",
      width: languageMenuWidth,
      padding: 6,
      borderRadius: 14,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
      boxShadow: "0 12px 32px rgba(15, 23, 42, 0.16)",
    },

    main: { gap: 20, paddingBottom: 24 },
    intro: { gap: 6 },
    title: { fontSize: 28, lineHeight: 36, fontWeight: "800" },
    subtitle: { color: colors.mutedForeground, fontSize: 15, lineHeight: 22 },
    referral: {
      flexDirection: "row",
      gap: 10,
      padding: 14,
      borderRadius: fieldRadius,
      borderWidth: 1,
      borderColor: accents.accentBorder,
      backgroundColor: accents.accentSurface,
    },
    referralText: { flex: 1, fontSize: 13, lineHeight: 20 },

    methods: {
      flexDirection: "row",
      gap: 4,
      padding: 4,
      borderRadius: fieldRadius,
      backgroundColor: colors.secondary,
    },
    method: {
      flex: 1,
      flexDirection: "row",
      alignItems: "center",
      justifyContent: "center",
      gap: 7,
      minHeight: 42,
      paddingHorizontal: 8,
      borderRadius: 10,
    },
    methodChosen: { backgroundColor: colors.card, boxShadow: "0 1px 4px rgba(15, 23, 42, 0.12)" },
    methodText: {
      flexShrink: 1,
      color: colors.mutedForeground,
      fontSize: 14,
      lineHeight: 20,
      fontWeight: "600",
    },
    methodTextChosen: { color: colors.foreground },

    form: { gap: formGap },
    nameLabel: { fontSize: 14, lineHeight: 20, fontWeight: "600", marginBottom: -4 },
    field: {
      flexDirection: "row",
      alignItems: "center",
      minHeight: fieldHeight,
      borderRadius: fieldRadius,
      borderWidth: 1,
      borderColor: colors.input,
      backgroundColor: colors.card,
    },
    fieldFocused: { borderColor: colors.primary },
    mark: { position: "absolute", left: 16, pointerEvents: "none" },
    prefix: { color: colors.mutedForeground, fontSize: 16, lineHeight: 24, fontWeight: "600" },
    input: {
      flex: 1,
      minWidth: 0,
      minHeight: fieldHeight - 2,
      paddingStart: 16,
      borderWidth: 0,
      borderRadius: fieldRadius - 1,
      backgroundColor: "transparent",
      // The border of the whole row shows the focus.
      outlineStyle: "solid",
      outlineWidth: 0,
    },
    inputBesideIcon: { paddingStart: 46 },
    inputBesidePrefix: { paddingStart: 60 },
    send: {
      flexShrink: 1,
      maxWidth: "52%",
      marginRight: 4,
      paddingHorizontal: 12,
      borderRadius: 9,
      backgroundColor: accents.accentSurface,
    },
    sendText: { fontSize: 13, lineHeight: 17, fontWeight: "700", textAlign: "center" },
    // Takes back the gap that stands around it.
    statusEmpty: { marginTop: -formGap },
    status: { color: colors.mutedForeground, fontSize: 13, lineHeight: 19 },

    submit: {
      gap: 8,
      minHeight: fieldHeight,
      paddingHorizontal: 16,
      paddingVertical: 8,
      borderRadius: fieldRadius,
      backgroundColor: colors.foreground,
    },
    submitText: { flexShrink: 1, color: colors.background, fontSize: 16, lineHeight: 22, fontWeight: "700" },

    others: { gap: 12 },
    divider: { flexDirection: "row", alignItems: "center", gap: 12 },
    hairline: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: colors.input },
    dividerText: { flexShrink: 1, color: colors.mutedForeground, fontSize: 13, lineHeight: 18 },
    otherRow: { flexDirection: "row", gap: 12 },
    other: { gap: 8, minHeight: 48, borderRadius: fieldRadius, backgroundColor: colors.card },
    otherHalf: { flex: 1, paddingHorizontal: 8 },
    otherText: { flexShrink: 1, textAlign: "center" },

    footer: {
      flexDirection: "row",
      flexWrap: "wrap",
      alignItems: "center",
      justifyContent: "center",
      columnGap: 6,
      marginTop: "auto",
    },
    question: { color: colors.mutedForeground, fontSize: 14, lineHeight: 20 },
    footerLink: { gap: 4, paddingHorizontal: 4 },
    footerLinkText: { fontSize: 14, lineHeight: 20, fontWeight: "700" },

    notice: {
      flex: 1,
      alignSelf: "center",
      justifyContent: "center",
      gap: 24,
      width: "100%",
      maxWidth: adaptiveLayout.formWidth,
      paddingHorizontal: spacing.gutter,
    },
    noticeText: { textAlign: "center" },
  });
}

/**
 * Built once at module load rather than on each render, so the style references stay stable
 * between renders.
 */
const lightStyles = createScreenStyles(lightColors, adaptiveColors);
/**
 * Palette and accents must come from the same theme, as the styles mix the two.
 */
const darkStyles = createScreenStyles(darkColors, darkAdaptiveColors);

/**
 * A hook, since it reads the current theme: call it at the top level of a component. It builds
 * nothing and returns one of the two finished sheets.
 */
export const useScreenStyles = () => (useThemeColors().dark ? darkStyles : lightStyles);
