/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/server/cache/query-client";
import { signInWithPassword } from "@/server/session/sign-in";
import { useMobileReaderQuery } from "./use-mobile-reader-query";

beforeAll(() => act(() => signInWithPassword("learner@example.com", "brimvex-learner")));

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test("what a text lacked is there when it is opened again", async () => {
  // Any document that is not an EPUB will do.
  const documentId = localServer.world.catalogue.documents.find(({ format }) => format !== "epub")?.id;
  const request = {
    documentId,
    ownerId: "usr_learner",
    position: null,
    place: {},
    targetLanguage: undefined,
  };
  // Both openings use the same request and the same client, so the second one meets whatever the
  // first has left in the cache.
  const open = () => renderHook(() => useMobileReaderQuery(request), { wrapper });
  // Taken before the spy replaces it; otherwise the pass-through below would call the mock itself
  // without end.
  const { fetch } = globalThis;
  // Only addresses with "/cues/" in them fail, so the text still arrives and carries the 500 in
  // its cueError.
  const storage = jest.spyOn(globalThis, "fetch").mockImplementation(async (url, options) => {
    return String(url).includes("/cues/") ? new Response(null, { status: 500 }) : fetch(url, options);
  });
  const { result, unmount } = open();
  await waitFor(() => expect(result.current.data?.cueError).toMatch("500"));
  unmount();
  storage.mockRestore();

  const again = open().result;
  // While there is no data the value is undefined, not null, so this also waits for the text
  // itself.
  await waitFor(() => expect(again.current.data?.cueError).toBeNull());
});
