import { type ReaderAnchor, type ReaderPage, readerPageAnchor } from "./reader-pages";

type ShownPage = { page: ReaderPage; index: number };

/** `anchor` is the place on it that the learner comes back to; without one it is where the page begins. */
type AskedPage = ShownPage & { anchor?: ReaderAnchor };

/** Which page may count as the learner's: theirs to choose, or only the one that was asked for. */
type Asked =
  { by: "learner" } | { by: "placement"; index: number; arrives: boolean } | ({ by: "turn" } & AskedPage);

/**
 * Where the learner is in a text whose pages are cut anew with every change of size, translation or section. What the
 * list of pages shows counts only when the learner or a placement asked for it: lists also report pages while they are
 * laid out, rebuilt or passed by.
 */
export type PagePlacement = {
  /** The learner's place in the text. */
  currentAnchor: ReaderAnchor | null;
  /** A word that was looked up. It stays in sight when its meaning takes room from the pages, and moves no one. */
  held: ReaderAnchor | null;
  /** The place to look for in the pages that are being built. */
  restoreAnchor: ReaderAnchor | null;
  /** From the moment pages are replaced until the list shows the right one. */
  restoring: boolean;
  currentSectionId: string | null;
  lastPlacedPageId: string | null;
  /** The learner has moved since the text was opened. */
  userNavigated: boolean;
  /** The latest request for another section, and whether it still has to arrive. */
  navigation: { id: number; pending: boolean };
  currentPageIndex: number;
  listId: string;
  asked: Asked | null;
  shown: ShownPage | null;
  /** The learner moved while their place could not be saved. */
  unsaved: boolean;
};

export type PlacementEvent =
  /** Another section, a chapter, a link or a search result was asked for. */
  | { type: "navigate" }
  /** A word is about to be looked up. */
  | { type: "held"; anchor: ReaderAnchor }
  /** The list of pages was made anew. Its id tells its reports from those of the one before. */
  | { type: "rebuilt"; listId: string }
  /** The list has been laid out, with all of its pages, at the page that placement chose. */
  | { type: "placed"; listId: string; index: number; isRequestedSection: boolean }
  /** The learner took hold of the pages, by finger, wheel, key or focus. */
  | { type: "moved"; isPlaceholder: boolean }
  /** A page of the present list was asked for, such as from the contents. */
  | ({ type: "turn" } & AskedPage)
  /** The list shows a page; `atRest` once it has stopped moving. */
  | ({ type: "shown"; listId: string; isPlaceholder: boolean; atRest?: boolean } & ShownPage);

export type PlacementResult = {
  placement: PagePlacement;
  /** The page is the learner's new place. `arrived` when a navigation ends on it, which may know the place better. */
  reached?: ShownPage & { arrived: boolean };
  /** The list stands on a page that nobody asked for: take it there without a motion. */
  scrollTo?: number;
};

export const firstPlacement: PagePlacement = {
  currentAnchor: null,
  held: null,
  restoreAnchor: null,
  restoring: true,
  currentSectionId: null,
  lastPlacedPageId: null,
  userNavigated: false,
  navigation: { id: 0, pending: false },
  currentPageIndex: 0,
  listId: "",
  asked: null,
  shown: null,
  unsaved: false,
};

const isAt = (shown: ShownPage | null, { index }: ShownPage) => shown?.index === index;

function reach(placement: PagePlacement, shown: ShownPage, isPlaceholder: boolean): PlacementResult {
  const { page, index } = shown;
  const { asked, currentAnchor, held, restoreAnchor, navigation, lastPlacedPageId } = placement;
  const place = (asked?.by === "turn" && asked.anchor) || readerPageAnchor(page);
  const isPlaced = asked?.by === "placement";
  const arrived = isPlaced && asked.arrives;
  const isRestored = isPlaced && restoreAnchor !== null;
  const isWaiting = navigation.pending && !arrived;
  // Who looked up a word at once has not been on any page yet.
  const isBack = isRestored && currentAnchor !== null;
  const isNew = placement.unsaved || arrived || !(isBack || isWaiting || page.id === lastPlacedPageId);
  // A look-up moves the pages, not the learner.
  const restored = (held && currentAnchor) ?? restoreAnchor;
  const next: PagePlacement = {
    ...placement,
    // The place itself, not the start of the page that holds it: otherwise it would drift with every change of size.
    currentAnchor: isRestored ? restored : isNew ? place : currentAnchor,
    held: isPlaceholder ? held : null,
    restoreAnchor: null,
    restoring: isPlaceholder,
    currentSectionId: page.sectionIds.at(-1) ?? page.sectionId,
    lastPlacedPageId: page.id,
    navigation: { ...navigation, pending: isWaiting },
    currentPageIndex: index,
    unsaved: isPlaceholder && isNew,
  };
  return { placement: next, reached: isNew && !isPlaceholder ? { ...shown, arrived } : undefined };
}

export function placementAfter(placement: PagePlacement, event: PlacementEvent): PlacementResult {
  const { navigation, asked } = placement;
  switch (event.type) {
    case "held":
      return { placement: { ...placement, held: event.anchor } };
    case "navigate":
      return {
        placement: {
          ...firstPlacement,
          listId: placement.listId,
          userNavigated: true,
          navigation: { id: navigation.id + 1, pending: true },
        },
      };
    case "rebuilt": {
      // On the way to a page that the list had not reached yet.
      const ahead = asked?.by === "turn" && asked.page.id !== placement.lastPlacedPageId && asked.page;
      const { held, restoreAnchor, currentAnchor } = placement;
      const anchor = (ahead && readerPageAnchor(ahead)) || held || restoreAnchor || currentAnchor;
      return {
        placement: {
          ...placement,
          listId: event.listId,
          restoring: true,
          // A request that has yet to arrive names the place itself.
          restoreAnchor: navigation.pending ? null : anchor,
          lastPlacedPageId: null,
          asked: null,
          shown: null,
          unsaved: placement.unsaved || ahead !== false,
        },
      };
    }
    case "placed": {
      const { listId, index, isRequestedSection } = event;
      // A newer list took its place.
      if (listId !== placement.listId) return { placement };
      const { shown } = placement;
      // The learner was faster. A page asked for before the layout was ready may have been missed.
      if (asked)
        return { placement, scrollTo: asked.by === "turn" && !isAt(shown, asked) ? asked.index : undefined };
      const arrives = navigation.pending && isRequestedSection;
      const next: PagePlacement = { ...placement, asked: { by: "placement", index, arrives } };
      return shown?.index === index ? reach(next, shown, false) : { placement: next, scrollTo: index };
    }
    case "moved": {
      const next = { ...placement, held: null, asked: { by: "learner" } as const, userNavigated: true };
      const restoring = event.isPlaceholder && placement.restoring;
      return { placement: { ...next, restoring, navigation: { ...navigation, pending: false } } };
    }
    case "turn": {
      const { page, index, anchor } = event;
      const next = {
        ...placement,
        held: null,
        asked: { by: "turn", page, index, anchor } as const,
        userNavigated: true,
      };
      return { placement: { ...next, navigation: { ...navigation, pending: false } } };
    }
    case "shown": {
      const { page, index, listId, isPlaceholder, atRest } = event;
      if (listId !== placement.listId) return { placement };
      const next = { ...placement, shown: { page, index } };
      if (!asked) return { placement: next };
      if (asked.by === "learner" || asked.index === index) {
        const result = reach(next, { page, index }, isPlaceholder);
        // From here on the list may move only when it is asked again.
        if (atRest || asked.by === "placement") result.placement.asked = { by: "turn", page, index };
        return result;
      }
      const isAstray = asked.by === "placement" || atRest;
      return { placement: next, scrollTo: isAstray ? asked.index : undefined };
    }
  }
}
