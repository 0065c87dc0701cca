/*
 * Returns a found entry as it is, or asks for one to be generated and polls until it arrives, is
 * refused or time runs out. The caller supplies both requests.
 */
import { throwIfAborted } from "@/platform/signals";
import type { DictionaryLookupResult, GenerationReply } from "./dictionary-entry";

/** The longest wait for a generated entry, in milliseconds. */
export const dictionaryGenerationLeaseMs = 60_000;
/**
 * Gives up to 40 polls in the 60 seconds, fewer when replies are slow.
 */
const pollIntervalMs = 1500;

/**
 * A lemma object counts even if the entry inside it is null.
 */
export const hasEntry = ({ exact, lemma }: DictionaryLookupResult) => Boolean(exact || lemma);

/** Has a missing entry written by the server, and asks for it until it is there. */
export async function completeDictionaryLookup(
  found: DictionaryLookupResult,
  generate: () => Promise<GenerationReply>,
  poll: () => Promise<DictionaryLookupResult>,
  signal?: AbortSignal,
): Promise<DictionaryLookupResult> {
  if (hasEntry(found)) return found;
  throwIfAborted(signal);
  const { status, lookup } = await generate();
  if (status === "ready" && lookup) return lookup;
  if (status === "not_found") return found;

  const deadline = Date.now() + dictionaryGenerationLeaseMs;
  for (let left = dictionaryGenerationLeaseMs; left > 0; left = deadline - Date.now()) {
    // With 400 ms left it waits 400, not 1500. An abort doesn't cut the wait short; it is noticed
    // right after.
    await new Promise((resolve) => setTimeout(resolve, Math.min(pollIntervalMs, left)));
    throwIfAborted(signal);
    const polled = await poll();
    const { generationStatus } = polled;
    if (hasEntry(polled) || generationStatus === "unrecognized") return polled;
    // "ready" without an entry is asked again; a missing status ends the wait.
    if (generationStatus !== "pending" && generationStatus !== "ready")
      throw new Error("Dictionary generation did not complete");
  }
  throw new Error("Dictionary generation is taking longer than expected");
}
