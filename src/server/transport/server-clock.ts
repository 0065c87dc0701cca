/** An answer on a slow network is about as old. */
const leastError = 60_000;
let error = 0;

/** Each response tells the server's time; in a browser only one from the page's own server. */
export function hearServerTime({ headers }: Pick<Response, "headers">) {
  const ahead = Date.parse(headers.get("date") ?? "") - Date.now();
  if (!Number.isNaN(ahead)) error = Math.abs(ahead) < leastError ? 0 : ahead;
}

/** What the server's clock says at a moment of the phone's, which anybody can set wrong. */
export const serverTime = (deviceTime: number) => deviceTime + error;
