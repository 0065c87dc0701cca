import { chinaApiHost, webAppAddress } from "@/platform/build-settings";
import { loadedFrom } from "@/platform/server-host";
import { resolveServerAddress } from "./server-address";

export { mobileFetchCredentials } from "@/platform/request-credentials";

export const apiBaseUrl = resolveServerAddress(process.env.EXPO_PUBLIC_API_URL, loadedFrom());
export const authBaseUrl = `${apiBaseUrl}/api/auth`;
export const procedureBaseUrl = `${apiBaseUrl}/api/trpc`;
export const webAppOrigin = resolveServerAddress(webAppAddress, loadedFrom());

/** "https://api.example.com", or the host alone. */
const hostOf = (address: string) =>
  new URL(address.includes("://") ? address : `https://${address}`).hostname;

/** Only a build that knows another host as the China site's is a global one. */
export const mobileLearnerSite = (): "cn" | "global" =>
  !chinaApiHost || hostOf(chinaApiHost) === hostOf(apiBaseUrl) ? "cn" : "global";
