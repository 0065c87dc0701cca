import { Appearance } from "react-native";

export type NativeColorScheme = "light" | "dark" | "unspecified";

/** Overrides the device's own appearance for the whole app; "unspecified" takes the override back. */
export function overrideColorScheme(scheme: NativeColorScheme) {
  Appearance.setColorScheme(scheme);
}
