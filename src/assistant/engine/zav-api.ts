import { z } from "zod";
import { listOf } from "@/model/list-of";
import { withinLimit } from "@/platform/signals";
import { trpcClient } from "@/server/transport/procedure-client";
import { readServerErrorData } from "@/server/transport/server-error";
import type { ZavSessionContext } from "../records/contexts";
import { zavModelEntrySchema } from "../records/models";
import { type ZavMaterialReference, zavStoredReferenceSchema } from "../records/references";
import { zavRunSchema, zavStartResultSchema } from "../records/runs";
import type { startInput } from "./question";

const { zav } = trpcClient;

/** Nothing here takes the server long: the work on a reply begins with its stream. */
const answerLimitMs = 20_000;

const ask = async <Reply>(schema: z.ZodType<Reply>, call: (signal: AbortSignal) => Promise<unknown>) =>
  schema.parse(await withinLimit(answerLimitMs, call));

type ReferenceChange = {
  sessionId: string;
  /** For a conversation that begins with this change. */
  createContext?: ZavSessionContext;
  add: ZavMaterialReference[];
  remove: ZavMaterialReference[];
};

const referencesSchema = z.object({ sessionId: z.string(), references: listOf(zavStoredReferenceSchema) });

const latestRunSchema = zavRunSchema.nullish().transform((run) => run ?? undefined);

/** What a conversation asks of the server. */
export const zavApi = {
  startRun: (input: ReturnType<typeof startInput>) =>
    ask(zavStartResultSchema, (signal) => zav.startRun.mutate(input, { signal })),
  cancelRun: (id: string) => ask(z.unknown(), (signal) => zav.cancelRun.mutate({ id }, { signal })),
  getRun: (id: string) => ask(zavRunSchema, (signal) => zav.getRun.query({ id }, { signal })),
  /** The latest run of a conversation. One that is gone has none: the reading of its messages tells. */
  sessionRun: (id: string) =>
    ask(latestRunSchema, (signal) => zav.sessionRun.query({ id }, { signal })).catch((error: unknown) => {
      if (readServerErrorData(error).code !== "NOT_FOUND") throw error;
      return undefined;
    }),
  generateTitle: (sessionId: string) =>
    ask(z.unknown(), (signal) => zav.generateTitle.mutate({ sessionId }, { signal })),
  sessionInfo: (id: string) =>
    ask(z.object({ title: z.string() }), (signal) => zav.sessionInfo.query({ id }, { signal })),
  updateConversationReferences: (change: ReferenceChange) =>
    ask(referencesSchema, (signal) => zav.updateConversationReferences.mutate(change, { signal })),
};
export type ZavApi = typeof zavApi;

export const getZavModels = async (signal: AbortSignal) =>
  listOf(zavModelEntrySchema).parse(await zav.getModels.query(undefined, { signal }));
