import { useState, useSyncExternalStore } from "react";
import { createListeners } from "@/platform/listeners";
import {
  firstPlacement,
  type PagePlacement,
  type PlacementEvent,
  placementAfter,
} from "./pages/page-placement";

/**
 * Holds the learner's place outside of React: several events may come before the screen is drawn again, and most of
 * them change nothing that can be seen.
 */
function createPlacementStore() {
  const { subscribe, notify } = createListeners();
  let placement = firstPlacement;
  return {
    subscribe,
    current: () => placement,
    send(event: PlacementEvent) {
      const result = placementAfter(placement, event);
      placement = result.placement;
      notify();
      return result;
    },
    /** Back to an earlier state, whose pages are about to be listed again. */
    restore(earlier: PagePlacement) {
      placement = earlier;
      notify();
    },
  };
}

export type PlacementStore = ReturnType<typeof createPlacementStore>;

export const usePlacementStore = () => useState(createPlacementStore)[0];

/** The page that the learner is on, from 0. */
export function useCurrentPage({ subscribe, current }: PlacementStore) {
  const read = () => current().currentPageIndex;
  return useSyncExternalStore(subscribe, read, read);
}
