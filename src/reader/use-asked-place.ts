import { useState } from "react";
import type { ReaderNavigation } from "./components/reader-text";
import type { PagePlacement } from "./pages/page-placement";
import type { PlacementStore } from "./placement-store";

/** Where the learner was when they asked for another place, which may not open. */
type LeftPlace = { navigation: ReaderNavigation | undefined; placement: PagePlacement };

/** The other place of the text that the learner asked for last: a section, a link, a search result, a bookmark. */
export function useAskedPlace(store: PlacementStore) {
  const [navigation, setNavigation] = useState<ReaderNavigation>();
  const [left, setLeft] = useState<LeftPlace>();

  /** `isShown` says whether there is a text now to come back to. */
  function ask(place: Omit<ReaderNavigation, "navigationId">, isShown: boolean) {
    if (isShown) setLeft({ navigation, placement: store.getState() });
    const { placement } = store.send({ type: "navigate" });
    setNavigation({ ...place, navigationId: placement.navigation.id });
  }

  function returnTo(place: LeftPlace) {
    store.restore(place.placement);
    setNavigation(place.navigation);
  }
  return { navigation, ask, goBack: left && (() => returnTo(left)) };
}
