import type { NativeColorScheme } from "./color-scheme";

// A page cannot override what the browser reports, but its scroll bars and form controls can follow the app.
export function overrideColorScheme(scheme: NativeColorScheme) {
  document.documentElement.style.colorScheme = scheme === "unspecified" ? "light dark" : scheme;
}

// By itself a page is light on every device.
overrideColorScheme("unspecified");
