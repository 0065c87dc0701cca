/**
 * The server's origin without a slash at its end. Beside a full origin the build setting knows two short forms for
 * development: "/" is the server that delivered the page, ":4000" this port of the machine that the app came from.
 */
export function resolveServerAddress(setting: string | undefined, loadedFrom: string | null) {
  const address = setting?.trim();
  if (!address) throw new Error("EXPO_PUBLIC_API_URL is missing: set it to the address of the server.");
  if (address !== "/" && !/^:\d+$/.test(address)) return address.replace(/\/+$/, "");
  if (!loadedFrom)
    throw new Error(
      `EXPO_PUBLIC_API_URL is "${address}", which an installed app cannot resolve: give the full address.`,
    );
  const { origin, protocol, hostname } = new URL(loadedFrom);
  return address === "/" ? origin : `${protocol}//${hostname}${address}`;
}
