import { Alert, Platform } from "react-native";
import { isAppActive, subscribeAppActive } from "./app-state";
import { type ReadableStore, Store } from "./store";

export type AlertButton = {
  text: string;
  style?: "default" | "cancel" | "destructive";
  onPress?: () => void;
};
export type AlertRequest = { title: string; message?: string; buttons: AlertButton[] };

/** Texts must come in the interface language: the system draws them as they are. */
export function showAlert(request: AlertRequest) {
  // What is asked behind another app React Native loses there, and nobody could answer it.
  if (Platform.OS === "android" && !isAppActive()) {
    const end = subscribeAppActive(() => {
      end();
      showAlert(request);
    });
    return;
  }
  const { title, message, buttons } = request;
  // Android would show an alert without any button, and nothing could close it. It also drops one when another comes.
  const onDismiss = buttons.find(({ style }) => style === "cancel")?.onPress;
  Alert.alert(title, message, buttons.length > 0 ? buttons : undefined, { onDismiss });
}

/** The browser has no such dialog and needs a host in the page; on a phone there is nothing to host. */
export const currentAlert: ReadableStore<AlertRequest | undefined> = new Store(undefined);
export const closeAlert = () => {};
