import Constants from "expo-constants";

/** The address that the app was loaded from, which names the developer's machine. An installed app has none. */
export function loadedFrom() {
  const host = Constants.expoConfig?.hostUri;
  return host ? `http://${host}` : null;
}
