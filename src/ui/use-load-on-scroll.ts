import { useIsFocused } from "expo-router";
import { loadNextPage, type PagedList } from "./paged-list";

/**
 * For the end of a list that grows as the learner scrolls. Behind another screen a list may have no height: it then is
 * always at its end, and would load page after page.
 */
export function useLoadOnScroll(list: PagedList) {
  const inView = useIsFocused();
  return () => {
    if (inView && !list.isFetchNextPageError) void loadNextPage(list);
  };
}
