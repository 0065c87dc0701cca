import type { NetworkState } from "expo-network";

let mockReport = (_state: NetworkState) => {};
jest.mock("expo-network", () => ({
  addNetworkStateListener(listener: typeof mockReport) {
    mockReport = listener;
    return { remove: () => {} };
  },
}));

import { subscribeOnline } from "./network-state";

test("only a network that comes or goes is news, not each report of its strength", () => {
  const heard: boolean[] = [];
  subscribeOnline((online) => heard.push(online));
  const wifi = { isConnected: true, isInternetReachable: true };
  const lost = { isConnected: false, isInternetReachable: false };
  for (const state of [wifi, wifi, wifi, lost, lost, { isConnected: true }, wifi]) mockReport(state);
  expect(heard).toEqual([true, false, true]);
});
