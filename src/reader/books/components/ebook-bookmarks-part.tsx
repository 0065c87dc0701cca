/*
 * Lists the bookmarks of one book version page by page, and lets the learner save the current
 * place, rename a bookmark or delete one. Saving, renaming and deleting are separate mutations,
 * and the flags of each decide which controls are locked meanwhile. `renamed` and `removed` hold
 * the bookmark that is being worked on: the first opens the editor in its row, the second a
 * confirmation dialog. The text for a new bookmark belongs to the parent, so it outlives this
 * component.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import { type Dispatch, type SetStateAction, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { cutText } from "@/model/cut-text";
import type { EbookLocator } from "@/model/ebook-locator";
import { subscribeAppActive } from "@/platform/app-state";
import { failureText } from "@/server/transport/failure-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { DataState } from "@/ui/data-state";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { Pill } from "@/ui/pill";
import { SheetTextInput } from "@/ui/sheet-text-input";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import {
  type EbookBookmark,
  ebookBookmarksQuery,
  longestBookmarkLabel,
  useDeleteEbookBookmark,
  useSaveEbookBookmark,
} from "../bookmark-queries";
import { BookmarkRow } from "./bookmark-row";

/**
 * `label` is the name a bookmark gets when the learner types none. It may be too long here, since
 * it is cut on saving.
 */
export type CurrentEbookPlace = { locator: EbookLocator; label: string };

type EbookBookmarksPartProps = {
  documentId: string;
  contentChecksum: string;
  name: string;
  /**
   * Takes an updater as well as a text, because a failed save has to look at what stands in the
   * field at that moment.
   */
  onName: Dispatch<SetStateAction<string>>;
  getCurrentLocation: () => CurrentEbookPlace | undefined;
  onChoose: (locator: EbookLocator) => void;
};

/** The learner's named places in this version of the book, kept by the server. */
export function EbookBookmarksPart(props: EbookBookmarksPartProps) {
  const { documentId, contentChecksum, name, onName, getCurrentLocation, onChoose } = props;
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const list = useInfiniteQuery(ebookBookmarksQuery(documentId, contentChecksum));
  // The same hook twice, so that each use has its own pending flag and error: a failed rename
  // shows in the row's editor and not in the status line of saving.
  const save = useSaveEbookBookmark();
  const rename = useSaveEbookBookmark();
  const remove = useDeleteEbookBookmark();
  // The whole bookmark and not just its id: its row is still drawn, and its locator still sent,
  // when the list no longer contains it.
  const [renamed, setRenamed] = useState<EbookBookmark>();
  const [newLabel, setNewLabel] = useState("");
  const [removed, setRemoved] = useState<EbookBookmark>();
  const [isPlaceUnknown, setPlaceUnknown] = useState(false);
  const { refetch } = list;
  // Bookmarks may have changed elsewhere while the app was in the background, so coming back reads
  // the list again. What `subscribeAppActive` returns serves as the effect's cleanup.
  useEffect(
    () =>
      subscribeAppActive((active) => {
        if (active) void refetch();
      }),
    [refetch],
  );

  function saveCurrent() {
    const place = getCurrentLocation();
    // Also false when there is no place at all, since `undefined` never equals a checksum. A
    // locator from another version of the book must not be saved among the bookmarks of this one.
    const isKnown = place?.locator.contentChecksum === contentChecksum;
    setPlaceUnknown(!isKnown);
    // Clears the outcome of the save before, even if this one ends at the next line; an old
    // success would otherwise outlast the attempt.
    save.reset();
    if (!place || !isKnown) return;
    // "  Ending " is saved as "Ending", while "   " trims to nothing and gives way to the label of
    // the place, cut to the permitted length.
    const label = name.trim() || cutText(place.label, longestBookmarkLabel);
    // Not by the answer: it may come once the sheet is closed, and the next bookmark would get this name.
    onName("");
    // Callbacks handed to `mutate` are not run once the component is gone, but this promise still
    // settles, and `onName` reaches the parent's state. So a failed name comes back even if the
    // sheet was closed meanwhile. After "A" was sent, an empty field gets "A" again, whereas a "B"
    // that stands there stays.
    save
      .mutateAsync({ documentId, ebookLocator: place.locator, label })
      // The name of the next one may stand there by now.
      .catch(() => onName((next) => next || name));
  }

  // Empty until the first page arrives, which is why the text for an empty list also waits for
  // `list.data`.
  const listed = list.data?.pages.flatMap((page) => page.list) ?? [];
  // Other devices may have moved it off the pages that are read, or deleted it, while the learner types.
  const bookmarks = !renamed || listed.some(({ id }) => id === renamed.id) ? listed : [renamed, ...listed];
  // The first that applies wins: an unknown place, then a failed save, then a successful one.
  // Otherwise this is `false`, and no line is drawn.
  const status = isPlaceUnknown
    ? "当前书籍位置不可用。"
    : save.error
      ? failureText(save.error, "保存失败，请重试。")
      : save.isSuccess && "已保存到云端。";
  // Saving and renaming wait for each other. A running deletion is not counted: it locks the
  // buttons of the rows, but a new place can still be saved.
  const busy = save.isPending || rename.isPending;
  return (
    <View style={styles.part}>
      <Text accessibilityRole="header" style={kit.cardTitle}>
        云端书签
      </Text>
      <Input
        as={SheetTextInput}
        value={name}
        onChangeText={onName}
        // A failure brings its text back.
        editable={!save.isPending}
        maxLength={longestBookmarkLabel}
        placeholder="名称（默认使用当前章节）"
        accessibilityLabel={copy("书签名称")}
      />
      <SideBySide>
        <Pill
          active
          label={save.isPending ? "正在保存书签" : "保存当前位置"}
          disabled={busy}
          onPress={saveCurrent}
        />
      </SideBySide>
      {status && (
        <Text accessibilityLiveRegion="polite" style={kit.meta}>
          {status}
        </Text>
      )}
      {list.isPending && <DataState loading title="正在同步书签" detail="正在读取当前书籍版本的书签。" />}
      {list.isError && !list.data && (
        <DataState title="书签同步失败" detail={failureText(list.error)} onRetry={() => void refetch()} />
      )}
      {bookmarks.map((bookmark) => (
        <BookmarkRow
          key={bookmark.id}
          bookmark={bookmark}
          onChoose={() => onChoose(bookmark.ebookLocator)}
          onRename={() => {
            // An error from an earlier rename would otherwise appear at once in the editor of this
            // row.
            rename.reset();
            setRenamed(bookmark);
            setNewLabel(bookmark.label);
          }}
          onRemove={() => {
            // Likewise, the dialog must not open with the failure of an earlier deletion.
            remove.reset();
            setRemoved(bookmark);
          }}
          canRename={!busy && !remove.isPending}
          canRemove={!rename.isPending && !remove.isPending}
          editor={
            renamed?.id === bookmark.id
              ? {
                  label: newLabel,
                  onLabel: setNewLabel,
                  // Renaming is saving again with the same locator and another label; no id is
                  // sent. The editor closes on success only, so a failure leaves the typed text in
                  // place.
                  onSave: () =>
                    rename.mutate(
                      { documentId, ebookLocator: renamed.ebookLocator, label: newLabel.trim() },
                      { onSuccess: () => setRenamed(undefined) },
                    ),
                  onCancel: () => setRenamed(undefined),
                  pending: rename.isPending,
                  error: rename.error,
                }
              : undefined
          }
        />
      ))}
      {list.data && bookmarks.length === 0 && <Text style={kit.meta}>还没有书签。</Text>}
      <LoadMore list={list} more="更多书签" failed="重试后续书签" />
      {removed && (
        <ConfirmationDialog
          title="删除这个书签？"
          confirmLabel="删除"
          destructive
          pending={remove.isPending}
          onClose={() => setRemoved(undefined)}
          onConfirm={() =>
            remove.mutate(
              { documentId, id: removed.id, ebookLocator: removed.ebookLocator },
              {
                // Runs on success only; after a failure the dialog stays open with its message. An
                // editor on the same bookmark has to close too, or `bookmarks` would put the
                // deleted one back at the top of the list as the one being renamed.
                onSuccess() {
                  setRemoved(undefined);
                  if (renamed?.id === removed.id) setRenamed(undefined);
                },
              },
            )
          }
        >
          <Text localize={false}>{removed.label}</Text>
          {remove.isError && (
            <Text accessibilityRole="alert" tone="danger">
              删除失败，请重试。
            </Text>
          )}
        </ConfirmationDialog>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 12, paddingTop: 12 },
});
