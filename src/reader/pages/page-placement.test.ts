/*
 * Plays a learner and a page list against placementAfter and checks where both come to rest.
 * createReader keeps the state of the pretended screen: actions change it and send events, while
 * the list's own reports wait in a queue that is emptied bit by bit, so that they arrive among
 * later actions. What the learner asked for last is tracked apart from the placement, and finish
 * compares the two once the queue has run dry. Two look-ups of a word follow a fixed course
 * instead of a random one.
 */
import { firstPlacement, type PlacementEvent, placementAfter } from "./page-placement";
import { paginateReaderBlocks } from "./pagination";
import { placementPage } from "./placement-page";
import type { ReaderBlock } from "./reader-blocks";
import { type ReaderAnchor, readerAnchorPage, readerPageAnchor } from "./reader-pages";

/** The same numbers for the same seed, so that a failure can be run again. */
function seeded(seed: number) {
  let state = seed * 2654435761;
  return (below: number) => {
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 3266489917) | 0;
    // The unsigned shift gives a number from 0 up even when the state is negative, so the result
    // can serve as an index below the bound.
    return (state >>> 8) % below;
  };
}

const paragraph = (section: string, index: number) =>
  `<p>${Array.from({ length: 25 + (index % 3) * 9 }, (_, word) => `${section}${index}x${word}`).join(" ")}</p>`;
const sections = ["a", "b", "c"].map((id, sectionIndex): ReaderBlock => {
  const contentHtml = Array.from({ length: 12 }, (_, index) => paragraph(id, index)).join("");
  const none = { title: null, contentText: "", cues: [], translationText: null };
  return { ...none, id, sectionId: id, sectionIndex, contentHtml };
});
const capacities = [90, 140, 210];
const cut = (section: number, size: number) =>
  paginateReaderBlocks([sections[section] as ReaderBlock], {
    lineCapacity: 12,
    lineHeight: 31,
    capacity: capacities[size] as number,
  });

/**
 * Makes places within one section comparable: fragment 2 at offset 30 becomes 2000030. A missing
 * anchor counts as past the end, which suits the page after the last one.
 */
const order = (anchor: ReaderAnchor | null) =>
  anchor ? anchor.fragmentIndex * 1e6 + anchor.offset : Infinity;

/** A screen whose list lays itself out late, reports pages that it only passes, and is rebuilt at any moment. */
function createReader(random: (below: number) => number, firstSize = 0) {
  let placement = firstPlacement;
  let request = 0;
  let wanted: ReaderAnchor | null = null;
  // Where the recorded page begins and where the next one begins, so the page covers the places
  // from the first up to, but without, the second.
  let saved: [ReaderAnchor | null, ReaderAnchor | null] = [null, null];
  let [section, size, isPlaceholder, lists] = [0, firstSize, false, 0];
  let pages = cut(0, size);
  let position = 0;
  let motions = 0;
  const later: (() => void)[] = [];

  const anchorOf = (index: number) => {
    const page = pages[index];
    return page ? readerPageAnchor(page) : null;
  };
  const send = (event: PlacementEvent) => {
    const { placement: next, reached, scrollTo } = placementAfter(placement, event);
    placement = next;
    if (reached) {
      // What is recorded is what the learner sees at this moment, and final.
      expect([reached.index, isPlaceholder]).toEqual([position, false]);
      saved = [anchorOf(reached.index), anchorOf(reached.index + 1)];
    }
    // Queued and not carried out at once, so that other actions can come before the list obeys.
    if (scrollTo !== undefined) later.push(scrolling(scrollTo));
  };
  const show = (index: number, atRest = false) => {
    const page = pages[index];
    if (!page) return;
    // Set before the event is sent, because send compares the recorded page with this position.
    position = index;
    send({ type: "shown", listId: `${lists}`, page, index, isPlaceholder, atRest });
  };
  /** A finger or another motion ends the one that is under way. */
  const scrolling = (index: number, atRest = true) => {
    // Names the motion as it is now. Once a swipe, a turn or a rebuild changes either number, the
    // returned step does nothing.
    const motion = `${lists}:${motions}`;
    return () => motion === `${lists}:${motions}` && show(index, atRest);
  };
  const rebuild = () => {
    lists++;
    const list = lists;
    pages = cut(section, size);
    send({ type: "rebuilt", listId: `${list}` });
    const choice = { pages, blocks: new Map(), sections: [], opened: {}, request: request ? {} : undefined };
    const { restoreAnchor, currentSectionId } = placement;
    const index = placementPage({ ...choice, restoreAnchor, currentSectionId });
    // One list in three opens on its first page instead of the chosen one, and has to be sent to
    // the right page after it is placed.
    position = random(3) === 0 ? 0 : index;
    later.push(() => list === lists && show(position));
    if (!isPlaceholder)
      later.push(() => {
        if (list === lists) send({ type: "placed", listId: `${list}`, index, isRequestedSection: true });
      });
  };
  /** Asking for the page that one is on asks for nothing new. */
  const ask = (index: number) => {
    // A place inside the present page is kept: replacing it with the start of the page would lose
    // the exact place after a resize.
    if (index !== position || !wanted || readerAnchorPage(pages, wanted) !== index) wanted = anchorOf(index);
  };
  const actions = [
    function swipe() {
      const next = Math.min(pages.length - 1, Math.max(0, position + (random(3) === 0 ? -1 : 1)));
      motions++;
      send({ type: "moved", isPlaceholder });
      ask(next);
      show(next);
      if (random(2)) show(next, true);
    },
    function turn() {
      const index = random(pages.length);
      ask(index);
      send({ type: "turn", index, page: pages[index] as (typeof pages)[number] });
      motions++;
      // The list reports a page halfway before it arrives: from 2 to 7 it passes 5 without resting
      // there, and that page must not be recorded.
      later.push(scrolling(Math.round((position + index) / 2), false), scrolling(index));
    },
    function resize() {
      size = random(capacities.length);
      rebuild();
    },
    function cutGradually() {
      isPlaceholder = true;
      rebuild();
      const list = lists;
      later.push(() => {
        // A newer list drops this step and leaves the placeholder standing, which finish then
        // resolves.
        if (list !== lists) return;
        isPlaceholder = false;
        rebuild();
      });
    },
    function navigate() {
      section = random(sections.length);
      isPlaceholder = false;
      request++;
      // Sent before the rebuild, so that the pending request keeps the old place from being
      // restored in the new section.
      send({ type: "navigate" });
      rebuild();
      wanted = anchorOf(0);
    },
  ];
  const settle = (all: boolean) => {
    // Runs everything, also what is added on the way, or goes on with a chance of two in three
    // before each step.
    while (later.length > 0 && (all || random(3) > 0)) later.shift()?.();
  };
  rebuild();
  return {
    step() {
      actions[random(actions.length)]?.();
      settle(false);
    },
    /** Shows the meaning of the last word on the page beside narrower pages, and closes it again. */
    lookUp() {
      send({ type: "turn", index: 1, page: pages[1] as (typeof pages)[number] });
      show(1, true);
      const before = { position, saved };
      const last = pages[position]?.fragments.at(-1);
      if (last?.kind !== "html") throw new Error("The page ends without a word");
      const { fragmentIndex, end } = last.source;
      // The end of a fragment is exclusive, so the last letter lies one before it.
      const word = { blockId: last.blockId, fragmentIndex, offset: end - 1 };
      send({ type: "held", anchor: word });
      size = 0;
      rebuild();
      settle(true);
      expect(position).toBe(readerAnchorPage(pages, word));
      size = 2;
      rebuild();
      settle(true);
      // Neither the move to the word nor the way back may have recorded a page.
      expect({ position, saved }).toEqual(before);
    },
    lookUpAtOnce() {
      const word = anchorOf(0);
      if (word) send({ type: "held", anchor: word });
      size = 0;
      rebuild();
      settle(true);
      expect(saved[0]).toEqual(word);
    },
    finish() {
      for (let round = 0; round < 20; round++) settle(true);
      if (isPlaceholder) {
        isPlaceholder = false;
        rebuild();
        settle(true);
      }
      // Nothing was asked for when the steps were resizes and gradual cuts alone.
      if (!wanted) return;
      const place = readerAnchorPage(pages, wanted);
      expect({ shown: position, told: placement.currentPageIndex }).toEqual({ shown: place, told: place });
      const [from, to] = saved;
      // Compared first, since order knows nothing of sections.
      expect(from?.blockId).toBe(wanted.blockId);
      expect(order(from)).toBeLessThanOrEqual(order(wanted));
      expect(order(to)).toBeGreaterThan(order(wanted));
      expect(placement).toMatchObject({ restoring: false, navigation: { pending: false } });
    },
  };
}

test("whatever comes between, the learner ends on the page they asked for, and only that is saved", () => {
  for (let seed = 1; seed <= 400; seed++) {
    const random = seeded(seed);
    const reader = createReader(random);
    try {
      for (let steps = 2 + random(8); steps > 0; steps--) reader.step();
      reader.finish();
    } catch (error) {
      // Names the seed, so that the one failing run can be repeated alone.
      throw new Error(`Seed ${seed}: ${error instanceof Error ? error.message : error}`);
    }
  }
});

test("a word that is looked up stays in sight, and the page comes back when its meaning closes", () => {
  // With 0 for every random number, each list opens on its first page, so the right page is
  // reached by scrolling there.
  createReader(() => 0, 2).lookUp();
  // Who has not been on any page before is on this one now.
  createReader(() => 0, 2).lookUpAtOnce();
});
