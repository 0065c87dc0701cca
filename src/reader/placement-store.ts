import { useState } from "react";
import { Store } from "@/platform/store";
import { useStore } from "@/platform/use-store";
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
  const { getState, subscribe, set } = new Store(firstPlacement);
  return {
    getState,
    subscribe,
    send(event: PlacementEvent) {
      const result = placementAfter(getState(), event);
      set(result.placement);
      return result;
    },
    /** Back to an earlier state, whose pages are about to be listed again. */
    restore: (earlier: PagePlacement) => set(earlier),
  };
}

export type PlacementStore = ReturnType<typeof createPlacementStore>;

export const usePlacementStore = () => useState(createPlacementStore)[0];

/** The page that the learner is on, from 0. */
export const useCurrentPage = (store: PlacementStore) =>
  useStore(store, ({ currentPageIndex }) => currentPageIndex);
