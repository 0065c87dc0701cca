import Constants from "expo-constants";

/** The address that the app was loaded from. In development that is Metro's, which also names the developer's machine. */
export function loadedFrom() {
  const host = Constants.expoConfig?.hostUri;
  return host ? `http://${host}` : null;
}
