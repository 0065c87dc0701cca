import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { useScrollToTop } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { pageCount } from "../use-last-page";

type CollectionPagerProps = {
  page: number;
  total: number;
  disabled?: boolean;
  /** Of a list within a longer form, which stays where it is. */
  still?: boolean;
  onChange: (page: number) => void;
};

export function CollectionPager({
  page,
  total,
  disabled = false,
  still = false,
  onChange,
}: CollectionPagerProps) {
  const kit = useMobileStyles();
  const scrollToTop = useScrollToTop();
  const pages = pageCount(total);
  const show = (next: number) => {
    onChange(next);
    if (!still) scrollToTop();
  };
  return (
    <View style={styles.pager}>
      <Pill label="上一页" disabled={disabled || page <= 1} onPress={() => show(page - 1)} />
      <Text localize={false} style={kit.meta}>
        {page} / {pages}
      </Text>
      <Pill label="下一页" disabled={disabled || page >= pages} onPress={() => show(page + 1)} />
    </View>
  );
}

const styles = StyleSheet.create({
  pager: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 14 },
});
