/*
 * Shows the learner's memory either as a settings card with a switch or as the full page for
 * managing it. Both forms are fed by a single call of the memory hook and share the same lines for
 * loading and failures. The card sends the switch as a change and shows the value the hook
 * reports, so it turns when the cached page does.
 */
import NotebookText from "lucide-react-native/icons/notebook-text";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { hasListFailed } from "@/ui/paged-list";
import { SettingsLink } from "@/ui/settings-link";
import { Surface } from "@/ui/surface";
import { Switch } from "@/ui/switch";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { changeFailed } from "./memory-copy";
import { MemoryManager } from "./memory-manager";
import { memoryRouter, useZavMemory, type ZavMemory } from "./use-zav-memory";

/**
 * The user id may still be undefined while the session is unknown; nothing is drawn until it is
 * there.
 */
type MobileZavMemoryProps = {
  userId: string | undefined;
  /** Lists all that is remembered, on a page of its own. */
  manage?: boolean;
};

/** What the assistant remembers of the learner. */
export function MobileZavMemory({ userId, manage = false }: MobileZavMemoryProps) {
  // Called before the check for a user, as hooks may not be skipped between renders; without an id
  // its queries stay disabled.
  const memory = useZavMemory(memoryRouter, userId);
  if (!userId) return null;
  return manage ? (
    <MemoryManager memory={memory}>
      <Messages memory={memory} />
    </MemoryManager>
  ) : (
    <MemoryCard memory={memory} />
  );
}

function MemoryCard({ memory }: { memory: ZavMemory }) {
  const copy = useZavCopy();
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const { list, mutation, enabled } = memory;
  // Without this, the switch would pass for a known "off", since enabled falls back to false while
  // there is no data. It also stays locked after a failed load.
  const isKnown = list.data !== undefined && !hasListFailed(list);
  return (
    <Surface>
      <View style={styles.head}>
        <NotebookText size={21} color={colors.mutedForeground} aria-hidden />
        <View style={styles.title}>
          <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
            Zav 记忆
          </Text>
          {isKnown && (
            <Text size="xs" tone="muted" aria-hidden>
              {enabled ? "已开启" : "已关闭"}
            </Text>
          )}
        </View>
        <Switch
          accessibilityLabel={copy("Zav 记忆")}
          value={enabled}
          disabled={!isKnown || mutation.isPending}
          onValueChange={(value) => mutation.mutate({ type: "settings", enabled: value })}
        />
      </View>
      <Text size="sm" tone="muted">
        开启后，Zav
        会在文字或语音对话结束后整理摘要，并记住你明确说出的学习目标和帮助偏好。关闭会停止记录和使用，仍可查看或删除已保存的记忆。
      </Text>
      <Messages memory={memory} />
      <SettingsLink plain title="管理记忆" href="/settings-zav-memory" />
    </Surface>
  );
}

/**
 * While a confirmation is open, the dialog shows the mutation's error itself, so it is held back
 * here. If the dialog is closed after a failure, the error moves to this line.
 */
function Messages({ memory: { list, mutation, confirmation } }: { memory: ZavMemory }) {
  const copy = useZavCopy();
  return (
    <>
      <FailureLine error={!confirmation && mutation.error} text={copy(...changeFailed)} />
      {list.isLoading && <DataState loading skeleton="list" title="正在加载记忆…" />}
      {hasListFailed(list) && (
        <FailureLine error={list.error} text="记忆加载失败" onRetry={() => void list.refetch()} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1, gap: 2 },
});
