import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "./kit-styles";
import { useScrollToTop } from "./page";
import { Pill } from "./pill";
import { Text } from "./text";

type PagerProps = {
  /** Counted from 1. */
  page: number;
  /** Missing while the page could not be read: then a later one keeps the way back, and the first needs none. */
  last: number | undefined;
  /** Which page it is, where that is not "2 / 5". */
  label?: string;
  disabled?: boolean;
  /** Of a list within something longer, which stays where it is. */
  still?: boolean;
  onChange: (page: number) => void;
};

/** Leads through a list that shows one page at a time. */
export function Pager({ page, last, label, disabled = false, still = false, onChange }: PagerProps) {
  const kit = useMobileStyles();
  const scrollToTop = useScrollToTop();
  if (last === undefined && page <= 1) return null;
  const show = (next: number) => {
    onChange(next);
    if (!still) scrollToTop();
  };
  return (
    <View style={styles.pager}>
      <Pill label="上一页" disabled={disabled || page <= 1} onPress={() => show(page - 1)} />
      <Text localize={false} style={kit.meta}>
        {label ?? (last === undefined ? page : `${page} / ${last}`)}
      </Text>
      <Pill
        label="下一页"
        disabled={disabled || last === undefined || page >= last}
        onPress={() => show(page + 1)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pager: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 14 },
});
