/*
 * Starts the local server: one HTTP server around one world in memory, which sign-in, the tRPC
 * procedures and the plain routes share. The world is loaded or created first; then the server
 * listens, and only then is sign-in set up, because its addresses need the real port. Each request
 * goes through one handler, which tries the procedures, the routes, sign-in and the web app in
 * that order. Changes reach the state file through delayed saves, so a caller has to close the
 * server, or the last ones may be lost.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { networkInterfaces, tmpdir } from "node:os";
import path from "node:path";
import { createHTTPHandler } from "@trpc/server/adapters/standalone";
import { fromNodeHeaders, toNodeHandler } from "better-auth/node";
import { createAuth } from "./auth";
import { createControl } from "./http/control";
import { allowOrigin } from "./http/cors";
import type { Exchange, ServerState } from "./http/exchange";
import { meetTrouble } from "./http/plain-trouble";
import { httpRoutes } from "./http/routes";
import { Trouble } from "./http/trouble";
import { webApp } from "./http/web-app";
import { openVoiceLines } from "./http/zav-voice";
import type { User } from "./records/accounts";
import { appRouter } from "./router";
import { acceptInvitation } from "./rules/referrals";
import type { Context } from "./trpc";
import { createWorld, loadWorld, saveWorld } from "./world";

export type ServerOptions = {
  /** 0 picks a free one. */
  port: number;
  /** "0.0.0.0" opens the server to the network. */
  host?: string;
  /** Keeps the world across restarts. Without it everything ends with the server. */
  stateFile?: string;
  /** The named world to begin with; a saved one goes before it. */
  world?: string;
  /** The exported app, served from the same origin. */
  webRoot?: string;
  /** Opens `/test/`, the door through which tests of another process make trouble. */
  control?: boolean;
  /** Milliseconds that AI takes to write something; tests need not wait. */
  generationDelay?: number;
  log?: (line: string) => void;
};

const saveDelay = 300;
const appDevelopmentPort = 8081;

/** The names under which this machine can be reached, the one that works for most callers first. */
function hostNames(host: string) {
  if (host !== "0.0.0.0") return [...new Set([host, "localhost", "127.0.0.1"])];
  const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? []);
  const outward = addresses.filter(({ family, internal }) => family === "IPv4" && !internal);
  return [...outward.map(({ address }) => address), "localhost", "127.0.0.1"];
}

/** Writes the world a moment after it changed, and at the end. */
function createKeeper(save: () => void) {
  let timer: NodeJS.Timeout | undefined;
  const now = () => {
    if (!timer) return;
    clearTimeout(timer);
    timer = undefined;
    save();
  };
  return {
    soon: () => {
      // The first change starts the wait and later ones join it: changes at 0, 100 and 290 ms give
      // one save at 300 ms. As they don't push it back, steady traffic can't hold off saving.
      timer ??= setTimeout(now, saveDelay);
    },
    now,
  };
}

export async function startServer(options: ServerOptions) {
  const { host = "localhost", stateFile, webRoot, log = () => {} } = options;
  const world = (stateFile && (await loadWorld(stateFile))) || (await createWorld(options.world));
  const now = () => Date.now() + world.clockOffset;
  const codes = new Map<string, string>();
  const trouble = new Trouble();
  const control = createControl(world, codes, trouble);
  const keeper = createKeeper(() => stateFile && saveWorld(stateFile, world));
  // Uploads have to last as long as the world that refers to them: with a state file
  // "data/world.json" they go to "data/uploads", otherwise to a temporary folder that ends with
  // the server.
  const uploadFolder = stateFile
    ? path.join(path.dirname(stateFile), "uploads")
    : mkdtempSync(path.join(tmpdir(), "brimvex-uploads-"));

  const http = createServer();
  await new Promise<void>((resolve, reject) => {
    http.once("error", reject).listen(options.port, host, resolve);
  });
  // With port 0 the real number is known only now. Nothing between here and the request handler
  // may await, or an early request would find no listener and hang.
  const { port } = http.address() as AddressInfo;
  const names = hostNames(host);
  const baseURL = `http://${names[0]}:${port}`;
  /** Of the app in development, whose pages come from elsewhere. */
  const webOrigins = names.map((name) => `http://${name}:${appDevelopmentPort}`);

  const deliver: Context["deliver"] = (address, code, locale) => {
    codes.set(address, code);
    log(`Code for ${address}: ${code}${locale ? ` (${locale})` : ""}`);
  };
  const auth = createAuth({
    tables: world.signIn,
    hosts: names.map((name) => `${name}:${port}`),
    webOrigins,
    googlePage: `${baseURL}/google`,
    now,
    log,
    deliver,
    welcome: (friendId, code) => acceptInvitation({ world, now, friendId, code }),
  });
  const server: ServerState = {
    world,
    now,
    auth,
    trouble,
    uploadFolder,
    webRoot,
    generationDelay: options.generationDelay ?? 0,
    changed: keeper.soon,
    control,
    controlIsOpen: options.control ?? false,
  };

  async function userOf(request: IncomingMessage) {
    const session = await auth.api.getSession({ headers: fromNodeHeaders(request.headers) });
    // A session whose user is no longer in the table counts as signed out.
    return (session && world.signIn.user.find(({ id }) => id === session.user.id)) ?? null;
  }

  const procedures = createHTTPHandler({
    router: appRouter,
    basePath: "/api/trpc/",
    allowMethodOverride: true,
    createContext: async ({ req, res }): Promise<Context> => ({
      world,
      now,
      auth,
      trouble,
      generationDelay: server.generationDelay,
      uploadFolder,
      user: await userOf(req),
      origin: `http://${req.headers.host}`,
      headers: fromNodeHeaders(req.headers),
      dropConnection: () => res.destroy(),
      deliver,
    }),
    onError: ({ path: procedure, error }) => {
      if (error.code === "INTERNAL_SERVER_ERROR" && error.cause) log(`${procedure}: ${error.cause.stack}`);
    },
  });
  const signIn = toNodeHandler(auth);
  const voices = openVoiceLines(http, { server, userOf });

  async function handle(request: IncomingMessage, response: ServerResponse) {
    if (allowOrigin(request, response, webOrigins)) return;
    const url = new URL(request.url ?? "/", `http://${request.headers.host}`);
    const isSignIn = url.pathname.startsWith("/api/auth/");
    // Waiting for the close lets the save include all that the request changed, even when the
    // connection breaks. Sign-in counts for GET too, since its callbacks change the world; other
    // GET requests have to report a change through `server.changed`.
    if (request.method !== "GET" || isSignIn) response.once("close", keeper.soon);
    // Procedures get `trouble` in their context, so they leave before the next line could use up a
    // trouble meant for them.
    if (url.pathname.startsWith("/api/trpc/")) return procedures(request, response);
    if (await meetTrouble(trouble.next(url.pathname), response)) return;
    // The first matching prefix wins, so a longer prefix has to stand before a shorter one that it
    // begins with. A route under `/api/auth/` goes before the sign-in library.
    const [, route] = httpRoutes.find(([prefix]) => url.pathname.startsWith(prefix)) ?? [];
    if (!route && isSignIn) return signIn(request, response);
    let user: Promise<User | null> | undefined;
    const exchange: Exchange = {
      request,
      response,
      url,
      server,
      user: () => {
        // Keeps the promise, not the user, so that calls made at the same time share one lookup.
        user ??= userOf(request);
        return user;
      },
    };
    await (route ?? webApp)(exchange);
  }

  http.on("request", (request, response) => {
    // Callers may leave at any time, and tests break connections on purpose.
    response.on("error", () => {});
    handle(request, response).catch((error: unknown) => {
      log(`${request.method} ${request.url}: ${error instanceof Error ? error.stack : error}`);
      // Once the headers are out the status can't change; a broken connection is then the only way
      // to show the failure.
      if (response.headersSent) response.destroy();
      else response.writeHead(500).end();
    });
  });

  return {
    baseURL,
    codes,
    world,
    control,
    close: async () => {
      trouble.clear();
      voices.close();
      // `http.close` calls back only when every connection has ended, so the open ones are cut
      // before the await. The pending save comes after that, to take in what the last requests
      // changed.
      const closed = new Promise((resolve) => http.close(resolve));
      http.closeAllConnections();
      await closed;
      keeper.now();
      if (!stateFile) rmSync(uploadFolder, { recursive: true, force: true });
    },
  };
}
