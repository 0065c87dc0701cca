import { openBrowserAsync } from "expo-web-browser";

/** Shows a web page above the app, which waits behind it; rejects when the system has no browser for it. */
export async function openInAppBrowser(address: string) {
  await openBrowserAsync(address);
}
