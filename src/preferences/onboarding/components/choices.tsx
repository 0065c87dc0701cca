/*
 * Holds the building blocks that the profile questions are put together from: a titled question, a
 * choice, a row of level pills and the button that goes on or saves. None of them keeps a
 * selection. What is chosen comes in through props and a press is reported to the caller, so a
 * choice changes its look only when the caller passes a new value.
 */
import Check from "lucide-react-native/icons/check";
import Circle from "lucide-react-native/icons/circle";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { type CefrLevel, cefrLevels } from "@/model/cefr-levels";
import { Button, ButtonText } from "@/ui/button";
import { Checkbox } from "@/ui/checkbox";
import { spacing, useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { disabledLook } from "@/ui/pressable-view";
import { Radio } from "@/ui/radio";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type QuestionProps = { title: string; hint?: string; children: ReactNode };

/** A question with its choices. Title and hint are Chinese copy, or texts in the interface language. */
export function Question({ title, hint, children }: QuestionProps) {
  const kit = useMobileStyles();
  return (
    <View style={styles.question}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          {title}
        </Text>
        {hint && <Text style={kit.subtitle}>{hint}</Text>}
      </View>
      {children}
    </View>
  );
}

type ProfileChoiceProps = {
  /** Read aloud as given. */
  label: string;
  /** Drawn in place of the label. */
  children?: ReactNode;
  /**
   * Set by the caller; a press does not change it here.
   */
  selected: boolean;
  disabled?: boolean;
  /** One of several that can be chosen together; else the one answer of a radio group. */
  multiple?: boolean;
  /**
   * Gets no value, so the caller binds it to the choice that it stands for.
   */
  onPress: () => void;
};

/**
 * One look for two kinds of control: the checkbox and the radio share content and props, and
 * differ in the role they play and the mark they show. The label is needed even when children are
 * drawn, because it is also the control's value and its accessible name.
 */
export function ProfileChoice({
  label,
  children,
  selected,
  disabled = false,
  multiple = false,
  onPress,
}: ProfileChoiceProps) {
  const { colors, accents } = useThemeColors();
  // A check appears only for a chosen one of several. A chosen single answer is a filled circle,
  // and anything not chosen an empty one.
  const Mark = selected && multiple ? Check : Circle;
  // Colours the mark and the plain label. Children drawn in place of the label must see to their
  // own colour.
  const color = selected ? colors.primary : colors.foreground;
  // Later entries win, so the look of a disabled choice comes last and lies over that of a
  // selected one.
  const look = [
    styles.choice,
    { borderColor: selected ? accents.accentBorder : colors.border },
    selected && { backgroundColor: accents.accentSurface },
    disabled && disabledLook,
  ];
  const content = (
    <>
      <Mark size={14} color={color} fill={selected && !multiple ? color : "none"} aria-hidden />
      {children ?? (
        <Text localize={false} style={[styles.label, { color }]}>
          {label}
        </Text>
      )}
    </>
  );
  const common = { value: label, isDisabled: disabled, onChange: onPress, "aria-label": label, style: look };
  return multiple ? (
    <Checkbox {...common} isChecked={selected}>
      {content}
    </Checkbox>
  ) : (
    <Radio {...common} isChecked={selected}>
      {content}
    </Radio>
  );
}

/**
 * The text is a plain string because it goes straight into ButtonText.
 */
type ProfileActionProps = { children: string; disabled?: boolean; onPress: () => void };

/** The way on from a step, or the save of a form. */
export function ProfileAction({ children, disabled, onPress }: ProfileActionProps) {
  return (
    <Button disabled={disabled} onPress={onPress}>
      <ButtonText>{children}</ButtonText>
    </Button>
  );
}

type LevelPillsProps = {
  selected: readonly CefrLevel[];
  disabled?: boolean;
  /**
   * Reports the level that was pressed, not the new selection. The caller decides whether that
   * adds, removes or replaces one.
   */
  onPress: (level: CefrLevel) => void;
};

/**
 * The pills keep the order of cefrLevels whatever the order of the selection, and several may be
 * active at once.
 */
export function LevelPills({ selected, disabled, onPress }: LevelPillsProps) {
  return (
    <View style={styles.pills}>
      {cefrLevels.map((level) => (
        <Pill
          key={level}
          label={level}
          localize={false}
          active={selected.includes(level)}
          disabled={disabled}
          onPress={() => onPress(level)}
        />
      ))}
    </View>
  );
}

/**
 * A choice has a minimum height and no fixed one: a long label may shrink in width, wrap and make
 * the row taller.
 */
const styles = StyleSheet.create({
  question: { gap: 10 },
  heading: { gap: 4 },
  choice: {
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    minHeight: spacing.touch,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 12,
  },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 21 },
  pills: { flexDirection: "row", flexWrap: "wrap", columnGap: 8, rowGap: 14 },
});
