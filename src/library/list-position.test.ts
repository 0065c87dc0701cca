/*
 * Drives ListPosition against a fake list that keeps a scroll offset and records the moves asked
 * of it. The tests report scrolling, open an item, or change the columns or the results, then
 * compare the recorded moves. A new fake list under the same ListPosition plays a turn of the
 * device; a new ListPosition on the same memory plays a screen opened again. Scrolling to an index
 * stays pending until `arrive`, so `loaded` and `restore` are marked `void` rather than awaited.
 */
import { createScrollMemory, ListPosition, type PositionedList } from "./list-position";

const items = Array.from({ length: 40 }, (_, index) => ({ id: `item ${index}` }));
const rowHeight = 100;

/** A list of rows of which five are in view. Its scrolling to an item ends when `arrive` is called. */
function createList() {
  let offset = 0;
  let arrive = () => {};
  const moves: string[] = [];
  const list: PositionedList = {
    scrollToIndex: ({ index }) =>
      new Promise((resolve) => {
        moves.push(`to ${index}`);
        // The item ends up in the middle of the five rows, as `viewPosition: 0.5` asks: item 30
        // gives offset 2800, which shows rows 28 to 32.
        arrive = () => {
          offset = (index - 2) * rowHeight;
          resolve();
        };
      }),
    scrollToEnd: async () => void moves.push("to the end"),
    scrollToOffset: (target) => {
      offset = target.offset;
      moves.push(`to offset ${offset}`);
    },
    computeVisibleIndices: () =>
      ({ startIndex: offset / rowHeight, endIndex: offset / rowHeight + 4 }) as ReturnType<
        PositionedList["computeVisibleIndices"]
      >,
    getAbsoluteLastScrollOffset: () => offset,
  };
  return {
    list,
    moves,
    // Awaiting one more promise lets the rest of `restore` run before the test goes on.
    arrive: async () => {
      arrive();
      await Promise.resolve();
    },
    scroll: (position: ListPosition, target: number) => {
      // The offset must change first, because `scrolled` asks the list for its visible indices.
      offset = target;
      position.scrolled(target, { list, items, columns: 1, focused: true });
    },
  };
}

const shown = (list: PositionedList, change = {}) => ({ list, items, columns: 1, focused: true, ...change });

test.each([
  ["an item in the middle", "item 30", ["to 30"]],
  ["the last item", "item 39", ["to 39", "to the end"]],
])("%s is back in view after it was opened", async (_, id, moves) => {
  const memory = createScrollMemory();
  const before = createList();
  const position = new ListPosition(memory, "videos");
  void position.loaded(shown(before.list));
  before.scroll(position, 2_800);
  position.opened(id);
  // The list is covered, so this does nothing and the place stays locked for the next screen.
  void position.restore(shown(before.list, { focused: false }));
  expect(before.moves).toEqual([]);

  // The screen was closed meanwhile and its first page is there before the others.
  const after = createList();
  const next = new ListPosition(memory, "videos");
  // Neither item 30 nor item 39 is among the first 20, so the place waits.
  void next.loaded(shown(after.list, { items: items.slice(0, 20) }));
  expect(after.moves).toEqual([]);
  void next.restore(shown(after.list));
  await after.arrive();
  expect(after.moves).toEqual(moves);
  expect(memory.place.locked).toBe(false);
});

test("a learner who scrolls on is not thrown back once the item is loaded", () => {
  const { list, moves, scroll } = createList();
  const position = new ListPosition(createScrollMemory(), "videos");
  void position.loaded(shown(list));
  // No loaded item has this id, so the scroll that follows replaces the locked place with a plain
  // offset.
  position.opened("gone");
  scroll(position, 500);
  void position.restore(shown(list, { items: [...items, { id: "gone" }] }));
  expect(moves).toEqual([]);
});

test("several turns of the device keep the same item, until the learner drags the list", async () => {
  const memory = createScrollMemory();
  const position = new ListPosition(memory, "videos");
  const first = createList();
  void position.loaded(shown(first.list));
  // Rows 10 to 14 are now in view, which makes item 10 the anchor of the turn. Once the new list
  // arrives, the offset is 800 and row 8 comes first, yet item 10 is still in view and remains the
  // anchor.
  first.scroll(position, 1_000);
  const turn = async (columns: number) => {
    position.columnsChange();
    const next = createList();
    void position.loaded(shown(next.list, { columns }));
    await next.arrive();
    return next;
  };
  expect((await turn(2)).moves).toEqual(["to 10"]);
  const last = await turn(1);
  expect(last.moves).toEqual(["to 10"]);
  // Without the anchor the first visible item counts, here item 8.
  position.dragged();
  expect((await turn(2)).moves).toEqual(["to 8"]);
});

test("a device turned back at once still finds the place", async () => {
  const memory = createScrollMemory();
  const position = new ListPosition(memory, "videos");
  const [first, second, third] = [createList(), createList(), createList()];
  void position.loaded(shown(first.list));
  first.scroll(position, 1_000);
  position.columnsChange();
  void position.loaded(shown(second.list, { columns: 2 }));
  // The place is still locked from the first turn, so this one keeps it and gives up the scrolling
  // under way.
  position.columnsChange();
  // The list of before ends its scrolling when it is taken away, and the new one is not loaded yet.
  await second.arrive();
  void position.restore(shown(third.list));
  expect(third.moves).toEqual([]);
  void position.loaded(shown(third.list));
  expect(third.moves).toEqual(["to 10"]);
});

test("other results start at the top, and the place in the old ones is forgotten", () => {
  const memory = createScrollMemory();
  const { list, moves, scroll } = createList();
  const position = new ListPosition(memory, "videos");
  void position.loaded(shown(list));
  scroll(position, 1_000);
  position.opened("item 12");
  position.listChanged("books", list);
  void position.restore(shown(list));
  expect(moves).toEqual(["to offset 0"]);
  expect(memory.place).toEqual({ key: "books", offset: 0, locked: false });
});
