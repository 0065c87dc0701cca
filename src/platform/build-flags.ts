/** Shows or hides every way into the assistant: without it the app refuses its three screens as well. */
export const mobileZavEnabled = process.env.EXPO_PUBLIC_ZAV_ENABLED === "1";
