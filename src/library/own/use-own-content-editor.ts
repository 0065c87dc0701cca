import { createContext, useState } from "react";
import { changedChoice, changedFields } from "@/model/changed-fields";
import { isContentTag, normalizeContentTags } from "@/model/content-tags";
import type { ManagedContentItem } from "@/server/data/content-records";
import { isGone } from "@/server/transport/outcomes";
import { unsavedChanges, useLeaveGuard } from "@/ui/use-leave-guard";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useCoverChoice } from "../collections/use-cover-choice";
import { type ManagedContentEdit, readManagedContent, useUpdateManagedContentMutation } from "./queries";

type Draft = Pick<
  ManagedContentItem,
  "title" | "subtitle" | "author" | "description" | "level" | "tags" | "collectionIds"
>;

const draftOf = (item: ManagedContentItem): Draft => ({
  // The app's own word for a missing title must not become the title.
  title: item.untitled ? "" : item.title,
  subtitle: item.subtitle,
  author: item.author,
  description: item.description,
  level: item.level,
  tags: item.tags,
  collectionIds: item.collectionIds,
});

const deletedElsewhere = "这个内容已在别处被删除，你的修改无法保存。需要的文字可以先复制。";

const filled = (text: string | null) => text?.trim() || null;

/** The newest copy of an item with what the learner changed since its form was opened. */
function editedItem(newest: ManagedContentItem, opened: Draft, draft: Draft): ManagedContentEdit {
  const { tags, ...changes } = changedFields(opened, draft);
  const edited = { ...newest, ...changes };
  return {
    ...edited,
    title: edited.title.trim(),
    untitled: false,
    author: filled(edited.author),
    description: filled(edited.description),
    collectionIds: changedChoice(opened.collectionIds, draft.collectionIds, newest.collectionIds),
    tags: tags && normalizeContentTags(tags),
  };
}

/** Edits one item at a time, and asks before it drops what is not saved. */
export function useOwnContentEditor() {
  const { running, run } = useOneAtATime<"picking" | "saving">();
  /** The form that is open: what it began with, and what it holds now. */
  const [form, setForm] = useState<{ id: string; opened: Draft; draft: Draft }>();
  const [titleMissing, setTitleMissing] = useState(false);
  const [message, setMessage] = useState<string | null>(null);
  const cover = useCoverChoice({ initial: null, run, onMessage: setMessage });
  const { mutateAsync: update } = useUpdateManagedContentMutation();

  const isChanged =
    form !== undefined && (cover.changed || Object.keys(changedFields(form.opened, form.draft)).length > 0);
  const askFirst = useLeaveGuard(isChanged, unsavedChanges);

  const stop = () => {
    setForm(undefined);
    setMessage(null);
  };
  const start = (item: ManagedContentItem) => {
    const opened = draftOf(item);
    setForm({ id: item.id, opened, draft: opened });
    setTitleMissing(false);
    setMessage(null);
    cover.start(item.coverUrl);
  };

  const save = (item: ManagedContentItem) => {
    if (!form) return;
    const { opened, draft } = form;
    if (!draft.title.trim()) return setTitleMissing(true);
    setTitleMissing(false);
    void run("saving", (isMounted) => {
      setMessage(null);
      return cover
        .upload()
        .then(async ({ cover: coverUrl, coverObjectKey }) => {
          // The server wants the item whole, and another device may have changed what this form shows.
          const newest = await readManagedContent(item);
          if (!isMounted()) return;
          const edit = editedItem(newest, opened, draft);
          await update(
            coverUrl === undefined
              ? edit
              : { ...edit, coverUrl: coverObjectKey ? cover.shown : coverUrl, coverObjectKey },
          );
          stop();
        })
        .catch((error: unknown) => {
          setMessage(isGone(error) ? deletedElsewhere : "保存失败，请检查填写内容后重试。");
        });
    });
  };

  return {
    running,
    editedId: form?.id,
    draft: form?.draft,
    cover,
    message,
    titleMissing,
    /** Opens the form of an item, or closes it if it is open. */
    toggle: (item: ManagedContentItem) => askFirst(() => (item.id === form?.id ? stop() : start(item))),
    stop,
    save,
    change: (changed: Partial<Draft>) => {
      if (changed.title?.trim()) setTitleMissing(false);
      setForm((before) => before && { ...before, draft: { ...before.draft, ...changed } });
    },
    /** Stored tags of an older kind, which the selector does not know. */
    oldTags: form?.draft.tags.filter((tag) => !isContentTag(tag)) ?? [],
  };
}

/** For the form, which stands within a list that is not drawn anew with every letter. */
export const OwnContentEditing = createContext<ReturnType<typeof useOwnContentEditor> | undefined>(undefined);
