/*
 * Turns the route's parameters into a note reference and shows that note, a loading skeleton, or a
 * failure page. The draft, the deletion and the edit mode are held above these views, so switching
 * between them loses none of the three. Control also runs back from the deletion to the read: the
 * detail query is switched off while a deletion is pending or has succeeded. The early returns go
 * from no id or a gone note, through loading, to the content, and each later branch relies on the
 * earlier ones having been ruled out.
 */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { useUserId } from "@/server/session/use-user-id";
import { isGone, wasRefused } from "@/server/transport/outcomes";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { useBack } from "@/ui/use-back";
import { useMobileNoteDetailQuery } from "../notes";
import type { NoteRef } from "../queries";
import { NoteContent } from "./note-content";
import { useNoteDeletion } from "./note-deletion";
import { useNoteDraft } from "./note-draft";
import { UnsavedTextToCopy } from "./own-notes-editor";
import { useOwnNotes } from "./use-own-notes";

/** The page of one saved word, phrase or sentence. */
export function NoteDetailScreen() {
  const userId = useUserId();
  const params = useLocalSearchParams<{ id?: string | string[]; type?: string | string[] }>();
  // A repeated parameter arrives as an array; that and a missing one both become "", which leads
  // to the page for a missing id.
  const id = typeof params.id === "string" ? params.id : "";
  // Anything but exactly "sentence" counts as vocabulary, including a missing or repeated type.
  const itemType = params.type === "sentence" ? "sentence" : "vocabulary";
  // Drafts and questions belong to one learner's note.
  return <NoteDetail key={JSON.stringify([userId, itemType, id])} id={id} itemType={itemType} />;
}

function NoteDetail(noteRef: NoteRef) {
  const { id, itemType } = noteRef;
  const [editing, setEditing] = useState(false);
  const draft = useNoteDraft(noteRef);
  const deletion = useNoteDeletion(noteRef, draft, editing);
  const {
    data: note,
    error,
    isError,
    isFetching,
    refetch,
  } = useMobileNoteDetailQuery(noteRef, !deletion.underWay);
  const ownNotes = useOwnNotes(noteRef, draft, note?.notes);
  // False during a new attempt, so the failure banner above the kept note goes away while the
  // retry runs.
  const failed = isError && !isFetching;
  // A refresh that got no answer leaves the text readable; a note that the server refuses is gone.
  const gone = deletion.gone || (isError && (!note || wasRefused(error)));
  const retry = () => void refetch();
  /** The detail of a note that cannot be shown. */
  const reason = () => {
    // After a deletion here the error may be unset, so deletion.gone is asked first; the hint
    // about network and session is for errors that do not say the note is gone.
    if (!deletion.gone && !isGone(error)) return "请返回学习页重新打开，或检查网络和登录状态。";
    return draft.draft?.text
      ? "这个内容已在别处被删除，你的修改无法保存。需要的文字可以先复制。"
      : "内容暂不可用";
  };

  // Built before the early returns because it calls useBack: a hook has to run in the same order
  // at each render. The edit pill needs a note that is loaded and not gone.
  const header = (
    <Header
      title={itemType === "sentence" ? "句子详情" : "单词详情"}
      onBack={useBack("/(tabs)/learn")}
      backLabel="返回学习"
      action={
        note &&
        !gone && (
          <View>
            <Pill label="编辑" active={editing} onPress={() => setEditing(!editing)} />
          </View>
        )
      }
    />
  );
  // A missing id stops here at once and gets no retry, as there is nothing to ask for. A gone note
  // waits until fetching ends, so that a retry shows the skeleton instead of the old failure.
  if (!id || (gone && !isFetching))
    return (
      <Page>
        {header}
        <DataState
          title={id ? "笔记加载失败" : "缺少笔记 ID"}
          detail={reason()}
          onRetry={id ? retry : undefined}
        />
        {draft.draft?.text && <UnsavedTextToCopy text={draft.draft.text} />}
      </Page>
    );
  // Reached with an id, either before the first answer or while a gone note is being read again.
  if (!note || gone)
    return (
      <Page>
        {header}
        <DataState loading skeleton="text" title="正在加载笔记" detail="正在同步词句详情。" />
      </Page>
    );
  // The note is present here, though the last refresh may have failed: then the kept text stays,
  // with a banner and a retry above it.
  return (
    <NoteContent
      header={
        <>
          {header}
          {failed && (
            <DataState title="笔记加载失败" detail="已保留当前笔记，请检查网络后重试。" onRetry={retry} />
          )}
        </>
      }
      noteRef={noteRef}
      note={note}
      refreshing={isFetching}
      editing={editing}
      onEdit={() => setEditing(true)}
      ownNotes={ownNotes}
      deletion={deletion}
    />
  );
}
