// A page may neither set a cookie header nor read one from a reply: the browser has to carry the session.
export const mobileFetchCredentials: RequestCredentials = "include";

export const cookieHeaders = (_cookie: string): Record<string, string> => ({});

export const readPlatformCookie = (): string | null => document.cookie;

export function expirePlatformCookies(named: RegExp) {
  for (const piece of document.cookie.split(";")) {
    const name = piece.split("=")[0]?.trim() ?? "";
    // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store API is missing in some browsers
    if (named.test(name)) document.cookie = `${name}=; Path=/; Max-Age=0`;
  }
}
