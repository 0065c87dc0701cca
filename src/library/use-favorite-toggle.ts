import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileContentItem } from "@/model/content-item";
import { showAlert } from "@/platform/alerts";
import { useInFlight } from "@/ui/use-in-flight";
import { favoriteToggleOptions } from "./favorite-toggle";

type Marked = Pick<MobileContentItem, "id" | "isFavorited">;

/**
 * Adds material to the favorites, several items side by side. A mark shows at once, and is taken back when it could not be
 * saved: until the lists have been read again takes too long to wait with the next one.
 */
export function useFavoriteToggle() {
  // biome-ignore lint/plugin: an item does not wait for the one marked before it
  const { mutateAsync } = useMutation(favoriteToggleOptions(useQueryClient()));
  const copy = useZavCopy();
  const running = useInFlight();
  const [marks, setMarks] = useState<Readonly<Record<string, boolean | undefined>>>({});

  async function save(id: string, kind: MobileContentItem["kind"], favorited: boolean) {
    const mark = (shown?: boolean) => setMarks((before) => ({ ...before, [id]: shown }));
    mark(favorited);
    try {
      await mutateAsync({ id, kind, favorited });
    } catch {
      showAlert({
        title: copy("保存失败，请重试"),
        message: copy("请检查网络后重试。"),
        buttons: [{ text: copy("好") }],
      });
    }
    mark();
    running.end(id);
  }
  return {
    isSaving: running.has,
    /** As the learner has left it, before the server has answered, too. */
    isFavorited: ({ id, isFavorited }: Marked) => marks[id] ?? isFavorited,
    toggle: ({ id, kind, isFavorited }: Marked & Pick<MobileContentItem, "kind">) => {
      if (running.begin(id)) void save(id, kind, !isFavorited);
    },
  };
}

/** Whether the one item that a screen shows is a favorite. */
export type Favorite = { isFavorited: boolean; isSaving: boolean; toggle: () => void };

/** Nothing for an item that cannot be kept. */
export function useFavorite(
  item: Pick<MobileContentItem, "id" | "kind" | "isFavorited" | "canFavorite"> | undefined,
): Favorite | undefined {
  const favorites = useFavoriteToggle();
  if (!item?.canFavorite) return undefined;
  return {
    isFavorited: favorites.isFavorited(item),
    isSaving: favorites.isSaving(item.id),
    toggle: () => favorites.toggle(item),
  };
}
