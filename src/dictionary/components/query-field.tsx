import { Keyboard, StyleSheet, View } from "react-native";
import { Input } from "@/ui/input";
import { Pill } from "@/ui/pill";

type QueryFieldProps = {
  placeholder: string;
  /** Read aloud as given, in place of the placeholder. */
  accessibilityLabel?: string;
  value: string;
  onChangeText: (text: string) => void;
  submitLabel: string;
  /** Locks the button; the keyboard's own search key stays. */
  disabled?: boolean;
  onSubmit: () => void;
};

/** Takes an English word or phrase, letter by letter as it is typed. */
export function QueryField({ submitLabel, disabled, onSubmit, ...field }: QueryFieldProps) {
  const submit = () => {
    Keyboard.dismiss();
    onSubmit();
  };
  return (
    <View style={styles.field}>
      <Input
        {...field}
        autoCapitalize="none"
        autoCorrect={false}
        maxLength={120}
        returnKeyType="search"
        onSubmitEditing={submit}
      />
      <Pill label={submitLabel} disabled={disabled} onPress={submit} />
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: 10 } });
