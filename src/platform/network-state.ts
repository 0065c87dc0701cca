import * as Network from "expo-network";

// A network without a known way to the internet still counts: only a definite "no" means offline.
const isOnline = (state: Network.NetworkState) =>
  state.isConnected !== false && state.isInternetReachable !== false;

export const readOnline = async () => isOnline(await Network.getNetworkStateAsync());

/** Calls back at every change that the system reports; returns the function that ends it. */
export function subscribeOnline(listener: (online: boolean) => void) {
  const subscription = Network.addNetworkStateListener((state) => listener(isOnline(state)));
  return () => subscription.remove();
}
