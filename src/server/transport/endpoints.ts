import { webAppAddress } from "@/platform/build-settings";
import { loadedFrom } from "@/platform/server-host";
import { resolveServerAddress } from "./server-address";

export { mobileFetchCredentials } from "@/platform/request-credentials";

export const apiBaseUrl = resolveServerAddress(process.env.EXPO_PUBLIC_API_URL, loadedFrom());
export const authBaseUrl = `${apiBaseUrl}/api/auth`;
export const procedureBaseUrl = `${apiBaseUrl}/api/trpc`;
export const webAppOrigin = resolveServerAddress(webAppAddress, loadedFrom());

/** Only a build that knows another host as the China site's is a global one. */
export function mobileLearnerSite(): "cn" | "global" {
  const chinaHost = process.env.EXPO_PUBLIC_CHINA_API_HOST;
  return !chinaHost || new URL(apiBaseUrl).hostname === chinaHost ? "cn" : "global";
}
