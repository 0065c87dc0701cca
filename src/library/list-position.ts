import type { FlashListRef } from "@shopify/flash-list";

type Place = {
  key: string;
  offset: number;
  /** The item to bring back into view; without one the offset counts. */
  itemId?: string;
  /** A place waits to be put back: scrolling must not overwrite it. */
  locked: boolean;
};

/** Where the learner was in the last list. It outlives the screens, so that they can be left and opened again. */
export type ScrollMemory = { place: Place };
export const createScrollMemory = (): ScrollMemory => ({ place: { key: "", offset: 0, locked: false } });
export const libraryScrollMemory = createScrollMemory();

export type PositionedList = Pick<
  FlashListRef<unknown>,
  "scrollToIndex" | "scrollToEnd" | "scrollToOffset" | "computeVisibleIndices" | "getAbsoluteLastScrollOffset"
>;

type Shown = {
  list: PositionedList | null;
  items: readonly { id: string }[];
  columns: number;
  /** False while another screen covers the list. */
  focused: boolean;
};

/** Follows one list and puts it back to its place after an item was opened or the number of columns changed. */
export class ListPosition {
  private offset: number;
  private visibleIds: string[] = [];
  /** Kept over several turns of the device, or each turn would move the list on by a row. */
  private anchorId?: string;
  private loadedColumns?: number;
  private restoring?: { place: Place };

  constructor(
    private readonly memory: ScrollMemory,
    private key: string,
  ) {
    this.offset = memory.place.key === key ? memory.place.offset : 0;
  }

  scrolled(offset: number, { list, items, focused }: Shown) {
    if (!focused || !list) return;
    if (this.memory.place.locked) {
      // The item to return to is not loaded. A learner who scrolls on must not be thrown back once it is.
      if (this.restoring || !this.waitsForItem(items)) return;
    }
    this.offset = offset;
    this.memory.place = { key: this.key, offset, locked: false };
    const { startIndex, endIndex } = list.computeVisibleIndices();
    this.visibleIds = items.slice(Math.max(0, startIndex), endIndex + 1).map(({ id }) => id);
    if (this.anchorId && !this.visibleIds.includes(this.anchorId)) this.anchorId = undefined;
  }

  dragged() {
    this.anchorId = undefined;
  }

  opened(itemId: string) {
    this.memory.place = { key: this.key, offset: this.offset, itemId, locked: true };
  }

  /** To be called before the list is built anew with another number of columns. */
  columnsChange() {
    // The list of before is gone, and with it its scrolling: neither may count for the next one.
    this.loadedColumns = undefined;
    this.restoring = undefined;
    const itemId = this.anchorId ?? this.visibleIds[0];
    if (this.offset <= 1 || !itemId || this.memory.place.locked) return;
    this.anchorId = itemId;
    this.memory.place = { key: this.key, offset: this.offset, itemId, locked: true };
  }

  /** Another list of results starts at its top. */
  listChanged(key: string, list: PositionedList | null) {
    if (key === this.key) return;
    this.key = key;
    this.offset = 0;
    this.anchorId = undefined;
    this.visibleIds = [];
    this.memory.place = { key, offset: 0, locked: false };
    list?.scrollToOffset({ offset: 0, animated: false });
  }

  loaded(shown: Shown) {
    this.loadedColumns = shown.columns;
    return this.restore(shown);
  }

  /** May be called at any time; it acts once the list shows what the remembered place belongs to. */
  async restore(shown: Shown) {
    const { list, items, columns, focused } = shown;
    const { place } = this.memory;
    if (!focused || !list || this.loadedColumns !== columns || items.length === 0) return;
    if (!place.locked || place.key !== this.key) return;
    if (this.restoring?.place === place) return;
    const index = items.findIndex(({ id }) => id === place.itemId);
    if (place.itemId && index < 0) return;

    const attempt = { place };
    this.restoring = attempt;
    if (index < 0) list.scrollToOffset({ offset: place.offset, animated: false });
    else await list.scrollToIndex({ index, viewPosition: 0.5, animated: false });
    if (this.restoring !== attempt) return;
    this.restoring = undefined;
    // The last item's own place would leave out what stands below the list.
    if (index === items.length - 1) list.scrollToEnd({ animated: false });
    // An item opened or a turn made meanwhile has left a place of its own.
    if (this.memory.place !== place) return;
    this.memory.place = { ...place, locked: false };
    this.scrolled(list.getAbsoluteLastScrollOffset(), shown);
  }

  private waitsForItem(items: readonly { id: string }[]) {
    const { key, itemId } = this.memory.place;
    return key !== this.key || (items.length > 0 && !items.some(({ id }) => id === itemId));
  }
}
