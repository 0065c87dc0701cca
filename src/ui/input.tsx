import { type ElementType, type RefAttributes, useState } from "react";
import { StyleSheet, TextInput, type TextInputProps } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { classNames } from "./class-names";
import { useStylesForClassName, useThemeColors } from "./theme";

/** What a reference to a field offers: focus, blur and clear. */
type InputHandle = TextInput;

export type InputProps = TextInputProps &
  RefAttributes<InputHandle> & {
    /** The input view to draw; inside a bottom sheet the sheet's own, so that the sheet follows the keyboard. */
    as?: ElementType<TextInputProps>;
    className?: string;
  } & (
    | { placeholder: string }
    // Read aloud as given: localize it, or pass the learner's own words.
    | { accessibilityLabel: string }
  );

/** Without the signs by which an iPhone parts the letters of a word that is still being composed. */
const withoutParting = (text: string) => text.replaceAll("\u2006", "");

/** The placeholder is Chinese copy and names the field unless a label does. */
export function Input({
  as: Field = TextInput,
  accessibilityLabel,
  className,
  onChangeText,
  placeholder,
  placeholderTextColor,
  style,
  value,
  ...rest
}: InputProps) {
  const stylesFor = useStylesForClassName();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const hint = placeholder ? copy(placeholder) : undefined;
  const [typed, setTyped] = useState("");
  return (
    <Field
      {...rest}
      accessibilityLabel={accessibilityLabel ?? hint}
      placeholder={hint}
      placeholderTextColor={placeholderTextColor ?? colors.mutedForeground}
      // Any other text than the system's own would end the composing.
      value={value === withoutParting(typed) ? typed : value}
      onChangeText={(text) => {
        setTyped(text);
        onChangeText?.(withoutParting(text));
      }}
      style={[
        styles.field,
        stylesFor(
          classNames(
            "rounded-xl border border-input bg-background px-3 text-base text-foreground",
            className,
          ),
        ),
        rest.multiline ? styles.multiline : styles.singleLine,
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: { minHeight: 48 },
  // Android would centre the lines, and iOS would press the first one against the border.
  multiline: { paddingVertical: 12, textAlignVertical: "top" },
  // A line height shifts the text of a single line out of the middle on iOS.
  singleLine: { lineHeight: undefined },
});
