/*
 * Puts the label as a card title above a card count input and hands all props on unchanged, so
 * value, presets and change handling stay with the caller.
 */
import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { CardCountInput, type CardCountInputProps } from "../../card-count-input";

export function CardCountField(props: CardCountInputProps) {
  const kit = useMobileStyles();
  return (
    <View style={styles.field}>
      <Text style={kit.cardTitle}>{props.label}</Text>
      <CardCountInput {...props} />
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: 10 } });
