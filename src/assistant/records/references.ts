import { z } from "zod";
import { materialKinds } from "@/model/material-kind";
import type { ZavContext } from "./contexts";
import type { ZavPosition } from "./positions";

/** A material of the learner that a conversation may read from. */
export const zavMaterialReferenceSchema = z.strictObject({
  type: z.enum(materialKinds),
  id: z.string().min(1).max(100),
});
export type ZavMaterialReference = z.infer<typeof zavMaterialReferenceSchema>;

export const zavConversationReferenceLimit = 4;

export const zavConversationReferencesSchema = z
  .array(zavMaterialReferenceSchema)
  .max(zavConversationReferenceLimit);

/** A reference as the server lists it. Without a title the learner can no longer open the material. */
export const zavStoredReferenceSchema = z.object({
  ...zavMaterialReferenceSchema.shape,
  title: z.string().optional().catch(undefined),
});
export type ZavStoredReference = z.infer<typeof zavStoredReferenceSchema>;

/** Two references with one key are the same. */
export const zavReferenceKey = ({ type, id }: ZavMaterialReference) => `${type}:${id}`;

/** Names the material in a position, and to the tools that read it. */
export const zavReferenceSource = (reference: ZavMaterialReference) =>
  `reference:${zavReferenceKey(reference)}`;

/** The material that a conversation was opened over. */
export const zavContextMaterial = ({ type, id }: ZavContext): ZavMaterialReference | undefined =>
  type === "document" || type === "episode" ? { type, id: id ?? "" } : undefined;

/** Which of the referenced materials the learner is in. */
export function zavReadingContext(
  references: readonly ZavMaterialReference[],
  position: ZavPosition | undefined,
): ZavContext {
  const open = references.find((reference) => zavReferenceSource(reference) === position?.sourceRef);
  return open ? { type: open.type, id: open.id } : { type: "general" };
}
