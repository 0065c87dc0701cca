/*
 * Draws the account's import tasks as one list from a paged query that the caller owns. The pages
 * read so far are flattened first and sorted afterwards, so the order holds across page borders.
 * Failure, loading, emptiness and rows are decided from the query's state, and the same refresh
 * serves the retry button and the rows. Loading further pages is left to the control at the end,
 * which works on the query itself.
 */
import { StyleSheet, View } from "react-native";
import { flattenMobilePages } from "@/server/cache/paging";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ImportTaskRow } from "../tasks/components/import-task-row";
import { importTaskName, sortedImportTasks } from "../tasks/import-tasks";
import type { useMobileImportTasksQuery } from "../tasks/queries";

/** All imports of the account, the latest first. */
export function ImportTaskList({ tasks }: { tasks: ReturnType<typeof useMobileImportTasksQuery> }) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  // The result is a new object with each letter that is typed above the list; its function stays, and so do the rows.
  const { data, isPending, refetch } = tasks;
  // Drops the promise on purpose, since the outcome comes back through the tasks prop; callers get
  // a plain function with nothing to await.
  const refresh = () => void refetch();
  // Before the first page arrives data is undefined and so is the argument; the branches below
  // check isPending and data before they look at the number of items.
  const items = sortedImportTasks(flattenMobilePages(data?.pages));
  // The failure notice stands apart from the list, so rows that were already read stay visible
  // beneath it. If the first read fails there is no data, and the null branch keeps the screen
  // from claiming that there are no imports. Rows are keyed by the task's name rather than by
  // position, so a new task at the top does not hand its place's state to another row. The index
  // only decides on the dividing line, which the first row goes without.
  return (
    <Surface>
      <View style={styles.header}>
        <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
          导入任务
        </Text>
        <Text style={kit.meta}>来自当前账号的真实导入记录</Text>
      </View>
      {hasListFailed(tasks) && (
        <DataState title="导入任务加载失败" detail="请检查网络或登录状态。" onRetry={refresh} />
      )}
      {isPending ? (
        <DataState loading skeleton="list" title="正在加载导入任务" detail="正在同步处理状态。" />
      ) : !data ? null : items.length === 0 ? (
        <DataState title="还没有导入任务" detail="提交链接、文件或网盘导入后会显示在这里。" />
      ) : (
        items.map((task, index) => (
          <View
            key={importTaskName(task)}
            style={index > 0 && [styles.ruled, { borderTopColor: colors.border }]}
          >
            <ImportTaskRow task={task} onRefresh={refresh} />
          </View>
        ))
      )}
      <LoadMore list={tasks} more="加载更多记录" loading="加载中..." failed="后续导入记录加载失败，重试" />
    </Surface>
  );
}

/**
 * The divider uses the thinnest line the device can draw; its colour comes from the theme and is
 * therefore added during rendering.
 */
const styles = StyleSheet.create({
  header: { gap: 4 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, paddingTop: 12 },
});
