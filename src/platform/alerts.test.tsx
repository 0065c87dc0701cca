import { NativeModules, Platform } from "react-native";
import { showAlert } from "./alerts";

test("on Android an alert can always be closed, and one that another replaces counts as cancelled", () => {
  const show = jest.fn();
  NativeModules.DialogManagerAndroid = { getConstants: () => ({ dismissed: "dropped" }), showAlert: show };
  jest.replaceProperty(Platform, "OS", "android");
  showAlert({ title: "It is done.", buttons: [] });
  expect(show.mock.calls[0][0]).toMatchObject({ title: "It is done.", buttonPositive: "OK" });

  const stay = jest.fn();
  showAlert({
    title: "Leave?",
    buttons: [{ text: "Stay", style: "cancel", onPress: stay }, { text: "Leave" }],
  });
  const [, , onAction] = show.mock.calls[1];
  onAction("dropped");
  expect(stay).toHaveBeenCalled();
});
