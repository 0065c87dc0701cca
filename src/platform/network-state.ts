import * as Network from "expo-network";

// A network without a known way to the internet still counts: only a definite "no" means offline.
const isOnline = (state: Network.NetworkState) =>
  state.isConnected !== false && state.isInternetReachable !== false;

export const readOnline = async () => isOnline(await Network.getNetworkStateAsync());

/** Calls back at the first report, and whenever the network comes or goes; returns the function that ends it. */
export function subscribeOnline(listener: (online: boolean) => void) {
  let known: boolean | undefined;
  const subscription = Network.addNetworkStateListener((state) => {
    // Android also reports each change of the signal's strength.
    const online = isOnline(state);
    if (online === known) return;
    known = online;
    listener(online);
  });
  return () => subscription.remove();
}
