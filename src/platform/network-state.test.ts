/*
 * Feeds network reports by hand to `subscribeOnline` and checks which of them reach its listener.
 */
import type { NetworkState } from "expo-network";

/**
 * Does nothing until `subscribeOnline` registers its listener, which then takes this place.
 */
let mockReport = (_state: NetworkState) => {};
jest.mock("expo-network", () => ({
  addNetworkStateListener(listener: typeof mockReport) {
    mockReport = listener;
    return { remove: () => {} };
  },
}));

import { subscribeOnline } from "./network-state";

test("only a network that comes, opens or goes is news, not each report of its strength", () => {
  const heard: unknown[] = [];
  subscribeOnline((online, connected) => heard.push({ online, connected }));
  const wifi = { isConnected: true, isInternetReachable: true };
  const lost = { isConnected: false, isInternetReachable: false };
  const hotel = { isConnected: true, isInternetReachable: false };
  // Eight reports give four calls: three are repeats, and the last `wifi` equals the report before
  // it, whose unknown reachability counts as online.
  for (const state of [wifi, wifi, lost, lost, hotel, hotel, { isConnected: true }, wifi]) mockReport(state);
  expect(heard).toEqual([
    { online: true, connected: true },
    { online: false, connected: false },
    { online: false, connected: true },
    { online: true, connected: true },
  ]);
});
