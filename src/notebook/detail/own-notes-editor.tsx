import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { copyText } from "@/platform/clipboard";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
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
      {notes.elsewhere !== undefined && (
        <ElsewhereNotes text={notes.elsewhere} onTake={notes.takeElsewhere} />
      )}
      <Input
        multiline
        editable={notes.ready}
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

/** Both devices have written: the learner decides, with the other text in view. */
function ElsewhereNotes({ text, onTake }: { text: string; onTake: () => void }) {
  return (
    <Surface emphasis>
      <Text role="alert" size="sm">
        这条笔记在另一台设备上也改过。保存后，你写的内容会替换下面这段：
      </Text>
      <Text selectable localize={!text}>
        {text || "（空白）"}
      </Text>
      <Pill label="改用这段内容" onPress={onTake} />
    </Surface>
  );
}

/** Outside of the edit mode the saved notes show, and what is not saved must not seem lost. */
export function UnsavedNotes({ onContinue }: { onContinue: () => void }) {
  return (
    <Surface emphasis>
      <Text size="sm">你写的内容还没有保存。</Text>
      <Pill label="继续编辑" onPress={onContinue} />
    </Surface>
  );
}

/** For the page of a note that another device has deleted, or that cannot be read: the text can be taken elsewhere. */
export function UnsavedTextToCopy({ text }: { text: string }) {
  const [outcome, setOutcome] = useState<string>();
  const copyNotes = () =>
    copyText(text).then(
      () => setOutcome("已复制"),
      () => setOutcome("无法复制"),
    );
  return (
    <TitledSurface small emphasis title="我的笔记">
      <Text selectable localize={false}>
        {text}
      </Text>
      <Pill label={outcome ?? "复制"} onPress={() => void copyNotes()} />
    </TitledSurface>
  );
}

function SaveStatus({ notes: { saving, failed, saved } }: { notes: OwnNotes }) {
  if (saving)
    return (
      <Text role="status" size="sm" tone="muted">
        正在保存...
      </Text>
    );
  if (failed) return <AlertText>保存失败，请稍后重试。</AlertText>;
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
  // Kept free, so that the page below it stays where it is.
  status: { minHeight: 20 },
  input: { minHeight: 132 },
});
