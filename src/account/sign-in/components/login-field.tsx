import { type ReactNode, useState } from "react";
import { View } from "react-native";
import type { IconButtonProps } from "@/ui/icon-button";
import { Input, type InputProps } from "@/ui/input";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useScreenStyles } from "./login-styles";

type LoginFieldProps = InputProps & {
  Icon?: IconButtonProps["Icon"];
  /** Stands before what is typed, in place of an icon. */
  prefix?: string;
  /** Controls at the end of the row. */
  children?: ReactNode;
};

export function LoginField({ Icon, prefix, children, ...input }: LoginFieldProps) {
  const styles = useScreenStyles();
  const { colors } = useThemeColors();
  const [focused, setFocused] = useState(false);
  return (
    <View style={[styles.field, focused && styles.fieldFocused]}>
      <Input
        autoCorrect={false}
        // After a submit by the keyboard the same field may have to be corrected.
        blurOnSubmit={false}
        {...input}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[styles.input, Icon && styles.inputBesideIcon, prefix && styles.inputBesidePrefix]}
      />
      {(Icon || prefix) && (
        <View style={styles.mark}>
          {Icon && <Icon size={19} color={colors.mutedForeground} aria-hidden />}
          {prefix && (
            <Text localize={false} style={styles.prefix}>
              {prefix}
            </Text>
          )}
        </View>
      )}
      {children}
    </View>
  );
}
