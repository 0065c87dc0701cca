import { z } from "zod";

/** What a conversation is about. */
export type ZavContext =
  { type: "general"; id?: undefined } | { type: "document" | "episode" | "sentence"; id: string };

export const zavContextSchema = z
  .object({
    type: z.enum(["general", "document", "episode", "sentence"]),
    id: z.string().min(1).optional(),
  })
  .refine(({ type, id }) => (type === "general") === (id === undefined), "Invalid conversation context")
  .transform((context) => context as ZavContext);

/** What a stored conversation is about: one about a material is a general one that references the material. */
export type ZavSessionContext = Extract<ZavContext, { type: "general" }> | { type: "sentence"; id: string };

export const zavSessionContextSchema = zavContextSchema
  .refine(
    ({ type }) => type === "general" || type === "sentence",
    "Material conversations were replaced by references. Please update your client.",
  )
  .transform((context) => context as ZavSessionContext);

export const zavSessionContext = (context: ZavContext): ZavSessionContext =>
  context.type === "sentence" ? { type: "sentence", id: context.id } : { type: "general" };

/** Reads a conversation that was stored when one still belonged to a material. */
export const normalizeZavSession = <Session extends { contextType: string; contextId: string | null }>(
  session: Session,
): Session =>
  session.contextType === "document" || session.contextType === "episode"
    ? { ...session, contextType: "general", contextId: null }
    : session;

/** What a content screen tells the assistant of its material. */
export type ZavContentContext =
  { documentContext: ZavDocumentContext } | { episodeContext: ZavEpisodeContext };

type ZavDocumentContext = {
  documentId: string;
  title: string;
  documentText: string;
  currentSectionIndex?: number;
  currentSectionText: string;
};

type ZavEpisodeContext = {
  episodeId: string;
  title: string;
  language?: string;
  level?: string;
  originalSubtitleText: string;
  /** Seconds, like the times of the cue. */
  currentTime: number;
  currentCue: { startTime: number; endTime: number; text: string } | null;
};
