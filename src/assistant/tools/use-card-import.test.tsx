/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { assistantCopyTables } from "@/i18n/assistant/copy-tables";
import { addCopyTables } from "@/i18n/copy";
import { queryClient } from "@/server/cache/query-client";
import { signInWithPassword } from "@/server/session/sign-in";
import { type DriveResult, useCardImport } from "./use-card-import";

// Added once for the module, before a card is opened.
addCopyTables(assistantCopyTables);

// There is no navigator around the rendered hook, so focus is fixed to true.
jest.mock("expo-router", () => ({ useIsFocused: () => true }));

// One sign-in serves the whole file, and the query client is shared as well. Each test therefore
// opens a card with a toolCallId of its own.
beforeAll(() => act(() => signInWithPassword("second@example.com", "brimvex-learner")));

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

const file = (fsId: string, serverFilename: string) => ({
  fsId,
  serverFilename,
  path: `/${serverFilename}`,
  size: 1,
  fileType: "mp3",
  thumbnailUrl: null,
  resourceKind: "episode" as const,
  alreadyImported: false,
});
/**
 * The three names lead to different ends. The mp3 can be imported, the mov passes the hook's own
 * check and is refused by the server, and the pdf is unsupported before anything is sent.
 */
const result: DriveResult = {
  status: "success",
  accountId: "baidu_netdisk_account",
  query: "",
  dir: "/",
  page: 1,
  hasMore: false,
  files: [file("7000004", "Small talk.mp3"), file("7000005", "Holiday film.mov"), file("7000006", "A.pdf")],
};

async function openCard(toolCallId: string) {
  const card = { messageId: "message", toolCallId };
  const { result: shown } = renderHook(() => useCardImport({ card, result, streaming: false }), {
    wrapper,
  });
  // While the card is locked, start() returns without sending anything, so a test that pressed
  // earlier would import nothing.
  await waitFor(() => expect(shown.current.locked).toBe(false));
  const states = () => shown.current.files.map((each) => shown.current.stateOf(each));
  return { shown: () => shown.current, states };
}

test("an import whose answer was lost is found again, and not made twice", async () => {
  const { shown, states } = await openCard("call_1");
  act(() => shown().toggle("7000004"));
  const receipts = "storageConnections.zavBaiduCardImports";
  // The server makes the import but its answer never arrives, so the mutation fails although the
  // file was taken.
  localServer.control.trouble({ at: "storageConnections.createZavBaiduImports", kind: "lose" });
  // Holding the receipts keeps onSettled waiting, which leaves a window for the second press.
  localServer.control.trouble({ at: receipts, kind: "hold" });
  act(() => shown().start());
  // One running fetch means that the first attempt has ended and its receipts are being read
  // again.
  await waitFor(() => expect(queryClient.isFetching({ queryKey: ["zav-baidu-card-imports"] })).toBe(1));
  // The mutation is still pending here, so this press must be ignored; the single card counted at
  // the end proves it.
  act(() => shown().start());
  localServer.control.release({ at: receipts });

  await waitFor(() => expect(states()).toEqual(["imported", "free", "unsupported"]));
  // The error of the lost answer disappears once the receipts list the file as accepted.
  await waitFor(() => expect(shown()).toMatchObject({ locked: false, failure: null }));
  expect(localServer.world.imports.cards).toHaveLength(1);
});

test("a file that the server refuses stays chosen and says why", async () => {
  const { shown, states } = await openCard("call_2");
  act(() => shown().toggle("7000004"));
  act(() => shown().toggle("7000005"));
  act(() => shown().start());
  // The refused file is put back into the selection, so it reads "selected" and can be sent again.
  await waitFor(() => expect(states()).toEqual(["imported", "selected", "unsupported"]));
  // Drawn after what was imported.
  await waitFor(() =>
    expect(shown().failedFiles).toEqual([{ fsId: "7000005", message: expect.any(String) }]),
  );
});

test("an import without an answer can be asked for again while one watches, and holds up no other", async () => {
  const { shown } = await openCard("call_3");
  const card = { messageId: "message", toolCallId: "call_3" };
  const file = { fsId: "7000005", message: "No" };
  const receipt = { ownerId: "usr_second", card, createdAt: Date.now(), files: [file] };
  // Two finished attempts refused the same file, yet it is expected once among the failures. The
  // pending third attempt is what locks the card.
  localServer.world.imports.cards.push(
    { ...receipt, attemptId: "1", state: "done" },
    { ...receipt, attemptId: "2", state: "done" },
    { ...receipt, attemptId: "3", state: "pending", files: [{ fsId: "7000004" }] },
  );
  const readAgain = () => act(() => shown().imports.refetch());
  await readAgain();
  await waitFor(() => expect(shown()).toMatchObject({ locked: true, failedFiles: [file] }));
  expect(shown().receipts.isOverdue).toBe(false);
  // Kept before the spy replaces it, since a mock that called Date.now would call itself without
  // end.
  const { now } = Date;
  // Two minutes later the pending receipt counts as overdue instead of awaited, which unlocks the
  // card.
  jest.spyOn(Date, "now").mockImplementation(() => now() + 120_000);
  await readAgain();
  await waitFor(() => expect(shown()).toMatchObject({ locked: false, receipts: { isOverdue: true } }));
});
