import { StyleSheet, View } from "react-native";
import { PrimaryButton } from "@/ui/button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { longestOwnNotes, type OwnNotes } from "./use-own-notes";

/** Where the learner writes about a word or sentence. */
export function OwnNotesEditor({ notes }: { notes: OwnNotes }) {
  const kit = useMobileStyles();
  return (
    <View style={styles.editor}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" aria-level={2} style={[kit.sectionTitle, styles.title]}>
          我的笔记
        </Text>
        <Text localize={false} style={kit.meta}>
          {`${notes.text.length}/${longestOwnNotes}`}
        </Text>
      </View>
      <Input
        multiline
        maxLength={longestOwnNotes}
        placeholder="记录自己的理解、联想或使用场景"
        value={notes.text}
        onChangeText={notes.type}
        style={styles.input}
      />
      <PrimaryButton disabled={!notes.canSave} onPress={notes.save}>
        {notes.saving ? "保存中..." : "保存笔记"}
      </PrimaryButton>
      <View style={styles.status}>
        <SaveStatus notes={notes} />
      </View>
    </View>
  );
}

function SaveStatus({ notes: { saving, failed, saved } }: { notes: OwnNotes }) {
  if (saving)
    return (
      <Text role="status" size="sm" tone="muted">
        正在保存...
      </Text>
    );
  if (failed)
    return (
      <Text role="alert" size="sm" tone="danger">
        保存失败，请稍后重试。
      </Text>
    );
  if (!saved) return null;
  return (
    <Text role="status" size="sm" tone="muted">
      已保存。
    </Text>
  );
}

const styles = StyleSheet.create({
  editor: { gap: 12 },
  heading: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1 },
  // Kept free, because a line added at the end of the page would come up beneath the dock.
  status: { minHeight: 20 },
  input: { height: "auto", minHeight: 132 },
});
