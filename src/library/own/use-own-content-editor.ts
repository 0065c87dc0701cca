import { useState } from "react";
import { isContentTag, normalizeContentTags } from "@/model/content-tags";
import type { ManagedContentItem } from "@/server/data/content-records";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useCoverChoice } from "../collections/use-cover-choice";
import { type ManagedContentEdit, useUpdateManagedContentMutation } from "./queries";

type Draft = Pick<ManagedContentItem, "title" | "subtitle" | "author" | "description" | "level" | "tags">;

/** What the learner changed about the collections: true for one that now holds the item, false for one that doesn't. */
type Placement = Readonly<Record<string, boolean>>;

const placedIn = (stored: readonly string[], placement: Placement) => [
  ...stored.filter((id) => placement[id] !== false),
  ...Object.keys(placement).filter((id) => placement[id] && !stored.includes(id)),
];

const filled = (text: string | null) => text?.trim() || null;

/** Edits one item at a time; what is not saved is dropped with the screen. */
export function useOwnContentEditor() {
  const { running, run } = useOneAtATime<"picking" | "saving">();
  const [editedId, setEditedId] = useState<string>();
  const [draft, setDraft] = useState<Draft>();
  const [placement, setPlacement] = useState<Placement>({});
  const [tagsTouched, setTagsTouched] = useState(false);
  const [titleMissing, setTitleMissing] = useState(false);
  const [message, setMessage] = useState<string | null>(null);
  const cover = useCoverChoice({ initial: null, run, onMessage: setMessage });
  const { mutateAsync: update } = useUpdateManagedContentMutation();

  const stop = () => {
    setEditedId(undefined);
    setDraft(undefined);
    setMessage(null);
  };

  const save = (item: ManagedContentItem) => {
    if (!draft) return;
    const title = draft.title.trim();
    if (!title) return setTitleMissing(true);
    setTitleMissing(false);
    void run("saving", (isMounted) => {
      setMessage(null);
      return cover
        .upload()
        .then(async ({ cover: coverUrl, coverObjectKey }) => {
          if (!isMounted()) return;
          const edit: ManagedContentEdit = {
            ...item,
            ...draft,
            title,
            author: filled(draft.author),
            description: filled(draft.description),
            coverUrl,
            coverObjectKey,
            // As they are now: they may have been changed beside this form, too.
            collectionIds: placedIn(item.collectionIds, placement),
            tags: tagsTouched ? normalizeContentTags(draft.tags) : undefined,
          };
          await update(edit);
          stop();
        })
        .catch(() => setMessage("保存失败，请检查填写内容后重试。"));
    });
  };

  return {
    running,
    editedId,
    draft,
    cover,
    message,
    titleMissing,
    start: (item: ManagedContentItem) => {
      const { untitled, subtitle, author, description, level } = item;
      setEditedId(item.id);
      setDraft({
        // The app's own word for a missing title must not become the title.
        title: untitled ? "" : item.title,
        subtitle,
        author,
        description,
        level,
        tags: [...item.tags],
      });
      setPlacement({});
      setTagsTouched(false);
      setTitleMissing(false);
      cover.change(item.coverUrl);
    },
    stop,
    save,
    change: (changed: Partial<Draft>) => {
      if (changed.title?.trim()) setTitleMissing(false);
      if (changed.tags) setTagsTouched(true);
      setDraft((before) => before && { ...before, ...changed });
    },
    /** The collections that will hold the item. */
    collectionsOf: (item: ManagedContentItem) => placedIn(item.collectionIds, placement),
    place: (collectionId: string, held: boolean) =>
      setPlacement((before) => ({ ...before, [collectionId]: held })),
    /** Stored tags of an older kind, which the selector does not know. */
    oldTags: draft?.tags.filter((tag) => !isContentTag(tag)) ?? [],
  };
}

export type OwnContentEditor = ReturnType<typeof useOwnContentEditor>;
