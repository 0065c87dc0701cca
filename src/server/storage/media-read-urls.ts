import { z } from "zod";
import { withinLimit } from "@/platform/signals";

const id = z.string().min(1).max(128);

/** The body of POST "/media/read-urls". */
export const mediaReadBatch = z.strictObject({
  items: z
    .array(
      z.discriminatedUnion("kind", [
        z.strictObject({
          kind: z.literal("episode"),
          id,
          purpose: z.enum(["audio", "video", "download", "cover", "subtitle"]),
        }),
        z.strictObject({ kind: z.literal("document"), id, purpose: z.enum(["cover", "pdf"]) }),
      ]),
    )
    .min(1)
    .max(50),
});
export type MediaReadItem = z.infer<typeof mediaReadBatch>["items"][number];

/** One entry for each request item, in request order; a null URL means that there is no readable object. */
const mediaReadReply = z.object({
  items: z.array(z.object({ url: z.string().nullable(), expiresAt: z.string().nullable() })),
});

export class MediaReadHttpError extends Error {
  constructor(readonly status: number) {
    super(`Media authorization failed (${status})`);
    this.name = "MediaReadHttpError";
  }
}

/** The player waits for the answer, and can only then be told to try again. */
const answerLimitMs = 12_000;

/** Asks the server for fresh signed URLs. */
export const readMediaUrls = (
  baseUrl: string,
  items: readonly MediaReadItem[],
  options: Pick<RequestInit, "credentials" | "signal"> & { headers?: Record<string, string> },
) =>
  withinLimit(
    answerLimitMs,
    async (signal) => {
      const response = await fetch(`${baseUrl.replace(/\/$/, "")}/media/read-urls`, {
        ...options,
        signal,
        method: "POST",
        headers: { ...options.headers, "Content-Type": "application/json" },
        body: JSON.stringify({ items }),
      });
      if (!response.ok) throw new MediaReadHttpError(response.status);
      return mediaReadReply.parse(await response.json()).items;
    },
    options.signal,
  );
