import BookOpen from "lucide-react-native/icons/book-open";
import { StyleSheet, View } from "react-native";
import type { useMobileNotesQuery } from "@/notebook/notes";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { SettingsLink } from "@/ui/settings-link";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useThemeColors } from "@/ui/theme";

type QueryProps = { query: ReturnType<typeof useMobileNotesQuery> };

/** In place of the rows. `filtered` is an empty choice of notes, not an empty notebook. */
export function EmptyNotebook({ query, filtered }: QueryProps & { filtered: boolean }) {
  const kit = useMobileStyles();
  // The order of the checks matters. Loading comes first, then a failure with nothing to show,
  // then a failure with data held; what is left is a successful answer without rows, the one case
  // in which the notebook may be called empty.
  if (query.isLoading)
    return <DataState loading skeleton="list" title="正在加载笔记" detail="正在读取符合条件的词句。" />;
  if (query.isError && !query.data)
    return (
      <DataState title="笔记加载失败" detail="请检查网络后重试。" onRetry={() => void query.refetch()} />
    );
  // Data are held here, so StaleNotebook is the place for this failure. Calling the notebook empty
  // would claim something the failed query did not confirm.
  if (query.isError) return null;
  // A filter that matches nothing gets advice to change it. The link to new material appears only
  // without a filter, when there are no notes to find.
  return (
    <Surface style={styles.empty}>
      <Text style={kit.cardTitle}>{filtered ? "没有匹配的笔记" : "这里还没有笔记"}</Text>
      <Text style={[kit.meta, styles.hint]}>
        {filtered ? "调整搜索词或状态筛选后再试试。" : "播放或阅读时收藏的单词、短语和句子会出现在这里。"}
      </Text>
      {!filtered && (
        <View>
          <TextLink href="/discover" label="去找资料" />
        </View>
      )}
    </Surface>
  );
}

/** Above rows that could not be brought up to date. */
export function StaleNotebook({ query }: QueryProps) {
  // Without data there are no older notes to speak of, and EmptyNotebook shows the failure itself.
  if (!query.data || !hasListFailed(query)) return null;
  return (
    <DataState
      title="笔记刷新失败"
      detail="已保留当前笔记，请检查网络后重试。"
      onRetry={() => void query.refetch()}
    />
  );
}

/**
 * Stands below the rows. LoadMore has its own text for a failure, because a later page can fail
 * while the earlier ones stay on screen.
 */
export function NotebookFooter({ query }: QueryProps) {
  const { colors } = useThemeColors();
  return (
    <View style={styles.footer}>
      <LoadMore list={query} failed="后续笔记加载失败，重试" />
      <SettingsLink
        href="/grammar"
        icon={<BookOpen size={18} color={colors.mutedForeground} aria-hidden />}
        title="语法手册"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: "center", paddingVertical: 28 },
  hint: { textAlign: "center" },
  footer: { gap: 16, paddingTop: 16 },
});
