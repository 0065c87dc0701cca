/*
 * Derives the type and the schema from one list, so they can't drift apart.
 */
import { z } from "zod";

/** From beginner to mastery. */
export const cefrLevels = ["A1", "A2", "B1", "B2", "C1", "C2"] as const;
export type CefrLevel = (typeof cefrLevels)[number];
export const cefrLevelSchema = z.enum(cefrLevels);
