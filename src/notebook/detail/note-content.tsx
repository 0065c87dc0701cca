/*
 * Lays out the page of one saved note. The item type in noteRef decides some of the parts: a
 * sentence can get the AI pill and shows the time of its last update, while a vocabulary item gets
 * related examples. The editing flag swaps the learner's notes for an editor and adds deletion and
 * review at the end. The state of the notes being edited and of the deletion is handed in by the
 * caller, so it does not depend on which of these parts are on the screen.
 */
import { useRouter } from "expo-router";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { ZavMarkdown } from "@/assistant/markdown/zav-markdown";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { mobileZavEnabled } from "@/platform/build-flags";
import { GlassDock } from "@/ui/glass-dock";
import { formatHistoryDate } from "@/ui/history-date";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { ZavPill } from "@/ui/zav-pill";
import type { MobileNoteDetail } from "../note-records";
import { NoteSources } from "../note-sources";
import type { NoteRef } from "../queries";
import { NoteDeletion, type useNoteDeletion } from "./note-deletion";
import { NoteLearning, NoteReview } from "./note-learning";
import { NoteMeaning } from "./note-meaning";
import { NoteOrigin } from "./note-origin";
import { OwnNotesEditor, UnsavedNotes } from "./own-notes-editor";
import { NotebookRelatedExamples } from "./related-examples";
import type { OwnNotes } from "./use-own-notes";

type NoteContentProps = {
  header: ReactNode;
  noteRef: NoteRef;
  note: MobileNoteDetail;
  /**
   * Goes to NoteReview alone, so it has no effect outside edit mode.
   */
  refreshing: boolean;
  editing: boolean;
  onEdit: () => void;
  /**
   * Held by the caller, so unsaved text can outlast edit mode: when dirty is set outside it,
   * UnsavedNotes appears and leads back through onEdit.
   */
  ownNotes: OwnNotes;
  deletion: ReturnType<typeof useNoteDeletion>;
};

/** Everything the notebook knows about a note, and in edit mode the ways to change it. */
export function NoteContent({
  header,
  noteRef,
  note,
  refreshing,
  editing,
  onEdit,
  ownNotes,
  deletion,
}: NoteContentProps) {
  const { id, itemType } = noteRef;
  const router = useRouter();
  // At least 12, and more where the device's lower inset is larger. With an inset of 34 the dock
  // sits 34 above the edge, and the page gets 34 + 64 = 98 of padding, so that its last part can
  // scroll clear of the dock.
  const bottom = Math.max(12, useSafeAreaInsets().bottom);
  return (
    <View style={styles.screen}>
      <Page contentContainerStyle={{ paddingBottom: bottom + 64 }}>
        {header}
        {mobileZavEnabled && itemType === "sentence" && (
          <ZavPill
            label="与 AI 继续学习"
            onPress={() => router.navigate({ pathname: "/zav", params: { sentenceId: id } })}
          />
        )}
        <NoteMeaning note={note} />
        {editing ? (
          <OwnNotesEditor notes={ownNotes} />
        ) : (
          <>
            {note.notes?.trim() && (
              <TitledSurface small title="我的笔记">
                <ZavMarkdown typed text={note.notes} />
              </TitledSurface>
            )}
            {ownNotes.dirty && <UnsavedNotes onContinue={onEdit} />}
          </>
        )}
        <View>
          <NoteOrigin noteRef={noteRef} note={note} />
          {itemType === "sentence" && <UpdatedAt time={note.updatedAt} />}
        </View>
        {itemType === "vocabulary" && <NotebookRelatedExamples id={id} editable={editing} />}
        <TitledSurface small title="来源与语境">
          <NoteSources id={id} itemType={itemType} editable={editing} />
        </TitledSurface>
        <NoteLearning noteRef={noteRef} note={note} editing={editing} />
        {editing && (
          <>
            <NoteDeletion itemType={itemType} deletion={deletion} />
            <NoteReview note={note} refreshing={refreshing} />
          </>
        )}
      </Page>
      <GlassDock style={[styles.dock, { bottom }]}>
        <Text size="sm">✓ 已加入笔记本</Text>
      </GlassDock>
    </View>
  );
}

function UpdatedAt({ time }: { time: MobileNoteDetail["updatedAt"] }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // useInterfaceLanguage is a hook, even though it stands inside an argument. It has to stay above
  // the early return, because React needs the same hooks in the same order on each render.
  const date = formatHistoryDate(time, useInterfaceLanguage(), true);
  // Without a date the label would stand alone, so the whole line is left out.
  if (!date) return null;
  return (
    <Text localize={false} style={kit.meta}>
      {`${copy("更新时间")} ${date}`}
    </Text>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  // What lies beneath it can still be pressed.
  dock: {
    position: "absolute",
    alignSelf: "center",
    paddingHorizontal: 18,
    paddingVertical: 10,
    pointerEvents: "none",
  },
});
