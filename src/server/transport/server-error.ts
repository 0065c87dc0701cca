import { z } from "zod";

const text = z.string().optional().catch(undefined);
const nullableText = z.string().nullish().catch(undefined);

const serverErrorDataSchema = z.object({
  /** The procedure error code, such as "UNAUTHORIZED", "CONFLICT" or "TOO_MANY_REQUESTS". */
  code: text,
  httpStatus: z.number().int().optional().catch(undefined),
  /** Takes precedence over `code` where it is present. */
  appErrorCode: nullableText,
  /** Seconds until the same request may be repeated. */
  retryAfter: z.number().nullish().catch(undefined),
  /** The credit operation of a failed AI call, so that its charge can be shown. */
  creditOperationId: nullableText,
});

/** What the server says about a refused call. Each field may be absent, all of them when no answer arrived. */
export type ServerErrorData = z.infer<typeof serverErrorDataSchema>;

export function readServerErrorData(error: unknown): ServerErrorData {
  const data = error instanceof Error && "data" in error ? error.data : undefined;
  return serverErrorDataSchema.safeParse(data).data ?? {};
}
