import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { AlertText } from "./alert-text";
import { useMobileStyles } from "./kit-styles";
import { Text } from "./text";

type FormFieldProps = {
  label: string;
  /** Chinese copy for what is wrong with the value. */
  error?: string | null;
  children: ReactNode;
};

/** One question of a form: its label, the control and, below it, what is wrong. */
export function FormField({ label, error, children }: FormFieldProps) {
  const kit = useMobileStyles();
  return (
    <View style={styles.field}>
      <Text style={kit.meta}>{label}</Text>
      {children}
      {error && <AlertText>{error}</AlertText>}
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: 8 } });
