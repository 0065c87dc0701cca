import { readServerErrorData } from "./server-error";

const refusals = ["BAD_REQUEST", "UNAUTHORIZED", "FORBIDDEN", "NOT_FOUND", "PRECONDITION_FAILED"];

/** Whether nothing has happened. After any other failure perhaps only the answer was lost, and the change was made. */
export const wasRefused = (error: unknown, ...besides: string[]) =>
  [...refusals, ...besides].includes(readServerErrorData(error).code ?? "");

/** Whether another device, or an earlier try whose answer was lost, has removed the record. */
export const isGone = (error: unknown) => readServerErrorData(error).code === "NOT_FOUND";

/** For removals: what another device has removed, or an earlier try whose answer was lost, is gone as it should be. */
export const deletedOrGone = (deletion: Promise<unknown>) =>
  deletion.catch((error: unknown) => {
    if (!isGone(error)) throw error;
  });

/**
 * For changes that say how something shall be. The answer may get lost after the change was made, and the next try is
 * perhaps refused for that reason: so what counts is what the server has.
 */
export async function answeredOrDone<Answer, Saved>(
  change: Promise<Answer>,
  read: () => Promise<Saved>,
  isDone: (saved: Saved) => boolean,
): Promise<Answer | Saved> {
  try {
    return await change;
  } catch (error) {
    const saved = await read().catch(() => undefined);
    if (saved !== undefined && isDone(saved)) return saved;
    throw error;
  }
}

/**
 * Creates a record once, also when the answer gets lost: it then looks for the record, at once and before the next try.
 * To be made once for each kind of record, so that it remembers an unanswered try when the form was closed in between.
 * @param nameOf Tells one record from another: a lost answer holds up the next try for the same one alone.
 */
export function creatingOnce<Form, Saved>(
  create: (form: Form) => Promise<Saved>,
  find: (form: Form) => Promise<Saved | undefined>,
  nameOf: (form: Form) => string,
) {
  const unanswered = new Set<string>();
  return async (form: Form): Promise<Saved> => {
    const name = nameOf(form);
    const earlier = unanswered.has(name) ? await find(form) : undefined;
    unanswered.delete(name);
    if (earlier !== undefined) return earlier;
    try {
      return await create(form);
    } catch (error) {
      if (wasRefused(error)) throw error;
      // Stays so when nothing is found yet: the server may still be at work.
      unanswered.add(name);
      const saved = await find(form).catch(() => undefined);
      if (saved === undefined) throw error;
      unanswered.delete(name);
      return saved;
    }
  };
}
