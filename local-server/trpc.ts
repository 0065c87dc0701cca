import { initTRPC, TRPCError } from "@trpc/server";
import type { Auth } from "./auth";
import type { Trouble } from "./http/trouble";
import type { User } from "./records/accounts";
import type { World } from "./world";

export type Context = {
  world: World;
  user: User | null;
  /** The world's time in milliseconds; tests can move it. */
  now: () => number;
  /** Where the caller reached this server, for addresses in replies. */
  origin: string;
  auth: Auth;
  headers: Headers;
  trouble: Trouble;
  /** Milliseconds that AI takes to write something. */
  generationDelay: number;
  /** Where uploaded files lie. */
  uploadFolder: string;
  dropConnection: () => void;
  /** Sends a code to an e-mail address or a phone number. */
  deliver: (address: string, code: string, locale: string | null) => void;
};

/** What rules about one learner's records work on. */
export type LearnerContext = Pick<Context, "world" | "now" | "origin"> & { user: User };

type Details = { appErrorCode?: string; retryAfter?: number; creditOperationId?: string };

class Refusal extends TRPCError {
  constructor(
    code: TRPCError["code"],
    message: string,
    readonly details: Details,
  ) {
    super({ code, message });
  }
}

/** An error that the app can act on; throw what it returns. */
export const refusal = (code: TRPCError["code"], message: string, details: Details = {}) =>
  new Refusal(code, message, details);

const t = initTRPC.context<Context>().create({
  errorFormatter: ({ shape, error }) => ({
    ...shape,
    data: {
      code: shape.data.code,
      httpStatus: shape.data.httpStatus,
      ...(error instanceof Refusal ? error.details : {}),
    },
  }),
});

export const router = t.router;

export const publicProcedure = t.procedure.use(async ({ path, ctx, next }) => {
  const trouble = ctx.trouble.next(path);
  if (trouble?.kind === "drop") {
    ctx.dropConnection();
    throw refusal("INTERNAL_SERVER_ERROR", "The connection is gone");
  }
  if (trouble?.kind === "fail") {
    const { code = "INTERNAL_SERVER_ERROR", message = "Something went wrong" } = trouble;
    const { appErrorCode, retryAfter, creditOperationId } = trouble;
    throw refusal(code, message, { appErrorCode, retryAfter, creditOperationId });
  }
  const result = await next();
  if (trouble?.kind === "hold") await trouble.released;
  if (trouble?.kind === "lose") ctx.dropConnection();
  return result;
});

export const protectedProcedure = publicProcedure.use(({ ctx, next }) => {
  if (!ctx.user) throw refusal("UNAUTHORIZED", "Sign in first");
  return next({ ctx: { ...ctx, user: ctx.user } });
});
