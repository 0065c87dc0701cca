/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/server/cache/query-client";
import { signInWithPassword } from "@/server/session/sign-in";
import { trpcClient } from "@/server/transport/procedure-client";
import { useZavMemory } from "./use-zav-memory";

// Both tests share this session, the query client and the local server's data, so their order
// matters: the second expects the first claim to be gone already.
beforeAll(() => act(() => signInWithPassword("learner@example.com", "brimvex-learner")));

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

function openMemory() {
  const { result } = renderHook(() => useZavMemory(trpcClient.zavMemory, "usr_learner"), { wrapper });
  return { result, claims: () => result.current.claims.map(({ id }) => id) };
}

test("what was forgotten does not come back with an answer that is late", async () => {
  const { result, claims } = openMemory();
  await waitFor(() => expect(claims()).toEqual(["mem_claim1", "mem_claim2", "mem_claim3"]));
  // Reads on past the first page, so that the count of one page further down shows the cache being
  // cut back.
  await act(() => result.current.list.fetchNextPage());
  act(() => result.current.select({ type: "claim", id: "mem_claim1" }));
  await waitFor(() => expect(result.current.evidence.data).toHaveLength(1));

  // Asked for before the deletion, answered after it.
  localServer.control.trouble({ at: "zavMemory.list", kind: "hold" });
  // Deliberately not awaited: the answer is held until the deletion is through.
  const late = result.current.list.refetch();
  await act(() => result.current.mutation.mutateAsync({ type: "forgetClaim", id: "mem_claim1" }));
  await act(async () => {
    localServer.control.release({});
    await late;
  });
  await waitFor(() => expect(claims()).toEqual(["mem_claim2", "mem_claim3"]));
  expect(result.current.selected).toBeUndefined();
  expect(result.current.list.data?.pages).toHaveLength(1);
  // Searches the data of each cached query, excerpts included, so a claim that was merely hidden
  // from the list would still be found.
  expect(
    JSON.stringify(
      queryClient
        .getQueryCache()
        .getAll()
        .map(({ state }) => state.data),
    ),
  ).not.toContain("mem_claim1");
});

test("the list stays in view after a deletion, also where another device was first", async () => {
  const { result, claims } = openMemory();
  await waitFor(() => expect(claims()).toEqual(["mem_claim2", "mem_claim3"]));
  await waitFor(() => expect(result.current.list.isFetching).toBe(false));
  // The server says the claim no longer exists, which has to count as a successful deletion.
  localServer.control.trouble({ at: "zavMemory.forgetClaim", kind: "fail", code: "NOT_FOUND" });
  localServer.control.trouble({ at: "zavMemory.list", kind: "hold" });
  // Not awaited to its end, because the mutation waits for the held list.
  act(() => result.current.mutation.mutate({ type: "forgetClaim", id: "mem_claim2" }));
  await waitFor(() => expect(result.current.list.isFetching).toBe(true));
  // The new list is still held back, so the missing claim can only come from the rewritten cached
  // page.
  expect(claims()).toEqual(["mem_claim3"]);
  localServer.control.release({});
  // Success arrives after the release, since the mutation's success handler waits for the list to
  // be read again.
  await waitFor(() => expect(result.current.mutation.isSuccess).toBe(true));
});
