// Not run by the app: first questions that the server thinks of. The app brings its own.

import { z } from "zod";
import { supportedLanguages } from "@/model/app-language";
import { zavContextSchema } from "./contexts";
import { zavExcerptLength, zavPositionSchema } from "./positions";

export const zavGenerateSuggestionsInput = z.strictObject({
  context: zavContextSchema,
  sessionId: z.string().min(1).optional(),
  position: zavPositionSchema.optional(),
  locale: z.enum(supportedLanguages),
  previousQuestions: z.array(z.string().max(zavExcerptLength)).max(4).default([]),
});

export const zavGenerateSuggestionsOutput = z.strictObject({
  suggestions: z.array(z.string().trim().min(1).max(300)).min(1).max(4),
});
