/*
 * Draws one bookmark as a card: its label opens the place, two icon buttons ask for a new name or
 * for removal, and a name editor unfolds below them while `editor` is given. Nothing is remembered
 * here: the typed text, the pending flag and the error come down as props, and each press goes up
 * through a callback. So the parent decides which row is being edited, and when its editor goes
 * away.
 */
import Pencil from "lucide-react-native/icons/pencil";
import Trash from "lucide-react-native/icons/trash-2";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { IconButton } from "@/ui/icon-button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SheetTextInput } from "@/ui/sheet-text-input";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { type EbookBookmark, longestBookmarkLabel } from "../bookmark-queries";

/**
 * `label` is the text as it was typed. The editor trims it only to see whether anything is left,
 * so `onSave` has to trim it again before it is sent.
 */
type BookmarkEditorProps = {
  label: string;
  onLabel: (label: string) => void;
  onSave: () => void;
  onCancel: () => void;
  pending: boolean;
  error: Error | null;
};

type BookmarkRowProps = {
  bookmark: EbookBookmark;
  onChoose: () => void;
  onRename: () => void;
  onRemove: () => void;
  /**
   * These two lock the icon buttons only. The label itself stays pressable, so a place can still
   * be opened while a request runs.
   */
  canRename: boolean;
  canRemove: boolean;
  /** Present while this bookmark gets a new name. */
  editor?: BookmarkEditorProps;
};

export function BookmarkRow(props: BookmarkRowProps) {
  const { bookmark, onChoose, onRename, onRemove, canRename, canRemove, editor } = props;
  const kit = useMobileStyles();
  return (
    <View style={[kit.surface, styles.card]}>
      <View style={styles.row}>
        <PressableView onPress={onChoose} style={styles.name}>
          <Text localize={false} numberOfLines={2}>
            {bookmark.label}
          </Text>
        </PressableView>
        <IconButton Icon={Pencil} label="重命名书签" disabled={!canRename} onPress={onRename} />
        <IconButton Icon={Trash} label="删除书签" disabled={!canRemove} onPress={onRemove} />
      </View>
      {editor && <BookmarkEditor {...editor} />}
    </View>
  );
}

/**
 * While `pending`, the field is read-only and both pills are locked, so the text on screen stays
 * the one that was sent. A name of spaces alone trims to "" and cannot be saved. An error is shown
 * below the pills and leaves the text as it is, ready for another try.
 */
function BookmarkEditor({ label, onLabel, onSave, onCancel, pending, error }: BookmarkEditorProps) {
  const copy = useZavCopy();
  return (
    <View style={styles.editor}>
      <Text accessibilityRole="header">重命名书签</Text>
      <Input
        as={SheetTextInput}
        value={label}
        onChangeText={onLabel}
        selectTextOnFocus
        readOnly={pending}
        maxLength={longestBookmarkLabel}
        accessibilityLabel={copy("新的书签名称")}
      />
      <SideBySide>
        <Pill
          active
          label={pending ? "正在更新书签" : "保存书签名称"}
          disabled={pending || label.trim() === ""}
          onPress={onSave}
        />
        <Pill label="取消重命名" disabled={pending} onPress={onCancel} />
      </SideBySide>
      {error && (
        <Text accessibilityRole="alert" tone="danger">
          {`${copy("重命名失败，请重试。")} ${copy(failureText(error, ""))}`}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 8 },
  row: { flexDirection: "row", alignItems: "center", gap: 4 },
  name: { flex: 1, minHeight: 44, justifyContent: "center", paddingHorizontal: 6 },
  editor: { gap: 10, padding: 6 },
});
