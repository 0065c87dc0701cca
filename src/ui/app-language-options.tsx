/*
 * Draws one radio per supported language and hands the chosen one to the caller. The group holds
 * no state: the current language comes in as a prop, and the mark moves only when the caller
 * passes a new one. The same options come either as wrapping pills or as full-width rows with a
 * check mark.
 */
import Check from "lucide-react-native/icons/check";
import { StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { type AppLanguage, languageLabel, supportedLanguages } from "@/model/app-language";
import { groupKeys } from "./group-keys";
import { useMobileStyles } from "./kit-styles";
import { pillSlop } from "./pill";
import { pressedLook } from "./pressable-view";
import { Radio, RadioGroup } from "./radio";
import { Text } from "./text";
import { useThemeColors } from "./theme";

type AppLanguageOptionsProps = {
  language: AppLanguage;
  onChange: (language: AppLanguage) => void;
  /**
   * "wrap" is the default and gives pills; "list" gives rows.
   */
  layout?: "wrap" | "list";
};

/** Every language under its own name, whatever language the app speaks. */
export function AppLanguageOptions({ language, onChange, layout = "wrap" }: AppLanguageOptionsProps) {
  const copy = useZavCopy();
  const kit = useMobileStyles();
  const { colors, accents } = useThemeColors();
  return (
    <RadioGroup
      value={language}
      accessibilityLabel={copy("界面语言")}
      // Every choice redraws the whole app and may close the menu around it.
      {...groupKeys("radio", false)}
      style={layout === "wrap" ? styles.pills : undefined}
    >
      {supportedLanguages.map((option) => {
        // Compared for each option on every render, so a language outside supportedLanguages
        // leaves all options unmarked.
        const chosen = option === language;
        // Shown with localize={false} in both layouts, since a language's own name must not be
        // translated.
        const label = languageLabel(option);
        // Pills widen their touch area with hitSlop, while rows have a minHeight of 44 and need
        // none.
        return layout === "wrap" ? (
          <Radio
            key={option}
            value={option}
            onChange={() => onChange(option)}
            hitSlop={pillSlop}
            style={[kit.pill, chosen && kit.pillActive]}
          >
            <Text localize={false} style={[kit.pillText, chosen && kit.pillTextActive]}>
              {label}
            </Text>
          </Radio>
        ) : (
          <Radio
            key={option}
            value={option}
            onChange={() => onChange(option)}
            style={({ pressed }) => [
              styles.row,
              pressed && pressedLook,
              chosen && { backgroundColor: accents.accentSurface },
            ]}
          >
            <Text localize={false} style={styles.rowText}>
              {label}
            </Text>
            {chosen && <Check size={16} color={colors.primary} aria-hidden />}
          </Radio>
        );
      })}
    </RadioGroup>
  );
}

/**
 * The row's text may shrink, so a long name wraps instead of pushing the check mark out.
 */
const styles = StyleSheet.create({
  pills: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 8,
  },
  rowText: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
