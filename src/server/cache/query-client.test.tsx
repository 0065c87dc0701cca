/*
 * Runs the app's real query client against a mocked network module. The first table opens a screen
 * on an old record and counts the loads under different query options; the second feeds network
 * reports to the registered listener and counts the refetches. Both use the same client and key,
 * so each case clears the cache at its end.
 */
import { MutationObserver, QueryObserver } from "@tanstack/react-query";
import { addNetworkStateListener, type NetworkState } from "expo-network";
import { paidOnce } from "./paid-once";
import { queryClient } from "./query-client";
import { readAnew } from "./read-anew";

jest.mock("expo-network", () => ({
  getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true }),
  addNetworkStateListener: jest.fn(() => ({ remove: () => {} })),
}));

// Only a mounted client listens to the network, and so refetches and resumes paused mutations when
// it returns.
beforeAll(() => queryClient.mount());

test.each([
  ["does not ask for what is merely old", {}, false, 0],
  ["asks for what was changed while it was closed", {}, true, 1],
  ["asks for what other devices change", readAnew, false, 1],
  ["does not pay again, whatever was changed", paidOnce, true, 0],
])("a screen that opens %s", async (_name, options, isChanged, calls) => {
  const load = jest.fn(async () => "new");
  const queryKey = ["record"];
  // Dated 1970, the record is far older than any stale time, so age alone would justify a load.
  queryClient.setQueryData(queryKey, "known", { updatedAt: 1 });
  // No observer exists yet, so this only marks the record and loads nothing.
  if (isChanged) await queryClient.invalidateQueries({ queryKey });

  const observer = new QueryObserver(queryClient, { queryKey, queryFn: load, ...options });
  const close = observer.subscribe(() => {});
  expect(observer.getCurrentResult().data).toBe("known");
  expect(load).toHaveBeenCalledTimes(calls);
  close();
  queryClient.clear();
});

const gone = { isConnected: false, isInternetReachable: false };
const unproven = { isConnected: true, isInternetReachable: false };
const proven = { isConnected: true, isInternetReachable: true };

// In this order: only the first report of all can belong to a start.
test.each<[string, NetworkState[], NetworkState | undefined, number]>([
  ["tells nothing new at a start", [proven, proven], undefined, 0],
  ["comes back", [gone, unproven, proven, proven], undefined, 1],
  ["never passes the phone's own check", [gone, unproven, unproven], undefined, 1],
  ["answers only after a sign-in", [gone, unproven, proven], unproven, 2],
])("a network that %s", async (_name, reports, refusing, calls) => {
  const queryKey = ["record"];
  queryClient.setQueryData(queryKey, "known", { updatedAt: 1 });
  let network: NetworkState | undefined;
  const load = jest.fn(async () => (network === refusing ? Promise.reject(new Error("Sign in")) : "new"));
  // Without a retry, a refused load counts once.
  const screen = new QueryObserver(queryClient, { queryKey, queryFn: load, retry: false });
  const close = screen.subscribe(() => {});
  // Overrides the client's "always", so this mutation pauses while the cache believes itself
  // offline and makes that belief visible.
  const download = new MutationObserver(queryClient, { mutationFn: async () => {}, networkMode: "online" });

  // The loop assigns the outer variable, which `load` reads to decide whether to refuse.
  for (network of reports) {
    jest.mocked(addNetworkStateListener).mock.calls[0]?.[0](network);
    if (network === gone) void download.mutate();
    await new Promise((resolve) => setTimeout(resolve));
    expect(download.getCurrentResult().isPaused).toBe(network === gone);
  }
  // An answer on the unproven network makes the record fresh, so the proven one asks nothing more.
  // A refusal leaves it old, hence the second call.
  expect(load).toHaveBeenCalledTimes(calls);
  close();
  queryClient.clear();
});
