import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { loadNextPage, type PagedList } from "./paged-list";
import { Pill } from "./pill";

type LoadMoreProps = {
  list: PagedList;
  more?: string;
  loading?: string;
  /** Says that the next page failed, and tries it again. */
  failed?: string;
  disabled?: boolean;
};

/** The pill has the look of the main way on; read aloud it must not be a choice that was made. */
const unpressed = { "aria-pressed": undefined, "aria-selected": undefined };

/** The end of a paged list: the way to its next page, and word of one that failed. Nothing once all is there. */
export function LoadMore({ list, more, loading, failed, disabled = false }: LoadMoreProps) {
  const copy = useZavCopy();
  const [asked, setAsked] = useState(false);
  if (!list.hasNextPage) return null;
  const isLoading = asked || list.isFetchingNextPage;
  const label = isLoading
    ? (loading ?? copy("加载中"))
    : list.isFetchNextPageError
      ? (failed ?? copy("加载失败，重试"))
      : (more ?? copy("加载更多"));
  const press = () => {
    setAsked(true);
    void loadNextPage(list).finally(() => setAsked(false));
  };
  return (
    <View style={styles.end}>
      <Pill
        active={!list.isFetchNextPageError}
        {...unpressed}
        label={label}
        disabled={disabled || isLoading}
        onPress={press}
      />
    </View>
  );
}

const styles = StyleSheet.create({ end: { alignItems: "center", paddingTop: 8 } });
