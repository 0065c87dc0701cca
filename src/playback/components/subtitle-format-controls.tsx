/*
 * Lets the learner set font size, line height, font and translation style of the subtitles. It
 * keeps no copy of the format: each control computes a value from the `format` prop and reports a
 * one-field change through `onChange`, and the display moves when a new `format` comes back. The
 * two numbers share one table-driven stepper row, and the two choices share one generic radio
 * group. Only the open state of the licences is held here.
 */
import { useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { percentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { TranscriptFormat } from "@/preferences/text-display-settings";
import { Button } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Radio, RadioGroup } from "@/ui/radio";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { subtitleFonts } from "../subtitle-fonts";
import { FontLicenses } from "./font-licenses";

type SubtitleFormatControlsProps = {
  format: TranscriptFormat;
  /**
   * Blocks the four settings; the font licences can still be opened.
   */
  disabled: boolean;
  /** Told of the one field that the learner changes. */
  onChange: (change: Partial<TranscriptFormat>) => void;
};

/**
 * Each row drives two buttons and a number. `field` must name a numeric field of the format, as
 * the value is compared, added to and subtracted from. `as const` keeps the names literal, so that
 * `format[field]` type-checks.
 */
const steppers = [
  {
    field: "fontSize",
    label: "字幕字号",
    less: "减小字幕字号",
    more: "增大字幕字号",
    min: 12,
    max: 24,
    step: 1,
    percent: false,
  },
  {
    field: "lineHeight",
    label: "字幕行距",
    less: "减小字幕行距",
    more: "增大字幕行距",
    min: 140,
    max: 210,
    step: 10,
    percent: true,
  },
] as const;

/**
 * `value` is what goes into the format; `label` is only what is shown.
 */
const translationStyles = [
  { value: "marked", label: "标记译文" },
  { value: "plain", label: "纯文本译文" },
] as const;

/** How the subtitles are set. It shows the stored format, so that a change shows once it is saved. */
export function SubtitleFormatControls({ format, disabled, onChange }: SubtitleFormatControlsProps) {
  const language = useInterfaceLanguage();
  // The licences are mounted only while this is true, so they start afresh at each opening.
  const [licensesOpen, setLicensesOpen] = useState(false);
  return (
    <View style={styles.controls}>
      {steppers.map(({ field, label, less, more, min, max, step, percent }) => {
        // The limits are kept by disabling the buttons, not by clamping. A font size of 23 goes to
        // 24 with one press, and then `value >= max` stops the plus button. Line height is held in
        // hundredths, so 140 is divided to 1.4 before it is formatted as a percentage.
        const value = format[field];
        return (
          <View key={field} style={styles.row}>
            <Text style={styles.label}>{label}</Text>
            <StepButton
              sign="−"
              label={less}
              disabled={disabled || value <= min}
              onPress={() => onChange({ [field]: value - step })}
            />
            <Text localize={false} style={styles.value}>
              {percent ? percentText(value / 100, language) : value}
            </Text>
            <StepButton
              sign="+"
              label={more}
              disabled={disabled || value >= max}
              onPress={() => onChange({ [field]: value + step })}
            />
          </View>
        );
      })}
      <Choices
        label="字幕字体"
        options={subtitleFonts}
        value={format.font}
        disabled={disabled}
        onChange={(font) => onChange({ font })}
      />
      <View style={styles.licenses}>
        <Pill label="字体许可" onPress={() => setLicensesOpen(true)} />
      </View>
      {licensesOpen && <FontLicenses onClose={() => setLicensesOpen(false)} />}
      <Choices
        label="译文样式"
        options={translationStyles}
        value={format.translationStyle}
        disabled={disabled}
        optionStyle={styles.equal}
        onChange={(translationStyle) => onChange({ translationStyle })}
      />
    </View>
  );
}

type StepButtonProps = { sign: string; label: string; disabled: boolean; onPress: () => void };

/**
 * The visible sign says nothing of what it changes, so the button takes its spoken name from
 * `label`. That is translated here with `copy`, while the sign itself is kept out of localisation.
 */
function StepButton({ sign, label, disabled, onPress }: StepButtonProps) {
  const copy = useZavCopy();
  return (
    <Button
      variant="outline"
      aria-label={copy(label)}
      disabled={disabled}
      onPress={onPress}
      style={styles.button}
    >
      <Text localize={false} style={styles.sign}>
        {sign}
      </Text>
    </Button>
  );
}

/**
 * `Value` ties the options, the current value and the callback together, so a caller gets back its
 * own union of names and not a bare string.
 */
type ChoicesProps<Value extends string> = {
  label: string;
  options: readonly { value: Value; label: string }[];
  value: Value;
  disabled: boolean;
  /**
   * Comes last in the option's style list and therefore wins over the shared option style. The
   * translation styles use it to share the row equally.
   */
  optionStyle?: StyleProp<ViewStyle>;
  onChange: (value: Value) => void;
};

/**
 * A labelled radio group that holds no choice of its own: what is marked follows from `value`, so
 * a press alters the colours only once the parent passes the new value.
 */
function Choices<Value extends string>({
  label,
  options,
  value,
  disabled,
  optionStyle,
  onChange,
}: ChoicesProps<Value>) {
  const { colors } = useThemeColors();
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <View style={styles.choices}>
      <Text style={kit.subtitle}>{label}</Text>
      <RadioGroup
        aria-label={copy(label)}
        value={value}
        isDisabled={disabled}
        onChange={(chosen) => {
          // The radio group's answer is looked up among the options, which gives it back the type
          // `Value` without a cast. An answer that matches no option is dropped.
          const option = options.find((candidate) => candidate.value === chosen);
          if (option) onChange(option.value);
        }}
        style={styles.group}
      >
        {options.map((option) => (
          <Radio
            key={option.value}
            value={option.value}
            aria-label={copy(option.label)}
            style={[
              styles.option,
              { borderColor: option.value === value ? colors.primary : colors.border },
              disabled && styles.disabled,
              optionStyle,
            ]}
          >
            <Text style={[styles.optionText, option.value === value && { color: colors.primary }]}>
              {option.label}
            </Text>
          </Radio>
        ))}
      </RadioGroup>
    </View>
  );
}

/**
 * The fixed minimum width and the tabular digits of `value` keep the plus and minus buttons from
 * shifting as the number changes. The button's radius of 22 is half its width of 44.
 */
const styles = StyleSheet.create({
  controls: { gap: 12 },
  row: { flexDirection: "row", alignItems: "center", gap: 4 },
  label: { flex: 1, fontSize: 15, lineHeight: 21 },
  value: { minWidth: 52, fontSize: 15, textAlign: "center", fontVariant: ["tabular-nums"] },
  button: { width: 44, paddingHorizontal: 0, borderRadius: 22 },
  sign: { fontSize: 20, lineHeight: 24 },
  disabled: { opacity: 0.4 },
  licenses: { flexDirection: "row" },
  choices: { gap: 8 },
  group: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  option: {
    minHeight: 44,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 12,
  },
  equal: { flex: 1 },
  optionText: { fontSize: 14, lineHeight: 20, textAlign: "center" },
});
