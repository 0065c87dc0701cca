import type { ManagedContentItem } from "@/server/data/content-records";
import { ownItems } from "./own-content";

const item = (kind: ManagedContentItem["kind"], id: string) => ({ kind, id }) as ManagedContentItem;

test("an item that moved to a later page shows once", () => {
  const first = { items: [item("episode", "1"), item("document", "1")] };
  const second = { items: [item("episode", "1"), item("episode", "2")] };
  expect(ownItems([first, second])).toEqual([
    item("episode", "1"),
    item("document", "1"),
    item("episode", "2"),
  ]);
});
