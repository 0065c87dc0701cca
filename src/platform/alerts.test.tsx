/*
 * Runs `showAlert` against a fake Android dialog module and an app state switched by hand, then
 * reads the recorded native calls. The steps share one recorder, so their call counts add up.
 */
import { NativeModules, Platform } from "react-native";
import { showAlert } from "./alerts";

/**
 * Jest lifts the mock factory above the imports and lets it use outer variables whose names begin
 * with `mock`. `come` keeps the registered listener for the test to fire.
 */
const mockApp = { active: true, come: () => {} };
jest.mock("./app-state", () => ({
  isAppActive: () => mockApp.active,
  subscribeAppActive: (listener: () => void) => {
    mockApp.come = listener;
    return () => {};
  },
}));

test("on Android an alert waits for the learner, can always be closed, and counts as cancelled if another replaces it", () => {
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
  // The third argument is React Native's action callback; calling it with the `dismissed` constant
  // plays a dialog that goes away unanswered.
  const [, , onAction] = show.mock.calls[1];
  onAction("dropped");
  expect(stay).toHaveBeenCalled();

  // Behind another app it would be lost.
  mockApp.active = false;
  showAlert({ title: "Try again?", buttons: [] });
  expect(show).toHaveBeenCalledTimes(2);
  mockApp.active = true;
  mockApp.come();
  expect(show).toHaveBeenCalledTimes(3);
});
