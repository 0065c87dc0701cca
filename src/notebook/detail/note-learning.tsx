/*
 * Shows how far a note has been learned and when it is due, with the actions that follow from
 * that. Marking a note as mastered is a mutation; learning it anew and reviewing are navigation to
 * the review screen. What is displayed comes from the note passed in and not from the mutation's
 * result, so the status changes when the parent hands down a fresh note.
 */
import { useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import type { MobileNoteDetail } from "../note-records";
import { useUpdateNoteMasteryMutation } from "../notes";
import type { NoteRef } from "../queries";

type NoteLearningProps = { noteRef: NoteRef; note: MobileNoteDetail; editing: boolean };

/** How well a note is known, and the way to say that it is known, or to learn it anew. */
export function NoteLearning({ noteRef, note, editing }: NoteLearningProps) {
  // The label and the status go through copy separately and are joined afterwards, which is why
  // the Text below has localize turned off.
  const copy = useZavCopy();
  const router = useRouter();
  // While this is pending the pill is disabled, so a second press sends nothing; a failure shows
  // the alert and leaves the pill usable for another try.
  const mastery = useUpdateNoteMasteryMutation();
  // Saves nothing by itself: the id and type open the review on this one note, unlike the plain
  // "/review" link in NoteReview.
  const relearn = () =>
    router.navigate({ pathname: "/review", params: { id: noteRef.id, type: noteRef.itemType } });
  return (
    <View style={styles.column}>
      <Surface>
        <Text localize={false}>{copy("学习状态：") + copy(note.status)}</Text>
      </Surface>
      {editing && (
        <Text size="sm" tone="muted">
          学习进度会随卡片作答更新。
        </Text>
      )}
      {mastery.isError && <AlertText>保存失败，请重试</AlertText>}
      {note.learningStatus === "mastered" ? (
        <Pill label="重新学习" onPress={relearn} />
      ) : (
        <Pill
          label="标记为已掌握"
          disabled={mastery.isPending}
          onPress={() => mastery.mutate({ ...noteRef, learningStatus: "mastered" })}
        />
      )}
    </View>
  );
}

/** When a note comes up again. */
export function NoteReview({ note, refreshing }: { note: MobileNoteDetail; refreshing: boolean }) {
  // A refresh changes just the button's label; the link can still be pressed meanwhile.
  const router = useRouter();
  return (
    <TitledSurface small title="复习状态">
      <Text>{note.nextReviewLabel}</Text>
      <PrimaryButton accessibilityRole="link" onPress={() => router.navigate("/review")}>
        {refreshing ? "刷新中..." : "去复习"}
      </PrimaryButton>
    </TitledSurface>
  );
}

const styles = StyleSheet.create({ column: { gap: 12 } });
