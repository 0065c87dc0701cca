import Constants from "expo-constants";

/** The address that the app was loaded from, where Expo tells it. An installed app has none, in development neither. */
export function loadedFrom() {
  const host = Constants.expoConfig?.hostUri;
  return host ? `http://${host}` : null;
}
