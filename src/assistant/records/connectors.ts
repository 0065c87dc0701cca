import { z } from "zod";

export { connectionProviders as zavConnectorProviders } from "@/account/connections/connection-records";

// What the tools of the connected services share.

export const connectorAccountId = z.string().min(1).max(255);

/** Where a read that met its limit goes on. */
export const connectorContinuation = z.strictObject({
  offset: z.int().min(1).max(512_000),
  version: z.string().length(64),
});

export const connectorItemText = z.string().min(1).max(20_000);

/** What a successful call of a service tells beside its items. */
export const connectorReading = {
  accountId: connectorAccountId,
  /** What was read. */
  text: z.string().optional(),
  /** Only a part of it was returned. */
  truncated: z.boolean().optional(),
  nextRead: z.object({ offset: z.int(), version: z.string() }).optional(),
  /** No further part of this item will be returned. */
  contentLimitReached: z.boolean().optional(),
  nextCursor: z.string().nullish(),
};

export const authorizationRequired = z.object({ status: z.literal("authorizationRequired") });
/** The service did not say whether it wrote. */
export const writeUnconfirmed = z.object({ status: z.literal("unknown") });
