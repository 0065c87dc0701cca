import { NativeModules, Platform } from "react-native";
import { showAlert } from "./alerts";

test("an alert without buttons of its own can be closed on Android", () => {
  const show = jest.fn();
  NativeModules.DialogManagerAndroid = { getConstants: () => ({}), showAlert: show };
  jest.replaceProperty(Platform, "OS", "android");
  showAlert({ title: "It is done.", buttons: [] });
  expect(show.mock.calls[0][0]).toMatchObject({ title: "It is done.", buttonPositive: "OK" });
});
