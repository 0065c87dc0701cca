import { Linking } from "react-native";

/**
 * Hands an address to the system browser, or to the app registered for it; rejects when the system refuses. Other
 * schemes than these could start something on the device that nobody asked for.
 */
export async function openAddress(address: string) {
  if (!/^(https?:\/\/|mailto:)/i.test(address)) throw new Error("Only web and mail addresses can be opened.");
  await Linking.openURL(address);
}
