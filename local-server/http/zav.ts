/*
 * Hands requests under /api/zav/ to the handler whose method and path fit. Each request passes the
 * same steps in order: the route is found, ordered trouble is met, the user is looked up, and the
 * handler runs with a context made of the server state, the user and the origin.
 */
import { TRPCError } from "@trpc/server";
import { getHTTPStatusCodeFromError } from "@trpc/server/http";
import type { AiContext } from "../rules/ai-work";
import { type Exchange, sendJson } from "./exchange";
import { meetTrouble } from "./plain-trouble";
import { readAttachment, uploadAttachment } from "./zav-attachments";
import { readAloud } from "./zav-speech";
import { zavStream } from "./zav-stream";

/** A request of somebody who is signed in. */
export type ZavExchange = Exchange & { context: AiContext };

type Route = {
  method: string;
  /**
   * Matched against the path without its /api/zav/ prefix. The first group, if there is one,
   * becomes the `id` given to `answer`; otherwise that is an empty string.
   */
  path: RegExp;
  /** Its name for those who order trouble: the paths hold ids. */
  trouble: string;
  answer: (exchange: ZavExchange, id: string) => Promise<void>;
};

const routes: Route[] = [
  { method: "POST", path: /^runs\/([\w-]+)\/stream$/, trouble: "zav.stream", answer: zavStream },
  { method: "POST", path: /^attachments$/, trouble: "zav.attachments", answer: uploadAttachment },
  { method: "GET", path: /^attachments\/([\w-]+)$/, trouble: "zav.attachments", answer: readAttachment },
  { method: "POST", path: /^messages\/([\w-]+)\/speech$/, trouble: "zav.speech", answer: readAloud },
];

/** What the assistant sends and takes in pieces or bytes. Refusals are `{ error }`, for the learner to read. */
export async function zav(exchange: Exchange) {
  const { request, response, url, server } = exchange;
  const refuse = (status: number, error: string) => sendJson(response, { error }, status);
  const path = url.pathname.slice("/api/zav/".length);
  // A known path with another method finds no route either, so it gets 404.
  const route = routes.find((each) => each.method === request.method && each.path.test(path));
  if (!route) return refuse(404, "There is nothing here");
  // Comes before the sign-in check, so ordered trouble also meets requests of nobody in
  // particular.
  if (await meetTrouble(server.trouble.next(route.trouble), response)) return;
  const user = await exchange.user();
  if (!user) return refuse(401, "Sign in first");
  try {
    const [, id = ""] = route.path.exec(path) ?? [];
    const context = { ...server, user, origin: url.origin };
    await route.answer({ ...exchange, context }, id);
  } catch (error) {
    // Only a TRPCError becomes a JSON answer, for example NOT_FOUND with status 404. Anything else
    // is left to the caller.
    if (!(error instanceof TRPCError)) throw error;
    refuse(getHTTPStatusCodeFromError(error), error.message);
  }
}
