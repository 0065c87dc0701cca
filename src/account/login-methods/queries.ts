import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { authClient } from "@/server/session/auth-client";
import { useUserId } from "@/server/session/use-user-id";
import { answeredOrDone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { type LoginMethodKind, type LoginMethods, loginMethodsSchema } from "./login-methods";

const readLoginMethods = async () => loginMethodsSchema.parse(await trpcClient.user.getLoginMethods.query());

const loginMethodsQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.loginMethods(userId),
    queryFn: readLoginMethods,
    enabled: userId !== undefined,
    retry: false,
    ...readAnew,
  });

export const useLoginMethodsQuery = () => useQuery(loginMethodsQuery(useUserId()));

type BindingRequest = { kind: LoginMethodKind; target: string; locale: "zh-CN" | "en-US" };

/** The target comes back in the form in which the code was sent to it. */
const sentCodeSchema = z.object({ target: z.string(), retryAfter: z.number() });

export const sendMobileBindingOtp = async (request: BindingRequest) =>
  sentCodeSchema.parse(await trpcClient.user.sendBindingOtp.mutate(request));

const confirmBinding = async (request: BindingRequest & { code: string }) =>
  loginMethodsSchema.parse(await trpcClient.user.confirmBinding.mutate(request));

export const confirmMobileBinding = (request: BindingRequest & { code: string }) =>
  answeredOrDone(
    confirmBinding(request),
    readLoginMethods,
    (linked) => linked[request.kind] === request.target,
  );

/** Shows a method that was just linked everywhere; fails when the session could not be read again. */
export function useRefreshLoginMethods() {
  const userId = useUserId();
  const cache = useQueryClient();
  return async (methods: LoginMethods) => {
    if (!userId) throw new Error("Session unavailable");
    cache.setQueryData(loginMethodsQuery(userId).queryKey, methods);
    const { error } = await authClient.getSession({ query: { disableCookieCache: true } });
    await cache.invalidateQueries({ queryKey: mobileQueryKeys.mine });
    if (error) throw new Error(error.message || "Session refresh failed");
  };
}

/** Whether the account has a password to change, or gets its first one. */
export const passwordModeQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.passwordMode(userId),
    queryFn: async (): Promise<"set" | "change"> => {
      const { data, error } = await authClient.listAccounts();
      if (error || !data) throw new Error("Could not load accounts");
      return data.some(({ providerId }) => providerId === "credential") ? "change" : "set";
    },
    enabled: userId !== undefined,
    retry: false,
    ...readAnew,
    refetchOnWindowFocus: false,
    // Each reading begins the form anew, and a network comes back while somebody types.
    refetchOnReconnect: false,
  });
