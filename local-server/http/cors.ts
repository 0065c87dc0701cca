import type { IncomingMessage, ServerResponse } from "node:http";

/** Lets pages of the named origins read the answer. True when the request was only the browser's question. */
export function allowOrigin(request: IncomingMessage, response: ServerResponse, origins: string[]) {
  const { origin } = request.headers;
  if (origin && origins.includes(origin)) {
    response.setHeader("access-control-allow-origin", origin);
    response.setHeader("access-control-allow-credentials", "true");
    response.setHeader("access-control-expose-headers", "content-range, accept-ranges, content-length");
    response.setHeader("vary", "origin");
  }
  if (request.method !== "OPTIONS") return false;
  response.setHeader("access-control-allow-methods", "GET, POST, PUT, DELETE");
  response.setHeader("access-control-allow-headers", request.headers["access-control-request-headers"] ?? "");
  response.setHeader("access-control-max-age", "600");
  response.writeHead(204).end();
  return true;
}
