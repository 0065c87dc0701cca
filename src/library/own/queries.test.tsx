import { mapManagedContent } from "@/server/data/content-records";
import { fakeServer } from "@/server/data/fake-server";
import { readManagedContent } from "./queries";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

test("an item that is read anew keeps what its record is silent about, and loses what it says is gone", async () => {
  fakeServer({
    "episodes.get": () => ({ id: "epi", name: "New", artist: null }),
    "collections.materialMemberships": () => ({ type: "audio", collectionIds: ["col"] }),
  });
  const known = mapManagedContent({ id: "epi", name: "Old", subtitle: "Stays", artist: "Ada" }, "episode");
  const newest = { ...known, title: "New", author: null, collectionIds: ["col"] };
  expect(await readManagedContent(known)).toEqual(newest);
});
