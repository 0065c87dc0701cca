/*
 * Shows the pending rename or deletion with its confirm and cancel pills, and the error of the
 * last change. It keeps no state of its own: each edit of the title goes out through onEdit as a
 * whole new change and comes back as the change prop. Cancelling sends undefined, and confirming
 * hands over the change as it then stands.
 */
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { FailureLine } from "@/ui/failure-line";
import { Input } from "@/ui/input";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { HistoryChange } from "../queries";

/**
 * Limits what can be typed. A title of nothing but blanks is held back separately, by the trim
 * test on the confirm pill.
 */
const longestTitle = 80;

type ChangePanelProps = {
  /** Waits for the learner's word. */
  change: HistoryChange | undefined;
  /** Of the last change. */
  error: unknown;
  /**
   * Locks the field and both pills, so a change can't be edited, sent again or dropped here while
   * it runs.
   */
  isChanging: boolean;
  onEdit: (change: HistoryChange | undefined) => void;
  onConfirm: (change: HistoryChange) => void;
};

/** Below the conversations: asks for a new title, or whether to delete; and says what went wrong. */
export function ChangePanel({ change, error, isChanging, onEdit, onConfirm }: ChangePanelProps) {
  const { colors } = useThemeColors();
  // Added to the panel's own 16 of padding: an inset of 34 gives 50, which keeps the pills clear
  // of the screen's edge.
  const { bottom } = useSafeAreaInsets();
  const copy = useZavCopy();
  // An error alone keeps the panel up: a pin that fails was never pending, yet its failure has to
  // be told somewhere.
  if (!change && !error) return null;
  const isRename = change?.kind === "rename";
  return (
    <View style={[styles.panel, { paddingBottom: 16 + bottom, borderColor: colors.border }]}>
      {change && <Text>{isRename ? "对话名称" : "删除此对话？历史消息将被移除。"}</Text>}
      {change?.kind === "delete" && (
        <Text localize={false} numberOfLines={2} tone="muted" size="sm">
          {change.conversation.title || copy("Zav 对话")}
        </Text>
      )}
      {isRename && (
        <Input
          autoFocus
          accessibilityLabel={copy("对话名称")}
          maxLength={longestTitle}
          editable={!isChanging}
          value={change.title}
          onChangeText={(title) => onEdit({ ...change, title })}
        />
      )}
      {change && (
        <View style={styles.actions}>
          <Pill
            label="确认"
            disabled={isChanging || (isRename && !change.title.trim())}
            onPress={() => onConfirm(change)}
          />
          <Pill label="取消" disabled={isChanging} onPress={() => onEdit(undefined)} />
        </View>
      )}
      <FailureLine error={error} text={failureText(error, "操作失败，请重试。")} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    alignSelf: "center",
    width: "100%",
    maxWidth: adaptiveLayout.formWidth,
    gap: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    paddingTop: 16,
    paddingHorizontal: spacing.gutter,
  },
  actions: { flexDirection: "row", gap: 8 },
});
