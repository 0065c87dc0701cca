import { useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";
import { ImportTaskRow } from "@/imports/tasks/components/import-task-row";
import { importTaskName, sortedImportTasks } from "@/imports/tasks/import-tasks";
import { useMobileImportTasksQuery } from "@/imports/tasks/queries";
import { flattenMobilePages } from "@/server/cache/paging";
import { CardColumns } from "@/ui/card-columns";
import { DataState } from "@/ui/data-state";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { TitledSurface } from "@/ui/titled-surface";

type UnfinishedImportsProps = {
  /** Whether the list around them is in view and whole. */
  active: boolean;
  /** Until the uploads below have come, which would be pushed down. */
  hidden: boolean;
};

/** The imports that have not become material yet. It stays mounted while out of view, so that it knows what is news. */
export function UnfinishedImports({ active, hidden }: UnfinishedImportsProps) {
  const router = useRouter();
  const tasks = useMobileImportTasksQuery(active);
  const unfinished = sortedImportTasks(flattenMobilePages(tasks.data?.pages)).filter(
    ({ status }) => status !== "succeeded",
  );
  // The first load has failed once it is tried again, too: the state must not blink with each try.
  const failed = hasListFailed(tasks) || (tasks.isLoading && tasks.errorUpdateCount > 0);
  const refresh = () => void tasks.refetch();
  if (!active || hidden || (unfinished.length === 0 && !failed)) return null;
  return (
    <TitledSurface title="导入任务">
      {failed && <DataState title="导入任务加载失败" detail="请检查网络后重试。" onRetry={refresh} />}
      <CardColumns>
        {unfinished.map((task) => (
          <ImportTaskRow key={importTaskName(task)} task={task} onRefresh={refresh} />
        ))}
      </CardColumns>
      {tasks.hasNextPage && (
        <View style={styles.more}>
          <Pill label="查看导入记录" onPress={() => router.navigate("/import")} />
        </View>
      )}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({ more: { alignItems: "center" } });
