import type { IncomingMessage, ServerResponse } from "node:http";
import type { Auth } from "../auth";
import type { User } from "../records/accounts";
import type { World } from "../world";
import type { Control } from "./control";
import type { Trouble } from "./trouble";

/** What every part of the running server shares. */
export type ServerState = {
  world: World;
  now: () => number;
  auth: Auth;
  trouble: Trouble;
  /** Where uploaded files lie. */
  uploadFolder: string;
  webRoot?: string;
  /** Milliseconds that AI takes to write something. */
  generationDelay: number;
  /** Tells that records have changed after the request that changed them was answered. */
  changed: () => void;
  /** What tests may do; the door to it is open only on request. */
  control: Control;
  controlIsOpen: boolean;
};

/** One plain HTTP request, outside the procedures and the sign-in library. */
export type Exchange = {
  request: IncomingMessage;
  response: ServerResponse;
  /** The full address as the caller wrote it. */
  url: URL;
  server: ServerState;
  user: () => Promise<User | null>;
};

export async function readBody(request: IncomingMessage) {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  return Buffer.concat(chunks);
}

/** Nothing for a text that is no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function sendJson(response: ServerResponse, body: unknown, status = 200) {
  response.writeHead(status, { "content-type": "application/json" }).end(JSON.stringify(body));
}
