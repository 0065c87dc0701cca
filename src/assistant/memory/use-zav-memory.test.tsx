import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";

let server: Awaited<ReturnType<typeof startServer>>;

// The client takes its server's address when it is loaded.
const load = () => ({
  ...(require("./use-zav-memory") as typeof import("./use-zav-memory")),
  ...(require("@/server/session/sign-in") as typeof import("@/server/session/sign-in")),
  ...(require("@/server/cache/query-client") as typeof import("@/server/cache/query-client")),
  ...(require("@/server/transport/procedure-client") as typeof import("@/server/transport/procedure-client")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  process.env.EXPO_PUBLIC_API_URL = server.baseURL;
  app = load();
  await act(() => app.signInWithPassword("learner@example.com", "brimvex-learner"));
});
afterAll(async () => {
  app.queryClient.clear();
  await server.close();
});

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={app.queryClient}>{children}</QueryClientProvider>
);

function openMemory() {
  const { result } = renderHook(() => app.useZavMemory(app.trpcClient.zavMemory, "usr_learner"), { wrapper });
  return { result, claims: () => result.current.claims.map(({ id }) => id) };
}

test("what was forgotten does not come back with an answer that is late", async () => {
  const { result, claims } = openMemory();
  await waitFor(() => expect(claims()).toEqual(["mem_claim1", "mem_claim2", "mem_claim3"]));
  await act(() => result.current.list.fetchNextPage());
  act(() => result.current.select({ type: "claim", id: "mem_claim1" }));
  await waitFor(() => expect(result.current.evidence.data).toHaveLength(1));

  // Asked for before the deletion, answered after it.
  server.control.trouble({ at: "zavMemory.list", kind: "hold" });
  const late = result.current.list.refetch();
  await act(() => result.current.mutation.mutateAsync({ type: "forgetClaim", id: "mem_claim1" }));
  await act(async () => {
    server.control.release({});
    await late;
  });
  await waitFor(() => expect(claims()).toEqual(["mem_claim2", "mem_claim3"]));
  expect(result.current.selected).toBeUndefined();
  expect(result.current.list.data?.pages).toHaveLength(1);
  expect(
    JSON.stringify(
      app.queryClient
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
  server.control.trouble({ at: "zavMemory.forgetClaim", kind: "fail", code: "NOT_FOUND" });
  server.control.trouble({ at: "zavMemory.list", kind: "hold" });
  act(() => result.current.mutation.mutate({ type: "forgetClaim", id: "mem_claim2" }));
  await waitFor(() => expect(result.current.list.isFetching).toBe(true));
  expect(claims()).toEqual(["mem_claim3"]);
  server.control.release({});
  await waitFor(() => expect(result.current.mutation.isSuccess).toBe(true));
});
