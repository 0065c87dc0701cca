/*
 * Draws one conversation as a row: pressing its title opens it, and three pills ask for a pin, a
 * rename or a deletion. The row changes nothing itself; it hands a change with the whole
 * conversation in it to onChange, and the caller decides whether to send it at once or to ask
 * first. Two locks work apart from each other: busy stops the opening, and isChanging stops the
 * pills.
 */
import FileText from "lucide-react-native/icons/file-text";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { EarlierConversation, HistoryChange } from "../queries";

type ConversationRowProps = {
  conversation: EarlierConversation;
  /** A reply is being written, or a voice is heard: the open conversation is not left. */
  busy: boolean;
  /**
   * Matters for deletion alone: while busy, the open conversation can't be deleted, though the
   * others still can.
   */
  isOpen: boolean;
  isChanging: boolean;
  onSelect: (id: string) => void;
  /**
   * The conversation goes along as it is listed now. For a pin, its present pinned value is the
   * one that gets inverted when the change is sent.
   */
  onChange: (change: HistoryChange) => void;
};

/** One earlier conversation: opens it, or changes it. */
export function ConversationRow(props: ConversationRowProps) {
  const { conversation, busy, isOpen, isChanging, onSelect, onChange } = props;
  // A rename starts from this raw title, so an untitled conversation opens with an empty field and
  // not with the fallback name that the row shows.
  const { id, title, pinned, hasReferences } = conversation;
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // The server may still be looking for one.
  const name = title || copy("Zav 对话");
  return (
    <Surface style={styles.row}>
      <PressableView disabled={busy} onPress={() => onSelect(id)} style={styles.title}>
        {hasReferences && (
          <View role="img" aria-label={copy("含引用资料")}>
            <FileText size={16} color={colors.mutedForeground} aria-hidden />
          </View>
        )}
        <Text localize={false} numberOfLines={2} style={[kit.cardTitle, styles.words]}>
          {pinned ? `★ ${name}` : name}
        </Text>
      </PressableView>
      <SideBySide>
        <Pill
          label={pinned ? "取消置顶" : "置顶"}
          disabled={isChanging}
          onPress={() => onChange({ kind: "pin", conversation })}
        />
        <Pill
          label="改名"
          disabled={isChanging}
          onPress={() => onChange({ kind: "rename", conversation, title })}
        />
        <Pill
          label="删除"
          disabled={isChanging || (busy && isOpen)}
          onPress={() => onChange({ kind: "delete", conversation })}
        />
      </SideBySide>
    </Surface>
  );
}

const styles = StyleSheet.create({
  row: { gap: 10 },
  title: { flexDirection: "row", alignItems: "center", gap: 8, minHeight: 28 },
  words: { flex: 1 },
});
