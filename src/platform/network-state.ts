import * as Network from "expo-network";

const isConnected = (state: Network.NetworkState) => state.isConnected !== false;

// A network without a known way to the internet still counts: only a definite "no" means offline.
const isOnline = (state: Network.NetworkState) => isConnected(state) && state.isInternetReachable !== false;

/** Whether there is a network, wherever it leads. */
export const readOnline = async () => isConnected(await Network.getNetworkStateAsync());

/**
 * Calls back at the first report, and whenever the network comes or goes; returns the function that ends it.
 *
 * The system's own check may find a network `connected` and yet not `online`: a hotel's until the learner signs in there,
 * and on many an Android phone each network for good, because its country blocks the check. Those serve the app well.
 */
export function subscribeOnline(listener: (online: boolean, connected?: boolean) => void) {
  let known: { online?: boolean; connected?: boolean } = {};
  const subscription = Network.addNetworkStateListener((state) => {
    const [online, connected] = [isOnline(state), isConnected(state)];
    // Android also reports each change of the signal's strength.
    if (online === known.online && connected === known.connected) return;
    known = { online, connected };
    listener(online, connected);
  });
  return () => subscription.remove();
}
