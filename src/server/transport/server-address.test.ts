/*
 * Checks how the build setting and the address the app was loaded from combine into one server
 * origin.
 */
import { resolveServerAddress } from "./server-address";

// The short form ":4000" keeps protocol and host and replaces only the port, so 8081 gives way to
// 4000.
test.each([
  ["https://api.example.com//", null, "https://api.example.com"],
  ["/", "http://localhost:4000", "http://localhost:4000"],
  [":4000", "http://192.168.1.7:8081", "http://192.168.1.7:4000"],
  [":4000", "http://localhost:8081", "http://localhost:4000"],
])("%s, loaded from %s, is %s", (setting, loadedFrom, expected) => {
  expect(resolveServerAddress(setting, loadedFrom)).toBe(expected);
});

// Without a loading address, the short forms have nothing to resolve against.
test("an address that leads nowhere is an error that names the setting", () => {
  for (const setting of [undefined, "", "/", ":4000"])
    expect(() => resolveServerAddress(setting, null)).toThrow("EXPO_PUBLIC_API_URL");
});
