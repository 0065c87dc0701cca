import type { startServer as start } from "../../local-server/app";

declare global {
  /** Starts the local server in this process; the test closes it. */
  var startServer: typeof start;
  /** The server of a test file that asks for one; `environment.js` says how. */
  var localServer: Awaited<ReturnType<typeof start>>;
  /** Reads an XHTML document as a browser does. */
  var parseDocument: (xhtml: string) => Document;
}
