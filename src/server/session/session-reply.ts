import { z } from "zod";
import type { AuthReplyError } from "./auth-request-error";

const sessionSchema = z.looseObject({
  user: z.looseObject({ id: z.string().min(1), isAnonymous: z.boolean().nullish() }),
  session: z.looseObject({ expiresAt: z.union([z.date(), z.string()]) }),
});

export type SessionData = z.infer<typeof sessionSchema>;

const nobody = z.union([z.null(), z.object({ user: z.null(), session: z.null() })]);

/**
 * The answer to "who is signed in": a session, or null for nobody. Anything else comes from something in between, such
 * as a hotel's sign-in page. It fails, so that it neither confirms a session nor ends one.
 */
export const readSessionReply = (data: unknown): SessionData | null =>
  nobody.safeParse(data).success ? null : sessionSchema.parse(data);

/** Whether the service itself refuses the session. Its refusals carry a code; those of a firewall don't. */
export const refusesSession = ({ status, code }: AuthReplyError) =>
  (status === 401 || status === 403) && Boolean(code);
