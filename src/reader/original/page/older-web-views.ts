// What books are drawn with calls these, and neither iPhones before iOS 17.4 nor Android's web view before version 120
// have them all; `at` came with version 92. Imported first, for the sake of what runs while it loads.

function groupsOf<Item, Key>(items: Iterable<Item>, keyOf: (item: Item, index: number) => Key) {
  const groups = new Map<Key, Item[]>();
  let index = 0;
  for (const item of items) {
    const key = keyOf(item, index++);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

function canParse(address: string, base?: string) {
  try {
    new URL(address, base);
    return true;
  } catch {
    return false;
  }
}

function at(this: ArrayLike<unknown>, index: number) {
  return this[index < 0 ? this.length + index : index];
}

const groupBy = (items: Iterable<unknown>, keyOf: (item: unknown, index: number) => PropertyKey) =>
  Object.assign(Object.create(null), Object.fromEntries(groupsOf(items, keyOf)));

if (!("groupBy" in Object)) Object.assign(Object, { groupBy });
if (!("groupBy" in Map)) Object.assign(Map, { groupBy: groupsOf });
if (!("canParse" in URL)) Object.assign(URL, { canParse });
if (!("at" in Array.prototype)) Object.defineProperty(Array.prototype, "at", { value: at });
