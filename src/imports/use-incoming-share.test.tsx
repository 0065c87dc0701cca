/*
 * Checks that the hook takes each share once and loses no file when another share arrives during a
 * copy. The fake phone keeps one pending share and a set of copies, and a copy finishes only when
 * the test says so, which lets shares overlap on purpose. The hook is loaded after the mocks and
 * driven through rerenders with new nonces; what it hands over or refuses is gathered in one list.
 */
import { act, renderHook } from "@testing-library/react-native";
import type { IncomingShares } from "@/platform/incoming-shares";

/** Android holds the latest share only, and forgets all copies at once. */
const mockPhone = {
  shared: [] as ReturnType<IncomingShares["pending"]>,
  copies: new Set<string>(),
  finishCopies: [] as (() => void)[],
};
jest.mock("@/platform/incoming-shares", () => {
  const folder = "file:///cache/expo-sharing";
  const incomingShares: IncomingShares = {
    pending: () => mockPhone.shared,
    // The copy exists from the start, but its address is handed out only once the test calls the
    // stored function. Clearing the phone before then removes it, and opening it fails.
    async resolve() {
      const contentUri = `${folder}/${mockPhone.finishCopies.length}/film.mp4`;
      mockPhone.copies.add(contentUri);
      await new Promise<void>((resolve) => mockPhone.finishCopies.push(resolve));
      return [{ contentUri, originalName: "film.mp4", contentMimeType: "video/mp4" }];
    },
    clear() {
      mockPhone.shared = [];
      mockPhone.copies.clear();
    },
    folders: [folder],
    appId: "app.brimvex",
  };
  return { incomingShares };
});
jest.mock("@/platform/files", () => ({
  async openLocalFile(uri: string) {
    if (!mockPhone.copies.has(uri)) throw new Error(`There is no file ${uri}`);
    return { size: 5, close: () => {} };
  },
}));
jest.mock("./staged-files", () => ({
  stageFile: async () => ({ staging: "", uri: "", size: 5 }),
  removeStaged: async () => {},
}));

import { useIncomingShare } from "./use-incoming-share";

/**
 * A zero timeout lets promises that are already settled run their follow-ups, inside act so that
 * React applies the updates.
 */
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 0)));
const film = (value: string) => ({ shareType: "video", value });

/** An import screen, and what it has been given. */
function openScreen(initialProps: { nonce?: string; ready: boolean }) {
  const received: string[] = [];
  let choices = 0;
  const { rerender } = renderHook(
    ({ nonce, ready }: typeof initialProps) =>
      useIncomingShare({
        nonce,
        ready,
        // Each copy makes the ones before it outdated, as a form with room for one file would.
        onCopy() {
          const choice = ++choices;
          return { isCurrent: () => choice === choices, end: () => {} };
        },
        onReceive: ({ kind }) => void received.push(kind),
        onRefuse: (error) => void received.push(String(error)),
      }),
    { initialProps },
  );
  return { received, rerender };
}

const link = { shareType: "url", value: "https://youtu.be/dQw4w9WgXcQ" };

// Of two films only the later one arrives, hence a single "local". A link needs no copy, so it
// overtakes the film and both arrive.
test.each([
  ["the same film once more", film("content://films/1"), ["local"]],
  ["another film", film("content://films/2"), ["local"]],
  ["a link", link, ["youtube", "local"]],
])(
  "when %s is shared while a film is copied, nothing is lost that the form has room for",
  async (name, next, expected) => {
    const { received, rerender } = openScreen({ ready: true });
    // The case name is part of the nonce because the hook remembers handled nonces across tests,
    // and a repeated one would be skipped.
    for (const [at, item] of [film("content://films/1"), next].entries()) {
      mockPhone.shared = [item];
      rerender({ nonce: `${name} ${at}`, ready: true });
      await settle();
    }
    // Splicing empties the shared list, so the next case does not finish these copies again.
    for (const finish of mockPhone.finishCopies.splice(0)) {
      finish();
      await settle();
    }
    expect(received).toEqual(expected);
    expect(mockPhone).toMatchObject({ shared: [], copies: new Set() });
  },
);

test("a screen doesn't ask for its share again after another one has taken the next", async () => {
  const screens = [];
  for (const nonce of ["1", "2"]) {
    mockPhone.shared = [link];
    screens.push(openScreen({ nonce, ready: true }));
    await settle();
  }
  // Going from not ready to ready runs the first screen's effect again with a nonce that has been
  // handled.
  for (const ready of [false, true]) screens[0]?.rerender({ nonce: "1", ready });
  await settle();
  expect(screens.map(({ received }) => received)).toEqual([["youtube"], ["youtube"]]);
});
