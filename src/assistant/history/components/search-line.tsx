import { Keyboard, StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Input } from "@/ui/input";
import { Pill } from "@/ui/pill";

type SearchLineProps = {
  placeholder: string;
  /** Chinese copy, read aloud in place of the placeholder. */
  label?: string;
  value: string;
  onChangeText: (text: string) => void;
  /** What was typed counts from now on. */
  onSubmit: () => void;
};

/** A field for a list's search, and the button that searches. */
export function SearchLine({ placeholder, label = placeholder, onSubmit, ...field }: SearchLineProps) {
  const copy = useZavCopy();
  const submit = () => {
    Keyboard.dismiss();
    onSubmit();
  };
  return (
    <View style={styles.line}>
      <Input
        {...field}
        accessibilityLabel={copy(label)}
        placeholder={placeholder}
        returnKeyType="search"
        onSubmitEditing={onSubmit}
        style={styles.field}
      />
      <View>
        <Pill label="搜索" onPress={submit} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: 8 },
  field: { flex: 1, minWidth: 0 },
});
