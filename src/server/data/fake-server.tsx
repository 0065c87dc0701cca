// Not run by the app: a server for tests that answers procedure calls by their names.

import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { renderHook } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";

type Input = Record<string, unknown>;
type Answers = Record<string, (input: Input) => unknown>;

/** What an answer throws to refuse its call with another code than "CONFLICT". */
export const refusedWith = (code: string) => Object.assign(new Error(code), { code });

/** Answers procedure calls by their names and keeps what was asked; an answer that throws refuses the call. */
export function fakeServer(answers: Answers) {
  const calls: { path: string; input?: Input }[] = [];
  const answer = async (path: string, input: Input) => {
    calls.push({ path, input });
    try {
      return { result: { data: (await answers[path]?.(input)) ?? null } };
    } catch (error) {
      const { message, code = "CONFLICT" } = error as Error & { code?: string };
      return { error: { code: -32603, message, data: { code } } };
    }
  };
  globalThis.fetch = async (address, options) => {
    const { pathname, searchParams } = new URL(String(address));
    const paths = pathname.split("/api/trpc/")[1]?.split(",") ?? [];
    const inputs = JSON.parse(searchParams.get("input") ?? String(options?.body ?? "{}"));
    return Response.json(await Promise.all(paths.map((path, index) => answer(path, inputs[index]))));
  };
  return calls;
}

/** Renders a query or mutation with a cache of its own. Its changes come from the cache, outside of any act. */
export function renderWithCache<Result>(hook: () => Result) {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  // Data that is to be dropped after minutes would keep the test run waiting for them.
  const kept = { gcTime: Number.POSITIVE_INFINITY, retry: false };
  const queryClient = new QueryClient({ defaultOptions: { queries: kept, mutations: kept } });
  const wrapper = ({ children }: PropsWithChildren) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  );
  return { queryClient, ...renderHook(hook, { wrapper }) };
}
