/*
 * Signs in with a password over HTTP and returns a tRPC client along with the cookie header it
 * sends, so that plain requests can be made as the same learner.
 */
import { createTRPCClient, httpBatchLink } from "@trpc/client";
import type { AppRouter } from "./router";

/** One of the seeded accounts, as tests use the server with it. */
export async function signedIn(email = "learner@example.com", { baseURL } = localServer) {
  const response = await fetch(`${baseURL}/api/auth/sign-in/email`, {
    method: "POST",
    headers: { "content-type": "application/json", origin: baseURL },
    body: JSON.stringify({ email, password: "brimvex-learner" }),
  });
  const headers = { cookie: response.headers.get("set-cookie")?.split(";")[0] ?? "" };
  const api = createTRPCClient<AppRouter>({
    links: [httpBatchLink({ url: `${baseURL}/api/trpc`, headers })],
  });
  return { api, headers };
}
