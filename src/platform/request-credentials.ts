/** The session travels in a header of our own, never through the system's cookie jar. */
export const mobileFetchCredentials: RequestCredentials = "omit";

/** Android's network client would keep the answers in a file otherwise, also after a sign-out. */
export const cookieHeaders = (cookie: string): Record<string, string> =>
  cookie ? { cookie, "cache-control": "no-store" } : {};

/** Cookies that the platform keeps by itself: none on a phone, where the sign-in client stores them. */
export const readPlatformCookie = (): string | null => null;
export const expirePlatformCookies = (_named: RegExp) => {};
