/*
 * Derives the shape of a translated guide from the English one, so a key added there is demanded
 * of each object typed as ReviewGuide.
 */
import type { english } from "./english";

/**
 * Walks the object key by key: a string of any literal type becomes plain string, and anything
 * else is taken as a nested group and mapped again. So { title: "A", faq: { late: "B" } } turns
 * into { title: string; faq: { late: string } }, which keeps the keys strict and the wording free.
 * The parameter is called Record and hides TypeScript's built-in Record within this line.
 */
type Texts<Record> = { [Key in keyof Record]: Record[Key] extends string ? string : Texts<Record[Key]> };

/**
 * A type-only import is enough for typeof, so using this type does not pull the English texts into
 * a module.
 */
export type ReviewGuide = Texts<typeof english>;
