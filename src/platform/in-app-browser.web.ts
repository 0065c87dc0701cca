/** In a browser the page gets a tab of its own. */
export { openAddress as openInAppBrowser } from "./open-address";
