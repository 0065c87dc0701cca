import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { IconButton } from "@/ui/icon-button";
import { Input, type InputProps } from "@/ui/input";
import { useThemeColors } from "@/ui/theme";

type SearchFieldProps = InputProps & {
  value: string;
  onChangeText: (text: string) => void;
  /** Chinese copy; only read aloud. */
  clearLabel?: string;
};

/** A search field with its magnifying glass, and a way to empty it. */
export function SearchField({
  value,
  onChangeText,
  clearLabel = "清空搜索",
  onFocus,
  ...rest
}: SearchFieldProps) {
  const { colors } = useThemeColors();
  const [focused, setFocused] = useState(false);
  const borderColor = focused ? colors.primary : colors.secondary;
  return (
    <View style={[styles.field, { backgroundColor: colors.secondary, borderColor }]}>
      <Search size={18} color={colors.mutedForeground} aria-hidden />
      <Input
        maxLength={300}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
        {...rest}
        value={value}
        onChangeText={onChangeText}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={() => setFocused(false)}
        style={styles.input}
      />
      {value !== "" && (
        <IconButton variant="plain" Icon={X} label={clearLabel} onPress={() => onChangeText("")} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flex: 1,
    minWidth: 0,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    borderWidth: 1,
    borderRadius: 14,
    paddingLeft: 12,
  },
  // Browsers give a field a width of its own and squeeze what stands beside it.
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    paddingHorizontal: 6,
    borderColor: "transparent",
    // The frame around it shows the focus.
    outlineStyle: "solid",
    outlineWidth: 0,
    backgroundColor: "transparent",
    fontSize: 15,
  },
});
