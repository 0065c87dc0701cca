import { createTRPCClient, httpLink } from "@trpc/client";
import { z } from "zod";
import type { AppRouter } from "../../../local-server/router";
import { authBaseUrl, mobileFetchCredentials, procedureBaseUrl } from "./endpoints";

type RequestHeaders = Record<string, string>;

const sessionReply = z.object({ user: z.object({ id: z.string() }) });

/**
 * Work that was queued for one account must not reach the server as another's, whoever signs in meanwhile. It
 * travels apart from the shared client, with the same headers for the check of its owner and for the call itself.
 */
export const requestSession = (headers: RequestHeaders, signal?: AbortSignal) =>
  fetch(`${authBaseUrl}/get-session`, { headers, credentials: mobileFetchCredentials, signal });

export const readSessionUserId = async (response: Response) =>
  sessionReply.safeParse(await response.json()).data?.user.id;

export const createOwnerClient = (headers: RequestHeaders) =>
  createTRPCClient<AppRouter>({
    links: [
      httpLink({
        url: procedureBaseUrl,
        headers,
        fetch: (url, options) =>
          fetch(String(url), { ...(options as RequestInit), credentials: mobileFetchCredentials }),
      }),
    ],
  });
