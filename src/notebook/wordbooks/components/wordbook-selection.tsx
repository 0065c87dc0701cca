/*
 * Shows one of four things, tested in this order: a skeleton while the settings load, a retry
 * notice if they failed, a line saying that this is the current book, or a button that makes it
 * so. The settings query belongs to the caller, while the mutation that changes the selection is
 * owned here.
 */
import type { useMobileWordbookSettingsQuery } from "@/server/data/wordbooks";
import { useUpdateWordbookSelectionMutation } from "@/server/data/wordbooks";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";

type WordbookSelectionProps = {
  wordbookKey: string;
  settings: ReturnType<typeof useMobileWordbookSettingsQuery>;
};

/** Whether this wordbook is the one that is studied, or the way to make it so. */
export function WordbookSelection({ wordbookKey, settings }: WordbookSelectionProps) {
  const selection = useUpdateWordbookSelectionMutation();
  if (settings.isPending) return <LoadingSkeleton label="正在加载词书设置" layout="compact" />;
  if (settings.isError)
    return (
      <DataState title="词书加载失败" detail="请检查网络后重试。" onRetry={() => void settings.refetch()} />
    );
  // An empty key never counts as the current book, even if the settings hold an empty selection.
  // It falls through to the button, which then stays disabled.
  if (wordbookKey && settings.data.selectedWordbookKey === wordbookKey)
    return (
      <Text size="sm" tone="primary">
        当前词书
      </Text>
    );
  return (
    <>
      <Pill
        label={selection.isPending ? "保存中" : "设为学习词书"}
        disabled={!wordbookKey || selection.isPending}
        onPress={() => selection.mutate(wordbookKey)}
      />
      {selection.isError && <AlertText>词书切换失败，请重试。</AlertText>}
    </>
  );
}
