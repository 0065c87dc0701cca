import { StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { darkColors, lightColors, type ThemePalette } from "./theme-colors";

/** Loose enough for text and views alike: one class list may style either. */
export type UtilityStyle = ViewStyle & TextStyle;

function createUtilityStyles(colors: ThemePalette) {
  const styles: Record<string, UtilityStyle> = {
    "bg-background": { backgroundColor: colors.background },
    "bg-border": { backgroundColor: colors.border },
    "bg-card": { backgroundColor: colors.card },
    "bg-primary": { backgroundColor: colors.primary },
    "bg-secondary": { backgroundColor: colors.secondary },
    "bg-transparent": { backgroundColor: "transparent" },
    border: { borderWidth: 1 },
    "border-border": { borderColor: colors.border },
    "border-input": { borderColor: colors.input },
    "border-transparent": { borderColor: "transparent" },
    "flex-1": { flex: 1 },
    "flex-row": { flexDirection: "row" },
    "font-bold": { fontWeight: "700" },
    "font-medium": { fontWeight: "500" },
    "font-semibold": { fontWeight: "600" },
    "gap-1.5": { gap: 6 },
    "gap-2": { gap: 8 },
    "gap-3": { gap: 12 },
    "gap-4": { gap: 16 },
    "gap-5": { gap: 20 },
    "h-9": { height: 36 },
    "h-11": { height: 44 },
    "h-12": { height: 48 },
    "h-px": { height: StyleSheet.hairlineWidth },
    "items-center": { alignItems: "center" },
    "justify-between": { justifyContent: "space-between" },
    "justify-center": { justifyContent: "center" },
    "min-h-11": { minHeight: 44 },
    "opacity-50": { opacity: 0.5 },
    "p-4": { padding: 16 },
    "pt-4": { paddingTop: 16 },
    "px-1": { paddingHorizontal: 4 },
    "px-2.5": { paddingHorizontal: 10 },
    "px-3": { paddingHorizontal: 12 },
    "px-4": { paddingHorizontal: 16 },
    "px-5": { paddingHorizontal: 20 },
    "py-1": { paddingVertical: 4 },
    "py-6": { paddingVertical: 24 },
    "rounded-full": { borderRadius: 9999 },
    "rounded-xl": { borderRadius: 16 },
    "self-start": { alignSelf: "flex-start" },
    "shadow-sm": { boxShadow: "0 1px 2px rgba(15, 23, 42, 0.08)" },
    "text-2xl": { fontSize: 24, lineHeight: 32 },
    // An Android set to bold text measures thin what names no weight, and draws it bold: its end would be missing.
    "text-base": { fontSize: 16, lineHeight: 24, fontWeight: "400" },
    "text-foreground": { color: colors.foreground },
    "text-lg": { fontSize: 18, lineHeight: 28 },
    "text-muted-foreground": { color: colors.mutedForeground },
    "text-primary-foreground": { color: colors.primaryForeground },
    "text-secondary-foreground": { color: colors.secondaryForeground },
    "text-sm": { fontSize: 14, lineHeight: 20 },
    "text-xl": { fontSize: 20, lineHeight: 28 },
    "text-xs": { fontSize: 12, lineHeight: 16 },
  };
  // Registered, because the browser lets plain records win over every style that a caller adds.
  return new Map(Object.entries(StyleSheet.create(styles)));
}

const lightStyles = createUtilityStyles(lightColors);
const darkStyles = createUtilityStyles(darkColors);

/** The styles of the named classes in the order of the names; unknown names are dropped. */
export function stylesForClassName(className?: string, dark = false): UtilityStyle[] {
  if (!className) return [];
  const styles = dark ? darkStyles : lightStyles;
  return className.split(/\s+/).flatMap((name) => styles.get(name) ?? []);
}
