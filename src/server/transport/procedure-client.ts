import { createTRPCClient } from "@trpc/client";
import { isAppHidden } from "@/platform/app-state";
import { cookieHeaders, mobileFetchCredentials } from "@/platform/request-credentials";
import type { AppRouter } from "../../../local-server/router";
import { readStoredCookie } from "../session/auth-client";
import { procedureBaseUrl } from "./endpoints";
import { procedureLinks } from "./procedure-links";

/** For every request to the server, plain ones included; built afresh each time, since the session may have changed. */
export const mobileTrpcHeaders = async (): Promise<Record<string, string>> => ({
  ...cookieHeaders(await readStoredCookie()),
  "x-trpc-source": "mobile-app",
  "x-credit-billing-version": "1",
});

export const trpcClient = createTRPCClient<AppRouter>({
  links: procedureLinks({
    url: procedureBaseUrl,
    headers: mobileTrpcHeaders,
    credentials: mobileFetchCredentials,
    isHidden: isAppHidden,
  }),
});
