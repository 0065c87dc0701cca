import { mapManagedContent } from "@/server/data/content-records";
import { fakeServer, refusedWith } from "@/server/data/fake-server";
import { readManagedContent } from "./queries";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

test("an item that is read anew keeps what its records are silent about, and loses what they say is gone", async () => {
  const calls = fakeServer({
    "episodes.get": () => ({ id: "epi", name: "New", artist: null }),
    // More than a page of them has the same name.
    "episodes.listMine": ({ page }) => ({ list: [page === 2 ? { id: "epi", level: "C1" } : {}], total: 21 }),
    "collections.materialMemberships": () => ({ type: "audio", collectionIds: ["col"] }),
  });
  const known = mapManagedContent({ id: "epi", name: "Old", subtitle: "Stays", artist: "Ada" }, "episode");
  const newest = { ...known, title: "New", author: null, level: "C1", collectionIds: ["col"] };
  expect(await readManagedContent(known)).toEqual(newest);
  expect(calls.at(-1)?.input).toMatchObject({ filters: { query: "New" } });
});

test("media whose import failed can be read anew without the player's record, which they don't have", async () => {
  fakeServer({
    "episodes.get": () => {
      throw refusedWith("NOT_FOUND");
    },
    "episodes.listMine": () => ({ list: [{ id: "epi", name: "New", status: "failed" }], total: 1 }),
    "collections.materialMemberships": () => ({ type: "audio", collectionIds: [] }),
  });
  const known = mapManagedContent({ id: "epi", name: "Old", artist: "Ada", status: "failed" }, "episode");
  expect(await readManagedContent(known)).toEqual({ ...known, title: "New" });
});
