import Check from "lucide-react-native/icons/check";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Checkbox } from "@/ui/checkbox";
import { useMobileStyles } from "@/ui/kit-styles";
import { disabledLook } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type CheckCardProps = {
  title: string;
  /** False when the title is a learner's own. */
  localize: boolean;
  /** Chinese copy for what the mark means. */
  state: string;
  checked: boolean;
  disabled: boolean;
  onToggle: () => void;
  /** The title stands beside the mark already and is only read aloud. */
  bare?: boolean;
};

/** One of several things that can be chosen together, with a mark that shows whether it is. */
export function CheckCard({ title, localize, state, checked, disabled, onToggle, bare }: CheckCardProps) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const mark = checked
    ? { borderColor: colors.primary, backgroundColor: colors.primary }
    : { borderColor: colors.mutedForeground };
  return (
    <Checkbox
      value={title}
      accessibilityLabel={localize ? copy(title) : title}
      isChecked={checked}
      isDisabled={disabled}
      onChange={onToggle}
      style={[styles.row, disabled && !checked && disabledLook]}
    >
      <View style={[styles.mark, mark]}>
        {checked && <Check size={14} strokeWidth={3} color={colors.primaryForeground} aria-hidden />}
      </View>
      <View style={kit.rowCopy}>
        {!bare && (
          <Text numberOfLines={2} localize={localize} style={kit.rowTitle}>
            {title}
          </Text>
        )}
        <Text style={kit.meta}>{state}</Text>
      </View>
    </Checkbox>
  );
}

const styles = StyleSheet.create({
  row: { minWidth: 0, minHeight: 44, flexDirection: "row", alignItems: "center", gap: 12 },
  mark: {
    width: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1.5,
    borderRadius: 7,
  },
});
