/*
 * Draws a note as a pressable row with its title, one line of detail and its status, and opens the
 * detail screen on a press. It is memoized, so a parent that renders again with the same note
 * object does not draw the row anew; a changed note must arrive as a new object to be seen.
 */
import { useRouter } from "expo-router";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { oneOf } from "@/i18n/fill-copy";
import type { MobileNoteItem } from "@/notebook/note-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";

/** One saved word or sentence. */
export const NoteRow = memo(function NoteRow({ note }: { note: MobileNoteItem }) {
  const kit = useMobileStyles();
  const router = useRouter();
  // The route needs the type beside the id, and gets itemType under the name "type".
  const { id, itemType } = note;
  // A missing detail is replaced by a text of the app, which is localized; a real detail is the
  // learner's content and is shown untouched. Both props must follow the same flag.
  return (
    <PressableView
      onPress={() => router.navigate({ pathname: "/note-detail", params: { id, type: itemType } })}
      style={[kit.surface, styles.row]}
    >
      <View style={styles.text}>
        <Text localize={false} numberOfLines={2} style={kit.cardTitle}>
          {note.title}
        </Text>
        <Text localize={note.detailMissing} numberOfLines={1} style={kit.meta}>
          {note.detailMissing ? oneOf(note.detail) : note.detail}
        </Text>
      </View>
      <Pill label={note.status} />
    </PressableView>
  );
});

/**
 * The text takes the width that the status leaves, so a long title is cut after two lines instead
 * of pushing the status out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  text: { flex: 1, gap: 4 },
});
