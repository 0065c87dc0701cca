import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileContentItem } from "@/model/content-item";
import { showAlert } from "@/platform/alerts";
import { useToggleFavoriteMutation } from "./favorite-toggle";

/** Bookmarks material, one item at a time. The screen shows the new state once it has been fetched again. */
export function useFavoriteToggle() {
  const { isPending, mutate } = useToggleFavoriteMutation();
  const copy = useZavCopy();

  const toggle = ({ id, kind, isFavorited }: Pick<MobileContentItem, "id" | "kind" | "isFavorited">) =>
    mutate(
      { id, kind, favorited: !isFavorited },
      {
        onError: () =>
          showAlert({
            title: copy("保存失败，请重试"),
            message: copy("请检查网络后重试。"),
            buttons: [{ text: copy("好") }],
          }),
      },
    );
  return { isPending, toggle };
}
